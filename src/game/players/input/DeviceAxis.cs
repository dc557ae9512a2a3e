namespace Utilities.Input;

/// <summary>One axis from -1 to 1, read from keys, gamepad and mouse. The device with the largest value wins.</summary>
public sealed class DeviceAxis : Asset
{
    public enum MouseAxis
    {
        None,
        X,
        Y,
    }

    public Key[] negativeKeys = [];
    public Key[] positiveKeys = [];

    /// <summary>The axis index on the gamepad; -1 for none.</summary>
    public int padAxis = -1;

    /// <summary>Adds the mouse movement of this frame, in pixels.</summary>
    public MouseAxis mouseAxis;

    public float value
    {
        get
        {
            float farthest = (IsAnyHeld(positiveKeys) ? 1 : 0) - (IsAnyHeld(negativeKeys) ? 1 : 0);
            if (padAxis >= 0)
                farthest = GetFarther(farthest, Engine.Input.GetAxis(padAxis));
            return mouseAxis switch
            {
                MouseAxis.X => GetFarther(farthest, Engine.Input.mouseDelta.X),
                MouseAxis.Y => GetFarther(farthest, Engine.Input.mouseDelta.Y),
                _ => farthest,
            };
        }
    }

    private static bool IsAnyHeld(Key[] keys)
    {
        foreach (var key in keys)
            if (Engine.Input.GetKey(key))
                return true;
        return false;
    }

    private static float GetFarther(float one, float other) => MathF.Abs(other) > MathF.Abs(one) ? other : one;
}
