using NUnit.Framework.Interfaces;

namespace Tests;

/// <summary>Records the errors logged by this process or peer. Unexpected ones fail the test.</summary>
public static class TestLog
{
    private const string testRunner = "   at System.Reflection."; // the rest of a stack trace belongs to the test runner
    private static readonly List<string> _errors = [];
    private static string _speaker = "";
    private static bool _listening;

    /// <summary>Removes one expected error from the list; fails when none contains this text.</summary>
    public static void ExpectError(string part)
    {
        var found = _errors.FindIndex(error => error.Contains(part, StringComparison.Ordinal));
        Assert.That(found, Is.Not.Negative, $"{_speaker}Nobody logged an error with '{part}'");
        _errors.RemoveAt(found);
    }

    /// <summary>Keeps only the exceptions: any input may be reported, but none may throw.</summary>
    public static void AllowReports() => _errors.RemoveAll(static error => !error.Contains("Exception", StringComparison.Ordinal));

    /// <summary>Starts recording for a new test.</summary>
    internal static void Begin(string speaker = "")
    {
        _speaker = speaker;
        _errors.Clear();
        if (!_listening)
            Log.onMessage += Hear;
        _listening = true;
    }

    /// <summary>Returns and clears the unexpected errors.</summary>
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

/// <summary>Applied to all assemblies with tests: fails each test in which the process or a peer logged an unexpected error.</summary>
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
