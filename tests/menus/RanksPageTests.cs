/*
 * Has two accounts score kills on a game server and checks the leaderboard as Ada sees it, in the
 * rows of the page and in the variables behind them. Both players must be logged in and admitted
 * to the lobby before kills are reported, and the leaderboard is initialized after the kills, so
 * that they are there when it loads.
 */
using Game;
using Game.UI;
using Social;
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>The page with the leaderboards of the backend.</summary>
public sealed class RanksPageTests : AccountTest
{
    [Test]
    public void ThePageShowsTheBestPlayersAndCallsTheOwnRowYou()
    {
        var ben = StartGame("Ben");
        ben.Run(static () => AccountPeer.LogIn());
        Settle(ben);
        ben.Run(static () => SocialUser.localUser.SetName("Benjamin", null));
        var ada = StartGame("Ada", fresh: true);
        ada.Run(static () => AccountPeer.LogIn());
        Peer.Step(seconds: 0.8, frames: 30, ben, ada);
        string adaId = GetPlayerId(ada),
            benId = GetPlayerId(ben);
        var lobby = StartServer();
        backend.Admit(lobby, adaId);
        backend.Admit(lobby, benId);
        // The first id is the one credited: two kills for Ben and one for Ada give the scores 2
        // and 1 expected below.
        Kill(lobby, benId, adaId);
        Kill(lobby, benId, adaId);
        Kill(lobby, adaId, benId);

        ada.Run(static () => Leaderboard.Initialize());
        ada.Run(static () => LeaderboardVariableUpdater.Initialize());
        ada.Run(static () =>
        {
            SceneObject.Copy(Resources.Load<MenuTab>("menus/RanksPage")!);
        });
        Settle(ada);
        Assert.That(ada.Run(static () => ReadFirstBoard()), Is.EqualTo("Destroyed today: 1. Benjamin 2, 2. YOU 1"));
        // The variables keep Ada's real name and mark her row with True; only the page turns it
        // into "YOU".
        Assert.That(ada.Run(static () => ReadVariables()), Is.EqualTo("Destroyed today: 1 Benjamin 2 False, 2 Player 1 True"));
    }

    private static string ReadFirstBoard()
    {
        var boards = new List<LeaderboardListLeaderboard>();
        // Includes inactive boards, so the one wanted is found by its name even if it is not on
        // view.
        Scenes.FindAll(boards, inactive: true);
        var board = boards.Single(static found => found.nameText.text == "Destroyed today");
        // Rows without a player stay in the list but are switched off.
        var rows = board.users.Where(static row => row.sceneObject.activeSelf);
        return board.nameText.text
            + ": "
            + string.Join(", ", rows.Select(static row => $"{row.positionText.text} {row.nameText.text} {row.scoreText.text}"));
    }

    private static string ReadVariables()
    {
        var variables = GlobalVariableCollection.variableCollections[nameof(LeaderboardVariables)]!;
        // Takes the board by position, unlike ReadFirstBoard, so the test also requires "Destroyed
        // today" to be the first.
        var board = variables.customObjectListVariables[LeaderboardVariables.leaderboards]![0]!.value!;
        var players = board.customObjectListVariables[LeaderboardRecord.players]!;
        return board.stringVariables[LeaderboardRecord.name]!.value
            + ": "
            + string.Join(", ", Enumerable.Range(0, players.count).Select(i => Describe(players[i]!.value!)));
    }

    private static string Describe(CustomObject player) =>
        $"{player.intVariables[RankedPlayerRecord.rank]!.value} {player.stringVariables[RankedPlayerRecord.name]!.value} "
        + $"{player.intVariables[RankedPlayerRecord.score]!.value} {player.boolVariables[RankedPlayerRecord.localUser]!.value}";
}
