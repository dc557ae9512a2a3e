namespace Backend;

/// <summary>What an operation answers, or why it was refused. After a refusal nothing that the operation did is kept.</summary>
internal readonly struct Result<T>
{
    public T? answer { get; private init; }
    public ServiceError? error { get; private init; }

    /// <summary>Whether what the operation changed is stored.</summary>
    public bool isKept { get; private init; }

    public static implicit operator Result<T>(T answer) => new() { answer = answer, isKept = true };

    public static implicit operator Result<T>(ServiceError error) => new() { error = error };

    /// <summary>A refusal that the caller reads as an answer.</summary>
    public static Result<T> WithoutChanges(T answer) => new() { answer = answer };
}

internal static class Refusal
{
    public static ServiceError Because(string message, int code = ServiceError.refused) => new() { code = code, message = message };
}
