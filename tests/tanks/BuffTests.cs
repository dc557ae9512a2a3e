using Game;

namespace Tests.OfTanks;

public class BuffTests
{
    private const string buffs = """
        asset Add10 : TankBuff      maxHealth={buffValue=10}  order=0
        asset Double : TankBuff     maxHealth={type=Multiply buffValue=2}  order=1
        asset Haste : TankBuff      maxVelocity={type=Multiply buffValue=2}  duration=2
        asset Layer : TankBuff      maxHealth={buffValue=1}  stack=true
        asset Film : TankBuff       maxShield={buffValue=50}  shield=100  duration=1
        """;

    private static TankBuff Get(string name) => Resources.LoadAll<TankBuff>().Find(buff => buff.name == name)!;

    [Test]
    public void BuffsApplyByTheirOrderNotByWhenTheyWereAdded()
    {
        using var match = new TankMatch(clients: 2, more: buffs);
        match.server.Run(static () =>
        {
            foreach (var name in (string[])["Double", "Add10"])
                TankMatch.GetTank(1).AddBuff(Get(name));
        });
        match.Advance(seconds: 1);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => TankMatch.GetTank(1).stats.maxHealth), Is.EqualTo(220), peer.name);
    }

    /// <summary>Added at 0 and again after 1 second, the buff lasts from 0.15 to 3.15 seconds on all peers.</summary>
    [Test]
    public void ABuffStartsAndEndsTogetherOnAllPeers()
    {
        using var match = new TankMatch(clients: 2, delay: 0.05, more: buffs);
        var seen = new List<string>();
        for (int frame = 0; frame < 180; frame++)
        {
            if (frame is 0 or 50)
                match.server.Run(static () =>
                {
                    TankMatch.GetTank(1).AddBuff(Get("Haste"));
                });
            match.Advance(frames: 1);
            seen.Add(
                string.Concat(
                    new[] { match.server, match.clients[0], match.clients[1] }.Select(static peer =>
                        peer.Run(static () => TankMatch.GetTank(1).activeBuffs)
                    )
                )
            );
        }
        Assert.That(seen.Take(7), Is.All.EqualTo("000"));
        Assert.That(seen.Skip(9).Take(147), Is.All.EqualTo("111"));
        Assert.That(seen.Skip(160), Is.All.EqualTo("000"));
    }

    /// <summary>The number of buffs is sent in 6 bits.</summary>
    [Test]
    public void ATankHoldsAtMost63BuffsAndLateJoinersSeeThemAll()
    {
        using var match = new TankMatch(clients: 1, more: buffs);
        for (int life = 0; life < 2; life++)
        {
            match.Destroy(1, killer: 0);
            match.Advance(seconds: 0.2);
            match.server.Run(static () =>
            {
                TankMatch.GetPlayer(1).SpawnTank(0, 0, force: true);
            });
            match.Advance(seconds: 0.5);
            match.server.Run(static () =>
            {
                for (int i = 0; i < 70; i++)
                    TankMatch.GetTank(1).AddBuff(Get("Layer"));
            });
            match.Advance(seconds: 2);
        }
        match.JoinWithTank();
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(
                peer.Run(static () => (TankMatch.GetTank(1).activeBuffs, TankMatch.GetTank(1).stats.maxHealth)),
                Is.EqualTo((63, 163)),
                peer.name
            );
    }

    [Test]
    public void ABuffCanBeRemovedOnlyFromItsOwnTank()
    {
        using var match = new TankMatch(clients: 2, more: buffs);
        match.server.Run(static () =>
        {
            _first = TankMatch.GetTank(1).AddBuff(Get("Add10"));
            TankMatch.GetTank(2).AddBuff(Get("Double"));
            TankMatch.GetTank(2).RemoveBuff(_first);
            TankMatch.GetTank(2).RemoveBuff(default);
        });
        match.Advance(seconds: 1);
        Assert.That(
            match.server.Run(static () => (TankMatch.GetTank(1).activeBuffs, TankMatch.GetTank(2).activeBuffs)),
            Is.EqualTo((1, 1))
        );
        match.server.Run(static () => TankMatch.GetTank(1).RemoveBuff(_first));
        match.Advance(seconds: 1);
        Assert.That(
            match.clients[1].Run(static () => (TankMatch.GetTank(1).activeBuffs, TankMatch.GetTank(2).activeBuffs)),
            Is.EqualTo((0, 1))
        );
    }

    /// <summary>The hit lowers the overshield from 100 to 99, and the end of the buff to 50, maybe before clients hear of the hit.</summary>
    [Test]
    public void AHitWhenABuffEndsLeavesTheSameOvershieldOnAllPeers()
    {
        using var match = new TankMatch(clients: 1, delay: 0.05, more: buffs);
        match.clientFrames = 3;
        for (int frame = 50; frame < 62; frame++)
        {
            match.server.Run(static () =>
            {
                TankMatch.GetTank(1).AddBuff(Get("Film"));
            });
            match.Advance(frame);
            match.server.Run(static () => TankMatch.GetTank(1).Damage(default, 1, predicted: false));
            match.Advance(seconds: 1);
            var expected = match.server.Run(static () => TankMatch.GetTank(1).overshield);
            Assert.That(match.clients[0].Run(static () => TankMatch.GetTank(1).overshield), Is.EqualTo(expected), $"frame {frame}");
        }
    }

    private static TankBuffManager.ActiveTankBuff _first;
}
