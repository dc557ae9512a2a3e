/*
 * Moves _value towards _target in timed steps and notifies at each change. A change of the target
 * lands in OnTargetChanged, which cancels the running Walk and either starts a new one or shows
 * the target directly. _walks numbers the walks, so that a Walk superseded from within its own
 * Step can tell and end without touching _walking or sending the finished event.
 */
namespace UIDesigner;

/// <summary>Counts towards a target value, so that coins roll. While inactive it jumps there at once.</summary>
public sealed class InterpolatedIntProvider : IntProvider
{
    [Authored]
    private IntProviderReference _target = new();

    /// <summary>Seconds between two steps, which are about one unit each.</summary>
    [Authored]
    private float _updateInterval;

    /// <summary>The longest duration in seconds. A large difference takes larger steps instead.</summary>
    [Authored]
    private float _maxUpdateDuration;

    [Authored]
    private EventReference _interpolationTickedEvent = new();

    [Authored]
    private EventReference _interpolationFinishedEvent = new();

    /// <summary>The interpolated value.</summary>
    [Authored]
    private int _value;

    private int _walks;
    private bool _walking;

    public override int value => _value;

    public override void SetValue(int value)
    {
        StopWalking();
        _value = value;
        // _value is set first, so that the target's notification finds no difference in
        // OnTargetChanged and starts no walk.
        _target.SetValue(value);
        OnValueChanged();
    }

    protected override void OnCreate() => _target.AddValueChangedListener(OnTargetChanged, execute: true);

    protected override void OnDisable()
    {
        // Once isActive is false, this cancels the walk and shows the target instead of leaving a
        // value halfway.
        if (_walking)
            OnTargetChanged();
    }

    protected override void OnRemove() => _target.RemoveValueChangedListener(OnTargetChanged);

    private void OnTargetChanged()
    {
        StopWalking();
        if (_value == _target.value)
            return;
        // A difference of one is shown directly, with neither tick nor finished event. The cast to
        // long keeps the subtraction from overflowing for distant ints.
        _walking = isActive && Math.Abs((long)_target.value - _value) > 1;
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
        double start = _value;
        // From 10 to 110 at an interval of 0.05 and a maximum of 2, 100 * 0.05 = 5 is cut to 2
        // seconds. A step after 0.05 seconds then shows 12.5, truncated to 12.
        float duration = Math.Min((float)Math.Abs(_target.value - start) * _updateInterval, _maxUpdateDuration);
        for (float time = 0; time < duration; )
        {
            float waited = 0;
            do
            {
                yield return Wait.Frame;
                waited += Time.deltaTime;
            } while (waited < _updateInterval);
            time += waited;
            Step((int)(start + (_target.value - start) * Math.Min(time / duration, 1)));
            if (walk != _walks)
                yield break; // a listener has set another target
        }
        // Changes something when the duration was 0 and the loop never ran; otherwise the last
        // step normally got here already.
        Step(_target.value);
        if (walk != _walks)
            yield break;
        _walking = false;
        _interpolationFinishedEvent.Send();
    }

    private void Step(int number)
    {
        if (_value == number)
            return;
        Show(number);
        _interpolationTickedEvent.Send();
    }

    private void Show(int number)
    {
        _value = number;
        OnValueChanged();
    }
}
