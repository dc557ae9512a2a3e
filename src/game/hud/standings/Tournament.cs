using Game.TournamentComponents;
using RunningTournament = Game.TournamentComponents.Tournament;

namespace Game.UI.HUD;

/// <summary>
/// Shows which tournament comes next, the one that runs, or its results. The last row is the local player's, unless the player is in one
/// of the others.
/// </summary>
public sealed class Tournament : Component
{
    public TournamentNext tournamentNext = null!;
    public TournamentActive tournamentActive = null!;
    public TournamentResults tournamentResults = null!;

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
        tournamentNext.sceneObject.SetActive(running == null);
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
