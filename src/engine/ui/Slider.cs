using System.Numerics;

namespace Engine;

/// <summary>A horizontal slider for a number between a minimum and a maximum.</summary>
public class Slider : Selectable, IDrag
{
    public float minimum;
    public float maximum = 1;
    public bool wholeNumbers;

    /// <summary>An image whose fill shows the value.</summary>
    public Image? bar;

    /// <summary>The knob; its parent's width is the range of its movement.</summary>
    public RectTransform? handle;
    public SceneEvent<float> onChange = new();

    /// <summary>The same as onChange, for code.</summary>
    public event Action<float>? onChanged;

    public virtual float value
    {
        get => _value;
        set
        {
            value = Math.Clamp(wholeNumbers ? MathF.Round(value) : value, minimum, MathF.Max(minimum, maximum));
            if (_value == value || float.IsNaN(value))
                return;
            _value = value;
            ShowValue();
            onChange.Invoke(value);
            Events.Raise(onChanged, value);
        }
    }

    [Authored]
    private float _value;

    public virtual void OnBeginDrag(PointerEvent pointer) => Follow(pointer);

    public virtual void OnDrag(PointerEvent pointer) => Follow(pointer);

    public virtual void OnEndDrag(PointerEvent pointer) { }

    protected internal override void OnCreate()
    {
        base.OnCreate();
        ShowValue();
    }

    private void Follow(PointerEvent pointer)
    {
        if (!interactable)
            return;
        var way = (RectTransform)(handle.OrNull()?.parent ?? bar.OrNull()?.transform ?? transform);
        var rect = way.rect;
        float share = rect.width > 0 ? (way.ToLocal(new(pointer.position, 0)).X - rect.x) / rect.width : 0;
        value = minimum + (maximum - minimum) * Math.Clamp(share, 0, 1);
    }

    private void ShowValue()
    {
        float share = maximum > minimum ? (_value - minimum) / (maximum - minimum) : 0;
        if (bar != null)
            bar.fill = share;
        if (handle != null)
        {
            handle.anchorMin = new Vector2(share, handle.anchorMin.Y);
            handle.anchorMax = new Vector2(share, handle.anchorMax.Y);
        }
    }
}
