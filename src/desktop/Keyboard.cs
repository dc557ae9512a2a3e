using System.Text;
using Raylib_cs;

namespace Desktop;

/// <summary>Copies the state of the keyboard, and what it typed, into <see cref="Input"/>.</summary>
internal sealed class Keyboard
{
    private static readonly Key[] _keys = Enum.GetValues<Key>();

    // What came since the last frame.
    private readonly List<KeyboardKey> _presses = [];
    private readonly List<Rune> _letters = [];

    /// <summary>Keys are known by their places on an American keyboard. On a German one, Y and Z have changed theirs.</summary>
    private bool _swapsYAndZ;

    public void Write()
    {
        _presses.Clear();
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
            _presses.Add((KeyboardKey)key);
        _letters.Clear();
        for (int letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            _letters.Add(new(letter));
        Type(_presses, _letters);
        foreach (var key in _keys)
            if (key != Key.None)
                Input.SetKey(GetKeyAt(key), Raylib.IsKeyDown((KeyboardKey)key));
    }

    /// <summary>
    /// Raylib has one queue for keys and one for letters, so their common order is only known if each of these keys wrote one letter.
    /// Otherwise the first keys count as those that wrote none, such as an accent, or the first letters as those of a held key.
    /// </summary>
    internal void Type(List<KeyboardKey> presses, List<Rune> letters)
    {
        int next = 0;
        int silent = presses.Count(WritesLetter) - letters.Count;
        for (; silent < 0; silent++)
            Input.Type(letters[next++].ToString());
        foreach (var press in presses)
        {
            if (WritesLetter(press) && silent-- <= 0)
                Input.Type(letters[next++].ToString());
            if (Enum.IsDefined((Key)press))
                Press((Key)press, letters);
        }
    }

    private static bool WritesLetter(KeyboardKey key) =>
        key is < KeyboardKey.Escape or (>= KeyboardKey.Kp0 and <= KeyboardKey.KpEqual and not KeyboardKey.KpEnter);

    /// <summary>A key may be pressed and released within one slow frame, even several times.</summary>
    private void Press(Key place, List<Rune> letters)
    {
        LearnLayout(place, letters);
        Input.SetKey(GetKeyAt(place), false);
        Input.SetKey(GetKeyAt(place), true);
    }

    /// <summary>What a key writes tells which one it is, already at its first press.</summary>
    private void LearnLayout(Key place, List<Rune> letters)
    {
        bool writesY = letters.Exists(static letter => letter.Value is 'y' or 'Y');
        bool writesZ = letters.Exists(static letter => letter.Value is 'z' or 'Z');
        if (place is Key.Y or Key.Z && writesY != writesZ)
            _swapsYAndZ = (place == Key.Y) == writesZ;
    }

    private Key GetKeyAt(Key place) =>
        place switch
        {
            Key.Y when _swapsYAndZ => Key.Z,
            Key.Z when _swapsYAndZ => Key.Y,
            _ => place,
        };
}
