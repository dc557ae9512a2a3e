namespace Utilities.Input;

/// <summary>The kind of device that the game is played with.</summary>
public enum InputPlatform
{
    TOUCH,
    PC,
}
