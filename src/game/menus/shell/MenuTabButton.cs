using System.Numerics;

namespace Game;

/// <summary>Selects a page of the menu. The button of the current page is larger, and not interactable.</summary>
public class MenuTabButton : Button
{
    public MenuTab tab = null!;
    public RectTransform? icon;
    public Vector2 selectedScale = Vector2.One;

    public bool selected => !interactable;

    private MenuTabs? _tabs;
    private Vector2 _defaultSizeDelta;
    private Vector2 _defaultIconSizeDelta;

    protected override void OnCreate()
    {
        base.OnCreate();
        _defaultSizeDelta = ((RectTransform)transform).sizeDelta;
        if (icon != null)
            _defaultIconSizeDelta = icon.sizeDelta;
    }

    public void Initialize(MenuTabs tabs) => _tabs = tabs;

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        if (interactable)
            _tabs.OrNull()?.OnButtonClicked(this);
    }

    public virtual void OnTabSelected(MenuTab selectedTab)
    {
        Follow(selectedTab);
        tab.OnTabSelected(selectedTab);
    }

    public void OnTabSnapped(MenuTab selectedTab)
    {
        Follow(selectedTab);
        tab.OnTabSnapped(selectedTab);
    }

    private void Follow(MenuTab selectedTab)
    {
        interactable = !ReferenceEquals(tab, selectedTab);
        RefreshSize();
    }

    private void RefreshSize()
    {
        ((RectTransform)transform).sizeDelta = selected ? _defaultSizeDelta * selectedScale : _defaultSizeDelta;
        if (icon != null)
            icon.sizeDelta = selected ? _defaultIconSizeDelta * selectedScale.Y : _defaultIconSizeDelta;
    }
}
