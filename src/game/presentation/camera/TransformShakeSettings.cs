namespace Game;

/// <summary>How a shake joins the others: the widest of them all counts, or it comes on top.</summary>
public enum TransformShakeCombineMode { Max, Add }

/// <summary>How far something is shaken, and for how many seconds.</summary>
public struct TransformShakeSettings
{
    public Vector3Range translation;
    public TransformShakeCombineMode translationCombineMode;
    /// <summary>In degrees.</summary>
    public Vector3Range rotation;
    public TransformShakeCombineMode rotationCombineMode;
    public float duration;
}
