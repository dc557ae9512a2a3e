namespace Game;

/// <summary>What the buttons of the main menu do.</summary>
public sealed class Menu : Component
{
    public void OnHostButtonClicked() => MenuVariableUpdater.HostGame();
    public void OnLANButtonClicked() => MenuVariableUpdater.JoinLANGame();
}
