namespace Engine.Sounds;

/// <summary>What a note sounds like: the pitches of its parts are shares of the note's.</summary>
public sealed class Instrument : Asset
{
    public List<SoundPart> parts = [];
}

/// <summary>One player of a tune.</summary>
public sealed class Voice
{
    public Instrument instrument = null!;
    public float volume = 1;

    /// <summary>From -1, on the left, to 1.</summary>
    public float side;

    /// <summary>Seconds from one note to the next when several are struck together.</summary>
    public float strum;

    /// <summary>What it plays in each part of the tune; where nothing stands it rests.</summary>
    public Dictionary<string, Notes> notes = [];
}

/// <summary>Music, played by instruments from notes. Its end leads into its beginning.</summary>
public sealed class Tune : AudioClip
{
    /// <summary>Beats a minute, and in a bar.</summary>
    public float tempo = 120;
    public int beats = 4;

    /// <summary>Where the second half of a beat begins: 0.5 is even, 0.66 hops.</summary>
    public float swing = 0.5f;

    /// <summary>The parts of the tune, in the order in which they are played; "A+B" plays two at once.</summary>
    public string[] order = [];
    public List<Voice> voices = [];
    public float loudness = 1;
    public float room = 0.15f;

    private float secondsOfBar => beats * 60 / tempo;

    protected internal override void OnAfterDeserialize()
    {
        base.OnAfterDeserialize();
        length = order.Sum(CountBars) * secondsOfBar;
    }

    /// <summary>The longest voice counts.</summary>
    internal int CountBars(string parts) =>
        parts.Split('+').Max(part => voices.Max(voice => voice.notes.TryGetValue(part, out var notes) ? notes.bars : 0));

    internal override Recording Record()
    {
        var left = new float[(int)(length * Recording.rate)];
        var right = new float[(int)(length * Recording.rate)];
        for (int i = 0; i < voices.Count; i++)
            new VoicePlayer(this, voices[i], i).Play(left, right);
        AnswerRoundTheEnd(left, new());
        AnswerRoundTheEnd(right, new(wider: 23));
        var both = new float[left.Length * 2];
        var middle = new float[left.Length];
        for (int i = 0; i < left.Length; i++)
        {
            both[i * 2] = left[i];
            both[i * 2 + 1] = right[i];
            middle[i] = (left[i] + right[i]) / 2;
        }
        Loudness.Set(both, loudness, heard: middle);
        return new(both, 2);
    }

    /// <summary>The point in time of a place in the tune, given in bars.</summary>
    internal float GetTime(float bar)
    {
        float beat = bar * beats,
            whole = MathF.Floor(beat + 0.001f),
            share = MathF.Max(0, beat - whole);
        return (whole + (share < 0.5f ? share * 2 * swing : swing + (share * 2 - 1) * (1 - swing))) * 60 / tempo;
    }

    /// <summary>The room still answers the end when the beginning comes again.</summary>
    private void AnswerRoundTheEnd(float[] samples, Reverb walls)
    {
        foreach (float sample in samples.AsSpan(Math.Max(0, samples.Length - 2 * Recording.rate)))
            walls.Answer(sample);
        walls.Answer(samples, room);
    }
}
