namespace Tests;

/// <summary>
/// Base of the tests of engine and game. Each test starts without objects, with clocks at zero and the same random seed.
/// </summary>
public abstract class EngineTest
{
    [SetUp]
    public void BeginWithAnEmptyWorld() => Frame.Reset();

    [TearDown]
    public void EndWithAnEmptyWorld() => Frame.Reset();

    /// <summary>Expects a logged error that contains this text. All other errors fail the test.</summary>
    protected static void ExpectError(string part) => TestLog.ExpectError(part);

    protected static void RunFrames(int count = 1, double seconds = 1 / 64.0)
    {
        for (int i = 0; i < count; i++)
            Frame.Run(seconds);
    }
}
