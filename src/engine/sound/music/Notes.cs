namespace Engine.Sounds;

/// <summary>A note in a part of a tune: when it begins and how long it lasts, in bars.</summary>
/// <param name="hertz">1 for percussion without a pitch.</param>
/// <param name="order">Index in its chord, lowest note first.</param>
internal readonly record struct Note(float start, float length, float hertz, float volume, int order);

/// <summary>
/// Notes as text: "c4 . e4+g4 - | x x". The words between two | share a bar evenly. A note is a letter, # or b if wanted, and an
/// octave; x is a beat without pitch, - holds the last note, . is a rest, + makes a chord, % repeats the last bar. ! makes a note
/// louder, ? softer. A long text can be split into a list.
/// </summary>
public sealed class Notes : IAuthoredValue
{
    private const string steps = "c d ef g a b";
    private const float concertPitch = 440;
    private const float loud = 1.3f;
    private const float soft = 0.6f;

    internal List<Note> notes { get; } = [];
    internal int bars { get; private set; }

    private string _text = "";

    bool IAuthoredValue.Read(SheetValue value, SheetScope scope)
    {
        var lines = value.kind == ValueKind.List ? value.items : [value];
        foreach (var line in lines)
            if (line.kind != ValueKind.Text)
                return scope.Refuse(line, "notes, as in \"c4 e4 | g4 -\",");
        _text = string.Join(" | ", lines.Select(static line => line.text));
        foreach (var bar in _text.Split('|'))
        {
            if (bar.Trim() == "%")
                RepeatBar();
            else if (FindMistake(bar.Split(' ', StringSplitOptions.RemoveEmptyEntries)) is { } mistake)
            {
                scope.Error(value, $"'{mistake}' is no note, in bar {bars + 1}");
                return false;
            }
            bars++;
        }
        return true;
    }

    void IAuthoredValue.Write(SheetWriter writer) => writer.AppendValue(_text, typeof(string));

    private void RepeatBar()
    {
        for (int i = 0, count = notes.Count; i < count; i++)
            if (notes[i].start >= bars - 1)
                notes.Add(notes[i] with { start = notes[i].start + 1 });
    }

    /// <summary>Parses a bar; returns the first invalid word, or null.</summary>
    private string? FindMistake(string[] words)
    {
        float step = 1f / Math.Max(1, words.Length);
        int struck = 0; // at the last beat that was no rest
        for (int i = 0; i < words.Length; i++)
        {
            if (words[i] == "-")
            {
                for (int held = notes.Count - struck; held < notes.Count; held++)
                    notes[held] = notes[held] with { length = notes[held].length + step };
                continue;
            }
            struck = 0;
            if (words[i] == ".")
                continue;
            float volume = words[i][^1] switch
            {
                '!' => loud,
                '?' => soft,
                _ => 1,
            };
            foreach (var name in words[i].TrimEnd('!', '?').Split('+'))
            {
                if (GetPitch(name) is not { } hertz)
                    return words[i];
                notes.Add(new(bars + i * step, step, hertz, volume, struck++));
            }
        }
        return null;
    }

    private static float? GetPitch(string name)
    {
        if (name == "x")
            return 1;
        if (name.Length is < 2 or > 3 || !char.IsAsciiDigit(name[^1]))
            return null;
        int step = name[0] == ' ' ? -1 : steps.IndexOf(name[0]);
        if (step < 0)
            return null;
        if (name.Length == 3)
            step += name[1] switch
            {
                '#' => 1,
                'b' => -1,
                _ => 100,
            };
        return step > 50 ? null : concertPitch * MathF.Pow(2, name[^1] - '4' + (step - 9) / 12f);
    }
}
