namespace Game;

/// <summary>Distributes a number of shots evenly over an angle in degrees. On a full circle, the first and last do not overlap.</summary>
public readonly struct SpreadAngles
{
    private const float circle = 360;

    private readonly float _start;
    private readonly float _step;

    public SpreadAngles(int count, float angle)
    {
        if (count <= 1)
            return;
        bool isFull = angle > circle || Maths.Approximately(angle, circle);
        _start = -angle / 2;
        _step = angle / (isFull ? count : count - 1);
    }

    /// <summary>Offset in degrees, counter-clockwise.</summary>
    public float this[int index] => _start + _step * index;
}
