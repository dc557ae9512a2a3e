namespace Game;

/// <summary>
/// A click on its object advances the tutorial. Stands before a control that a click disables, such as the button of a tab.
/// </summary>
public sealed class TutorialMessageIndexAdvancementButton : Component, IPointerClick
{
    private Selectable? _selectable;

    protected override void OnCreate() => _selectable = GetComponent<Selectable>();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (_selectable == null || _selectable is { interactable: true, enabled: true })
            Tutorial.Tutorial.AdvanceInstanceMessage();
    }
}
