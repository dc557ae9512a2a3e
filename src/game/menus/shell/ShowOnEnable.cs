namespace Game;

/// <summary>Lets panels come in each time their screen appears.</summary>
public sealed class ShowOnEnable : Component
{
    /// <summary>They stay active while they are hidden.</summary>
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
