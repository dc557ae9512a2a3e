namespace Game;

/// <summary>A pickup that spins, hops and pulses while it waits for a tank.</summary>
public abstract class AnimatedDropItem<T> : ItemDropItem<T>
    where T : AnimatedDropItem<T>
{
    public Transform rotateTransform = null!;
    public Transform bounceTransform = null!;
    public Transform highlightTransform = null!;

    /// <summary>At rest, in degrees a second.</summary>
    public float rotateTransformRotateSpeed;
    public float bounceHeight;

    /// <summary>Hops a second.</summary>
    public float bounceSpeed;

    /// <summary>Scale at the top of a pulse.</summary>
    public float highlightScale = 1;

    /// <summary>Pulses a second.</summary>
    public float highlightScaleSpeed;

    /// <summary>How much faster it spins when it is thrown.</summary>
    private const float thrownSpin = 6;

    public override void UpdateActive(float time)
    {
        base.UpdateActive(time);
        if (Platform.graphics is null)
            return;
        float left = 1 - landingProgress;
        float spin = float.Lerp(1, thrownSpin, left * left) * rotateTransformRotateSpeed * Time.deltaTime;
        rotateTransform.localRotation *= Euler.AboutZ(spin);
        bounceTransform.localPosition = new(0, 0, left > 0 ? 0 : GetPulse(bounceSpeed * time) * bounceHeight);
        highlightTransform.localScale = new(float.Lerp(1, highlightScale, GetPulse(highlightScaleSpeed * time)));
    }

    private static float GetPulse(float cycles) => InterpolationUtilities.EaseInOutLoop(cycles - MathF.Floor(cycles));
}
