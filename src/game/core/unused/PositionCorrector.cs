using System.Numerics;

namespace Utilities;

/// <summary>Smooths a position correction, such as one from the server, over some time instead of jumping. The game does not use it.</summary>
public sealed class PositionCorrector(float correctionDuration)
{
    private Vector2 _correctionAmount;
    private float _correctionTime; // seconds left

    /// <summary>Starts a new correction and drops what remained of the previous one.</summary>
    public void UpdateCorrectionAmount(Vector2 correctionAmount)
    {
        _correctionAmount = correctionAmount;
        _correctionTime = correctionDuration;
    }

    public void ClearCorrectionAmount()
    {
        _correctionAmount = Vector2.Zero;
        _correctionTime = 0;
    }

    /// <summary>The part of the correction for this frame. All parts add up to the whole correction.</summary>
    public Vector2 GetPositionCorrection(float deltaTime)
    {
        if (_correctionTime <= 0)
            return Vector2.Zero;
        float step = Math.Min(deltaTime, _correctionTime);
        _correctionTime -= step;
        return _correctionAmount * (step / correctionDuration);
    }
}
