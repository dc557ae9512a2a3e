using Game;

namespace Tests.OfTanks;

public class InputTimeBudgetTests : EngineTest
{
    /// <summary>A modified client sends long steps every frame. An honest one sends the time that passed, at once after a hitch.</summary>
    [TestCase(1 / 60f, 508, 11.61)]
    [TestCase(1 / 60f, 17, 10.2)]
    [TestCase(1f, 1000, 10)]
    public void AClientCannotSimulateMoreTimeThanHasPassed(float frame, int wantedMS, double seconds)
    {
        var budget = new InputTimeBudget();
        budget.Fill();
        int taken = 0;
        for (int i = 0; i < 10 / frame; i++)
        {
            Frame.Run(frame);
            taken += budget.Take(wantedMS);
        }
        Assert.That(taken * 0.001, Is.EqualTo(seconds).Within(0.03));
    }
}
