namespace UIDesigner;

/// <summary>The base of components that write into the label beside them.</summary>
public class TextAttachment : Component
{
    public string text
    {
        get => textMesh?.text ?? "";
        set
        {
            if (textMesh is { } label)
                label.text = value;
        }
    }

    // A template never hears of its creation, and is asked for its texts all the same.
    private Text? textMesh => _textMesh ??= GetComponent<Text>();

    private Text? _textMesh;

    protected override void OnCreate() => _textMesh = GetComponent<Text>();
}
