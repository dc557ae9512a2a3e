namespace Tests;

/// <summary>
/// What tests of the engine and the game derive from: each begins without objects, with clocks at zero and the same
/// random numbers.
/// </summary>
public abstract class EngineTest
{
    [SetUp]
    public void BeginWithAnEmptyWorld() => Frame.Reset();

    [TearDown]
    public void EndWithAnEmptyWorld() => Frame.Reset();

    /// <summary>Takes back one logged error that belongs to the test; all others fail it.</summary>
    protected static void ExpectError(string part) => TestLog.ExpectError(part);

    protected static void RunFrames(int count = 1, double seconds = 1 / 64.0)
    {
        for (int i = 0; i < count; i++)
            Frame.Run(seconds);
    }
}
