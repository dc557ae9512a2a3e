namespace Game;

/// <summary>The error that ended the last match, for the menu to show.</summary>
public static class ClientErrorLogger
{
    public static string? error { get; set; }
}
