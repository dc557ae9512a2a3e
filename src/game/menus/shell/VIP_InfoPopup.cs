namespace Game;

/// <summary>Tells what the VIP chest gives. It shows itself when its object is first activated.</summary>
#pragma warning disable IDE1006 // screens use this name
public sealed class VIP_InfoPopup : Component
#pragma warning restore IDE1006
{
    public TweenVisibleBase background = null!;
    public TweenVisibleBase box = null!;

    protected override void OnStart() => Show();

    public void Show()
    {
        background.Show();
        box.Show();
    }

    public void Hide()
    {
        background.Hide();
        box.Hide();
    }
}
