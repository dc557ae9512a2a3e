namespace Game;

/// <summary>Plays the show animation of panels each time their screen is enabled.</summary>
public sealed class ShowOnEnable : Component
{
    /// <summary>Their objects must stay active while hidden.</summary>
    public TweenVisibleBase[] panels = [];

    protected override void OnEnable()
    {
        foreach (var panel in panels)
        {
            panel.visible = false;
            panel.Show();
        }
    }
}
