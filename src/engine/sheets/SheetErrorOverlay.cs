namespace Engine;

/// <summary>Hot reload: shows the errors in saved sheets over the running game until they are fixed.</summary>
internal sealed class SheetErrorOverlay
{
    private const int mostLines = 24;

    // Not in the content folder, because that may be what is broken.
    private const string sheet = """
        template Overlay
          + Canvas   depth=10000
          Back       anchorMin=(0, 0)  anchorMax=(1, 1)  sizeDelta=(0, 0)
            + Image  color=#12091ce0  takesPointer=false
            Lines    anchorMin=(0, 0)  anchorMax=(1, 1)  sizeDelta=(-48, -48)
              + Text  fontSize=16  alignment=Left  anchor=Top  wrap=true  color=#ffd0c8
        """;

    private readonly Transform _template = new Content(new([typeof(Text).Assembly]), [new("", sheet)]).Load<Transform>("Overlay")!;
    private Transform? _overlay;

    public void Show(IReadOnlyList<SheetError> mistakes)
    {
        SceneObject.Destroy(_overlay.OrNull()?.sceneObject);
        _overlay = null;
        if (mistakes.Count == 0)
            return;
        _overlay = SceneObject.Copy(_template);
        Scenes.Keep(_overlay.sceneObject);
        var lines = new List<Text>();
        _overlay.GetComponentsBelow(lines);
        lines[0].text = "Nothing changes until this is mended:\n\n" + string.Join('\n', mistakes.Take(mostLines));
    }
}
