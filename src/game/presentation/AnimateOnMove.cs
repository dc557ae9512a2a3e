using System.Numerics;

namespace Game;

/// <summary>Advances the object's animation by the distance moved, not by time: for walking legs and the wind-up key.</summary>
public sealed class AnimateOnMove : Component
{
    /// <summary>Distance in units for one cycle of the animation.</summary>
    public float rate = 1;

    private Animation? _animation;
    private AnimationState? _state;
    private Vector3 _previousPosition;

    protected override void OnCreate()
    {
        _animation = GetComponent<Animation>();
        _state = _animation?.state;
    }

    protected override void OnEnable()
    {
        _previousPosition = transform.position;
        if (_state is null || Platform.graphics is null)
            Sleep();
    }

    protected override void OnLateUpdate()
    {
        Vector3 position = transform.position;
        if (position.Approximately(_previousPosition))
            return;
        float cycles = _state!.normalizedTime + Vector3.Distance(position, _previousPosition) / rate;
        _previousPosition = position;
        _state.enabled = true;
        _state.weight = 1;
        _state.normalizedTime = cycles - MathF.Floor(cycles);
        _animation!.Sample();
        _state.enabled = false;
    }
}
