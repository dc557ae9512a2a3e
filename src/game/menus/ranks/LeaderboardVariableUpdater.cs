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

/// <summary>Writes the leaderboards into the LeaderboardVariables, for screens made of bound parts.</summary>
public static class LeaderboardVariableUpdater
{
    private static GlobalVariableCollection? _leaderboardVariables;

    public static void Initialize()
    {
        if (_leaderboardVariables != null)
            return;
        _leaderboardVariables = GlobalVariableCollection.variableCollections[nameof(LeaderboardVariables)];
        Leaderboard.onLeaderboardsRefreshed += OnLeaderboardsRefreshed;
    }

    private static void OnLeaderboardsRefreshed() =>
        _leaderboardVariables
            ?.customObjectListVariables[LeaderboardVariables.leaderboards]
            ?.Update(Leaderboard.leaderboards, WriteLeaderboard);

    private static void WriteLeaderboard(Leaderboard leaderboard, CustomObject record)
    {
        record.customObjectListVariables[LeaderboardRecord.players]?.Update(leaderboard.usersList, WritePlayer);
        record.stringVariables[LeaderboardRecord.name]?.SetValue(leaderboard.settings.displayName.text);
    }

    private static void WritePlayer(SocialUserLeaderboard player, CustomObject record)
    {
        record.intVariables[RankedPlayerRecord.rank]?.SetValue(player.position + 1);
        record.intVariables[RankedPlayerRecord.score]?.SetValue(player.score);
        record.stringVariables[RankedPlayerRecord.name]?.SetValue(player.name);
        record.boolVariables[RankedPlayerRecord.localUser]?.SetValue(player.playerId == SocialUser.localUser.playerId);
    }
}
