using System.Numerics;

namespace Utilities;

/// <summary>Spreads a correction over some time, so that what was in the wrong place glides to the right one.</summary>
public sealed class PositionCorrector(float correctionDuration)
{
    private Vector2 _correctionAmount;
    private float _correctionTime; // still to go

    /// <summary>Begins anew: what remained of an earlier correction is dropped.</summary>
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

    /// <summary>This frame's part. All parts together are the whole correction.</summary>
    public Vector2 GetPositionCorrection(float deltaTime)
    {
        if (_correctionTime <= 0)
            return Vector2.Zero;
        float step = Math.Min(deltaTime, _correctionTime);
        _correctionTime -= step;
        return _correctionAmount * (step / correctionDuration);
    }
}
