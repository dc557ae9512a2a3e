namespace Game;

/// <summary>How simultaneous shakes combine: only the largest counts, or they add up.</summary>
public enum TransformShakeCombineMode
{
    Max,
    Add,
}

/// <summary>Strength and duration in seconds of a shake.</summary>
public struct TransformShakeSettings
{
    public Vector3Range translation;
    public TransformShakeCombineMode translationCombineMode;

    /// <summary>In degrees.</summary>
    public Vector3Range rotation;
    public TransformShakeCombineMode rotationCombineMode;
    public float duration;

    /// <summary>Scales the strength, but not the duration.</summary>
    public readonly TransformShakeSettings Scale(float strength) =>
        this with
        {
            translation = new(translation.min * strength, translation.max * strength),
            rotation = new(rotation.min * strength, rotation.max * strength),
        };
}
