using Game.TournamentComponents;
using RunningTournament = Game.TournamentComponents.Tournament;

namespace Game.UI.HUD;

/// <summary>
/// Shows which tournament comes next, the one that runs, or its results. The last row is the local player's, unless the player is in one
/// of the others. A tournament without opponents is not shown, as nobody can win it.
/// </summary>
public sealed class Tournament : Component
{
    public TournamentNext tournamentNext = null!;
    public TournamentActive tournamentActive = null!;
    public TournamentResults tournamentResults = null!;

    /// <summary>Shown in their place while nobody else is in the match.</summary>
    public SceneObject noOpponents = null!;

    /// <summary>Shown in their place while all players are in one team.</summary>
    public SceneObject oneTeam = null!;

    /// <summary>At most as many as the tournament publishes.</summary>
    public TournamentParticipant[] participants = [];

    /// <summary>The same for the results.</summary>
    public TournamentParticipant[] resultParticipants = [];

    private readonly LocalPlayerFollower _player = new();

    protected override void OnCreate() => _player.Begin();

    protected override void OnRemove() => _player.End();

    protected override void OnUpdate()
    {
        sceneObject.SetActive(RunningTournament.tournamentsEnabled);
        if (!RunningTournament.tournamentsEnabled || _player.controller is not { player: var player })
            return;
        var running = RunningTournament.activeTournament;
        bool showsResults = running is { finished: true } && tournamentResults.sceneObject.activeSelf; // which stay when the last opponent leaves
        bool hasOpponents = showsResults || player.team.playerCount < PlayerCount.players;
        if (!hasOpponents)
            running = null;
        noOpponents.SetActive(!hasOpponents && PlayerCount.players == 1);
        oneTeam.SetActive(!hasOpponents && PlayerCount.players > 1);
        tournamentNext.sceneObject.SetActive(hasOpponents && running == null);
        tournamentActive.sceneObject.SetActive(running is { finished: false });
        tournamentResults.sceneObject.SetActive(running is { finished: true });
        ShowParticipants(participants, running is { finished: false } ? running : null, player);
        ShowParticipants(resultParticipants, running is { finished: true } ? running : null, player);
    }

    private static void ShowParticipants(TournamentParticipant[] rows, RunningTournament? running, Game.TankPlayer player)
    {
        var own = running?.GetParticipantForPlayer(player);
        int last = rows.Length - 1;
        for (int i = 0; i <= last; i++)
        {
            ITournamentParticipant? shown = i == last && own != null && own.rank > last ? own : running?.topParticipants[i];
            rows[i].UpdateParticipant(shown, playerOwner: shown != null && shown == own);
        }
    }
}
