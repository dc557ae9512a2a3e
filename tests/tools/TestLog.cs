using NUnit.Framework.Interfaces;

[assembly: Tests.FailOnLoggedErrors]

namespace Tests;

/// <summary>Hears the log of this process or peer. An error that the test did not expect fails it.</summary>
public static class TestLog
{
    private static readonly List<string> _expected = [], _errors = [];
    private static string _speaker = "";
    private static bool _listening;

    /// <summary>A later message of any level must contain this text; it may be an error.</summary>
    public static void Expect(string text) => _expected.Add(text);

    /// <summary>Everything logged from now on belongs to the running test.</summary>
    internal static void Begin(string speaker = "")
    {
        _speaker = speaker;
        _expected.Clear();
        _errors.Clear();
        if (_listening) return;
        _listening = true;
        Log.onMessage += Hear;
    }

    /// <summary>What went wrong since the beginning: unexpected errors, and expected messages that never came.</summary>
    internal static string End()
    {
        var faults = string.Join('\n', [.. _errors, .. _expected.Select(text => $"{_speaker}Expected in the log, but missing: {text}")]);
        _expected.Clear();
        _errors.Clear();
        return faults;
    }

    private static void Hear(string text, string stackTrace, LogLevel level)
    {
        TestContext.Out.WriteLine($"{_speaker}{level}: {text}");
        var match = _expected.FindIndex(text.Contains);
        if (match >= 0) _expected.RemoveAt(match);
        else if (level == LogLevel.Error) _errors.Add($"{_speaker}Unexpected error in the log: {text}\n{stackTrace}");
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
        var faults = TestLog.End() + Peer.EndLogs();
        if (faults != "") Assert.Fail(faults);
    }
}
