using Engine;
using NUnit.Framework;

namespace Tests;

/// <summary>
/// What tests of the engine and the game derive from: each begins without objects, with clocks at zero and the same
/// random numbers, and fails when an error is logged that it does not expect.
/// </summary>
public abstract class EngineTest
{
    private readonly List<string> _errors = [];

    [SetUp]
    public void BeginWithAnEmptyWorld()
    {
        _errors.Clear();
        Log.onMessage += Note;
        Frame.Reset();
    }

    [TearDown]
    public void EndWithoutErrors()
    {
        Frame.Reset();
        Log.onMessage -= Note;
        Assert.That(_errors, Is.Empty, "Logged errors");
    }

    /// <summary>Takes back one logged error that belongs to the test; fails when there is none with this text.</summary>
    protected void ExpectError(string part)
    {
        int found = _errors.FindIndex(error => error.Contains(part, StringComparison.Ordinal));
        Assert.That(found, Is.Not.Negative, $"Nobody logged an error with '{part}'");
        _errors.RemoveAt(found);
    }

    protected static void RunFrames(int count = 1, double seconds = 1 / 64.0)
    {
        for (int i = 0; i < count; i++) Frame.Run(seconds);
    }

    private void Note(string text, string stackTrace, LogLevel level)
    {
        if (level == LogLevel.Error) _errors.Add(text);
    }
}
