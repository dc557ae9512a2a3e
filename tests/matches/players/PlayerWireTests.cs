/*
 * Reads and writes the messages of players and teams as pairs of bit width and value, with a
 * WireClient in place of a game client. The first test follows one player in order: the objects
 * sent on joining, the first messages to the owner, a request that chooses a tank and spawns it,
 * and the messages after its loss. The second test sends numbers that name no team and compares
 * the server's state before and after. Both depend on the exact order of message kinds, so a new,
 * removed or moved message changes the zero bits between the others.
 */
using Tests.OfNetwork;
using static Tests.OfNetwork.WireClient;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

/// <summary>Checks the messages bit by bit against values computed by hand.</summary>
public class PlayerWireTests
{
    /// <summary>
    /// An object is sent as its index plus one, which leaves zero for no object.
    /// </summary>
    private const int none = 0;
    private const int playerNumber = 5;
    private const int teamNumber = 6;

    [Test]
    public void ThePlayerMessagesHaveExactlyTheseBits()
    {
        using var match = new PlayerMatch();
        using var client = new WireClient(match, "A1 Al");

        client.Next(id: 1);
        client.Expect(
            "three spawn points: kind, whether it is the receiver's, number",
            (32, anything),
            (12, 3),
            (3, 3),
            (1, 0),
            (12, 1),
            (3, 3),
            (1, 0),
            (12, 2),
            (3, 3),
            (1, 0),
            (12, 3)
        );
        for (var i = 0; i < 5; i++)
            client.ExpectCheck();

        client.Next(id: 1);
        // The team comes first although its number is higher, and the player's state below refers
        // to it by that number. The single bit is 0 for the team and 1 for the player, who belongs
        // to the receiver.
        client.Expect(
            "the own team and the own player",
            (32, anything),
            (12, 2),
            (3, 4),
            (1, 0),
            (12, teamNumber),
            (3, 6),
            (1, 1),
            (12, playerNumber)
        );
        client.ExpectCheck();
        client.Expect("no name of its own, the first of the given ones, one member", (1, 0), (7, 0), (3, 1), (12, playerNumber));
        client.ExpectCheck();
        // The id "A1" is read as a hexadecimal number and sent in two halves of 32 bits, the lower
        // one first. The name follows in characters of 16 bits, ended by a zero.
        client.Expect("user id", (1, 1), (32, 0xa1), (32, 0));
        client.Expect("name", (1, 1), (16, 'A'), (16, 'l'), (16, 0));
        client.Expect("tank settings, team, tank, stars", (3, none), (12, teamNumber), (12, none), (8, 0));
        client.ExpectCheck();

        // A bit for each of the owner's twelve message kinds. Each message is followed by a bit that announces another one.
        client.Next(id: 3);
        // The second kind is set: 1 + 1 + 10 bits make the twelve kinds. The team's number is its
        // content, and the zero after it says that no other message of this kind follows.
        client.Expect("its team", (32, anything), (12, 1), (12, playerNumber), (1, 0), (1, 1), (12, teamNumber), (1, 0), (10, 0));
        client.ExpectCheck();
        client.Advance(frames: 2);
        client.Next(id: 3);
        // Here the fifth kind is set, with 4 + 1 + 7 bits. The first seven zero bits belong to the
        // message, the last seven are the remaining kinds.
        client.Expect(
            "a place to look at",
            (32, anything),
            (12, 1),
            (12, playerNumber),
            (4, 0),
            (1, 1),
            (12, anything),
            (7, 0),
            (1, 0),
            (7, 0)
        );
        client.ExpectCheck();

        // Of the eighteen kinds of requests the first, the eighth and the last.
        var (x, y) = match.server.Run(static () => (GetPlayer("Al").position.X, GetPlayer("Al").position.Y));
        // 1 + 6 + 1 + 9 + 1 bits make the eighteen kinds. The first chooses the tank, the eighth
        // spawns it at x and y, the last sets the upgrade level to 10. The place is the player's
        // own view, since spawning far from it is refused.
        client.Send(
            (3, 1),
            (32, 0),
            (12, playerNumber),
            (1, 1),
            (3, 2),
            (1, 0),
            (6, 0),
            (1, 1),
            (32, BitConverter.SingleToInt32Bits(x)),
            (32, BitConverter.SingleToInt32Bits(y)),
            (1, 0),
            (9, 0),
            (1, 1),
            (4, 10),
            (1, 0)
        );
        client.Advance(frames: 100);
        match.server.Run(static () =>
        {
            var player = GetPlayer("Al");
            Assert.That(
                (player.tankSettings?.name, player.canBeSpectated, player.upgradeLevel),
                Is.EqualTo(("Tank_StandardHeal", true, 10))
            );
            player.tank.Damage(default, 1000);
        });
        client.Advance(frames: 2);
        client.Next(id: 4);
        client.Next(id: 3);
        // The third, fourth, sixth and eighth kinds are set. The sixth has no content, so its bit
        // is followed directly by the zero that ends it.
        client.Expect(
            "its end: no tank, no stars, nothing to see, nobody's deed",
            (32, anything),
            (12, 1),
            (12, playerNumber),
            (2, 0),
            (1, 1),
            (12, none),
            (1, 0),
            (1, 1),
            (8, 0),
            (1, 0),
            (1, 0),
            (1, 1),
            (1, 0),
            (1, 0),
            (1, 1),
            (12, none),
            (1, 0),
            (4, 0)
        );
        client.ExpectCheck();
    }

    /// <summary>Sends ids of unknown tanks, and of spawn points, players or nothing in place of teams.</summary>
    [Test]
    public void InvalidObjectIdsChangeNothing()
    {
        using var match = new PlayerMatch(clients: 1);
        using var client = new WireClient(match, "A1 Al");
        var before = match.server.Run(static () => (GetPlayer("Al").team.teamId, GetPlayers().Count()));
        var self = match.server.Run(static () => GetPlayer("Al").id.index + 1);
        // Zero is no object, 4095 is the largest number that fits in 12 bits, and self is the
        // sender's own player.
        foreach (var number in (int[])[0, 1, 4, 5, self, 100, 4094, 4095])
            client.Send(
                (3, 1),
                (32, 0),
                (12, self),
                (1, 1),
                (3, 7),
                (1, 0),
                (1, 0),
                (1, 1),
                (12, number),
                (1, 0),
                (1, 0),
                (1, 1),
                (12, number),
                (1, 0),
                (6, 0),
                (1, 1),
                (12, number),
                (1, 0),
                (1, 1),
                (12, number),
                (1, 0),
                (5, 0)
            );
        client.Advance(frames: 20);
        Assert.That(match.server.Run(static () => (GetPlayer("Al").team.teamId, GetPlayers().Count())), Is.EqualTo(before));
        Assert.That(match.server.Run(static () => GetPlayer("Al").tankSettings == null));
    }
}
