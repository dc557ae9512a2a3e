/*
 * Runs input scripts against a component that notes what it sees of the keys, the mouse and typed
 * text. Play alternates between writing the script's input and running a frame, so the notes show
 * the order and length of the steps as a game would meet them.
 */
using System.Numerics;
using Desktop;

namespace Tests.DesktopWindow;

/// <summary>Scripted input.</summary>
public sealed class InputScriptTests : EngineTest
{
    private sealed class Player : Engine.Component
    {
        public readonly List<string> saw = [];

        protected internal override void OnUpdate()
        {
            if (Input.GetKeyDown(Key.Space))
                saw.Add("jump");
            if (Input.GetMouseButtonDown(0))
                saw.Add($"click {Input.mousePosition.X} {Input.mousePosition.Y}");
            if (Input.GetKey(Key.W))
                saw.Add("drive");
            // Strokes without letters are skipped, so keys that type nothing leave no note.
            foreach (var stroke in Input.strokes)
                if (stroke.letters != "")
                    saw.Add(stroke.letters);
        }
    }

    private static List<string> Play(string text)
    {
        var player = new SceneObject("Player").AddComponent<Player>();
        var script = new InputScript(text);
        // The limit of 600 frames, 30 seconds of game time, stops a script that never ends.
        for (int frame = 0; frame < 600 && !script.isOver; frame++)
        {
            // Written before the frame, so that the update in it already sees the input.
            script.Write();
            Frame.Run(0.05);
        }
        Assert.That(script.isOver);
        return player.saw;
    }

    [Test]
    public void StepsRunInOrder() =>
        Assert.That(
            Play("press Space\n// over there\nclick 100 20\nwait 0.2\ntype Hello you"),
            Is.EqualTo(new[] { "jump", "click 100 700", "Hello you" })
        );

    [Test]
    public void AHeldKeyStaysDownUntilItsRelease()
    {
        var saw = Play("hold W\nwait 0.5\npress Space\nwait 0.5\nrelease W\nwait 0.5");
        // The two waits of 0.5 seconds make about 20 frames of 0.05, and the steps between add a
        // few. The jump follows the first ten or so, and the wait after the release would show a
        // key that is stuck.
        Assert.That(saw.Count(what => what == "drive"), Is.EqualTo(26).Within(3));
        Assert.That(saw.IndexOf("jump"), Is.InRange(5, 15));
    }

    [Test]
    public void CoordinatesScaleWithTheWindow()
    {
        // Twice the scripts' 1280 by 720, so (100, 20) becomes x = 200 and y = 1440 - 40 = 1400.
        Input.screenSize = new Vector2(2560, 1440);
        Assert.That(Play("click 100 20"), Is.EqualTo(new[] { "click 200 1400" }));
    }

    [Test]
    public void UnknownStepsAreReportedWithTheirLine()
    {
        var script = new InputScript("press Space\npress Spcae\nwait long\n\njump\npress 1");
        Assert.That(script.errors, Is.EqualTo(new[] { "line 2: press Spcae", "line 3: wait long", "line 5: jump", "line 6: press 1" }));
    }
}
