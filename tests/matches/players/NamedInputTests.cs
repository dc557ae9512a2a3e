/*
 * Drives the input manager with simulated touches and keys and checks its touch slots, named
 * buttons, joysticks, swipes and presses on scene objects. OpenContent writes the configuration
 * and sets platform, screen and resolution, after which Make copies a manager from its template.
 * Each test then sets a touch or key, runs a frame and reads the manager's state, which changes
 * once per frame. The numbers rest on a screen of 1000 by 500 pixels with 100 to the inch.
 */
using System.Numerics;
using Utilities.Input;
using static Utilities.Input.ButtonInputState;

namespace Tests.OfPlayers;

/// <summary>Named buttons and joysticks, driven by touches and keys.</summary>
public sealed class NamedInputTests : EngineTest
{
    /// <summary>Records the touches that it receives.</summary>
    public sealed class Toy : Component, IPressable, IClickable
    {
        /// <summary>
        /// Static, so that a test can read it without the instance; OpenContent clears it because
        /// it outlives each test.
        /// </summary>
        public static readonly List<string> heard = [];

        public void OnPress(PressInfo press) => heard.Add(press.pressed ? "press" : "off");

        public void OnClick(TouchInput input) => heard.Add("click");
    }

    /// <summary>
    /// In pixels, the area of Tap and the Panel both cover the left half, x from 0 to 500, and the
    /// stick's radius of half an inch is 50. Tap, Flick and Stick refer to touches by slot.
    /// </summary>
    private const string inputs = """
        asset DefaultInputConfiguration : InputConfiguration  buttons=[Jump Tap Flick]  joysticks=[Stick]
        asset Jump : ButtonInputConfigurationKey              key=Space
        asset Tap : ButtonInputConfigurationTouch             touchIndices=[0 1]  allowedViewportArea=(0, 0, 0.5, 1)
        asset Flick : ButtonInputConfigurationTouch           touchIndices=[0]  touchAction=SWIPEUP
        asset Stick : JoystickInputConfigurationTouch         touchIndices=[0]  joystickRadius=0.5  centerType=MobileRevert

        template Manager
          + InputManager                                      settings={allowedInputs=6  swipeUp={allowed=true}}
        template DefaultInputManager : Manager
        template ManagerOfTwo : Manager
          + InputManager                                      settings={allowedInputs=2}

        template Eye                                          position=(0, 0, -10)
          + Camera
          + InputCamera                                       settings={allowedInputs=6}
        template Toy                                          position=(1, 0)
          + SphereCollider                                    radius=0.5
          + Toy
        template Screen
          + Canvas
          Panel                                               anchorMin=(0, 0)  anchorMax=(0.5, 1)  sizeDelta=(0, 0)
            + Image
        """;

    private ContentOnDisk _content = null!;

    [SetUp]
    public void OpenContent()
    {
        _content = new(("inputs.sheet", inputs));
        Toy.heard.Clear();
        // The platform has to be chosen before a manager is made, because it decides which of the
        // configured inputs the manager gets.
        InputManager.inputPlatform = InputPlatform.TOUCH;
        Input.screenSize = new(1000, 500);
        Input.dpi = 100;
    }

    [TearDown]
    public void CloseContent()
    {
        // Platform is static and would reach later tests.
        InputManager.inputPlatform = InputPlatform.PC;
        _content.Dispose();
    }

    [Test]
    public void TheSeventhTouchWaitsForAFreeSlot()
    {
        var manager = Make("Manager");
        for (int finger = 0; finger < 7; finger++)
            Input.SetTouch(finger, new(finger, 0), down: true);
        RunFrames();
        // The slots go to fingers 0 to 5 and finger 6 gets none, though it is down.
        Assert.That(manager.inputs.Select(static input => input.fingerId), Is.EqualTo(new[] { 0, 1, 2, 3, 4, 5 }));
        Input.SetTouch(2, new(2, 0), down: false);
        RunFrames();
        Assert.That((manager.inputs[2].inputPhase, manager.inputs[3].inputPhase), Is.EqualTo((InputPhase.ENDED, InputPhase.HELD)));
        // Finger 6 has been down since the first frame, at (6, 0). Once slot 2 is free it counts
        // as a new touch that begins where the finger is now, at (40, 0).
        Input.SetTouch(6, new(40, 0), down: true);
        RunFrames();
        var input = manager.inputs[2];
        Assert.That((input.fingerId, input.inputPhase, input.startPosition), Is.EqualTo((6, InputPhase.BEGAN, new Vector2(40, 0))));
    }

    [Test]
    public void TheDefaultManagerIsCreatedOnlyOnce()
    {
        InputManager.CreateDefaultInputManager();
        var manager = InputManager.current!;
        // The second call must find the first manager and leave it in charge.
        InputManager.CreateDefaultInputManager();
        RunFrames();
        Assert.That((manager.sceneObject.name, InputManager.current), Is.EqualTo(("DefaultInputManager", manager)));
    }

    [Test]
    public void TouchesThatBeginOnTheInterfaceAreIgnored()
    {
        var manager = Make("Manager");
        SceneObject.Copy(Resources.Load<Canvas>("Screen")!);
        // Finger 0 begins on the panel at 100 and then slides to 900, outside it. It stays
        // ignored, since the place where it began decides. It also keeps slot 0 to itself, which
        // is why finger 1 is found in slot 1 and the stick, bound to slot 0, stays still.
        foreach (int x in new[] { 100, 900 })
        {
            Input.SetTouch(0, new(x, 100), down: true);
            Input.SetTouch(1, new(900, 100), down: true);
            RunFrames();
            Assert.That((manager.inputs[0].inputPhase, manager.joystickInputs["Stick"].input), Is.EqualTo((InputPhase.NONE, false)));
            Assert.That(manager.inputs[1].inputPhase, Is.Not.EqualTo(InputPhase.NONE));
        }
    }

    [Test]
    public void TheNumberOfTouchesIsLimited()
    {
        var manager = Make("ManagerOfTwo");
        for (int finger = 0; finger < 3; finger++)
            Input.SetTouch(finger, default, down: true);
        RunFrames();
        // The third slot exists but stays NONE: the limit leaves slots unused and doesn't shorten
        // the list.
        Assert.That(
            manager.inputs.Take(3).Select(static input => input.inputPhase),
            Is.EqualTo(new[] { InputPhase.BEGAN, InputPhase.BEGAN, InputPhase.NONE })
        );
    }

    [Test]
    public void APressAndItsReleaseLastOneFrameEach()
    {
        InputManager.inputPlatform = InputPlatform.PC;
        var manager = Make("Manager");
        Assert.That(manager.joystickInputs, Is.Empty, "fingers have no place on a desktop");
        var states = new List<ButtonInputState>();
        // The second press lasts a single frame and goes from PRESSED straight to RELEASED,
        // without HELD.
        foreach (bool down in new[] { false, true, true, true, false, false, true, false, false })
        {
            Input.SetKey(Key.Space, down);
            RunFrames();
            states.Add(manager.buttonInputs["Jump"].inputState);
        }
        Assert.That(states, Is.EqualTo(new[] { NONE, PRESSED, HELD, HELD, RELEASED, NONE, PRESSED, RELEASED, NONE }));
    }

    [Test]
    public void ATouchButtonNeedsATouchThatBeganAndStaysInItsArea()
    {
        var tap = Make("Manager").buttonInputs["Tap"];
        var states = new List<ButtonInputState>();
        // This touch begins at 600, outside the area, so moving into it doesn't count.
        foreach (int x in new[] { 600, 400, 400 })
            Touch(x);
        // The finger has to lift and its slot come free, or the next touch would continue the old
        // one.
        Input.SetTouch(0, default, down: false);
        RunFrames(2);
        // 500 of 1000 pixels is 0.5, the right edge of the area, and already counts as outside:
        // the button is released there. Coming back to 400 doesn't press it again.
        foreach (int x in new[] { 400, 450, 500, 400 })
            Touch(x);
        Assert.That(states, Is.EqualTo(new[] { NONE, NONE, NONE, PRESSED, HELD, RELEASED, NONE }));

        void Touch(int x)
        {
            Input.SetTouch(0, new(x, 0), down: true);
            RunFrames();
            states.Add(tap.inputState);
        }
    }

    [Test]
    public void AFloatingJoystickFollowsTheFingerAndReturns()
    {
        var stick = Make("Manager").joystickInputs["Stick"];
        // The centre before any touch, to which the stick must return.
        var rest = stick.center;
        Move(300);
        Assert.That((stick.input, stick.axis, stick.center), Is.EqualTo((true, Vector2.Zero, new Vector2(300, 100))));
        // 25 pixels from the centre, with a radius of 50, make an axis of 0.5.
        Move(325);
        Assert.That((stick.axis, stick.center.X), Is.EqualTo((new Vector2(0.5f, 0), 300)));
        // 100 pixels is twice the radius, so the axis stops at 1 and the centre is pulled along to
        // 400 - 50 = 350.
        Move(400);
        Assert.That((stick.axis, stick.center.X), Is.EqualTo((Vector2.UnitX, 350)));
        Input.SetTouch(0, new(400, 100), down: false);
        RunFrames(2);
        Assert.That((stick.input, stick.axis, stick.center), Is.EqualTo((false, Vector2.Zero, rest)));

        static void Move(int x)
        {
            Input.SetTouch(0, new(x, 100), down: true);
            RunFrames();
        }
    }

    [Test]
    public void AJoystickWithoutRadiusStaysCentred()
    {
        // This stick isn't in the manager's configuration, so the test updates it by hand with the
        // manager's touches.
        var stick = new JoystickInputConfigurationTouch { touchIndices = [0] }.GetInput();
        Input.SetTouch(0, new(40, 100), down: true);
        var manager = Make("Manager");
        RunFrames();
        stick.Update(manager.inputs);
        // The finger is held at the centre and the radius is zero; the axis must be zero, not the
        // NaN of a division of zero by zero.
        Assert.That((stick.input, stick.axis), Is.EqualTo((true, Vector2.Zero)));
    }

    /// <summary>Swiping up needs a tenth of an inch; swiping sideways is not configured.</summary>
    [TestCase(0, 4, "NONE NONE NONE SWIPEUP")]
    [TestCase(0, 11, "NONE SWIPEUP SWIPEHELD SWIPEHELD")]
    [TestCase(30, 3, "NONE NONE NONE NONE")]
    public void ASwipeIsRecognisedOnce(int right, int up, string expected)
    {
        // A tenth of an inch is 10 pixels here. Steps of 4 reach 0, 4, 8 and 12, so the last one
        // swipes; steps of 11 swipe at once and are then held. In the third case the finger gets
        // 90 pixels to the right but only 9 up, which is no swipe.
        var manager = Make("Manager");
        var phases = new List<SwipePhase>();
        for (int step = 0; step < 4; step++)
        {
            Input.SetTouch(0, new Vector2(right, up) * step, down: true);
            RunFrames();
            phases.Add(manager.inputs[0].swipePhase);
        }
        Assert.That(string.Join(' ', phases), Is.EqualTo(expected));
    }

    [Test]
    public void TouchesReachSceneObjectsThroughACamera()
    {
        var manager = Make("Manager");
        SceneObject.Copy(Resources.Load<InputCamera>("Eye")!);
        var toy = SceneObject.Copy(Resources.Load<Toy>("Toy")!);
        // Gives the new camera a frame to appear in the manager's list, which the next line reads.
        RunFrames();
        var place = manager.cameras[0].attachedCamera.ToViewport(toy.transform.position) * new Vector3(Input.screenSize, 0);
        // The first tap stays on the toy and clicks. The second slides off it, which gives "off"
        // in place of a click. The third begins beside the toy and slides onto it, so nothing is
        // heard.
        Tap(place.X, place.X);
        Tap(place.X, place.X + 200);
        Tap(place.X + 200, place.X);
        Assert.That(Toy.heard, Is.EqualTo(new[] { "press", "click", "press", "off" }));

        void Tap(float from, float to)
        {
            Input.SetTouch(0, new(from, place.Y), down: true);
            RunFrames();
            Input.SetTouch(0, new(to, place.Y), down: true);
            RunFrames();
            Input.SetTouch(0, new(to, place.Y), down: false);
            // One frame for the end of the touch and one to free its slot for the next tap.
            RunFrames(2);
        }
    }

    [TestCase(0, 0.5f), TestCase(1, 1)]
    public void JoysticksScaleWithTheScreen(float balance, float scale)
    {
        // Balance 0 goes by the width and 1 by the height. The results fit a reference of 1920 by
        // 1080: 960 / 1920 = 0.5 and 1080 / 1080 = 1.
        Input.screenSize = new(960, 1080);
        Assert.That(new JoystickScreenScale { widthHeightRatioBalance = balance }.GetScreenScale(), Is.EqualTo(scale));
    }

    /// <summary>
    /// Platform and screen must be set before this call. Each call adds another manager to the
    /// scene.
    /// </summary>
    private static InputManager Make(string template) => SceneObject.Copy(Resources.Load<InputManager>(template)!);
}
