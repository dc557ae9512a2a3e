using System.Collections.Concurrent;
using Backend;
using BackendPlatform.Service;

namespace Tests;

/// <summary>
/// A real backend in the test's own process, with a clock that the test sets. Peers reach it by a direct call, so an answer
/// comes in the same frame in every run:
/// <code>peer.Run(backend.send, static send => ... = new DirectConnection(send));</code>
/// </summary>
public sealed class LocalBackend : IDisposable
{
    public const string titleId = "Test";
    public const string version = "1.0.0";
    public const string serverKey = "the key of the tests";

    public readonly ManualTime time = new();

    /// <summary>What an <see cref="IBackendConnection"/> does, in types that all peers share.</summary>
    public readonly Action<string, string?, string, Action<bool, string>> send;

    /// <summary>Answers wait until <see cref="Deliver"/>.</summary>
    public bool holdsAnswers;

    /// <summary>Requests fail as if nobody could be reached.</summary>
    public bool isUnreachable;

    /// <summary>Requests are carried out, but their answers get lost.</summary>
    public bool losesAnswers;

    private readonly BackendService _service;
    private readonly List<Action> _heldAnswers = [];
    private readonly ConcurrentDictionary<string, string> _sessions = [];

    public LocalBackend(Catalogue? catalogue = null, string file = ":memory:")
    {
        _service =
            BackendService.Open(catalogue ?? SmallCatalogue.Make(), new(serverKey), file, time, new(seed: 1), out var problem)
            ?? throw new ArgumentException(problem);
        _service.onFault += Log.Error;
        send = Send;
    }

    public void Dispose() => _service.Dispose();

    public void Deliver()
    {
        var answers = _heldAnswers.ToList();
        _heldAnswers.Clear();
        foreach (var deliver in answers)
            deliver();
    }

    /// <summary>One request from this machine, without a connection.</summary>
    public ServiceEnvelope<TAnswer> Ask<TAnswer>(string path, string? credential, object request, Caller? caller = null) =>
        ServiceJson.Read<ServiceEnvelope<TAnswer>>(AskRaw(path, credential, ServiceJson.Write(request), caller))!;

    public string AskRaw(string path, string? credential, string body, Caller? caller = null)
    {
        var answer = _service.Answer(caller ?? Caller.local, path, credential, body).Result;
        if (path.StartsWith("client/LoginWith") && ServiceJson.Read<ServiceEnvelope<LoginAnswer>>(answer)!.answer is { } login)
            _sessions[login.playerId] = login.sessionTicket;
        return answer;
    }

    /// <summary>A game server admits a player who has logged in.</summary>
    public void Admit(string lobbyId, string playerId)
    {
        var place = Ask<MatchmakeAnswer>("client/Matchmake", _sessions[playerId], new MatchmakeRequest { lobbyId = lobbyId }).answer!;
        var request = new AddPlayerRequest { lobbyId = lobbyId, ticket = place.ticket! };
        Assert.That(Ask<AddPlayerAnswer>("server/AddPlayer", serverKey, request).error?.message, Is.Null);
    }

    private void Send(string path, string? credential, string body, Action<bool, string> onAnswer)
    {
        if (isUnreachable)
        {
            onAnswer(false, "The backend cannot be reached.");
            return;
        }
        var answer = AskRaw(path, credential, body);
        if (losesAnswers)
            onAnswer(false, "The backend did not answer in time.");
        else if (holdsAnswers)
            _heldAnswers.Add(() => onAnswer(true, answer));
        else
            onAnswer(true, answer);
    }
}

/// <summary>A peer's end of <see cref="LocalBackend.send"/>.</summary>
public sealed class DirectConnection(Action<string, string?, string, Action<bool, string>> send) : IBackendConnection
{
    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer) => send(path, credential, body, onAnswer);
}
