using Game.UI;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfMenus;

/// <summary>The list of teams on a client, with simple rows.</summary>
public sealed class TeamMenuTests
{
    private const string arena = """
          Teams                                 anchorMin=(0, 0)  anchorMax=(1, 1)
            + Canvas
            + ScrollView                        content=Rows
            + UI.TeamSelectionList              listElementTemplate=Row  addTeamButton=Rows/New
            Rows                                anchor=(0, 0.5)
              New                               anchor=(0, 0.5)  sizeDelta=(300, 400)

        """;
    private const string templates = """
        template Row                            anchor=(0, 0.5)  sizeDelta=(300, 400)
          + UI.TeamSelectionListElement         info=Info  joinButton=Join
          + UI.TeamInfo Info                    teamName=Name/Text  teamIcon=Name/Image
          Name                                  sizeDelta=(300, 20)
            + Text
            + Image
          Join                                  sizeDelta=(300, 40)
        template TankPlayerControllerInput
          + TankPlayerController                cameraTemplate=Eye
        template Eye
          + TankPlayerControllerCamera          cameraFollow=CameraFollow  listener=TankPlayerControllerCameraPreCullListener  cameraShake=TransformShake
          + CameraFollow                        camera=Camera
          + Camera
          + TankPlayerControllerCameraPreCullListener
          + TransformShake
        """;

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
            found.Sort(static (left, right) => left.transform.anchoredPosition.X.CompareTo(right.transform.anchoredPosition.X));
            return string.Join(' ', found.Select(static row => row.item.owner.userId + (row.joinButton.sceneObject.activeSelf ? "*" : "")));
        }
    }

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
        Assert.That(client.Run(static () => menu.requestingJoinTeam));
        match.Advance(seconds: 3);
        client.Run(match.server.Run(static () => GetPlayer(6).team.teamId), static team => menu.JoinTeam(new(team)));
        match.Advance(seconds: 1);
        Assert.That(client.Run(static () => rows), Is.EqualTo("6 1"));
    }
}
