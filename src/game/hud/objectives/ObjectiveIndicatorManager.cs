using System.Numerics;

namespace Game.UI;

/// <summary>Keeps a marker at the rim of the screen for each objective that is out of sight, in its direction.</summary>
/// <typeparam name="T">The objective.</typeparam>
/// <typeparam name="U">Its marker.</typeparam>
[CallOrder(late: 90)]
public abstract class ObjectiveIndicatorManager<T, U> : Component
    where T : Game.ObjectiveIndicator<T>
    where U : ObjectiveIndicator<U, T>
{
    public U objectiveIndicatorTemplate = null!;

    /// <summary>The distance of the markers from the middle, as a share of the canvas's width and height.</summary>
    public float screenRadius;

    /// <summary>The lowest place of a marker while the player has no tank, as a share of the canvas's height: above the respawn menu.</summary>
    public float lowestWithoutTank;

    private readonly LocalPlayerFollower _player = new();
    private readonly List<U> _shown = [];
    private BehaviourRecycler<U> _objectiveIndicators = null!;
    private RectTransform _canvasTransform = null!;

    protected override void OnCreate()
    {
        _canvasTransform = (RectTransform)transform;
        _objectiveIndicators = new(objectiveIndicatorTemplate);
        _player.Begin();
    }

    protected override void OnRemove() => _player.End();

    protected override void OnLateUpdate()
    {
        if (_player.controller is not { cameraFollowCamera: { } camera } controller)
            return;
        MatchCount(Game.ObjectiveIndicator<T>.indicators);
        Matrix4x4 toScreen = GetScreenRotation(camera.transform);
        for (int i = 0; i < _shown.Count; i++)
            Place(_shown[i], Game.ObjectiveIndicator<T>.GetIndicator(i)!, camera, controller.player, toScreen);
    }

    private void MatchCount(int count)
    {
        while (_shown.Count < count)
        {
            U added = _objectiveIndicators.ActivateObject();
            added.transform.SetParent(_canvasTransform, keepWorld: false);
            added.transform.localScale = Vector3.One;
            _shown.Add(added);
        }
        while (_shown.Count > count)
        {
            _objectiveIndicators.DeactivateObject(_shown[^1]);
            _shown.RemoveAt(_shown.Count - 1);
        }
    }

    /// <summary>From directions in the world to directions on the screen, as the camera may roll.</summary>
    private static Matrix4x4 GetScreenRotation(Transform camera)
    {
        Vector2 up = Maths.Normalize(camera.up.AsVector2());
        return up == Vector2.Zero ? Matrix4x4.Identity : Matrix4x4.CreateRotationZ(MathF.Atan2(up.X, up.Y));
    }

    private void Place(U indicator, T objective, Camera camera, Game.TankPlayer player, in Matrix4x4 toScreen)
    {
        bool isNeeded = objective.ShowOnHUD(camera, player);
        Vector2 direction = Vector2.Transform(objective.GetDirectionToPlayer(player), toScreen);
        indicator.sceneObject.SetActive(isNeeded);
        indicator.UpdateIndicator(objective, player, direction);
        Vector2 place = new Vector2(0.5f) + direction * screenRadius;
        if (_player.tank is null)
            place.Y = MathF.Max(place.Y, lowestWithoutTank);
        indicator.transform.localPosition = new(_canvasTransform.NormalizedToLocalPosition(place), 0);
    }
}

public sealed class TankObjectiveIndicatorManager : ObjectiveIndicatorManager<Game.TankObjectiveIndicator, TankObjectiveIndicator>;

public sealed class ControlPointObjectiveIndicatorManager
    : ObjectiveIndicatorManager<Game.ControlPointObjectiveIndicator, ControlPointObjectiveIndicator>;
