using System.Numerics;

namespace Game;

/// <summary>
/// A replicated marker that tells the HUD where something is, also beyond what the client's interest management shows it. Only the
/// server creates and removes markers.
/// </summary>
public abstract class ObjectiveIndicator<T> : NetworkWorldConnectionVisibleBehaviour
    where T : ObjectiveIndicator<T>
{
    private static List<T>? _indicators;

    /// <summary>How many markers of this type this peer knows.</summary>
    public static int indicators => _indicators?.Count ?? 0;

    public abstract string? displayName { get; }
    public abstract Color displayColor { get; }

    /// <summary>Null for an index out of range.</summary>
    public static T? GetIndicator(int index) => index >= 0 && index < indicators ? _indicators![index] : null;

    internal static new void OnNetworkWorldCreated() => _indicators = [];

    internal static new void OnNetworkWorldDestroyed() => _indicators = null;

    /// <summary>The direction from what the player looks at; zero when it is unknown.</summary>
    public abstract Vector2 GetDirectionToPlayer(TankPlayer? player);

    /// <summary>Whether the marker is needed: false while its target is on the screen.</summary>
    public abstract bool ShowOnHUD(Camera camera, TankPlayer player);

    private protected static bool IsOnScreen(Camera camera, Vector3 point)
    {
        Vector3 place = camera.ToViewport(point);
        return place.X is > 0 and < 1 && place.Y is > 0 and < 1;
    }

    public override void OnActivate()
    {
        base.OnActivate();
        _indicators?.Add((T)this);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        _indicators?.Remove((T)this);
    }
}
