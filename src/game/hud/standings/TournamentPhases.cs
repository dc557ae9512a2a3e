/*
 * Fills the three parts of the tournament panel: the wait for the next tournament, the running one
 * and the results. The Tournament component switches them on and off according to the active
 * tournament. The first two refresh every frame, and also on being enabled so that they don't
 * appear with old text; the results are written only on being enabled. Each remembers the last
 * name to avoid rewriting its labels.
 */
using UIDesigner;
using RunningTournament = Game.TournamentComponents.Tournament;

namespace Game.UI.HUD;

/// <summary>The part of the tournament panel for the time between two tournaments.</summary>
public sealed class TournamentNext : Component, ILocalizedObject
{
    public Text tournamentName = null!;
    public DateTime timeUntilNextTournament = null!;

    /// <summary>A format for the tournament's name.</summary>
    public LocalizedString nameFormat = new();

    /// <summary>
    /// The bare name, before the format is applied, so that an unchanged name costs no formatting.
    /// </summary>
    private string? _tournamentName;

    protected override void OnEnable() => OnUpdate();

    protected override void OnUpdate()
    {
        if (RunningTournament.nextTournamentTemplate is not { } next)
            return;
        string name = next.displayName.text;
        if (name != _tournamentName)
        {
            _tournamentName = name;
            tournamentName.text = TextFormat.Apply(nameFormat, name);
        }
        // The countdown rests at zero if the start time has passed.
        timeUntilNextTournament.UpdateTime(TimeSpan.FromSeconds(Math.Max(0, RunningTournament.timeUntilTournamentStarts)));
    }
}

/// <summary>The part of the tournament panel for a tournament that runs.</summary>
public sealed class TournamentActive : Component
{
    public Text tournamentName = null!;
    public Text tournamentDescription = null!;
    public DateTime tournamentTimeRemaining = null!;

    /// <summary>An animation that loops once a second, for the last seconds.</summary>
    public Animation? lastSecondsBeat;
    public Color timeColor = Color.white;
    public Color lastSecondsColor = Color.white;

    private const float lastSeconds = 10;

    private string? _tournamentName;

    protected override void OnEnable() => OnUpdate();

    protected override void OnUpdate()
    {
        if (RunningTournament.activeTournament is not { } running)
            return;
        string name = running.displayName.text;
        // The description is written only together with a new name.
        if (name != _tournamentName)
        {
            _tournamentName = name;
            tournamentName.text = name;
            tournamentDescription.text = running.displayDescription.text;
        }
        ShowTime(Math.Max(0, RunningTournament.timeUntilTournamentEnds));
    }

    private void ShowTime(float time)
    {
        tournamentTimeRemaining.UpdateTime(TimeSpan.FromSeconds(time));
        bool ending = time < lastSeconds;
        tournamentTimeRemaining.GetComponent<Text>()!.color = ending ? lastSecondsColor : timeColor;
        // Negated, the time left runs forwards: from 3.2 to 3 seconds left, the animation goes
        // from -3.2 to -3, the last fifth of a one-second loop, so each beat starts on a whole
        // second. Before the last seconds it is held at a whole number of loops.
        if (lastSecondsBeat.OrNull()?.state is { } beat)
            beat.time = ending ? -time : lastSeconds;
    }
}

/// <summary>The part of the tournament panel for the results.</summary>
public sealed class TournamentResults : Component, ILocalizedObject
{
    public Text tournamentName = null!;

    /// <summary>A format for the tournament's name.</summary>
    public LocalizedString nameFormat = new();

    public GlobalAudioSourceSettings? audioSource;

    private string? _tournamentName;

    /// <summary>
    /// The sound plays each time the results appear, even for a name already shown, so it comes
    /// before the comparison of names. Without an active tournament there is neither sound nor new
    /// title.
    /// </summary>
    protected override void OnEnable()
    {
        if (RunningTournament.activeTournament?.displayName.text is not { } name)
            return;
        audioSource?.Play();
        if (name == _tournamentName)
            return;
        _tournamentName = name;
        tournamentName.text = TextFormat.Apply(nameFormat, name);
    }
}
