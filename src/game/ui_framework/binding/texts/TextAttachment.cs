namespace UIDesigner;

/// <summary>Base of components that write into the label on the same object.</summary>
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

    // Looked up lazily, because templates never run OnCreate, but LogTerms reads their texts.
    private Text? textMesh => _textMesh ??= GetComponent<Text>();

    private Text? _textMesh;

    protected override void OnCreate() => _textMesh = GetComponent<Text>();
}
