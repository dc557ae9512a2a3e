namespace Game;

/// <summary>
/// The time at which a player's inputs count on the authority. They arrive in bursts, but this clock runs as evenly as the owner made them.
/// So the owner's prediction knows which input is the first after a change, such as the end of a buff.
/// </summary>
internal sealed class InputClock
{
    private const double pace = 1.01; // makes up for time that was lost
    private const double longestLag = 0.3;

    private NetworkTime _time;

    /// <summary>Counts an input and returns its time. The owner does so when the authority has answered.</summary>
    /// <param name="duration">In seconds; 0 while the tank cannot move.</param>
    /// <param name="now">When the authority processes the input. Its own time is never later.</param>
    public NetworkTime Advance(double duration, NetworkTime now)
    {
        _time += duration * pace;
        if (duration == 0 || _time > now || _time < now - longestLag)
            _time = now;
        return _time;
    }

    /// <summary>The time of an input that was made some seconds after the last one counted.</summary>
    public NetworkTime Predict(double seconds) => _time + seconds * pace;
}
