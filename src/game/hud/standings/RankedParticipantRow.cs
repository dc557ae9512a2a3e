namespace Game.UI.HUD;

/// <summary>A row of a ranking: rank, name and score. It writes a label only when its value has changed.</summary>
public abstract class RankedParticipantRow<T> : Component
    where T : class, IRankedParticipant
{
    public Text participantRank = null!;
    public Text participantName = null!;
    public Text participantScore = null!;

    /// <summary>The background that marks the row of the local player.</summary>
    public SceneObject? ownGround;

    public Color ownColor = Color.white;
    public Color teammateColor = Color.white;
    public Color enemyColor = Color.white;

    private T? _participant;
    private int _rank;
    private int _score;
    private bool _playerOwner;
    private string? _name;

    protected override void OnCreate() => sceneObject.SetActive(false);

    /// <summary>Null hides the row. Returns true when the row shows another participant than before.</summary>
    protected bool Show(T? shown, bool playerOwner)
    {
        bool changed = shown != _participant;
        if (changed)
            Begin(shown, playerOwner);
        if (shown != null)
            ShowChanges(shown);
        return changed;
    }

    private void Begin(T? shown, bool playerOwner)
    {
        _participant = shown;
        _playerOwner = playerOwner;
        _rank = _score = -1;
        _name = null;
        sceneObject.SetActive(shown != null);
        ownGround.OrNull()?.SetActive(playerOwner);
        participantRank.bold = participantName.bold = participantScore.bold = playerOwner;
    }

    private void ShowChanges(T shown)
    {
        if (_rank != shown.rank)
        {
            _rank = shown.rank;
            participantRank.text = $"{_rank + 1}.";
        }
        if (_score != shown.score)
        {
            _score = shown.score;
            participantScore.text = _score.ToString(System.Globalization.CultureInfo.InvariantCulture);
        }
        string name = shown.name;
        if (_name != name)
            participantName.text = _name = name;
        participantName.color = GetColor(shown);
    }

    private Color GetColor(T shown)
    {
        if (_playerOwner)
            return ownColor;
        var ownTeam = TankPlayerController.localPlayerController.OrNull()?.player.team ?? default;
        return shown.team == ownTeam ? teammateColor : enemyColor;
    }
}
