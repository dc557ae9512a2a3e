namespace Tests.OfUi;

/// <summary>Base of the interface tests, which define their panels in sheets.</summary>
public abstract class UiTest : EngineTest
{
    /// <summary>Copies the template "Panel" into a canvas of 1280 × 720.</summary>
    internal static RectTransform Open(string sheet) => Open(sheet, out _);

    internal static RectTransform Open(string sheet, out Content content)
    {
        Input.screenSize = new(1280, 720);
        content = TestSheets.ReadCorrect(sheet + "\ntemplate Screen\n  + Canvas\n");
        var screen = SceneObject.Copy(content.Load<Transform>("Screen")!);
        return (RectTransform)SceneObject.Copy(content.Load<Transform>("Panel")!, screen);
    }

    protected static RectTransform Child(Transform parent, string path)
    {
        foreach (var name in path.Split('/'))
        {
            int index = 0;
            while (parent.GetChild(index).sceneObject.name != name)
                index++;
            parent = parent.GetChild(index);
        }
        return (RectTransform)parent;
    }
}
