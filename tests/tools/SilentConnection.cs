using BackendPlatform.Service;

namespace Tests;

/// <summary>A backend that has not answered yet, for tests that need none.</summary>
public sealed class SilentConnection : IBackendConnection
{
    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer) { }
}
