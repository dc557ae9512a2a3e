using System.Numerics;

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

    /// <summary>The way to the row below. Participants who change places slide along it; zero for none.</summary>
    public Vector2 slideStep;

    private const float slideDuration = 0.25f;

    private T? _participant;
    private int _rank;
    private int _score;
    private string? _name;
    private bool _playerOwner;
    private Vector2? _restingPosition;
    private Vector2 _slideStart;
    private double _slideTime = double.NegativeInfinity;

    private new RectTransform transform => (RectTransform)base.transform;

    protected override void OnCreate() => sceneObject.SetActive(false);

    protected override void OnUpdate()
    {
        if (_slideStart == default)
            return;
        float left = 1 - (float)Math.Min((Time.unscaledTime - _slideTime) / slideDuration, 1);
        transform.anchoredPosition = _restingPosition!.Value + _slideStart * (left * left * left);
        if (left == 0)
            _slideStart = default;
    }

    /// <summary>Null hides the row.</summary>
    /// <param name="playerOwner">Whether it is the local player, or the player's team. A change of team changes it.</param>
    protected void Show(T? shown, bool playerOwner)
    {
        if (shown != _participant)
            Begin(shown);
        if (playerOwner != _playerOwner)
            ShowOwner(playerOwner);
        if (shown != null)
            ShowChanges(shown);
    }

    private void Begin(T? shown)
    {
        if (shown != null && _participant != null && slideStep != default)
            Slide(isFromBelow: _participant.rank > shown.rank);
        _participant = shown;
        _rank = _score = -1;
        _name = null;
        sceneObject.SetActive(shown != null);
    }

    private void ShowOwner(bool playerOwner)
    {
        _playerOwner = playerOwner;
        ownGround.OrNull()?.SetActive(playerOwner);
        participantRank.bold = participantName.bold = participantScore.bold = playerOwner;
    }

    private void Slide(bool isFromBelow)
    {
        _restingPosition ??= transform.anchoredPosition;
        _slideStart = isFromBelow ? slideStep : -slideStep;
        _slideTime = Time.unscaledTime;
        OnUpdate();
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
