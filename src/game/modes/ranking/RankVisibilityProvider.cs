namespace Game;

/// <summary>Makes objects visible to everybody while the participant is among the best.</summary>
/// <param name="visibleRanks">How many of the best everybody sees.</param>
public abstract class RankVisibilityProvider(IRankedParticipant participant, int visibleRanks) : INetworkWorldConnectionVisibilityProvider
{
    public bool IsConnectionVisible(NetworkTransportConnection connection) => participant.rank < visibleRanks;

    public void AddViewers(NetworkWorldViewers viewers)
    {
        if (participant.rank < visibleRanks)
            viewers.AddAll();
    }
}
