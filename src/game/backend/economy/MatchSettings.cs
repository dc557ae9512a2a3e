namespace Game;

/// <summary>How full game servers get, and what they learn from the backend when they start.</summary>
public sealed class MatchSettings : Asset
{
    public int maxPlayers;
    public int maxTeams;

    /// <summary>In seconds.</summary>
    public float respawnDelay;

    /// <summary>The least seconds between two capsules of one player.</summary>
    public int capsuleInterval;

    /// <summary>Players look for a server with so many others.</summary>
    public IntRange preferredPlayers;

    /// <summary>Places on each server that do not count as free.</summary>
    public int placesHeldBack;

    /// <summary>Servers that a player tries, and requests to each of them.</summary>
    public int maxAttemptedServers;
    public int maxJoinAttempts;
}
