using BackendPlatform.Service;

namespace Tests;

/// <summary>A backend that always answers the same, or cannot be reached.</summary>
public sealed class FixedAnswer(string text, bool answered = true) : IBackendConnection
{
    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer) => onAnswer(answered, text);
}
