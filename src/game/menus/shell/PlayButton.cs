namespace Game;

/// <summary>Holds the menu that a press on the button may show. It shows none yet.</summary>
public sealed class PlayButton : Component, IPointerDown, IPointerUp
{
    public TweenVisibleBase? menu;
    public float menuShowDelay = 3;

    public void OnPointerDown(PointerEvent pointer) { }

    public void OnPointerUp(PointerEvent pointer) { }
}
