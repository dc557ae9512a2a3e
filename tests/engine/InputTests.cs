/*
 * Feeds raw key, mouse and touch changes into Input and checks what a game would read in each
 * frame. State moves on with RunFrames, so a test sets input, reads it, and runs a frame to see
 * the next phase.
 */
using System.Numerics;

namespace Tests.OfEngine;

public sealed class InputTests : EngineTest
{
    [Test]
    public void APressShorterThanAFrameIsNotLost()
    {
        Input.SetKey(Key.Space, down: true);
        // Press and release fall in the same frame. The release is held back by one frame, so that
        // the game sees first the press and then the release.
        Input.SetKey(Key.Space, down: false);
        Input.SetTouch(3, new(5, 5), down: true);
        Input.SetTouch(3, new(6, 5), down: false);
        Assert.That((Input.GetKeyDown(Key.Space), Input.touches[0].phase), Is.EqualTo((true, TouchPhase.Began)));
        RunFrames();
        Assert.That(
            (Input.GetKeyDown(Key.Space), Input.GetKeyUp(Key.Space), Input.touches[0].phase),
            Is.EqualTo((false, true, TouchPhase.Ended))
        );
        RunFrames();
        Assert.That((Input.GetKeyUp(Key.Space), Input.touches.Count), Is.EqualTo((false, 0)));
    }

    [Test]
    public void LosingTheFocusReleasesAllInput()
    {
        Input.SetMouseButton(0, down: true);
        Input.SetTouch(3, Vector2.Zero, down: true);
        // Ends the frame of the press, so the release below has no fresh press to wait for.
        RunFrames();
        // Setting a touch that is already down, at another position, counts as a move.
        Input.SetTouch(3, Vector2.One, down: true);
        Assert.That(Input.touches[0].phase, Is.EqualTo(TouchPhase.Moved));
        Input.focused = false;
        Assert.That((Input.GetMouseButtonUp(0), Input.touches[0].phase), Is.EqualTo((true, TouchPhase.Ended)));
    }
}
