namespace UIDesigner;

/// <summary>Interpolates towards a target value, so that bars slide. While inactive it jumps there at once.</summary>
public sealed class InterpolatedFloatProvider : FloatProvider
{
    [Authored]
    private FloatProviderReference _target = new();

    /// <summary>Seconds of interpolation for each unit of difference.</summary>
    [Authored]
    private float _updateTimeScale;

    /// <summary>The longest duration in seconds, however large the difference.</summary>
    [Authored]
    private float _maxUpdateDuration;

    [Authored]
    private EventReference _interpolationFinishedEvent = new();

    /// <summary>The interpolated value.</summary>
    [Authored]
    private float _value;

    private int _walks;
    private bool _walking;

    public override float value => _value;

    public override void SetValue(float value)
    {
        StopWalking();
        _value = value;
        _target.SetValue(value);
        OnValueChanged();
    }

    protected override void OnCreate() => _target.AddValueChangedListener(OnTargetChanged, execute: true);

    protected override void OnDisable()
    {
        if (_walking)
            OnTargetChanged();
    }

    protected override void OnRemove() => _target.RemoveValueChangedListener(OnTargetChanged);

    private void OnTargetChanged()
    {
        StopWalking();
        if (Maths.Approximately(_value, _target.value))
            return;
        _walking = isActive;
        if (_walking)
            StartRoutine(Walk(_walks));
        else
            Show(_target.value);
    }

    private void StopWalking()
    {
        _walks++;
        _walking = false;
        StopRoutines();
    }

    private Steps Walk(int walk)
    {
        float start = _value,
            duration = Math.Min(Math.Abs(_target.value - start) * _updateTimeScale, _maxUpdateDuration);
        for (float time = 0; time < duration; )
        {
            time += Time.deltaTime;
            Show(start + (_target.value - start) * Math.Min(time / duration, 1));
            yield return Wait.Frame;
        }
        if (!Maths.Approximately(_value, _target.value))
            Show(_target.value);
        if (walk != _walks)
            yield break; // a listener of the last step has set another target
        _walking = false;
        _interpolationFinishedEvent.Send();
    }

    private void Show(float number)
    {
        _value = number;
        OnValueChanged();
    }
}
