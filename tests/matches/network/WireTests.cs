using static Tests.OfNetwork.WireClient;

namespace Tests.OfNetwork;

/// <summary>Checks a server's messages bit by bit against values computed by hand.</summary>
public class WireTests
{
    [Test]
    public void ServerMessagesHaveExactlyTheseBits()
    {
        using var match = new NetworkMatch();
        using var client = new WireClient(match, "A1 Player");

        client.Next(id: 0);
        client.Expect("let in", (32, 80), (32, 80), (32, BitConverter.SingleToInt32Bits(30)), (32, 100));

        client.Next(id: 1);
        client.Expect("five new objects", (32, anything), (12, 5));
        // Kind (one of five), whether the receiver owns it, index + 1, and for the rover which of two templates.
        client.Expect("the own rover", (3, 0), (1, 1), (12, 6), (1, 0));
        client.Expect("near", (3, 1), (1, 0), (12, 1));
        client.Expect("Near", (3, 1), (1, 0), (12, 2));
        client.Expect("wide", (3, 1), (1, 0), (12, 3));
        client.Expect("sky", (3, 3), (1, 0), (12, 5));
        client.ExpectCheck();
        // 4 units left of the centre and 4 below, in a range of 20; then the colour.
        client.Expect("rover's state", (1, 1), (11, 409), (1, 1), (11, 409), (32, 0));
        client.ExpectCheck();
        for (var i = 0; i < 4; i++)
        {
            client.Expect("state", (32, 0));
            client.ExpectCheck();
        }
        client.ExpectCheck();

        client.Next(id: 5);
        client.Expect("a rover drives", (4, 0), (32, anything), (12, 1), (12, 6), (1, 1), (1, 1), (11, 409), (1, 1), (11, 409), (1, 0));
        client.ExpectEnd();

        match.server.Run(static () => RoverGame.instance.rovers.Values.First().MoveTo(new(-20, 4)));
        client.Advance(frames: 2);
        client.Next(id: 7);
        client.Expect("the centre moves three cells to the left", (1, 0), (16, 65533), (16, 0));
        client.ExpectCheck();
        client.Next(id: 4);
        client.Expect("wide is out of sight", (32, anything), (12, 1), (12, 3));
        client.ExpectCheck();

        match.server.Run(static () => NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(RoverGame.instance.rovers.Values.First()));
        client.Advance(frames: 2);
        client.Next(id: 4);
        client.Expect("the rover goes", (32, anything), (12, 1), (12, 6));
        client.ExpectCheck();
    }
}
