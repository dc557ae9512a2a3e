using UIDesigner;

namespace Game;

/// <summary>The row of tab buttons. The index of the current tab is a variable, so other screens may set it, too.</summary>
public sealed class MenuTabs : Component
{
    /// <summary>In the order of the tabs' indices. A strip without some of the tabs has null in their places.</summary>
    public MenuTabButton?[] buttons = [];

    /// <summary>The button of the page that the menu starts with.</summary>
    public MenuTabButton? centerTabButton;

    /// <summary>Raised when that page is shown or hidden.</summary>
    public SceneEvent<bool> onCenterTabSelectedChanged = new();

    [Authored]
    private IntVariableReference _selectedTab = new();

    protected override void OnCreate()
    {
        foreach (var button in buttons)
            button.OrNull()?.Initialize(this);
    }

    protected override void OnStart()
    {
        Select(snap: true);
        _selectedTab.AddValueChangeListener(OnSelectedTabChanged, execute: false);
    }

    protected override void OnRemove() => _selectedTab.RemoveValueChangeListener(OnSelectedTabChanged);

    public void OnButtonClicked(MenuTabButton button) => _selectedTab.SetValue(Array.IndexOf(buttons, button));

    private void OnSelectedTabChanged() => Select(snap: false);

    private void Select(bool snap)
    {
        int number = _selectedTab.value;
        if (buttons.ElementAtOrDefault(number) is not { tab: var selected })
            return;
        bool wasCenter = centerTabButton is { selected: true };
        foreach (var button in buttons)
            if (snap)
                button.OrNull()?.OnTabSnapped(selected);
            else
                button.OrNull()?.OnTabSelected(selected);
        if (centerTabButton != null && (snap || wasCenter != centerTabButton.selected))
            onCenterTabSelectedChanged.Invoke(centerTabButton.selected);
    }
}
