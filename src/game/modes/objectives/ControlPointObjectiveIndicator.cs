/*
 * Marks a control point for all players by replicating a reference to it and nothing else. The
 * server calls Create directly, and a client reaches the same method through
 * DeserializeNetworkState, so each works out name and position from its own control point object.
 * The HUD then asks for distance, direction and whether the marker is needed.
 */
using System.Globalization;
using System.Numerics;

namespace Game;

/// <summary>Tells all players where an active control point is.</summary>
public sealed class ControlPointObjectiveIndicator : ObjectiveIndicator<ControlPointObjectiveIndicator>
{
    /// <summary>A format for the control point's name.</summary>
    public LocalizedString namePrefix = new();

    public override string? displayName => _name;
    public override Color displayColor => Color.white;
    /// <summary>
    /// Read from the bounds on each call rather than stored; the zero vector while there is no
    /// control point.
    /// </summary>
    public Vector2 position => _controlPoint == null ? default : _controlPoint.bounds.center.AsVector2();

    private ControlPoint? _controlPoint;
    private string _name = "";

    protected override void OnCreate()
    {
        base.OnCreate();
        AddVisibilityProvider(new ControlPointObjectiveIndicatorVisibilityProvider());
    }

    /// <summary>Called on the server after the marker was made.</summary>
    public void Create(ControlPoint controlPoint)
    {
        _controlPoint = controlPoint;
        // Formatted once per Create with this peer's own texts and culture, since the name itself
        // is not sent.
        _name = string.Format(CultureInfo.CurrentCulture, namePrefix.text, controlPoint.displayName.text);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        // From here on position is zero and ShowOnHUD returns false, until Create sets another
        // control point.
        _controlPoint = null;
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) =>
        NetworkWorldId.SerializeReference(writer, _controlPoint?.id);

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        // A reference that does not lead to a control point here only logs a warning, and the
        // marker gets no target.
        if (NetworkWorldId.DeserializeReference(reader)?.networkObject is ControlPoint controlPoint)
            Create(controlPoint);
        else
            Log.Warning("No Control Point For Marker: " + this);
    }

    public float GetDistanceToPlayer(TankPlayer? player) => player == null ? 0 : Vector2.Distance(position, player.position);

    /// <summary>
    /// A unit vector from the player towards the control point's centre.
    /// </summary>
    public override Vector2 GetDirectionToPlayer(TankPlayer? player) =>
        player == null ? default : Maths.Normalize(position - player.position);

    /// <summary>False as soon as one of the corners or the middle is on the screen.</summary>
    public override bool ShowOnHUD(Camera camera, TankPlayer player)
    {
        if (_controlPoint == null)
            return false;
        // The corners are tested at height 0, and a single visible one is enough to hide the
        // marker.
        foreach (Vector2 point in _controlPoint.points)
            if (IsOnScreen(camera, new(point, 0)))
                return false;
        // Covers a camera so close that all corners lie outside the screen while the middle is
        // still in view.
        return !IsOnScreen(camera, _controlPoint.transform.position);
    }

    private sealed class ControlPointObjectiveIndicatorVisibilityProvider : INetworkWorldConnectionVisibilityProvider
    {
        public bool IsConnectionVisible(NetworkTransportConnection connection) => true;

        public void AddViewers(NetworkWorldViewers viewers) => viewers.AddAll();
    }
}
