namespace Game;

/// <summary>How a shake joins the others: the widest of them all counts, or it comes on top.</summary>
public enum TransformShakeCombineMode
{
    Max,
    Add,
}

/// <summary>How far something is shaken, and for how many seconds.</summary>
public struct TransformShakeSettings
{
    public Vector3Range translation;
    public TransformShakeCombineMode translationCombineMode;

    /// <summary>In degrees.</summary>
    public Vector3Range rotation;
    public TransformShakeCombineMode rotationCombineMode;
    public float duration;

    /// <summary>As long, but only so far.</summary>
    public readonly TransformShakeSettings Scale(float strength) =>
        this with
        {
            translation = new(translation.min * strength, translation.max * strength),
            rotation = new(rotation.min * strength, rotation.max * strength),
        };
}
