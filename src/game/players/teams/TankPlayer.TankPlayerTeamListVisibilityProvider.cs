namespace Game;

public partial class TankPlayer
{
    /// <summary>Shows the list of teams to those who are looking at it.</summary>
    public static INetworkWorldConnectionVisibilityProvider teamListVisibilityProvider { get; } = new TankPlayerTeamListVisibilityProvider();

    private bool _viewingTeamList;

    private sealed class TankPlayerTeamListVisibilityProvider : INetworkWorldConnectionVisibilityProvider
    {
        public bool IsConnectionVisible(NetworkTransportConnection connection) =>
            GetTankPlayerForConnection(connection)?._viewingTeamList ?? false;
    }
}
