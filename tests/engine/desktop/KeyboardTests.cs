using Desktop;
using Raylib_cs;

namespace Tests.DesktopWindow;

public sealed class KeyboardTests : EngineTest
{
    [TestCase("E X Backspace L Enter A", "exla", "e E x X Backspace l L Enter a A")]
    [TestCase("LeftShift Y Kp1 Backspace", "Z1", "LeftShift Z Z 1 Backspace")] // on a German keyboard
    [TestCase("Apostrophe E X Backspace Y", "éxy", "Apostrophe é E x X Backspace y Y")] // the accent is a key without a letter
    [TestCase("Backspace A", "xxa", "x x Backspace a A")] // X is still held
    public void LettersAndKeysKeepTheirOrder(string presses, string letters, string typed)
    {
        new Keyboard().Type([.. presses.Split(' ').Select(Enum.Parse<KeyboardKey>)], [.. letters.EnumerateRunes()]);
        var words = Input.strokes.Select(static stroke => stroke.key == Key.None ? stroke.letters : stroke.key.ToString());
        Assert.That(string.Join(' ', words), Is.EqualTo(typed));
    }
}
