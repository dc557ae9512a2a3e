namespace UIDesigner;

/// <summary>The base of components that write into the label beside them.</summary>
public class TextAttachment : Component
{
    public string text
    {
        get => _textMesh?.text ?? "";
        set { if (_textMesh is not null) _textMesh.text = value; }
    }

    private Text? _textMesh;

    protected override void OnCreate() => _textMesh = GetComponent<Text>();
}
