/*
 * Lets generic ranking code treat players and teams alike through static members that are resolved
 * by the type argument. TankPlayer and TankPlayerTeam implement them explicitly and forward to
 * their existing events and references. Records are keyed by the index that GetIndex returns, so
 * it must match the id.index of the owner.
 */
namespace Game;

/// <summary>Who has places in a ranking: the players or the teams of a match.</summary>
/// <typeparam name="T">The type itself.</typeparam>
public interface IRankedOwner<T> : INetworkWorldConnectionVisibilityProvider
    where T : IRankedOwner<T>
{
    static abstract event Action<T>? onAdded;
    static abstract event Action<T>? onRemoved;

    /// <summary>
    /// Takes an index instead of an owner, so the caller need not hold the object itself.
    /// </summary>
    static abstract string GetName(int index);
    static abstract TankPlayerTeam.TankPlayerTeamReference GetTeam(int index);

    /// <summary>The index of the player, or of the team that the player is in.</summary>
    static abstract int GetIndex(TankPlayer.TankPlayerReference player);
}

public partial class TankPlayer : IRankedOwner<TankPlayer>
{
    /// <summary>
    /// Has no handler list of its own: a handler added here lands in onPlayerAdded and can be
    /// removed through either event.
    /// </summary>
    static event Action<TankPlayer>? IRankedOwner<TankPlayer>.onAdded
    {
        add => onPlayerAdded += value;
        remove => onPlayerAdded -= value;
    }

    static event Action<TankPlayer>? IRankedOwner<TankPlayer>.onRemoved
    {
        add => onPlayerRemoved += value;
        remove => onPlayerRemoved -= value;
    }

    /// <summary>
    /// A reference without a name yields an empty string, because the interface promises a value
    /// that is not null.
    /// </summary>
    static string IRankedOwner<TankPlayer>.GetName(int index) => new TankPlayerReference(index).name ?? "";

    static TankPlayerTeam.TankPlayerTeamReference IRankedOwner<TankPlayer>.GetTeam(int index) => new TankPlayerReference(index).team;

    static int IRankedOwner<TankPlayer>.GetIndex(TankPlayerReference player) => player.playerId;
}

public partial class TankPlayerTeam : IRankedOwner<TankPlayerTeam>
{
    static event Action<TankPlayerTeam>? IRankedOwner<TankPlayerTeam>.onAdded
    {
        add => onTeamAdded += value;
        remove => onTeamAdded -= value;
    }

    static event Action<TankPlayerTeam>? IRankedOwner<TankPlayerTeam>.onRemoved
    {
        add => onTeamRemoved += value;
        remove => onTeamRemoved -= value;
    }

    static string IRankedOwner<TankPlayerTeam>.GetName(int index) => new TankPlayerTeamReference(index).name;

    /// <summary>
    /// A team's index is already the team's reference, whereas a player's has to be followed to the
    /// team.
    /// </summary>
    static TankPlayerTeamReference IRankedOwner<TankPlayerTeam>.GetTeam(int index) => new(index);

    /// <summary>
    /// Leads from any member to the team, so a player in team 2 finds the record with index 2.
    /// </summary>
    static int IRankedOwner<TankPlayerTeam>.GetIndex(TankPlayer.TankPlayerReference player) => player.team.teamId;
}
