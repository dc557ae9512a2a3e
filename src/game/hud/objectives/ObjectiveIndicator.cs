using System.Numerics;

namespace Game.UI;

/// <summary>A marker at the rim of the screen: an arrow towards an objective, with its name on the inner side.</summary>
/// <typeparam name="T">The marker itself.</typeparam>
/// <typeparam name="U">The objective.</typeparam>
public abstract class ObjectiveIndicator<T, U> : RecycleableBehaviour<T>
    where T : ObjectiveIndicator<T, U>
    where U : Game.ObjectiveIndicator<U>
{
    public Text nameText = null!;
    public Image arrow = null!;

    /// <summary>The box with the name.</summary>
    public RectTransform nameBounds = null!;

    /// <summary>The distance from the middle of the arrow to the box.</summary>
    public float nameBoundsPadding;

    private Transform _arrowTransform = null!;
    private U? _indicator;

    protected override void OnCreate() => _arrowTransform = arrow.transform;

    /// <summary>Markers are reused in the order of the objectives, so one may show another objective in the next frame.</summary>
    /// <param name="direction">On the screen; zero when it is unknown.</param>
    public virtual void UpdateIndicator(U indicator, Game.TankPlayer player, Vector2 direction)
    {
        if (!ReferenceEquals(indicator, _indicator))
        {
            _indicator = indicator;
            arrow.color = indicator.displayColor;
        }
        nameText.text = indicator.displayName ?? ""; // names can arrive late
        if (direction == Vector2.Zero)
            return;
        _arrowTransform.localRotation = Euler.AboutZ(MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI);
        if (nameBounds.rect.Raycast(nameBounds.rect.center, direction, out Vector2 edge))
            nameBounds.localPosition = new(-edge - direction * nameBoundsPadding, 0);
    }
}
