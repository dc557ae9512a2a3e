namespace Game.TournamentComponents;

/// <summary>The tournament that runs now, and the way from one to the next: wait, tournament, results.</summary>
public abstract partial class Tournament
{
    public static event Action? onTournamentStarted;
    public static event Action? onTournamentEnded;

    private static TournamentManagerInternal? _manager;
    private static NetworkTime _stateStartTime; // when the wait, the tournament or the results began
    private static int _nextTournamentIndex;

    /// <summary>The tournament that runs or shows its results, or null.</summary>
    public static Tournament? activeTournament { get; private set; }

    public static bool isActiveTournament => activeTournament != null;

    /// <summary>False in an arena without tournaments.</summary>
    public static bool tournamentsEnabled => _manager != null;

    /// <summary>Null except while waiting for the next tournament.</summary>
    public static Tournament? nextTournamentTemplate =>
        _manager == null || isActiveTournament || _nextTournamentIndex >= _manager.tournamentTemplates.Length
            ? null
            : _manager.tournamentTemplates[_nextTournamentIndex];

    /// <summary>In seconds; -1 in other phases.</summary>
    public static float timeUntilTournamentStarts => _manager == null || isActiveTournament ? -1 : GetTimeLeft(_manager.tournamentDownTime);

    /// <summary>In seconds; -1 in other phases.</summary>
    public static float timeUntilTournamentEnds => activeTournament is { finished: false } running ? GetTimeLeft(running.maxDuration) : -1;

    /// <summary>In seconds; -1 in other phases.</summary>
    public static float timeUntilTournamentResultsFinished =>
        _manager != null && activeTournament is { finished: true } ? GetTimeLeft(_manager.tournamentResultsTime) : -1;

    /// <summary>-1 without a tournament.</summary>
    public static float maxTournamentDuration => activeTournament?.maxDuration ?? -1;

    /// <summary>-1 without a tournament.</summary>
    public static float maxTournamentScore => activeTournament?.maxScore ?? -1;

    private static float GetTimeLeft(float duration) => _stateStartTime + duration - NetworkTime.now;

    private static void CreateStaticVariables(TournamentManagerInternal manager)
    {
        if (_manager != null)
            return;
        _manager = manager;
        KDTournamentPlayerData.OnNetworkWorldCreated();
        KDTournamentTeamData.OnNetworkWorldCreated();
    }

    private static void DestroyStaticVariables(TournamentManagerInternal manager)
    {
        if (!ReferenceEquals(_manager, manager))
            return;
        activeTournament = null;
        _manager = null;
        KDTournamentPlayerData.OnNetworkWorldDestroyed();
        KDTournamentTeamData.OnNetworkWorldDestroyed();
    }

    private static void StartTournament()
    {
        if (isActiveTournament || CreateNetworkObjectServer(nextTournamentTemplate, connection: null) is not { } tournament)
            return;
        tournament.finished = false;
        tournament.OnBeginTournament();
        OnTournamentCreated(tournament);
    }

    private static void EndTournament()
    {
        if (activeTournament is not { finished: false } running)
            return;
        running.finished = true;
        running.OnEndTournament();
    }

    private static void ClearTournament()
    {
        if (activeTournament is not { finished: true } ended)
            return;
        ended.OnClearTournament();
        DestroyNetworkObjectServer(ended);
        OnTournamentDestroyed();
    }

    private static void OnTournamentCreated(Tournament tournament)
    {
        if (isActiveTournament)
            return;
        activeTournament = tournament;
        Events.Raise(onTournamentStarted);
    }

    private static void OnTournamentDestroyed()
    {
        if (!isActiveTournament)
            return;
        activeTournament = null;
        Events.Raise(onTournamentEnded);
    }
}
