using System.Numerics;

namespace Game;

/// <summary>Advances an animation by the distance moved, not by time: for walking legs and the wind-up key.</summary>
public sealed class TankMovementAnimation : TankMovementVisual
{
    public Animation animation = null!;

    /// <summary>Distance in units for one cycle of the animation.</summary>
    public float distance = 1;

    private Vector3 _previousPosition;

    private protected override void Follow()
    {
        float way = Vector3.Distance(transform.position, _previousPosition);
        _previousPosition = transform.position;
        if (way == 0)
            return;
        var state = animation.state!;
        state.normalizedTime = (state.normalizedTime + way / distance) % 1;
        animation.Sample();
    }
}
