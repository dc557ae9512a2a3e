using Game.UI;

namespace Game;

/// <summary>Three buttons that fill the screen. Each loads the same scene.</summary>
public sealed class TestMenu : Component
{
    public string sceneName = "";

    /// <summary>From top to bottom.</summary>
    public ButtonLook[] buttons = [];

    private const float widthPaddingPercent = 0.1f;
    private const float heightPaddingPercent = 0.066f;
    private const float buttonHeightShare = 0.33f;
    private const float fontSize = 50;

    protected override void OnStart() => Log.Info("Loaded Test Menu");

    protected override void OnUpdate()
    {
        var screen = Input.screenSize;
        float side = screen.X * widthPaddingPercent;
        float gap = screen.Y * heightPaddingPercent;
        float height = (screen.Y - 4 * gap) * buttonHeightShare;
        for (int i = 0; i < buttons.Length; i++)
        {
            ScreenPixels.Place((RectTransform)buttons[i].transform, side, gap + (gap + height) * i, screen.X - 2 * side, height);
            buttons[i].words.fontSize = ScreenPixels.ToCanvas(fontSize);
        }
    }

    /// <summary>Called by the button that opens the menu.</summary>
    public void Show() => sceneObject.SetActive(true);

    /// <summary>Called by the buttons.</summary>
    public void LoadScene() => Scenes.Load(sceneName);
}
