using System.Numerics;

namespace Game.UI;

/// <summary>A particle that runs round the edge of a button, once in each cycle.</summary>
public sealed class ButtonParticle : Component
{
    /// <summary>Along whose edge it runs, in the button's own space.</summary>
    public Rect buttonArea;
    public Transform particleTemplate = null!;

    /// <summary>Seconds for a lap.</summary>
    public float effectDuration = 1;

    /// <summary>Seconds of rest before each lap.</summary>
    public float effectDelay;

    /// <summary>Where it rests, in laps from the upper left corner, clockwise.</summary>
    public float startingPosition;
    public SerializedTweenEasing easing;

    private Transform _particle = null!;

    protected override void OnCreate() => _particle = SceneObject.Copy(particleTemplate, transform);

    protected override void OnUpdate()
    {
        float share = ButtonCycle.GetShare(effectDuration, effectDelay);
        _particle.localPosition = new(GetEdgePoint(easing.function(share, 1) + startingPosition), 0);
    }

    internal Vector2 GetEdgePoint(float laps)
    {
        var (width, height) = (buttonArea.width, buttonArea.height);
        float distance = (laps - MathF.Floor(laps)) * 2 * (width + height);
        if (distance < width)
            return new(buttonArea.x + distance, buttonArea.y + height);
        distance -= width;
        if (distance < height)
            return new(buttonArea.x + width, buttonArea.y + height - distance);
        distance -= height;
        return distance < width
            ? new(buttonArea.x + width - distance, buttonArea.y)
            : new(buttonArea.x, buttonArea.y + Math.Min(height, distance - width));
    }
}

/// <summary>A shine that crosses a button and returns, once in each cycle. It is hidden while the button cannot be used.</summary>
public sealed class ButtonSheen : Component, IPointerDown, IPointerUp
{
    /// <summary>The shine's parent; null for the button itself.</summary>
    public Transform? sheenParent;

    /// <summary>What it crosses, in the parent's space.</summary>
    public Rect buttonArea;
    public Sprite sheenSprite = null!;
    public float spriteWidthScale = 1;

    /// <summary>Seconds to cross the button and return.</summary>
    public float sheenDuration = 1;

    /// <summary>Seconds of rest before.</summary>
    public float sheenDelay;
    public SerializedTweenEasing easing;

    /// <summary>Hides the shine while the button is held.</summary>
    public bool disableOnClick = true;

    private Button? _button;
    private RectTransform _sheen = null!;
    private bool _sheenActive = true;

    protected override void OnCreate()
    {
        _button = GetComponent<Button>();
        var made = SceneObject.Copy(Resources.Load<Image>("interface/Sheen")!, sheenParent ?? transform);
        made.sprite = sheenSprite;
        _sheen = made.rectTransform;
        float height = buttonArea.height;
        float aspect = sheenSprite.size.Y > 0 ? sheenSprite.size.X / sheenSprite.size.Y : 0;
        _sheen.sizeDelta = new(spriteWidthScale * height * aspect, height);
    }

    protected override void OnUpdate()
    {
        bool isVisible = _sheenActive && _button is not { interactable: false };
        if (_sheen.sceneObject.activeSelf != isVisible)
            _sheen.sceneObject.SetActive(isVisible);
        if (!isVisible)
            return;
        float share = ButtonCycle.GetShare(sheenDuration, sheenDelay);
        float thereAndBack = share < 0.5f ? 2 * share : 2 * (1 - share);
        float way = share > 0 ? easing.function(thereAndBack, 1) : 0;
        float margin = _sheen.sizeDelta.X / 2;
        float x = float.Lerp(buttonArea.x - margin, buttonArea.x + buttonArea.width + margin, way);
        _sheen.localPosition = new(x, buttonArea.y + buttonArea.height / 2, 0);
    }

    public void OnPointerDown(PointerEvent pointer) => _sheenActive = !disableOnClick;

    public void OnPointerUp(PointerEvent pointer) => _sheenActive = true;
}

/// <summary>The clock of effects on buttons. Those with the same cycle move in step.</summary>
internal static class ButtonCycle
{
    /// <summary>How much of the movement is over, from 0 to 1; 0 during the rest before it.</summary>
    public static float GetShare(float duration, float delay)
    {
        float cycle = duration + delay;
        return duration > 0 && cycle > 0 ? Math.Clamp(((float)(Time.time % cycle) - delay) / duration, 0, 1) : 0;
    }
}
