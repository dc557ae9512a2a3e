namespace Utilities.Input;

/// <summary>One way to and fro, from -1 to 1, on every device that offers it: the one that is moved farthest counts.</summary>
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

    /// <summary>An axis of the game pad; -1 for none.</summary>
    public int padAxis = -1;

    /// <summary>How far the mouse moved in this frame, in pixels.</summary>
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
