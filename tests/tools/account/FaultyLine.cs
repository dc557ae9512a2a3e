using BackendPlatform.Service;

namespace Tests.Account;

public enum Fault
{
    None,

    /// <summary>The backend refuses.</summary>
    Error,

    /// <summary>No answer comes in time.</summary>
    TimeOut,

    /// <summary>The backend does what it was asked, but its answer is lost.</summary>
    LostAnswer,

    /// <summary>Something else answers than the backend.</summary>
    Unreadable,
}

/// <summary>A connection to the backend that fails requests.</summary>
public sealed class FaultyLine
{
    public Fault fault;

    /// <summary>The only operation that has the fault; null for all.</summary>
    public string? faultyPath;

    /// <summary>Requests to this operation are refused, whatever the fault; null for none.</summary>
    public string? refusedPath;
    public readonly Action<string, string?, string, Action<bool, string>> send;

    /// <summary>The paths of all that was asked, the oldest first.</summary>
    public readonly List<string> requests = [];

    private LocalBackend _backend = null!;

    public FaultyLine() => send = Send;

    public void Begin(LocalBackend backend)
    {
        _backend = backend;
        fault = Fault.None;
        refusedPath = faultyPath = null;
        requests.Clear();
    }

    private void Send(string path, string? credential, string body, Action<bool, string> onAnswer)
    {
        requests.Add(path);
        bool isFaulty = faultyPath == null || path.EndsWith(faultyPath);
        var met = isFaulty ? fault : Fault.None;
        switch (refusedPath != null && path.EndsWith(refusedPath) ? Fault.Error : met)
        {
            case Fault.Error:
                long now = _backend.time.GetUtcNow().ToUnixTimeMilliseconds();
                var refusal = new ServiceError { code = ServiceError.refused, message = "Refused by the test" };
                onAnswer(true, ServiceJson.Write(new ServiceEnvelope<Nothing> { time = now, error = refusal }));
                break;
            case Fault.TimeOut:
                onAnswer(false, "The backend did not answer in time.");
                break;
            case Fault.LostAnswer:
                _backend.send(path, credential, body, (_, _) => onAnswer(false, "The backend did not answer in time."));
                break;
            case Fault.Unreadable:
                onAnswer(true, "<html>Log in to the network of this hotel</html>");
                break;
            default:
                _backend.send(path, credential, body, onAnswer);
                break;
        }
    }
}
