/*
 * Each component here writes one visual property of its attached component whenever OnValueChanged
 * runs. A bool picks between two authored values, an int picks an entry from an authored array
 * through TryChoose, and the last two copy the sprite of a variable directly.
 */
namespace UIDesigner;

// Components that set the sprite, colour or alpha of a graphic from a value.

public sealed class CanvasGroupAlphaSwitcherBoolAttachment : BoolProviderValueSetterAttachment<CanvasGroup>
{
    [Authored]
    private float _trueAlpha = 1;

    /// <summary>
    /// Defaults to 0, so an unedited component makes the group fully transparent while the value is
    /// false.
    /// </summary>
    [Authored]
    private float _falseAlpha;

    protected override void OnValueChanged() => attachedComponent.alpha = value ? _trueAlpha : _falseAlpha;
}

public sealed class GraphicColorSwitcherBoolAttachment : BoolProviderValueSetterAttachment<Graphic>
{
    [Authored]
    private Color _trueColor = Color.white;

    /// <summary>
    /// Both colours default to white, so the graphic's own colour is overwritten even if neither is
    /// edited.
    /// </summary>
    [Authored]
    private Color _falseColor = Color.white;

    protected override void OnValueChanged() => attachedComponent.color = value ? _trueColor : _falseColor;
}

public sealed class ImageSpriteSwitcherBoolAttachment : BoolProviderValueSetterAttachment<Image>
{
    [Authored]
    private Sprite? _trueSprite;

    [Authored]
    private Sprite? _falseSprite;

    protected override void OnValueChanged() => attachedComponent.sprite = value ? _trueSprite : _falseSprite;
}

public sealed class GraphicColorSwitcherIntAttachment : IntProviderValueSetterAttachment<Graphic>
{
    [Authored]
    private Color[] _colors = [];

    protected override void OnValueChanged()
    {
        // When no entry can be chosen, the graphic keeps the colour it had.
        if (TryChoose(_colors, out var color))
            attachedComponent.color = color;
    }
}

public sealed class ImageSpriteSwitcherIntAttachment : IntProviderValueSetterAttachment<Image>
{
    [Authored]
    private Sprite?[] _sprites = [];

    protected override void OnValueChanged()
    {
        if (TryChoose(_sprites, out var sprite))
            attachedComponent.sprite = sprite;
    }
}

public sealed class ImageSpriteSetter : ValueSetterAttachment<Image, SpriteVariableReference>
{
    protected override void OnValueChanged() => attachedComponent.sprite = variable.value;
}

public sealed class ImageSpriteListSetter : ValueSetterAttachment<Image, SpriteListSingleVariableReference>
{
    protected override void OnValueChanged() => attachedComponent.sprite = variable.value;
}
