namespace Utilities.Networking;

/// <summary>
/// Limits what one client can make the server do, over all objects and message types. An honest one spends a third of it, and after a
/// stall of some seconds at most half of the reserve: its tank stops while 32 inputs are unanswered.
/// </summary>
internal sealed class RequestBudget() : Budget(perSecond: 400, maximum: 1600)
{
    public const int messageCost = 1;

    /// <summary>Disconnects a client that has spent everything.</summary>
    public void Spend(int cost)
    {
        if (Take(cost) < cost)
            throw new NetworkMessageException("Too Many Requests");
    }
}
