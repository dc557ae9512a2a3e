namespace App;

/// <summary>Opens the window and plays.</summary>
public static class Play
{
    public static int Run(string[] arguments) => 0;
}
