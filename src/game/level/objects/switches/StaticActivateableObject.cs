namespace Game;

/// <summary>
/// A level object that switches turn on and off. The authority decides, and all peers show the change at the same time, a little later.
/// </summary>
public abstract class StaticActivateableObject : TriggerableStaticObject
{
    /// <summary>A change that was decided and waits for its delay.</summary>
    private readonly record struct PendingActivationRequest(bool active, NetworkTime time, TankPlayer.TankPlayerReference player);

    /// <summary>How many switches must be on at the same time.</summary>
    public int minimumActivationCount = 1;

    /// <summary>Seconds until it is on.</summary>
    public float switchOnDelay = 0.3f;

    /// <summary>Seconds until it is off.</summary>
    public float switchOffDelay = 0.3f;
    public AudioSource? activateAudioSource;
    public AudioSource? deactivateAudioSource;
    public AudioSource? activeLoop;
    public AudioSource? inactiveLoop;

    /// <summary>The state that shows.</summary>
    public bool active { get; private set; }

    /// <summary>When the pending state shows.</summary>
    private protected NetworkTime changeTime { get; private set; }

    /// <summary>Seconds in which the change reaches all peers.</summary>
    private const float minimumActivationDelay = 0.3f;

    private readonly List<PendingActivationRequest> _pendingActivationRequests = [];
    private NetworkWorldIdMessageHandlerDelayed<StaticTriggerableVolumeChangeActiveMessage> _changeActiveMessageHandler = null!;
    private Routine? _processPendingRequestsRoutine;
    private int _activationCount; // below 0 after more deactivations than activations
    private bool _activated;
    private bool _pendingActive;

    /// <summary>Subclasses find their parts first.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        _changeActiveMessageHandler = new(id, OnChangeActiveMessageReceived);
        RefreshActiveState();
    }

    // Called by switches, on every peer.

    /// <returns>Seconds until it shows here. Remote tanks are shown late, so less is left for those who watch them.</returns>
    [TriggerableStaticObjectMethod("Activate", 0)]
    public float Activate(TankPlayer.TankPlayerReference player)
    {
        CountActivation(1, player);
        return player.localOwner ? switchOnDelay : switchOnDelay - NetworkWorld.instance!.clientPlaybackDelay;
    }

    [TriggerableStaticObjectMethod("Deactivate", 1)]
    public float Deactivate(TankPlayer.TankPlayerReference player)
    {
        CountActivation(-1, player);
        return 0;
    }

    // On the authority.

    private void CountActivation(int change, TankPlayer.TankPlayerReference player)
    {
        if (!localAuthority)
            return;
        _activationCount += change;
        if (_activated == _activationCount >= minimumActivationCount)
            return;
        _activated = !_activated;
        OnSwitchHubActiveChanged(_activated, player);
    }

    /// <summary>The change cancels earlier ones that would happen later.</summary>
    protected virtual void OnSwitchHubActiveChanged(bool active, TankPlayer.TankPlayerReference player)
    {
        float lead = (active ? switchOnDelay : switchOffDelay) - minimumActivationDelay;
        var time = NetworkTime.now + lead;
        _pendingActivationRequests.RemoveAll(request => request.time >= time);
        if (lead <= 0 || Maths.Approximately(lead, 0))
        {
            BeginChangeActive(active, player);
            return;
        }
        _pendingActivationRequests.Add(new(active, time, player));
        if (_processPendingRequestsRoutine is not { isRunning: true })
            _processPendingRequestsRoutine = StartRoutine(ProcessPendingRequests());
    }

    private Steps ProcessPendingRequests()
    {
        while (_pendingActivationRequests.Count > 0)
        {
            yield return Wait.Frame;
            for (int i = 0; i < _pendingActivationRequests.Count; i++)
            {
                var request = _pendingActivationRequests[i];
                if (request.time > NetworkTime.now)
                    continue;
                _pendingActivationRequests.RemoveAt(i--);
                BeginChangeActive(request.active, request.player);
            }
        }
    }

    private void BeginChangeActive(bool active, TankPlayer.TankPlayerReference player)
    {
        if (active == _pendingActive)
            return;
        _pendingActive = active;
        var message = _changeActiveMessageHandler.QueueMessage();
        message.active = active;
        message.player = player;
        changeTime = NetworkTime.now + minimumActivationDelay;
        StartRoutine(ChangeActive(active, player, changeTime));
    }

    // On every peer.

    private void OnChangeActiveMessageReceived(StaticTriggerableVolumeChangeActiveMessage message, float lateness)
    {
        _pendingActive = message.active;
        changeTime = message.creationTime + minimumActivationDelay;
        StartRoutine(ChangeActive(message.active, message.player, changeTime));
    }

    /// <summary>The state at a moment around now: a change is known before it shows.</summary>
    private protected bool IsActiveAt(NetworkTime time) => _pendingActive == time >= changeTime;

    private Steps ChangeActive(bool active, TankPlayer.TankPlayerReference player, NetworkTime time)
    {
        do yield return Wait.Frame; // also when it is due, because an earlier change may end its wait only now
        while (NetworkTime.now < time);
        this.active = active;
        if (active)
            OnActivate(player);
        else
            OnDeactivate(player);
        (active ? activateAudioSource : deactivateAudioSource).OrNull()?.Play();
        RefreshActiveState();
    }

    /// <summary>Shows the state, whatever was shown before.</summary>
    protected virtual void RefreshActiveState()
    {
        (active ? inactiveLoop : activeLoop).OrNull()?.Stop();
        (active ? activeLoop : inactiveLoop).OrNull()?.Play();
    }

    protected abstract void OnActivate(TankPlayer.TankPlayerReference player);

    protected abstract void OnDeactivate(TankPlayer.TankPlayerReference player);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) => writer.Write(_pendingActive);

    /// <summary>Shows at once what the object is about to become.</summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        StopRoutines();
        active = _pendingActive = reader.ReadBool();
        changeTime = default;
        RefreshActiveState();
    }
}

/// <summary>An object turns on or off.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class StaticTriggerableVolumeChangeActiveMessage : NetworkWorldIdMessage<StaticTriggerableVolumeChangeActiveMessage>
{
    public bool active;
    public TankPlayer.TankPlayerReference player;

    /// <summary>Handled at once: the object itself waits until the change is due.</summary>
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(active);
        TankPlayer.SerializeTankPlayerReference(writer, player);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        active = reader.ReadBool();
        player = TankPlayer.DeserializeTankPlayerReference(reader);
    }
}
