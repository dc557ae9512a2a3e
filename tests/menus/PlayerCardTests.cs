/*
 * Checks player cards and the player list of the spawn menu on a client of a hosted match, with
 * everybody in one team. The interface comes from the small sheet in card, which OpenTeam hands to
 * the match as extra content, so that Resources.Load finds its templates by name. Client code runs
 * in static lambdas, so values enter as an argument and leave as a result.
 */
using Game;
using Tests.OfPlayers;
using UIDesigner;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfMenus;

public sealed class PlayerCardTests
{
    /// <summary>
    /// Card links the fields of TankPlayer to its own components and to its child Ask, Row builds
    /// on Card, and List uses Row for its entries. The template names and Social.newFriend are
    /// looked up as text in the tests, so renaming one here breaks them.
    /// </summary>
    private const string card = """
        asset Social : GlobalVariableCollection  stringVariables=[newFriend]
        template Card
          + Text
          + Image
          + UI.TankPlayer  playerName=Text  tankSettingsImage=Image  requestFriendButton=Ask  friendRequestIdReference=Social.newFriend
          Ask
        template Row : Card    sizeDelta=(100, 30)
          + SpawnMenuPlayerButton
        template List          sizeDelta=(100, 90)
          + SpawnMenuPlayerList  playerButtonTemplate=Row
        """;

    /// <summary>A host has no account: clients read its user id as "0".</summary>
    [TestCase("host", "hidden", null)]
    [TestCase("Player 2", "asks, then hidden", "2")]
    public void OnlyPlayersWithAnAccountCanBecomeFriends(string name, string button, string? asked)
    {
        using var match = OpenTeam();
        var seen = match
            .clients[0]
            .Run(
                name,
                static name =>
                {
                    // "host" is only a key of the test: the host is recognised by the user id "0",
                    // the others by their names.
                    var player = name == "host" ? GetPlayers().First(static player => player.userId == "0") : GetPlayer(name);
                    var card = SceneObject.Copy(Resources.Load<Game.UI.TankPlayer>("Card")!);
                    card.UpdatePlayer(new(player), localPlayer: false);
                    bool asks = card.requestFriendButton!.activeSelf;
                    // Called even if the button is hidden. For Player 2 it stores the id "2", and
                    // the next update hides the button; for the host it must leave newFriend null.
                    card.RequestFriend();
                    card.UpdatePlayer(new(player), localPlayer: false);
                    var after = card.requestFriendButton.activeSelf ? "shown" : "hidden";
                    return (
                        asks ? "asks, then " + after : after,
                        GlobalVariableCollection.variableCollections["Social"]!.GetString("newFriend")
                    );
                }
            );
        Assert.That(seen, Is.EqualTo((button, asked)));
    }

    [Test]
    public void APlayerCardClearsThePreviousName()
    {
        using var match = OpenTeam();
        var names = match
            .clients[0]
            .Run(static () =>
            {
                var card = SceneObject.Copy(Resources.Load<Game.UI.TankPlayer>("Card")!);
                card.UpdatePlayer(new(GetPlayer("Player 2")), localPlayer: false);
                // Read first, so that the empty name afterwards proves a clearing and not a card
                // that was never filled.
                string before = card.playerName.text;
                card.UpdatePlayer(new(playerId: 99), localPlayer: false); // a player who has not been replicated yet
                return (before, card.playerName.text);
            });
        Assert.That(names, Is.EqualTo(("Player 2", "")));
    }

    [Test]
    public void ThePlayerListLeavesOutTheLocalPlayer()
    {
        using var match = OpenTeam();
        match.clients[0].Run(static () => SceneObject.Copy(Resources.Load<SpawnMenuPlayerList>("List")!).Show());
        match.Advance(frames: 2);
        var rows = match
            .clients[0]
            .Run(static () =>
            {
                var list = Find<SpawnMenuPlayerList>().Single();
                list.UpdatePlayers(localPlayer, localPlayer.team.players);
                return string.Join(", ", Find<SpawnMenuPlayerButton>().Select(static row => row.GetComponent<Text>()!.text));
            });
        // On the server localPlayer is the host, so the rows are the host and the other client,
        // without the client that looks at the list.
        Assert.That(rows, Is.EqualTo(match.server.Run(static () => localPlayer.name) + ", Player 2"));
    }

    /// <summary>The host and both clients are in one team.</summary>
    private static PlayerMatch OpenTeam()
    {
        var match = new PlayerMatch(clients: 2, hosted: true, more: ("card.sheet", card));
        // The team id is read on the server and passed in, because each peer has a localPlayer of
        // its own. The second that follows lets the change reach the other peers.
        foreach (var client in match.clients)
            client.Run(match.server.Run(static () => localPlayer.team.teamId), static team => localPlayer.JoinTeam(new(team)));
        match.Advance(seconds: 1);
        return match;
    }

    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
