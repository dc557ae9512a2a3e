using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Backend;

/// <summary>Runs the operation that a request names. There is one at a time, and each is one transaction.</summary>
internal sealed class Dispatcher(Database database, Accounts accounts, Clock clock, Action<string> reportFault) : IDisposable
{
    private static readonly JsonSerializerOptions _requestFormat = new(ServiceJson.options) { RespectNullableAnnotations = true };

    private readonly RequestQueue _queue = new();
    private readonly Dictionary<string, Operation> _operations = [];

    private delegate Task<string> Operation(Caller caller, string? credential, string body, CancellationToken cancelled);

    public void Add<TRequest, TAnswer>(string path, Func<Caller, string?, TRequest, Result<TAnswer>> operation)
        where TRequest : class =>
        _operations.Add(
            path,
            async (caller, credential, body, cancelled) =>
            {
                if (Read<TRequest>(body) is not { } request)
                    return Refuse(PlayerMessages.notUnderstood);
                Result<TAnswer> result;
                using (await _queue.Enter(caller, OnlyReads(path), cancelled))
                    result = Run(path, () => operation(caller, credential, request));
                return Wrap(result);
            }
        );

    public Task<string> Answer(Caller caller, string path, string? credential, string body, CancellationToken cancelled) =>
        _operations.TryGetValue(path, out var operation)
            ? operation(caller, credential, body, cancelled)
            : Task.FromResult(Refuse(PlayerMessages.unknownRequest));

    public void Dispose() => _queue.Dispose();

    /// <summary>By its name: whatever stores something is not called Get.</summary>
    private static bool OnlyReads(string path) => path.Contains("/Get", StringComparison.Ordinal);

    private Result<TAnswer> Run<TAnswer>(string path, Func<Result<TAnswer>> operation)
    {
        try
        {
            database.Run("BEGIN");
            var result = operation();
            if (result.isKept)
                accounts.StoreChanges();
            database.Run(result.isKept ? "COMMIT" : "ROLLBACK");
            return result;
        }
        // A full disk, or a mistake in one operation: whoever asked gets an error, and everybody else plays on.
        catch (Exception exception)
        {
            reportFault($"Request Failed: {path}: {exception}");
            RollBackIfOpen();
            return Refusal.Because(PlayerMessages.failed, ServiceError.failed);
        }
        finally
        {
            accounts.Forget();
        }
    }

    private void RollBackIfOpen()
    {
        try
        {
            database.Run("ROLLBACK");
        }
        catch (SqliteException)
        {
            // After some failures, such as a full disk, SQLite has already done it.
        }
    }

    private string Wrap<TAnswer>(Result<TAnswer> result) =>
        ServiceJson.Write(
            new ServiceEnvelope<TAnswer>
            {
                time = clock.now,
                answer = result.answer,
                error = result.error,
            }
        );

    private string Refuse(string message) => Wrap<Nothing>(Refusal.Because(message));

    /// <summary>Null for what is no JSON or has another shape.</summary>
    private static TRequest? Read<TRequest>(string body)
        where TRequest : class
    {
        try
        {
            using var document = JsonDocument.Parse(body);
            return HasNullInList(document.RootElement) ? null : document.Deserialize<TRequest>(_requestFormat);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>The serializer checks members against their nullable types, but not what is in lists.</summary>
    private static bool HasNullInList(JsonElement element) =>
        element.ValueKind switch
        {
            JsonValueKind.Array => element.EnumerateArray().Any(static item => item.ValueKind == JsonValueKind.Null || HasNullInList(item)),
            JsonValueKind.Object => element.EnumerateObject().Any(static member => HasNullInList(member.Value)),
            _ => false,
        };
}
