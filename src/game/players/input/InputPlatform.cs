namespace Utilities.Input;

/// <summary>What the game is played with.</summary>
public enum InputPlatform
{
    TOUCH,
    PC,
}
