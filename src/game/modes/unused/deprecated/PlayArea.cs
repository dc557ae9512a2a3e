using System.Numerics;

namespace Game.Deprecated;

/// <summary>
/// An older play area: one of several variants, chosen at random, each with a shape for every number of players. No arena has one now.
/// </summary>
public sealed class PlayArea : Component
{
    public PlayAreaVariant[] variants = [];

    public static event Action? onPlayAreaChanged;

    private static PlayArea? _instance;

    private int _variantIndex;

    /// <summary>Also true without a play area, and with more players than any shape is for.</summary>
    public static bool ContainsPoint(Vector2 point) => _instance == null || _instance.shape is not { } shape || shape.ContainsPoint(point);

    private PlayAreaShape? shape => variants[_variantIndex].shape;

    protected override void OnCreate()
    {
        if (variants.Length == 0)
            return;
        foreach (PlayAreaVariant variant in variants)
        foreach (PlayAreaShape part in variant.shapes)
            part.CalculatePoints();
        _instance = this;
        _variantIndex = Random.Range(0, variants.Length);
        Refresh();
        TankPlayer.onPlayerAdded += OnPlayersChanged;
        TankPlayer.onPlayerRemoved += OnPlayersChanged;
    }

    protected override void OnRemove()
    {
        TankPlayer.onPlayerAdded -= OnPlayersChanged;
        TankPlayer.onPlayerRemoved -= OnPlayersChanged;
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    private void OnPlayersChanged(TankPlayer player) => Refresh();

    /// <summary>Clients do not know all players.</summary>
    private void Refresh()
    {
        if (NetworkTransportManager.isServer && variants[_variantIndex].SetPlayers(TankPlayer.playerCount))
            Events.Raise(onPlayAreaChanged);
    }
}

/// <summary>The shapes of one variant, from the fewest players to the most.</summary>
public sealed class PlayAreaVariant : Component
{
    public PlayAreaShape[] shapes = [];

    /// <summary>Null with more players than any shape is for.</summary>
    internal PlayAreaShape? shape => _playAreaIndex < shapes.Length ? shapes[_playAreaIndex] : null;

    private int _playAreaIndex;

    /// <summary>True when another shape applies now.</summary>
    internal bool SetPlayers(int players)
    {
        int before = _playAreaIndex;
        _playAreaIndex = 0;
        while (_playAreaIndex < shapes.Length && shapes[_playAreaIndex].maxPlayers <= players)
            _playAreaIndex++;
        return _playAreaIndex != before;
    }
}

public sealed class PlayAreaShape : LinearPathBehaviour
{
    /// <summary>The shape is for fewer players than this.</summary>
    public int maxPlayers;

    private Vector2[] _points = [];

    internal void CalculatePoints() => _points = PlayAreaOutline.CalculatePoints(path);

    internal bool ContainsPoint(Vector2 point) => PlayAreaOutline.Contains(_points, point);
}
