using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Game;

/// <summary>The match variables. A server reads them from the backend's title data, a client gets them from its server.</summary>
public sealed class SkirmoraServerVars : NetworkTransportManagerServerVars
{
    private const int defaultMaxPlayers = 80;
    private const int defaultMaxTeams = 80;
    private const int defaultEngramDropRate = 200;
    private const float defaultRespawnDelay = 30;
    private const string maxPlayersKey = "maxPlayers";
    private const string maxTeamsKey = "maxTeams";
    private const string respawnDelayKey = "respawnDelay";
    private const string scriptPasswordKey = "scriptPassword";
    private const string engramDropRateKey = "Engrams";
    private const string engramDropRateMember = "CurrencyDropRate";

    public static SkirmoraServerVars vars { get; } = new();

    public int maxPlayers { get; set; } = defaultMaxPlayers;
    public int maxTeams { get; set; } = defaultMaxTeams;

    /// <summary>Seconds from the destruction of a tank to the earliest respawn.</summary>
    public float respawnDelay { get; set; } = defaultRespawnDelay;

    /// <summary>The password with which the server grants rewards. It is never logged or sent to clients.</summary>
    public string scriptPassword { get; set; } = "";

    /// <summary>The minimum number of seconds between two engrams for one player.</summary>
    public int engramDropRate { get; set; } = defaultEngramDropRate;

    /// <summary>Values missing in the title data get their defaults.</summary>
    public static void InitializeServerVars(IReadOnlyDictionary<string, string> data)
    {
        vars.maxPlayers = Read(data, maxPlayersKey, defaultMaxPlayers, least: 1);
        vars.maxTeams = Read(data, maxTeamsKey, defaultMaxTeams, least: 1);
        vars.respawnDelay = Read(data, respawnDelayKey, defaultRespawnDelay, least: 0);
        vars.scriptPassword = data.GetValueOrDefault(scriptPasswordKey, "");
        vars.engramDropRate = ReadEngramDropRate(data);
    }

    /// <summary>For a match on a player's computer. Respawning takes as long as on the backend's servers.</summary>
    public static void InitializeHostVars()
    {
        InitializeServerVars(new Dictionary<string, string>());
        if (Resources.Load<MatchSettings>("backend/Matches") is { } matches)
            vars.respawnDelay = matches.respawnDelay;
    }

    public static void InitializeServerVars(int maxPlayers, int maxTeams, float respawnDelay)
    {
        vars.maxPlayers = maxPlayers;
        vars.maxTeams = maxTeams;
        vars.respawnDelay = respawnDelay;
    }

    private static T Read<T>(IReadOnlyDictionary<string, string> data, string key, T standard, T least)
        where T : INumber<T>
    {
        if (!data.TryGetValue(key, out var text))
            return standard;
        if (T.TryParse(text, CultureInfo.InvariantCulture, out var value) && value >= least && T.IsFinite(value))
            return value;
        Log.Warning($"Bad Title Data For {key}: {text}");
        return standard;
    }

    private static int ReadEngramDropRate(IReadOnlyDictionary<string, string> data)
    {
        if (!data.TryGetValue(engramDropRateKey, out var json))
            return defaultEngramDropRate;
        try
        {
            using var engrams = JsonDocument.Parse(json);
            return engrams.RootElement.TryGetProperty(engramDropRateMember, out var rate) ? (int)rate.GetDouble() : defaultEngramDropRate;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            Log.Warning($"Bad Title Data For {engramDropRateKey}: {json}");
            return defaultEngramDropRate;
        }
    }

    // Only these three are sent to clients.

    public override void SerializeVars(BitWriter writer)
    {
        writer.Write(maxPlayers);
        writer.Write(maxTeams);
        writer.Write(respawnDelay);
    }

    public override void DeserializeVars(BitReader reader)
    {
        maxPlayers = reader.ReadInt();
        maxTeams = reader.ReadInt();
        respawnDelay = reader.ReadFloat();
    }
}
