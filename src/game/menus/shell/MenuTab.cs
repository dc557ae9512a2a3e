namespace Game;

/// <summary>A page of the menu. Only one is shown at a time.</summary>
public class MenuTab : Component
{
    public bool shown;

    protected override void OnCreate() => sceneObject.SetActive(shown);

    public void OnTabSelected(MenuTab selected)
    {
        if (!Follow(selected))
            return;
        if (shown)
            Show();
        else
            Hide();
    }

    /// <summary>Like OnTabSelected, but without animation.</summary>
    public void OnTabSnapped(MenuTab selected)
    {
        if (!Follow(selected))
            return;
        if (shown)
            SnapShow();
        else
            SnapHide();
    }

    protected virtual void Show() => sceneObject.SetActive(true);

    protected virtual void Hide() => sceneObject.SetActive(false);

    protected virtual void SnapShow() => sceneObject.SetActive(true);

    protected virtual void SnapHide() => sceneObject.SetActive(false);

    /// <summary>False when nothing changes.</summary>
    private bool Follow(MenuTab selected)
    {
        if (shown == ReferenceEquals(selected, this))
            return false;
        shown = !shown;
        return true;
    }
}
