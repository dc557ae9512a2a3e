using System.Numerics;

namespace Game;

/// <summary>The light of a muzzle flash on the floor. It moves with the tank but does not turn with the turret.</summary>
public sealed class GroundFlare : Component
{
    private const float distance = 0.2f;
    private const float height = 0.05f;

    public float duration = 0.1f;

    /// <summary>Maximum random offset, so that flashes differ.</summary>
    public Vector2 randomOffset;

    private Vector3 _positionOffset;
    private double _endTime;

    protected override void OnCreate() => Reset();

    public void Reset() => sceneObject.SetActive(false);

    public void Flash(Transform muzzle)
    {
        var place = muzzle.position + muzzle.up * distance;
        place.X += Random.Range(-randomOffset.X, randomOffset.X);
        place.Y += Random.Range(-randomOffset.Y, randomOffset.Y);
        transform.position = place with { Z = -height };
        _positionOffset = transform.position - parentPosition;
        _endTime = Time.time + duration;
        sceneObject.SetActive(true);
        if (!sceneObject.activeInHierarchy)
            Reset();
    }

    protected override void OnUpdate() => DoFlash();

    private void DoFlash()
    {
        if (Time.time < _endTime)
            transform.position = parentPosition + _positionOffset;
        else
            Reset();
    }

    private Vector3 parentPosition => transform.parent?.position ?? default;
}
