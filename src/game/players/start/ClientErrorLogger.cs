namespace Game;

/// <summary>Why the last match ended, until the menu has told the player.</summary>
public static class ClientErrorLogger
{
    public static string? error { get; set; }
}
