using System.Numerics;

namespace Game;

/// <summary>
/// The buffs of one tank. The authority adds and removes them, with a short delay so that all peers switch at the same moment. A
/// tank's stats are its default stats with every active buff applied in order.
/// </summary>
public sealed partial class TankBuffManager
{
    public const int buffNetworkIdBits = 6;
    public const int maxActiveBuffs = 64;

    /// <summary>Seconds between the authority's decision and its effect.</summary>
    public const float buffDelay = 0.15f;

    public int activeBuffs => _buffs.Count;

    private static readonly FiniteList<ActiveTankBuff> _comingBuffs = new(maxActiveBuffs);

    private readonly TankComponents.Tank _tank;
    private readonly HashSet<TankBuff> _ignoredBuffs = [];
    private readonly FiniteList<ActiveTankBuff> _buffs = new(maxActiveBuffs); // sorted by TankBuff.order
    private readonly NetworkWorldIdMessageHandlerDelayed<AddBuffMessage> _addBuffMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<RemoveBuffMessage> _removeBuffMessageHandler;

    // On the authority only.
    private readonly Queue<ActiveTankBuff> _pendingBuffs = []; // granted, but not active yet
    private readonly Dictionary<int, NetworkTime> _buffRemovalTimes = []; // of buffs that are about to end, by local id
    private readonly Dictionary<TankBuff, ActiveTankBuff> _unstackableBuffs = [];
    private readonly UniqueIndexProvider _buffNetworkIdProvider = new(maxActiveBuffs);
    private int _currentLocalId;

    public TankBuffManager(TankComponents.Tank tank)
    {
        _tank = tank;
        _addBuffMessageHandler = new(tank.id, (message, _) => OnBuffAdded(message.activeBuff, message.playbackTime));
        _removeBuffMessageHandler = new(tank.id, (message, _) => OnBuffRemoved(message.networkId, message.playbackTime));
    }

    public ActiveTankBuff GetActiveBuff(int index) => _buffs[index];

    public void UpdateIgnoredBuffs(Settings.Tank? settings, int upgradeLevel)
    {
        _ignoredBuffs.Clear();
        settings?.AddIgnoredBuffs(_ignoredBuffs, upgradeLevel);
    }

    /// <summary>Recalculates the stats from the default stats and all active buffs.</summary>
    /// <param name="time">When the change took effect.</param>
    public void RefreshStats(NetworkTime time)
    {
        var stats = _tank.stats;
        stats.CopyFrom(_tank.defaultStats);
        for (int i = 0; i < _buffs.Count; i++)
        {
            var buff = _buffs[i].buff!;
            stats.maxHealth = buff.maxHealth.ApplyBuff(stats.maxHealth);
            stats.maxOvershield = buff.maxShield.ApplyBuff(stats.maxOvershield);
            stats.damageMultiplier = buff.damageMultiplier.ApplyBuff(stats.damageMultiplier);
            stats.additionalDamage = buff.additionalDamage.ApplyBuff(stats.additionalDamage);
            stats.maxVelocity = buff.maxVelocity.ApplyBuff(stats.maxVelocity);
        }
        _tank.OnStatsRefreshed(time);
    }

    // On the authority.

    /// <summary>Returns the handle for <see cref="RemoveBuff"/>, or default if the tank ignores the buff or has too many.</summary>
    public ActiveTankBuff AddBuff(TankBuff buff)
    {
        if (!_tank.localAuthority || _ignoredBuffs.Contains(buff))
            return default;
        if (!buff.stack && _unstackableBuffs.TryGetValue(buff, out var active))
            active = Prolong(active);
        else if (_pendingBuffs.Count + _buffs.Count < maxActiveBuffs - 1)
            active = Grant(buff); // the buff count must fit into buffNetworkIdBits
        else
            return default;
        if (!buff.stack)
            _unstackableBuffs[buff] = active;
        _addBuffMessageHandler.QueueMessage().activeBuff = active;
        return active;
    }

    private ActiveTankBuff Grant(TankBuff buff)
    {
        NetworkTime time = NetworkTime.now + buffDelay;
        var active = new ActiveTankBuff
        {
            buff = buff,
            addTime = time,
            activateTime = time,
            localId = ++_currentLocalId,
            networkId = _buffNetworkIdProvider.GetNextIndex(),
        };
        _pendingBuffs.Enqueue(active);
        return active;
    }

    private ActiveTankBuff Prolong(ActiveTankBuff active)
    {
        active.addTime = NetworkTime.now + buffDelay;
        int index = FindBuff(active.networkId);
        if (index >= 0)
            Replace(index, active);
        else
            for (int left = _pendingBuffs.Count; left > 0; left--)
            {
                var pending = _pendingBuffs.Dequeue();
                _pendingBuffs.Enqueue(pending.localId == active.localId ? active : pending);
            }
        return active;
    }

    /// <summary>Ends a buff that <see cref="AddBuff"/> returned. Does nothing if it has already ended or belongs to another tank.</summary>
    public void RemoveBuff(ActiveTankBuff active)
    {
        if (
            !_tank.localAuthority
            || active.buff == null
            || !Holds(active)
            || !_buffRemovalTimes.TryAdd(active.localId, NetworkTime.now + buffDelay)
        )
            return;
        if (!active.buff.stack)
            _unstackableBuffs.Remove(active.buff);
        _removeBuffMessageHandler.QueueMessage().networkId = active.networkId;
    }

    private bool Holds(ActiveTankBuff active)
    {
        int index = FindBuff(active.networkId);
        if (index >= 0)
            return IsSame(_buffs[index], active);
        foreach (var pending in _pendingBuffs)
            if (IsSame(pending, active))
                return true;
        return false;
    }

    private static bool IsSame(ActiveTankBuff left, ActiveTankBuff right) =>
        (left.localId, left.networkId) == (right.localId, right.networkId) && left.buff == right.buff;

    /// <summary>Called once a frame.</summary>
    public void Update()
    {
        for (int i = 0; i < _buffs.Count; i++)
            if (GetEffect(i) is { } effect)
                effect.transform.rotation = Quaternion.Identity; // does not turn with the tank
        if (_tank.localAuthority)
            UpdateWhenDue();
    }

    /// <summary>On the authority: begins and ends buffs. Also called before an input, which the owner has predicted with them.</summary>
    public void UpdateWhenDue()
    {
        while (_pendingBuffs.TryPeek(out var pending) && pending.activateTime <= NetworkTime.now)
            AddBuffToList(_pendingBuffs.Dequeue(), pending.activateTime);
        for (int i = 0; i < _buffs.Count; i++)
            if (IsOver(_buffs[i]))
                RemoveBuff(_buffs[i]);
        if (_buffRemovalTimes.Count > 0)
            DropEndedBuffs();
    }

    private static bool IsOver(ActiveTankBuff active) =>
        active.buff!.duration > 0 && NetworkTime.now - active.addTime >= active.buff.duration - buffDelay;

    private void DropEndedBuffs()
    {
        int count = _buffs.Count;
        NetworkTime endTime = default;
        for (int i = count - 1; i >= 0; i--)
        {
            var active = _buffs[i];
            if (!_buffRemovalTimes.TryGetValue(active.localId, out var removalTime) || removalTime > NetworkTime.now)
                continue;
            endTime = removalTime > endTime ? removalTime : endTime;
            _buffRemovalTimes.Remove(active.localId);
            _buffNetworkIdProvider.ReleaseIndex(active.networkId);
            RemoveFromList(i);
        }
        if (_buffs.Count < count)
            RefreshStats(endTime);
    }

    /// <summary>Called when the tank is removed. Clients need no message, as they remove the tank as well.</summary>
    public void ClearBuffs()
    {
        if (_tank.localAuthority)
        {
            foreach (var pending in _pendingBuffs)
                _buffNetworkIdProvider.ReleaseIndex(pending.networkId);
            for (int i = 0; i < _buffs.Count; i++)
                _buffNetworkIdProvider.ReleaseIndex(_buffs[i].networkId);
        }
        _pendingBuffs.Clear();
        ClearList();
        _buffRemovalTimes.Clear();
        _unstackableBuffs.Clear();
    }

    // On every peer.

    private void AddBuffToList(ActiveTankBuff active, NetworkTime time)
    {
        InsertBuff(active);
        RefreshStats(time);
        _tank.OnBuffAdded(active.buff!);
    }

    private void InsertBuff(ActiveTankBuff active)
    {
        if (_tank.isActive)
            active.effect = CreateEffect(active.buff!);
        InsertInOrder(_buffs, active);
    }

    /// <summary>After the buffs of the same order.</summary>
    private static void InsertInOrder(FiniteList<ActiveTankBuff> buffs, ActiveTankBuff active)
    {
        int index = 0;
        while (index < buffs.Count && buffs[index].buff!.order <= active.buff!.order)
            index++;
        buffs.Insert(active, index);
    }

    /// <summary>A client receives the buffs before it shows the tank, so their effects are created here.</summary>
    public void OnTankActivated()
    {
        for (int i = 0; i < _buffs.Count; i++)
            _buffs[i] = _buffs[i] with { effect = CreateEffect(_buffs[i].buff!) };
    }

    private Effect? CreateEffect(TankBuff buff)
    {
        var effects = EffectsManager.instance;
        if (effects.CreateEffect(effects.GetEffectId(buff.effectTemplate)) is not { } effect)
            return null;
        effect.player = _tank.GetSpawnBallPlayer();
        effect.transform.SetParent(_tank.transform, keepWorld: false);
        return effect;
    }

    /// <summary>Null if the effect has ended by itself; the pool may have reused it elsewhere.</summary>
    private Effect? GetEffect(int index) =>
        _buffs[index].effect is { } effect && effect.transform.parent == _tank.transform ? effect : null;

    private void Replace(int index, ActiveTankBuff active)
    {
        active.effect = _buffs[index].effect;
        _buffs[index] = active;
    }

    private void RemoveFromList(int index)
    {
        if (GetEffect(index) is { } effect)
            effect.recycler.DeactivateObject(effect);
        _buffs.RemoveAt(index);
    }

    private void ClearList()
    {
        while (_buffs.Count > 0)
            RemoveFromList(_buffs.Count - 1);
    }

    /// <summary>Returns -1 if not found.</summary>
    private int FindBuff(int networkId)
    {
        for (int i = 0; i < _buffs.Count; i++)
            if (_buffs[i].networkId == networkId)
                return i;
        return -1;
    }

    // On clients.

    /// <summary>
    /// The maximum velocity at a moment that is still to come. The owner's newest inputs reach the authority only then, and the buffs that
    /// begin or end until then are already known.
    /// </summary>
    public float GetComingMaxVelocity(NetworkTime time)
    {
        if (_addBuffMessageHandler.firstQueuedMessage == null && _removeBuffMessageHandler.firstQueuedMessage == null)
            return _tank.stats.maxVelocity;
        for (int i = 0; i < _buffs.Count; i++)
            if (!EndsUntil(time, _buffs[i].networkId))
                _comingBuffs.Add(_buffs[i]);
        for (var node = _addBuffMessageHandler.firstQueuedMessage; node != null; node = node.Next)
            if (node.Value.activeBuff is { buff: not null } added && node.Value.playbackTime <= time && FindBuff(added.networkId) < 0)
                InsertInOrder(_comingBuffs, added);
        float maxVelocity = _tank.defaultStats.maxVelocity;
        for (int i = 0; i < _comingBuffs.Count; i++)
            maxVelocity = _comingBuffs[i].buff!.maxVelocity.ApplyBuff(maxVelocity);
        _comingBuffs.Clear();
        return maxVelocity;
    }

    private bool EndsUntil(NetworkTime time, int networkId)
    {
        for (var node = _removeBuffMessageHandler.firstQueuedMessage; node != null; node = node.Next)
            if (node.Value.networkId == networkId && node.Value.playbackTime <= time)
                return true;
        return false;
    }

    private void OnBuffAdded(ActiveTankBuff active, NetworkTime time)
    {
        if (active.buff == null)
            return;
        int index = FindBuff(active.networkId);
        if (index < 0)
            AddBuffToList(active, time);
        else
            Replace(index, active); // its duration was restarted, or it was already part of the network state
    }

    private void OnBuffRemoved(int networkId, NetworkTime time)
    {
        int index = FindBuff(networkId);
        if (index < 0)
            return;
        RemoveFromList(index);
        RefreshStats(time);
    }

    /// <summary>
    /// Includes pending buffs, as a client that starts to see the tank now has missed their messages. After reading, the caller
    /// refreshes the stats.
    /// </summary>
    public void SerializeNetworkState(BitWriter writer)
    {
        int count = _pendingBuffs.Count + _buffs.Count - _buffRemovalTimes.Count;
        writer.Write(count, buffNetworkIdBits, writeSign: false);
        for (int i = 0; i < _buffs.Count; i++)
            WriteBuff(writer, _buffs[i]);
        foreach (var pending in _pendingBuffs)
            WriteBuff(writer, pending);
    }

    private void WriteBuff(BitWriter writer, ActiveTankBuff active)
    {
        if (_buffRemovalTimes.ContainsKey(active.localId))
            return;
        writer.Write(active.networkId, buffNetworkIdBits, writeSign: false);
        TankBuff.WriteTankBuffReference(writer, active.buff!);
    }

    public void DeserializeNetworkState(BitReader reader)
    {
        ClearList();
        for (int left = reader.ReadInt(buffNetworkIdBits, readSign: false); left > 0; left--)
        {
            var active = new ActiveTankBuff
            {
                networkId = reader.ReadInt(buffNetworkIdBits, readSign: false),
                buff = TankBuff.ReadTankBuffReference(reader),
            };
            if (active.buff != null)
                InsertBuff(active);
        }
    }
}
