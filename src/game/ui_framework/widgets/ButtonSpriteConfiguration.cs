namespace Game.UI;

/// <summary>The sprites of a button in all its states.</summary>
public sealed class ButtonSpriteConfiguration
{
    public Sprite? defaultSprite;
    public SpriteState spriteState;

    public void ConfigureButton(Button button)
    {
        if (button.image != null)
            button.image.sprite = defaultSprite;
        button.spriteState = spriteState;
    }
}
