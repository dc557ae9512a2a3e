namespace Game;

/// <summary>The maximum velocity of a tank now and before its last change, because inputs may be older than the change.</summary>
internal sealed class MaxVelocityHistory
{
    private float _current;
    private float _former;
    private NetworkTime _changeTime;

    public void Add(float maxVelocity, NetworkTime time)
    {
        if (maxVelocity == _current)
            return;
        _former = _current;
        _current = maxVelocity;
        _changeTime = time;
    }

    public float GetAt(NetworkTime time) => time < _changeTime ? _former : _current;
}
