namespace Game;

/// <summary>
/// Speed-hack protection: limits the total duration of a client's inputs, in milliseconds, to the time that has passed on the server,
/// with some reserve for network jitter.
/// </summary>
internal sealed class InputTimeBudget() : Budget(perSecond: 1050, maximum: 1100);
