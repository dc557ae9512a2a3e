/*
 * Decides per viewer which scene objects are active. The constructor folds its three arrays into
 * one list with a flag set per object, and Show works out which flags fit the viewer and switches
 * each object by them. Show must run again whenever the viewer or a team changes.
 */
namespace Game;

/// <summary>Objects that are visible to teammates, to enemies or to their owner. An object may be in several lists.</summary>
internal sealed class TeamObjects
{
    [Flags]
    private enum Viewers
    {
        None = 0,
        Teammates = 1,
        Enemies = 2,
        Player = 4,
    }

    private readonly List<(SceneObject thing, Viewers viewers)> _things = [];

    public TeamObjects(SceneObject[] teammateObjects, SceneObject[] enemyObjects, SceneObject[] playerObjects)
    {
        Add(teammateObjects, Viewers.Teammates);
        Add(enemyObjects, Viewers.Enemies);
        Add(playerObjects, Viewers.Player);
    }

    private void Add(SceneObject[] things, Viewers viewers)
    {
        // Merging gives an object in several lists one entry, so Show sets it once and a later
        // list cannot hide what an earlier one showed.
        foreach (var thing in things)
        {
            int known = _things.FindIndex(other => other.thing == thing);
            if (known < 0)
                _things.Add((thing, viewers));
            else
                _things[known] = (thing, _things[known].viewers | viewers);
        }
    }

    /// <param name="owner">The player who owns the objects.</param>
    public void Show(
        TankPlayer.TankPlayerReference owner,
        TankPlayer viewer,
        bool playerCountsAsTeammate = false,
        bool playerCountsAsEnemy = false
    )
    {
        bool isOwn = owner == viewer,
            isTeammate = !viewer.team.isNullReference && owner.team == viewer.team;
        // A viewer without a team is never a teammate. With the defaults an owner gets only Player
        // (4), so an object listed for teammates and player (1 | 4 = 5) shows.
        var present =
            (isTeammate && (!isOwn || playerCountsAsTeammate) ? Viewers.Teammates : 0)
            | ((isOwn ? playerCountsAsEnemy : !isTeammate) ? Viewers.Enemies : 0)
            | (isOwn ? Viewers.Player : 0);
        foreach (var (thing, viewers) in _things)
            thing.SetActive((viewers & present) != 0);
    }
}
