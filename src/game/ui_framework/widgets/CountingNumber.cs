namespace Game.UI;

/// <summary>Counts the number on a label to each new value, and lets the label swell when it is reached.</summary>
public sealed class CountingNumber(Transform label)
{
    private const float swollen = 1.15f;
    private const float swellDuration = 0.2f;

    /// <summary>What the label says.</summary>
    public int shown { get; private set; }

    private int _from;
    private int _to;
    private float _time;

    /// <summary>Goes to a value without counting.</summary>
    public void Set(int value) => shown = _to = value;

    /// <summary>Whether the label must be written anew.</summary>
    public bool Count(int value, float duration)
    {
        if (value != _to)
        {
            _from = shown;
            _to = value;
            _time = 0;
        }
        if (shown == _to)
            return false;
        _time += Time.deltaTime;
        int before = shown;
        shown = _time < duration ? Maths.RoundToInt(float.Lerp(_from, _to, TweenEasing.Cubic.EaseOut(_time, duration))) : _to;
        if (shown == _to)
            Swell();
        return shown != before;
    }

    private void Swell()
    {
        label.localScale = new(swollen, swollen, 1);
        Tweening.ScaleTo(label, swellDuration, System.Numerics.Vector3.One, easeFunction: TweenEasing.Quadratic.EaseOut);
    }
}
