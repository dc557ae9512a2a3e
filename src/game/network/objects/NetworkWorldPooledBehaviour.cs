namespace Utilities.Networking;

/// <summary>A pooled replicated component. Clients show and hide their copy with the same playback delay as everything else.</summary>
public abstract class NetworkWorldPooledBehaviour<T> : NetworkWorldBehaviour, IRecycleable<T>
    where T : NetworkWorldPooledBehaviour<T>
{
    public LinkedListNode<T> node { get; set; } = null!;
    public Recycler<T> recycler { get; set; } = null!;

    private NetworkTime _activateTime;
    private NetworkTime _deactivateTime = NetworkTime.never;

    internal bool shouldActivate => _activateTime <= NetworkTime.now && (canActivate || _activateTime + playbackDelay <= NetworkTime.now);
    internal bool shouldDeactivate => _deactivateTime <= NetworkTime.now;

    public virtual void OnAdd() => sceneObject.SetActive(false);

    public virtual void OnActivate()
    {
        sceneObject.SetActive(true);
        _activateTime = default;
        ActivateId();
    }

    public virtual void OnDeactivate()
    {
        sceneObject.SetActive(false);
        _deactivateTime = NetworkTime.never;
        DeactivateId();
    }

    /// <summary>Shows the object once the playback delay has passed.</summary>
    /// <param name="messageDelay">How many seconds ago the server created the object.</param>
    public void ScheduleActivation(float messageDelay) => _activateTime = NetworkTime.now - messageDelay + GetActivateDelay();

    public void ScheduleDeactivation(float messageDelay) => _deactivateTime = NetworkTime.now - messageDelay + GetDeactivateDelay();

    /// <summary>On clients: false holds the object back after its delay, but for no longer than the playback delay.</summary>
    protected virtual bool canActivate => true;

    protected virtual float GetActivateDelay() => playbackDelay;

    protected virtual float GetDeactivateDelay() => playbackDelay;

    private float playbackDelay => localAuthority || localOwner ? 0 : NetworkWorld.instance!.clientPlaybackDelay;
}
