/*
 * Checks, on one client of a six-player match, how the team list orders its rows, copes with a
 * join request that gets no reply, and works beside separate join and create dialogs. Open builds
 * the match from the two text sheets, arranges the teams on the server, shows the list to player 5
 * and lets time pass before a test looks at it. The tests act and read inside client.Run or
 * server.Run, and call match.Advance in between so that messages can travel. Static lambdas cannot
 * capture locals, so team ids go in as arguments and the dialogs sit in static fields.
 */
using Game.UI;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfMenus;

/// <summary>The list of teams on a client, with simple rows.</summary>
public sealed class TeamMenuTests
{
    /// <summary>
    /// New sits under Rows but has no TeamSelectionListElement, so the rows property never lists
    /// it.
    /// </summary>
    private const string arena = """
          Teams                                 anchorMin=(0, 0)  anchorMax=(1, 1)
            + Canvas
            + ScrollView                        content=Rows
            + UI.TeamSelectionList              listElementTemplate=Row  addTeamButton=Rows/New
            Rows                                anchor=(0, 0.5)
              New                               anchor=(0, 0.5)  sizeDelta=(300, 400)

        """;
    /// <summary>
    /// The dialog test loads TeamDialog and CreationDialog by name, so the names must match.
    /// TeamDialog has two places, enough for player 6 and one player who joins.
    /// </summary>
    private const string templates = """
        template Row                            anchor=(0, 0.5)  sizeDelta=(300, 400)
          + UI.TeamSelectionListElement         info=Info  joinButton=Join
          + UI.TeamInfo Info                    teamName=Name/Text  teamIcon=Name/Image
          Name                                  sizeDelta=(300, 20)
            + Text
            + Image
          Join                                  sizeDelta=(300, 40)
        template TeamDialog
          + UI.TeamInfoMenu                     joinButton=Join/SingleClickButton  players=[First/UI.TeamInfoMenuPlayer Second/UI.TeamInfoMenuPlayer]
          Join
            + SingleClickButton
          First : Place
          Second : Place
        template CreationDialog
          + UI.TeamCreationMenu                 teamName=Name/TextField  createButton=Go/SingleClickButton
          Name
            + TextField                         label=Words/Text
            Words
              + Text
          Go
            + SingleClickButton
        template Place
          + Image
          + UI.TeamInfoMenuPlayer               background=Image  player=Card/UI.TankPlayer
          Card
            + UI.TankPlayer                     playerName=Text  tankSettingsImage=Image
            + Text
            + Image
        template TankPlayerControllerInput
          + TankPlayerController                cameraTemplate=Eye
        template Eye
          + TankPlayerControllerCamera          cameraFollow=CameraFollow  listener=TankPlayerControllerCameraPreCullListener  cameraShake=TransformShake
          + CameraFollow                        camera=Camera
          + Camera
          + TankPlayerControllerCameraPreCullListener
          + TransformShake
        """;

    /// <summary>
    /// Takes the first list found and throws if there is none, so the arena must be loaded.
    /// </summary>
    private static TeamSelectionList menu
    {
        get
        {
            var found = new List<TeamSelectionList>();
            Scenes.FindAll(found);
            return found[0];
        }
    }

    /// <summary>The owner of each team in the list, with a star where the player may join.</summary>
    private static string rows
    {
        get
        {
            var found = new List<TeamSelectionListElement>();
            Scenes.FindAll(found);
            // The search need not follow the order on screen, so the rows are sorted by position
            // from left to right.
            found.Sort(static (left, right) => left.transform.anchoredPosition.X.CompareTo(right.transform.anchoredPosition.X));
            return string.Join(' ', found.Select(static row => row.item.owner.userId + (row.joinButton.sceneObject.activeSelf ? "*" : "")));
        }
    }

    /// <summary>
    /// Player 1's team ends up full with 2, 3 and 4 in it, while 5 and 6 are alone in theirs.
    /// Clients count from 0 and players from 1, so client 4 is player 5.
    /// </summary>
    private static PlayerMatch Open()
    {
        var match = new PlayerMatch(clients: 6, delay: 0.05, arena: arena, more: ("controllers.sheet", templates));
        match.server.Run(static () =>
        {
            GetPlayer(5).CreateTeam();
            GetPlayer(6).CreateTeam();
            for (int number = 2; number <= 4; number++)
                GetPlayer(number).JoinTeam(GetPlayer(1).team);
        });
        match.clients[4].Run(static () => menu.Show());
        match.Advance(seconds: 1);
        return match;
    }

    [Test]
    public void TheOwnTeamIsFirstAndFullOnesAreLast()
    {
        using var match = Open();
        // The own team has no star, 6 has room and gets one, and 1 has its four members and goes
        // to the end.
        Assert.That(match.clients[4].Run(static () => rows), Is.EqualTo("5 6* 1"));
    }

    /// <summary>The server does not answer when it refuses.</summary>
    [Test]
    public void ARefusedRequestDoesNotBlockTheNextOne()
    {
        using var match = Open();
        Peer client = match.clients[4];
        int full = match.server.Run(static () => GetPlayer(1).team.teamId);
        client.Run(full, static team => menu.JoinTeam(new(team)));
        match.Advance(seconds: 1);
        // Without an answer the request is still pending after one second. The next one is made
        // three seconds later and must go through.
        Assert.That(client.Run(static () => menu.requestingJoinTeam));
        match.Advance(seconds: 3);
        client.Run(match.server.Run(static () => GetPlayer(6).team.teamId), static team => menu.JoinTeam(new(team)));
        match.Advance(seconds: 1);
        // Team 5 is gone because its only member left it. Team 6 is now the own one, so it leads
        // and loses its star.
        Assert.That(client.Run(static () => rows), Is.EqualTo("6 1"));
    }

    private static TeamInfoMenu _info = null!;
    private static TeamCreationMenu _creation = null!;

    [Test]
    public void ATeamCanAlsoBeJoinedAndCreatedInDialogsOfTheirOwn()
    {
        using var match = Open();
        Peer client = match.clients[4];
        client.Run(
            match.server.Run(static () => GetPlayer(6).team.teamId),
            static team =>
            {
                _info = SceneObject.Copy(Resources.Load<TeamInfoMenu>("TeamDialog")!);
                _creation = SceneObject.Copy(Resources.Load<TeamCreationMenu>("CreationDialog")!);
                _info.SetTeam(new(team));
            }
        );
        match.Advance(seconds: 1);
        Assert.That(client.Run(static () => DescribeInfo()), Is.EqualTo("Player 6, join"));
        client.Run(static () =>
        {
            _info.JoinTeam();
            _info.joinButton.hasBeenClicked = true;
        });
        match.Advance(seconds: 1);
        // Two cards are active, and the own one has an empty name, so joining "Player 6" and ""
        // leaves the comma at the end. The button is hidden, or "join" would follow.
        Assert.That(client.Run(static () => DescribeInfo()), Is.EqualTo("Player 6, "), "the own card has words of its own");

        client.Run(static () => _creation.Show());
        Assert.That(client.Run(static () => _creation.teamName.text), Is.EqualTo("Team"));
        client.Run(static () => _creation.OnCreateClicked());
        match.Advance(seconds: 1);
        Assert.That(client.Run(static () => (localPlayer.ownsTeam, _creation.sceneObject.activeSelf)), Is.EqualTo((true, false)));
        match.Advance(seconds: 2);
        // Creating a team took player 5 out of team 6, so the dialog is back to one card, and its
        // button can be used again despite the earlier click.
        Assert.That(client.Run(static () => (DescribeInfo(), _info.joinButton.interactable)), Is.EqualTo(("Player 6, join", true)));
    }

    /// <summary>
    /// Lists the names on the active cards and adds "join" only while the button is shown.
    /// </summary>
    private static string DescribeInfo()
    {
        var shown = _info
            .players.Where(static place => place.player.sceneObject.activeSelf)
            .Select(static place => place.player.playerName.text);
        return string.Join(", ", _info.joinButton.sceneObject.activeSelf ? [.. shown, "join"] : shown);
    }
}
