namespace Tests.OfMenus;

/// <summary>The first five minutes of a new player.</summary>
public sealed class NewcomerTests : NewcomerTest
{
    [Test]
    public void ANewcomerLearnsTheGameAndDrivesInARealMatch()
    {
        Play(until: "");
        Assert.That(player.Run(static () => Newcomer.seconds), Is.LessThan(longest));

        // The first hit wins the second chest.
        Play(until: "SecondChest");
        Play(until: "");
        Assert.That(
            player.Run(static () => Newcomer.diary.Select(static entry => entry.message).ToArray()),
            Is.EqualTo(new[] { "SecondChest", "Silence", "" }),
            "and then Thimble is silent for ever"
        );
    }
}
