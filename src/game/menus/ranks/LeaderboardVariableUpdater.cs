/*
 * Copies the leaderboards into a tree of named variables whenever they are refreshed. Initialize
 * finds the collection and subscribes to the refresh. From then on each refresh updates the list
 * of leaderboards, where WriteLeaderboard fills one record and calls WritePlayer for each of its
 * users. The names in the static classes are the keys under which the values are stored.
 */
using Social;
using UIDesigner;

namespace Game;

/// <summary>The variables of the asset LeaderboardVariables that code uses.</summary>
public static class LeaderboardVariables
{
    public static readonly VariableName<CustomObjectListVariable> leaderboards = new("leaderboards");
}

/// <summary>The variables of a leaderboard in that list.</summary>
public static class LeaderboardRecord
{
    public static readonly VariableName<StringVariable> name = new("name");
    public static readonly VariableName<CustomObjectListVariable> players = new("players");
}

/// <summary>The variables of a ranked player.</summary>
public static class RankedPlayerRecord
{
    public static readonly VariableName<IntVariable> rank = new("rank");
    public static readonly VariableName<IntVariable> score = new("score");
    public static readonly VariableName<StringVariable> name = new("name");
    public static readonly VariableName<BoolVariable> localUser = new("localUser");
}

/// <summary>Writes the leaderboards into the LeaderboardVariables. No screen binds them yet: the page of ranks is a <see cref="UI.LeaderboardList"/>.</summary>
public static class LeaderboardVariableUpdater
{
    private static GlobalVariableCollection? _leaderboardVariables;

    public static void Initialize()
    {
        // The collection also marks that the subscription exists, so a second call does not add
        // the handler twice.
        if (_leaderboardVariables != null)
            return;
        // The key is the name of the class, so renaming LeaderboardVariables also changes which
        // collection is looked up.
        _leaderboardVariables = GlobalVariableCollection.variableCollections[nameof(LeaderboardVariables)];
        Leaderboard.onLeaderboardsRefreshed += OnLeaderboardsRefreshed;
    }

    private static void OnLeaderboardsRefreshed() =>
        _leaderboardVariables?.UpdateList(LeaderboardVariables.leaderboards, Leaderboard.leaderboards, WriteLeaderboard);

    private static void WriteLeaderboard(Leaderboard leaderboard, CustomObject record)
    {
        record.UpdateList(LeaderboardRecord.players, leaderboard.usersList, WritePlayer);
        record.Set(LeaderboardRecord.name, leaderboard.settings.displayName.text);
    }

    private static void WritePlayer(SocialUserLeaderboard player, CustomObject record)
    {
        // Positions count from 0 and ranks from 1: position 0 is written as rank 1.
        record.Set(RankedPlayerRecord.rank, player.position + 1);
        record.Set(RankedPlayerRecord.score, player.score);
        record.Set(RankedPlayerRecord.name, player.name);
        record.Set(RankedPlayerRecord.localUser, player.playerId == SocialUser.localUser.playerId);
    }
}
