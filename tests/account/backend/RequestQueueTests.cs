using System.Net;
using Backend;

namespace Tests.BackendTests;

public sealed class RequestQueueTests
{
    [Test]
    public async Task NobodyWaitsForAFloodFromAnotherAddress()
    {
        var flooder = new Caller(new([10, 0, 0, 6]), IPAddress.Any);
        var player = new Caller(new([10, 0, 0, 7]), IPAddress.Any);
        var turns = new List<string>();
        using var queue = new RequestQueue();
        var current = await queue.Enter(flooder, onlyReads: false, default);
        var waiting = Enumerable.Range(0, 100).Select(_ => Wait("flood", flooder, onlyReads: false)).ToList();
        waiting.Add(Wait("write", player, onlyReads: false));
        waiting.Add(Wait("read", player, onlyReads: true));
        current.Dispose();
        await Task.WhenAll(waiting);
        Assert.That(turns.Take(3), Is.EqualTo(new[] { "read", "write", "flood" }));

        async Task Wait(string name, Caller caller, bool onlyReads)
        {
            using (await queue.Enter(caller, onlyReads, default))
                turns.Add(name);
        }
    }
}
