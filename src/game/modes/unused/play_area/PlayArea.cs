using System.Numerics;

namespace Game;

/// <summary>How large the play area is up to a number of players.</summary>
public sealed class PlayAreaPlayerCountSettings
{
    public int players;
    public int controlPoints;
}

/// <summary>
/// The regions of the arena that are in play: those of the active control points, and so many around them as the players need. Only the
/// server knows it. No arena has one now.
/// </summary>
public sealed class PlayArea : Component
{
    /// <summary>From the fewest players to the most. With more, all regions are in play.</summary>
    public PlayAreaPlayerCountSettings[] playerCountSettings = [];

    public static event Action? onPlayAreaChanged;

    private static PlayArea? _instance;

    private readonly List<PlayAreaControlPoint> _controlPoints = [];
    private readonly List<PlayAreaControlPoint> _activeControlPoints = []; // a region that was drawn twice is in it twice
    private readonly HashSet<PlayAreaControlPoint> _sortedActiveControlPoints = [];
    private readonly List<PlayAreaControlPoint> _potentialActiveControlPoints = [];
    private PlayAreaControlPoint? _anchorControlPoint;
    private int _playerCountSettingsIndex;

    /// <summary>Also true without a play area.</summary>
    public static bool ContainsControlPoint(ControlPoint controlPoint)
    {
        if (_instance == null || _instance._activeControlPoints.Count == 0)
            return true;
        foreach (PlayAreaControlPoint region in _instance._activeControlPoints)
            if (region.controlPoint == controlPoint)
                return true;
        return false;
    }

    /// <summary>Also true without a play area.</summary>
    public static bool ContainsPoint(Vector2 point)
    {
        if (_instance == null || _instance._activeControlPoints.Count == 0)
            return true;
        foreach (PlayAreaControlPoint region in _instance._activeControlPoints)
            if (region.ContainsPoint(point))
                return true;
        return false;
    }

    protected override void OnCreate()
    {
        if (!NetworkTransportManager.isServer)
        {
            sceneObject.SetActive(false);
            return;
        }
        _instance = this;
        Scenes.FindAll(_controlPoints, inactive: true);
        foreach (PlayAreaControlPoint region in _controlPoints)
            region.CalculatePoints();
        if (_controlPoints.Count > 0)
            RecalculatePlayArea(_controlPoints[Random.Range(0, _controlPoints.Count)]);
    }

    protected override void OnRemove()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    protected override void OnUpdate()
    {
        bool hasChanged = UpdateAnchor();
        hasChanged |= UpdateStep();
        if (hasChanged)
            RecalculatePlayArea(_anchorControlPoint);
    }

    /// <summary>The area follows the active control point. True when that is another one now.</summary>
    private bool UpdateAnchor()
    {
        if (_anchorControlPoint != null && _anchorControlPoint.controlPointActive)
            return false;
        PlayAreaControlPoint? next = _activeControlPoints.Find(static region => region.controlPointActive);
        if (next == null)
            return false;
        bool hasMoved = _anchorControlPoint != null;
        _anchorControlPoint = next;
        return hasMoved;
    }

    private bool UpdateStep()
    {
        int before = _playerCountSettingsIndex;
        int players = TankPlayer.playerCount;
        while (_playerCountSettingsIndex < playerCountSettings.Length && playerCountSettings[_playerCountSettingsIndex].players < players)
            _playerCountSettingsIndex++;
        while (_playerCountSettingsIndex > 0 && playerCountSettings[_playerCountSettingsIndex - 1].players >= players)
            _playerCountSettingsIndex--;
        return _playerCountSettingsIndex != before;
    }

    private void RecalculatePlayArea(PlayAreaControlPoint? start)
    {
        _activeControlPoints.Clear();
        _sortedActiveControlPoints.Clear();
        _potentialActiveControlPoints.Clear();
        if (_playerCountSettingsIndex >= playerCountSettings.Length)
        {
            foreach (PlayAreaControlPoint region in _controlPoints)
                Add(region);
            return;
        }
        foreach (PlayAreaControlPoint region in _controlPoints)
            if (region == start || region.controlPointActive)
                Add(region);
        foreach (PlayAreaControlPoint region in _activeControlPoints)
            AddCandidates(region);
        Grow(playerCountSettings[_playerCountSettingsIndex].controlPoints);
        Events.Raise(onPlayAreaChanged);
    }

    private void Grow(int count)
    {
        while (_activeControlPoints.Count < count && _potentialActiveControlPoints.Count > 0)
        {
            int drawn = Random.Range(0, _potentialActiveControlPoints.Count);
            PlayAreaControlPoint region = _potentialActiveControlPoints[drawn];
            _potentialActiveControlPoints.RemoveAt(drawn);
            Add(region);
            AddCandidates(region);
        }
    }

    private void Add(PlayAreaControlPoint region)
    {
        _activeControlPoints.Add(region);
        _sortedActiveControlPoints.Add(region);
    }

    /// <summary>A region that is attached to several of the area is a candidate as many times, and so more likely.</summary>
    private void AddCandidates(PlayAreaControlPoint region)
    {
        foreach (PlayAreaControlPoint attached in region.attachedControlPoints)
            if (!_sortedActiveControlPoints.Contains(attached))
                _potentialActiveControlPoints.Add(attached);
    }
}
