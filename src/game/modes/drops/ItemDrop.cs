using System.Numerics;

namespace Game;

/// <summary>
/// Pickups that were thrown out from one point. The server sends only how many there are and a seed, from which every peer lays out the
/// same pickups.
/// </summary>
/// <typeparam name="T">The type of pickup.</typeparam>
public abstract class ItemDrop<T> : NetworkWorldDynamicBehaviour
    where T : ItemDropItem<T>
{
    public T dropTemplate = null!;

    /// <summary>How far pickups are thrown.</summary>
    public FloatRange radiusRange;

    /// <summary>How many seconds they fly.</summary>
    public FloatRange animationTimeRange;
    public float gravity;

    /// <summary>Duration of each hop on the floor, as a share of the one before.</summary>
    public float bouncePercentage;
    public int maxBounces;

    /// <summary>Seconds until what nobody has collected disappears.</summary>
    public float duration;
    public AudioSource? dropAudioSource;

    /// <summary>The pickups are still flying.</summary>
    public bool animating { get; private set; }

    protected internal override bool staysInPlace => true;

    private const int maxItems = byte.MaxValue;

    /// <summary>
    /// As many messages as a client keeps until it plays them. Further ones would push out the first, whose pickups would stay there.
    /// </summary>
    private const int maxCollectedAtOnce = 200;

    /// <summary>Seconds in which every client has played them.</summary>
    private const float longestPlaybackDelay = 1;

    /// <summary>
    /// Pickups start from multiples of it on every peer. Positions lose precision on their way to a client, and a pickup that bounces
    /// off corners would magnify the difference.
    /// </summary>
    private const float startGrid = 1f / 16;

    private readonly FiniteList<T?> _droppedItems = new(maxItems); // the index is a pickup's id on the wire, so collected ones leave a gap
    private readonly List<(T item, PlayerTank.PlayerTankReference tank)> _collectedLater = [];
    private NetworkWorldIdMessageHandlerDelayed<ItemDropItemCollectedMessage> _itemCollectedMessageHandler = null!;
    private int _dropTemplateId;
    private byte _droppedItemSeed;
    private int _collectedItems;
    private double _resumeTime;

    /// <summary>On the authority, right after the drop was created, so that its first state already holds the pickups.</summary>
    public void DropItemsOnSpawn(int count)
    {
        if (!localAuthority)
            return;
        transform.position = GetStart(transform.position.AsVector2());
        _droppedItemSeed = (byte)Random.Range(0, maxItems);
        for (int i = Math.Min(count, maxItems); i > 0; i--)
            _droppedItems.Add(CreateItem());
        DropItems(animate: true);
    }

    /// <summary>On the authority.</summary>
    public void CollectItem(T item, PlayerTank.PlayerTankReference tank)
    {
        int index = _droppedItems.IndexOf(item);
        if (!localAuthority || index < 0)
            return;
        if (Time.time < _resumeTime)
        {
            if (_collectedLater.Count == 0)
                StartRoutine(CollectLeftItems());
            _collectedLater.Add((item, tank));
            return;
        }
        if (++_collectedItems == maxCollectedAtOnce)
            _resumeTime = Time.time + longestPlaybackDelay;
        _droppedItems[index] = null;
        item.Collect(tank, elapsedTime: 0);
        var message = _itemCollectedMessageHandler.QueueMessage();
        message.tank = tank;
        message.index = (byte)index;
    }

    /// <summary>Gives a pickup its content.</summary>
    protected abstract void ConfigureDroppedItem(T item);

    protected override void OnCreate()
    {
        base.OnCreate();
        _itemCollectedMessageHandler = new(id, OnItemCollectedMessageReceived);
        _dropTemplateId = EffectsManager.instance.GetEffectId(dropTemplate);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        if (localAuthority)
            return;
        foreach (var item in _droppedItems.AsSpan())
            item?.sceneObject.SetActive(true);
        DropItems(animating);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        StopRoutines();
        Clear();
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        WritePosition(writer, connection, transform.position.AsVector2());
        writer.Write((byte)_droppedItems.Count);
        writer.Write(_droppedItemSeed);
        foreach (var item in _droppedItems.AsSpan())
            writer.Write(item != null);
        writer.Write(animating);
    }

    /// <summary>The pickups stay hidden until the drop is shown.</summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        Clear();
        transform.position = GetStart(ReadPosition(reader));
        int count = reader.ReadByte();
        _droppedItemSeed = reader.ReadByte();
        for (int i = 0; i < count; i++)
        {
            var item = reader.ReadBool() ? CreateItem() : null;
            item?.sceneObject.SetActive(false);
            _droppedItems.Add(item);
        }
        animating = reader.ReadBool();
    }

    private static Vector3 GetStart(Vector2 position) =>
        new(MathF.Round(position.X / startGrid) * startGrid, MathF.Round(position.Y / startGrid) * startGrid, 0);

    private T? CreateItem() => EffectsManager.instance.CreateEffect(_dropTemplateId, transform.position) as T;

    private void Clear()
    {
        foreach (var item in _droppedItems.AsSpan())
            item?.recycler.DeactivateObject(item);
        _droppedItems.Clear();
        _collectedLater.Clear();
        _collectedItems = 0;
        _resumeTime = 0;
        animating = false;
    }

    private void DropItems(bool animate)
    {
        if (animate)
            dropAudioSource.OrNull()?.Play();
        ulong state = Random.state;
        try
        {
            Random.state = _droppedItemSeed;
            foreach (var item in _droppedItems.AsSpan())
                DropItem(item);
        }
        finally
        {
            Random.state = state;
        }
        if (animate)
            StartRoutine(AnimateDroppedItems());
        else
            foreach (var item in _droppedItems.AsSpan())
                item?.SnapToEndPosition();
        StartRoutine(DelayedDeactivate());
    }

    /// <summary>Draws its random numbers also for a pickup that is gone, so that the others lie where they lie on the server.</summary>
    private void DropItem(T? item)
    {
        var direction = Vector2.UnitY.OffsetDirection(Random.Range(0f, 360f));
        float distance = radiusRange.Lerp(Random.Value());
        float animationTime = animationTimeRange.Lerp(animationTimeRange.zeroRange ? 1 : Random.Value());
        if (item == null)
            return;
        item.Drop(this, direction, distance, animationTime, maxBounces, gravity, bouncePercentage);
        ConfigureDroppedItem(item);
    }

    private Steps AnimateDroppedItems()
    {
        animating = true;
        for (float time = 0; time < animationTimeRange.max; time += Time.deltaTime)
        {
            UpdateDropAnimation(time);
            yield return Wait.Frame;
        }
        UpdateDropAnimation(animationTimeRange.max + 1);
        animating = false;
    }

    private void UpdateDropAnimation(float time)
    {
        foreach (var item in _droppedItems.AsSpan())
            item?.UpdateDropAnimation(time);
    }

    private Steps DelayedDeactivate()
    {
        if (Platform.graphics is null)
            yield return Wait.Seconds(duration); // a dedicated server has hundreds of drops, and nobody sees them
        else
            for (float time = 0; time < duration; time += Time.deltaTime)
            {
                foreach (var item in _droppedItems.AsSpan())
                    item?.UpdateActive(time);
                yield return Wait.Frame;
            }
        if (localAuthority)
            DestroyNetworkObjectServer(this);
    }

    private Steps CollectLeftItems()
    {
        yield return Wait.Seconds((float)(_resumeTime - Time.time));
        _resumeTime = 0;
        foreach (var (item, tank) in _collectedLater)
            CollectItem(item, tank);
        _collectedLater.Clear();
    }

    private void OnItemCollectedMessageReceived(ItemDropItemCollectedMessage message, float lateness)
    {
        if (message.index >= _droppedItems.Count)
        {
            Log.Error($"Index Out Of Range: {message.index}: {_droppedItems.Count}");
            return;
        }
        _droppedItems[message.index]?.Collect(message.tank, lateness);
        _droppedItems[message.index] = null;
    }
}

/// <summary>A tank has collected one pickup of a drop.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ItemDropItemCollectedMessage : NetworkWorldIdMessage<ItemDropItemCollectedMessage>
{
    public PlayerTank.PlayerTankReference tank;
    public byte index;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        PlayerTank.PlayerTankReference.SerializeTankReference(writer, tank);
        writer.Write(index);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        tank = PlayerTank.PlayerTankReference.DeserializeTankReference(reader);
        index = reader.ReadByte();
    }
}
