namespace BackendPlatform.Service;

/// <summary>
/// Sends requests to the backend service, and reads the answers. Requests in order leave one after the other, so that an old
/// balance cannot overtake a new one.
/// </summary>
/// <param name="deliver">How answers come back: by default on the main thread.</param>
internal sealed class ServiceRequests(string area, Func<IBackendConnection> connection, Action<Action>? deliver = null)
{
    /// <summary>Authenticates all requests: a player's session ticket, or a game server's key.</summary>
    public string? credential;

    /// <summary>Replaces a credential that was refused, if it can, and then calls back. The request is sent once more; null for never.</summary>
    public Action<Action>? renewCredential;

    private readonly Action<Action> _deliver = deliver ?? MainThread.Post;
    private readonly Queue<Waiting> _waiting = [];
    private bool _sending;

    /// <summary>A request in order behind another one.</summary>
    private readonly record struct Waiting(Action send, Action<string> fail);

    /// <param name="operation">Its name below the path of the area, such as "GetFriendsList"</param>
    /// <param name="read">Makes the result of an answer. When it throws, the answer counts as one that cannot be read.</param>
    /// <param name="fail">Makes the result of an error. Its message is empty for an answer that cannot be read.</param>
    public void Send<TAnswer, TResult>(
        string operation,
        object request,
        Func<TAnswer, TResult> read,
        Func<ServiceError, TResult> fail,
        Action<TResult>? onResult,
        bool inOrder = true
    )
        where TAnswer : class
    {
        var body = ServiceJson.Write(request);
        Send(operation, (send, _) => send(body), read, fail, onResult, inOrder);
    }

    /// <summary>For a result that only says of a failure that there was one.</summary>
    public void Send<TAnswer, TResult>(
        string operation,
        object request,
        Func<TAnswer, TResult> read,
        Action<TResult>? onResult,
        bool inOrder = true
    )
        where TAnswer : class
        where TResult : BackendResult, new() => Send(operation, request, read, static _ => new() { error = true }, onResult, inOrder);

    /// <summary>For a request that holds a secret of the player, which is another one for each backend.</summary>
    /// <param name="makeRequest">Gets the name of the backend, see <see cref="IBackendConnection.Identify"/>.</param>
    public void SendSecret<TAnswer, TResult>(
        string operation,
        Func<string, object> makeRequest,
        Func<TAnswer, TResult> read,
        Func<ServiceError, TResult> fail,
        Action<TResult>? onResult,
        bool inOrder = true
    )
        where TAnswer : class
    {
        Send(operation, Prepare, read, fail, onResult, inOrder);

        void Prepare(Action<string> send, Action<string> giveUp) =>
            connection()
                .Identify(
                    (backend, problem) =>
                        _deliver(() =>
                        {
                            if (backend != null)
                                send(ServiceJson.Write(makeRequest(backend)));
                            else
                                giveUp(problem);
                        })
                );
    }

    /// <param name="prepare">Hands over the request's body, or a sentence that says why there is none.</param>
    private void Send<TAnswer, TResult>(
        string operation,
        Action<Action<string>, Action<string>> prepare,
        Func<TAnswer, TResult> read,
        Func<ServiceError, TResult> fail,
        Action<TResult>? onResult,
        bool inOrder
    )
        where TAnswer : class
    {
        if (!inOrder)
            SendNow(null);
        else if (_sending)
            _waiting.Enqueue(new(SendInOrder, problem => onResult?.Invoke(fail(new() { message = problem }))));
        else
            SendInOrder();

        void SendInOrder()
        {
            _sending = true;
            SendNow(OnAnsweredInOrder);
        }

        void SendNow(Action<bool, string>? onAnswered, bool isRepeated = false) =>
            prepare(
                body =>
                    connection()
                        .Send(
                            area + operation,
                            credential,
                            body,
                            (answered, text) => _deliver(() => OnAnswer(answered, text, onAnswered, isRepeated))
                        ),
                problem => OnAnswer(answered: false, problem, onAnswered, isRepeated)
            );

        void OnAnswer(bool answered, string text, Action<bool, string>? onAnswered, bool isRepeated)
        {
            var envelope = answered ? ServiceJson.Read<ServiceEnvelope<TAnswer>>(text) : null;
            if (envelope?.error?.code == ServiceError.credentialRefused && renewCredential != null && !isRepeated)
            {
                // The backend checks it before anything else, so the request has changed nothing yet.
                renewCredential(() => SendNow(onAnswered, isRepeated: true));
                return;
            }
            // A login's answer brings the credential of the next request.
            var result = answered ? Read(operation, envelope, read, fail) : fail(new() { message = text });
            onAnswered?.Invoke(answered, text);
            onResult?.Invoke(result);
        }
    }

    /// <summary>When the backend did not answer, the requests behind fail as well, or each of them would wait as long once more.</summary>
    private void OnAnsweredInOrder(bool answered, string text)
    {
        _sending = false;
        if (answered && _waiting.TryDequeue(out var next))
            next.send();
        while (!answered && _waiting.TryDequeue(out var late))
            _deliver(() => late.fail(text));
    }

    private static TResult Read<TAnswer, TResult>(
        string operation,
        ServiceEnvelope<TAnswer>? envelope,
        Func<TAnswer, TResult> read,
        Func<ServiceError, TResult> fail
    )
        where TAnswer : class
    {
        if (envelope == null)
            return Refuse("no envelope");
        UtcClock.Follow(DateTime.UnixEpoch.AddMilliseconds(envelope.time));
        if (envelope.error is { } error)
            return fail(error);
        if (envelope.answer is not { } answer)
            return Refuse("neither answer nor error");
        try
        {
            return read(answer);
        }
        // Members of an unexpected kind, or none where there must be one: whatever it was, the caller gets its error.
        catch (Exception exception)
        {
            return Refuse(exception.Message);
        }

        TResult Refuse(string reason)
        {
            Log.Warning($"Answer Of The Backend Cannot Be Read: {operation}, {reason}");
            return fail(new());
        }
    }
}
