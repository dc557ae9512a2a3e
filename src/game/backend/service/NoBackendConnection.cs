namespace BackendPlatform.Service;

/// <summary>Used without a backend: no request is answered.</summary>
internal sealed class NoBackendConnection : IBackendConnection
{
    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer) =>
        onAnswer(false, "There is no backend.");
}
