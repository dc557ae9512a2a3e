namespace Game;

/// <summary>The rules of the match. A client takes over those of its server when it is let in.</summary>
public sealed class SkirmoraServerVars : NetworkTransportManagerServerVars
{
    private const int defaultMaxPlayers = 80, defaultMaxTeams = 80;
    private const float defaultRespawnDelay = 30;

    public static SkirmoraServerVars vars { get; } = new();

    public int maxPlayers { get; set; } = defaultMaxPlayers;
    public int maxTeams { get; set; } = defaultMaxTeams;
    /// <summary>Seconds from the loss of a tank to the earliest next one.</summary>
    public float respawnDelay { get; set; } = defaultRespawnDelay;

    public static void InitializeServerVars(int maxPlayers, int maxTeams, float respawnDelay) =>
        (vars.maxPlayers, vars.maxTeams, vars.respawnDelay) = (maxPlayers, maxTeams, respawnDelay);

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
