using NUnit.Framework.Interfaces;

[assembly: Tests.FailOnLoggedErrors]

namespace Tests;

/// <summary>Hears the log of this process or peer. An error that the test does not expect fails it.</summary>
public static class TestLog
{
    private const string testRunner = "   at System.Reflection."; // from there on a stack trace tells nothing of ours
    private static readonly List<string> _errors = [];
    private static string _speaker = "";
    private static bool _listening;

    /// <summary>Takes back one logged error that belongs to the test; fails when there is none with this text.</summary>
    public static void ExpectError(string part)
    {
        var found = _errors.FindIndex(error => error.Contains(part, StringComparison.Ordinal));
        Assert.That(found, Is.Not.Negative, $"{_speaker}Nobody logged an error with '{part}'");
        _errors.RemoveAt(found);
    }

    /// <summary>Errors logged from now on belong to the running test.</summary>
    internal static void Begin(string speaker = "")
    {
        _speaker = speaker;
        _errors.Clear();
        if (!_listening)
            Log.onMessage += Hear;
        _listening = true;
    }

    /// <summary>The errors that nobody expected.</summary>
    internal static string End()
    {
        var errors = string.Concat(_errors);
        _errors.Clear();
        return errors;
    }

    private static void Hear(string text, string stackTrace, LogLevel level)
    {
        TestContext.Out.WriteLine($"{_speaker}{level}: {text}");
        if (level == LogLevel.Error)
            _errors.Add($"{_speaker}Logged error: {text}\n{stackTrace.Split(testRunner)[0]}\n");
    }
}

/// <summary>Stands on the whole assembly: after each test it asks the logs of the process and of all peers.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class FailOnLoggedErrorsAttribute : TestActionAttribute
{
    public override ActionTargets Targets => ActionTargets.Test;

    public override void BeforeTest(ITest test) => TestLog.Begin();

    public override void AfterTest(ITest test)
    {
        var errors = TestLog.End() + Peer.EndTest();
        if (errors != "")
            Assert.Fail(errors);
    }
}
