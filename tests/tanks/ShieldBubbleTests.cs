using Game;

namespace Tests.OfTanks;

/// <summary>The bubble that shows a tank's overshield.</summary>
public class ShieldBubbleTests
{
    [Test]
    public void ATankThatComesIntoViewHasTheBubbleThatItHasNow()
    {
        using var match = new TankMatch(clients: 2);
        match
            .clients[1]
            .Run(static () =>
            {
                GiveBubble(TankMatch.GetTank(1));
            });
        foreach (var (overshield, shown) in new[] { (20, "40 %"), (-20, ""), (50, "100 %"), (-15, "70 %") })
        {
            match.server.Run(static () => Move(TankMatch.GetTank(1), x: 200));
            match.Advance(seconds: 1);
            match.server.Run(
                overshield,
                static overshield =>
                {
                    if (overshield > 0)
                        TankMatch.GetTank(1).GiveOvershield(default, overshield);
                    else
                        TankMatch.GetTank(1).Damage(default, -overshield, predicted: false);
                    Move(TankMatch.GetTank(1), x: 0);
                }
            );
            match.Advance(seconds: 1);
            Assert.That(match.clients[1].Run(static () => Describe(TankMatch.GetTank(1).shieldEffect!)), Is.EqualTo(shown));
        }
    }

    private static void Move(PlayerTank tank, float x) => tank.transform.position = new(x, 0, 0);

    private static TankShield GiveBubble(PlayerTank tank)
    {
        tank.shieldEffect = new SceneObject("Bubble").AddComponent<TankShield>();
        tank.shieldEffect.transform.SetParent(tank.transform, keepWorld: false);
        return tank.shieldEffect;
    }

    private static string Describe(TankShield bubble) => bubble.visible ? $"{MathF.Round(bubble.normalizedHealth * 100)} %" : "";

    /// <summary>The old one is still shrinking or bursting.</summary>
    [TestCase(false), TestCase(true)]
    public void AnOvershieldRegainedAtOnceHasItsBubble(bool bursts)
    {
        using var match = new TankMatch(clients: 1);
        match.server.Run(
            bursts,
            static bursts =>
            {
                var bubble = GiveBubble(TankMatch.GetTank(1));
                bubble.Show();
                Run(seconds: 0.5);
                if (bursts)
                    bubble.Destroy();
                else
                    bubble.Hide();
                Run(seconds: 0.1);
                bubble.Show();
                Run(seconds: 0.5);
                Assert.That((bubble.visible, bubble.transform.localScale.X), Is.EqualTo((true, 1f)));
                bubble.Hide();
                Run(seconds: 0.5);
                Assert.That(bubble.visible, Is.False);
            }
        );
    }

    private static void Run(double seconds)
    {
        for (int i = 0; i < seconds * 50; i++)
            Frame.Run(0.02);
    }
}
