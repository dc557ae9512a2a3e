namespace Utilities.Networking;

/// <summary>A pooled replicated component. Clients show and hide their copy with the same playback delay as everything else.</summary>
public abstract class NetworkWorldPooledBehaviour<T> : NetworkWorldBehaviour, IRecycleable<T>
    where T : NetworkWorldPooledBehaviour<T>
{
    private const double never = -1;

    public LinkedListNode<T> node { get; set; } = null!;
    public Recycler<T> recycler { get; set; } = null!;

    private double _activateTime = never;
    private double _deactivateTime = never;

    internal bool shouldActivate => _activateTime <= Time.time && (canActivate || _activateTime + playbackDelay <= Time.time);
    internal bool shouldDeactivate => _deactivateTime >= 0 && _deactivateTime <= Time.time;

    public virtual void OnAdd() => sceneObject.SetActive(false);

    public virtual void OnActivate()
    {
        sceneObject.SetActive(true);
        _activateTime = never;
        ActivateId();
    }

    public virtual void OnDeactivate()
    {
        sceneObject.SetActive(false);
        _deactivateTime = never;
        DeactivateId();
    }

    /// <summary>Shows the object once the playback delay has passed.</summary>
    /// <param name="messageDelay">How many seconds ago the server created the object.</param>
    public void ScheduleActivation(float messageDelay) => _activateTime = Time.time - messageDelay + GetActivateDelay();

    public void ScheduleDeactivation(float messageDelay) => _deactivateTime = Math.Max(0, Time.time - messageDelay + GetDeactivateDelay());

    /// <summary>On clients: false holds the object back after its delay, but for no longer than the playback delay.</summary>
    protected virtual bool canActivate => true;

    protected virtual float GetActivateDelay() => playbackDelay;

    protected virtual float GetDeactivateDelay() => playbackDelay;

    private float playbackDelay => localAuthority || localOwner ? 0 : NetworkWorld.instance!.clientPlaybackDelay;
}
