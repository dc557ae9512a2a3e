using System.Numerics;

namespace Engine;

public enum TextAlignment
{
    Left,
    Center,
    Right,
}

public enum TextAnchor
{
    Top,
    Middle,
    Bottom,
}

/// <summary>
/// A text on a canvas. Lines are centred by the height of their capitals. By default the text may overflow its rectangle,
/// and the pointer passes through.
/// </summary>
public class Text : Graphic, IRectContent
{
    [AuthoredProperty]
    public string text
    {
        get => _text;
        set => Set(ref _text, value ?? "");
    }

    [AuthoredProperty]
    public float fontSize
    {
        get => _fontSize;
        set => Set(ref _fontSize, value);
    }

    [AuthoredProperty]
    public bool bold
    {
        get => _bold;
        set => Set(ref _bold, value);
    }

    [AuthoredProperty]
    public bool slanted
    {
        get => _slanted;
        set => Set(ref _slanted, value);
    }

    /// <summary>Shows the text in capitals.</summary>
    [AuthoredProperty]
    public bool capitals
    {
        get => _capitals;
        set => Set(ref _capitals, value);
    }

    /// <summary>Rich text with the tags &lt;b&gt; and &lt;color=#rrggbb&gt;. Keep it off for player names and other player input.</summary>
    [AuthoredProperty]
    public bool rich
    {
        get => _rich;
        set => Set(ref _rich, value);
    }

    [AuthoredProperty]
    public TextAlignment alignment
    {
        get => _alignment;
        set => Set(ref _alignment, value);
    }

    [AuthoredProperty]
    public TextAnchor anchor
    {
        get => _anchor;
        set => Set(ref _anchor, value);
    }

    /// <summary>Wraps lines at the width of the rectangle.</summary>
    [AuthoredProperty]
    public bool wrap
    {
        get => _wrap;
        set => Set(ref _wrap, value);
    }

    /// <summary>The rectangle takes the width of the text, or with wrap its height.</summary>
    [AuthoredProperty]
    public bool fit
    {
        get => _fit;
        set => Set(ref _fit, value);
    }

    /// <summary>Text that is too long shrinks down to this font size; 0 never shrinks it.</summary>
    [AuthoredProperty]
    public float smallestFontSize
    {
        get => _smallestFontSize;
        set => Set(ref _smallestFontSize, value);
    }

    /// <summary>Cuts text that is still too long with "…".</summary>
    [AuthoredProperty]
    public bool ellipsis
    {
        get => _ellipsis;
        set => Set(ref _ellipsis, value);
    }

    /// <summary>Outline width, for text over the arena.</summary>
    public float outline;

    /// <summary>Offset of the drop shadow; 0 draws none.</summary>
    public float shadow;

    private const float thinOutline = 1.7f; // wider outlines are a little thicker at the bottom

    private static readonly Color _outlineColor = new Color32(0x14, 0x17, 0x2f);
    private static readonly Color _shadowColor = new Color32(0x0c, 0x0e, 0x22, 140);

    [Authored]
    private string _text = "";

    [Authored]
    private float _fontSize = 16;

    [Authored]
    private float _smallestFontSize;

    [Authored]
    private bool _bold;

    [Authored]
    private bool _slanted;

    [Authored]
    private bool _capitals;

    [Authored]
    private bool _rich;

    [Authored]
    private bool _wrap;

    [Authored]
    private bool _fit;

    [Authored]
    private bool _ellipsis;

    [Authored]
    private TextAlignment _alignment = TextAlignment.Center;

    [Authored]
    private TextAnchor _anchor = TextAnchor.Middle;

    private readonly TextLayout _layout = new();

    public Text() => takesPointer = false;

    /// <summary>The x position of a caret before this letter, in local units.</summary>
    public float GetCaret(int letter) => GetLayout().GetCaret(letter);

    public override void Draw(IPainter painter)
    {
        ref readonly var place = ref transform.worldMatrix;
        float alpha = shownColor.a;
        var runs = GetLayout().runs;
        if (shadow > 0)
            foreach (var run in runs)
                painter.DrawText(run, place, new(0, -shadow), 0, _shadowColor * new Color(1, 1, 1, alpha));
        if (outline > 0)
            foreach (var run in runs)
            {
                painter.DrawText(run, place, default, outline, _outlineColor.WithAlpha(alpha));
                if (outline > thinOutline)
                    painter.DrawText(run, place, new(0, -outline * 0.6f), outline, _outlineColor.WithAlpha(alpha));
            }
        foreach (var run in runs)
            painter.DrawText(run, place, default, 0, run.color is { } own ? own.WithAlpha(own.a * alpha) : shownColor);
    }

    Vector2 IRectContent.Arrange(Vector2 size)
    {
        if (!fit)
            return size;
        _layout.Update(this, new(0, 0, size.X, size.Y));
        return wrap ? size with { Y = _layout.size.Y } : size with { X = _layout.size.X };
    }

    private TextLayout GetLayout()
    {
        _layout.Update(this, rectTransform.rect);
        return _layout;
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        _layout.Forget();
        if (_fit && sceneObject is not null)
            (transform as RectTransform)?.ContentChanged();
    }
}
