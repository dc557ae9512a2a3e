namespace Tests;

/// <summary>Takes the statics of this process or peer back to where a program begins.</summary>
public static class EmptyWorld
{
    /// <summary>Removes all scenes with their objects and resets clock and random numbers.</summary>
    public static void Enter()
    {
        Scenes.source = static _ => [];
        Scenes.Load("");
        Frame.Run(0);
        Time.Reset();
        Random.state = 1;
    }
}
