namespace Game;

/// <summary>The roads between the menu and a match.</summary>
public static class MenuVariableUpdater
{
    /// <summary>The one way back to the menu. The scenes change with the next frame, so calls in a row do no harm.</summary>
    public static void LoadMenu() => Scenes.Load("Menu");
}
