using Desktop;
using Raylib_cs;
using Tests.OfUi;

namespace Tests.DesktopWindow;

public sealed class KeyboardTests : UiTest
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

    /// <summary>
    /// Each of these long frames has its keys and letters, and another slash if the player has let go of L by its end. An input method brings
    /// the letters later, and a held key repeats its own.
    /// </summary>
    [TestCase("L/l 1/1 /1", "11")]
    [TestCase("L/ /l /l // /l L/ /l", "l")]
    [TestCase("L/ 1/l 2/1 /2", "12")]
    [TestCase("L1/ /l1", "1")]
    [TestCase("L/ /l // /1 /2", "12")] // without a known key
    [TestCase("L/ /l Ł/ /1", "1")] // Ł has the number of the keypad's 1
    [TestCase("L/ /l // / / /l /o", "lo")]
    [TestCase("L/ /l /l // 1/l L/l/ /l /l /l /1 /l", "1l")]
    [TestCase("L/l LOL/llol/", "lol")]
    [TestCase("L/ L/l/ O/l /o", "lo")]
    [TestCase("B/ /b L/ /l", "")] // B presses another button
    public void TheLetterOfAKeyStaysOutOfTheFieldThatItOpened(string frames, string text)
    {
        var panel = Open(PointerTests.openerPanel);
        var keyboard = new Keyboard();
        foreach (var frame in frames.Split(' '))
        {
            var parts = frame.Split('/');
            keyboard.Type([.. parts[0].Select(static key => (KeyboardKey)key)], [.. parts[1].EnumerateRunes()]);
            if (parts.Length > 2)
                Input.SetKey(Key.L, false);
            RunFrames(seconds: 0.2);
        }
        Assert.That(Child(panel, "Field").GetComponent<TextField>()!.text, Is.EqualTo(text));
    }

    [Test]
    public void ALateLetterTellsTheLayoutOfTheKeyboard()
    {
        var keyboard = new Keyboard();
        keyboard.Type([KeyboardKey.Z], []);
        keyboard.Type([], [new('y')]);
        keyboard.Type([KeyboardKey.Z], []);
        Assert.That(Input.strokes[^1].key, Is.EqualTo(Key.Y));
    }
}
