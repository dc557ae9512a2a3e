using Desktop;
using Tests.OfUi;

namespace Tests.DesktopWindow;

/// <summary>The steps of a script that name a control.</summary>
public sealed class ScriptedControlTests : UiTest
{
    private const string panel = """
        template Panel  sizeDelta=(300, 100)
          Play         sizeDelta=(100, 50)
            + Image
            + Button
          Cover        sizeDelta=(300, 100)
            + Image
        """;

    [Test]
    public void AClickWaitsUntilNothingCoversTheControl()
    {
        var opened = Open(panel, out _);
        int clicks = 0;
        Child(opened, "Play").sceneObject.GetComponent<Button>()!.onClicked += () => clicks++;
        var script = new InputScript("await Panel/Play\nclick Panel/Play");
        Play(script, seconds: 1);
        Assert.That((clicks, script.isOver), Is.EqualTo((0, false)));
        Child(opened, "Cover").sceneObject.SetActive(false);
        Play(script, seconds: 1);
        Assert.That((clicks, script.isOver, script.failure), Is.EqualTo((1, true, null as string)));
    }

    [Test]
    public void TheScriptFailsWithoutTheControl()
    {
        Open(panel, out _);
        var script = new InputScript("await Panel/Pause\npress Space");
        Play(script, seconds: 59);
        Assert.That(script.failure, Is.Null);
        Play(script, seconds: 2);
        Assert.That((script.failure, script.isOver), Is.EqualTo(("await Panel/Pause", true)));
    }

    private static void Play(InputScript script, int seconds)
    {
        for (int frame = 0; frame < seconds * 20; frame++)
        {
            script.Write();
            Frame.Run(0.05);
        }
    }
}
