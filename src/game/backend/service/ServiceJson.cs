using System.Text.Json;
using System.Text.Json.Serialization;

namespace BackendPlatform.Service;

/// <summary>The JSON of the backend service: public fields, whose names begin with a capital on the wire.</summary>
public static class ServiceJson
{
    public static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        PropertyNamingPolicy = new CapitalizedNames(),
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, options);

    /// <summary>Null for a text that does not have the shape of <typeparamref name="T"/>.</summary>
    public static T? Read<T>(string text)
        where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, options);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private sealed class CapitalizedNames : JsonNamingPolicy
    {
        public override string ConvertName(string name) => char.ToUpperInvariant(name[0]) + name[1..];
    }
}

/// <summary>What every answer is wrapped in: the backend's time, and either an answer or an error.</summary>
public sealed class ServiceEnvelope<T>
{
    /// <summary>Milliseconds since 1970-01-01 00:00 UTC.</summary>
    public long time;
    public T? answer;
    public ServiceError? error;
}

/// <summary>Why a request was refused. The messages of logins and names reach the player.</summary>
public sealed class ServiceError
{
    /// <summary>A login found no account for its credentials.</summary>
    public const int accountNotFound = 1001;

    /// <summary>The session ticket has expired, or the server's key is wrong. The same request never succeeds.</summary>
    public const int credentialRefused = 1002;

    /// <summary>Anything else: the message says why.</summary>
    public const int refused = 1003;

    /// <summary>A fault of the backend, which changed nothing.</summary>
    public const int failed = 1004;

    public int code;
    public string message = "";
    public Dictionary<string, List<string>>? details;
}

/// <summary>A request without fields, or an answer that only says that it worked.</summary>
public sealed class Nothing { }
