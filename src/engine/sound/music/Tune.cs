namespace Engine.Sounds;

/// <summary>The sound of a note. The pitches of its parts are multiples of the note's.</summary>
public sealed class Instrument : Asset
{
    public List<SoundPart> parts = [];
}

/// <summary>One track of a tune: an instrument and its notes.</summary>
public sealed class Voice
{
    public Instrument instrument = null!;
    public float volume = 1;

    /// <summary>Stereo panning from -1, left, to 1, right.</summary>
    public float side;

    /// <summary>Delay in seconds between the notes of a chord.</summary>
    public float strum;

    /// <summary>Its notes in each part of the tune; it rests in parts not listed.</summary>
    public Dictionary<string, Notes> notes = [];
}

/// <summary>Synthesized music that loops seamlessly.</summary>
public sealed class Tune : AudioClip, IAuthoredCheck
{
    /// <summary>Beats a minute.</summary>
    public float tempo = 120;

    /// <summary>Beats in a bar.</summary>
    public int beats = 4;

    /// <summary>Where the second half of a beat begins: 0.5 is straight, 0.66 is a swing.</summary>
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

    public SheetMistake? FindMistake()
    {
        if (voices.Exists(static voice => voice.instrument == null))
            return new(this, "a voice needs an instrument");
        if (order.SelectMany(static parts => parts.Split('+')).FirstOrDefault(part => CountBars(part) == 0) is { } silent)
            return new(this, $"no voice has notes for the part '{silent}'");
        return length > 0 && float.IsFinite(length) ? null : new(this, "a tune needs an order of its parts, and beats with a tempo");
    }

    /// <summary>The number of bars of the longest voice.</summary>
    internal int CountBars(string parts) => parts.Split('+').Max(CountBarsOfPart);

    private int CountBarsOfPart(string part)
    {
        int bars = 0;
        foreach (var voice in voices)
            if (voice.notes.TryGetValue(part, out var notes))
                bars = Math.Max(bars, notes.bars);
        return bars;
    }

    internal override Recording Record()
    {
        var left = new float[(int)(length * Recording.rate)];
        var right = new float[(int)(length * Recording.rate)];
        for (int i = 0; i < voices.Count; i++)
            new VoicePlayer(this, voices[i], i).Play(left, right);
        AddReverbAcrossLoop(left, new());
        AddReverbAcrossLoop(right, new(extraDelay: 23));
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

    /// <summary>Converts a position in bars to seconds, with the swing.</summary>
    internal float GetTime(float bar)
    {
        float beat = bar * beats,
            whole = MathF.Floor(beat + 0.001f),
            share = MathF.Max(0, beat - whole);
        return (whole + (share < 0.5f ? share * 2 * swing : swing + (share * 2 - 1) * (1 - swing))) * 60 / tempo;
    }

    /// <summary>Adds the reverb of the end to the beginning, for a seamless loop.</summary>
    private void AddReverbAcrossLoop(float[] samples, Reverb reverb)
    {
        foreach (float sample in samples.AsSpan(Math.Max(0, samples.Length - 2 * Recording.rate)))
            reverb.Next(sample);
        reverb.AddTo(samples, room);
    }
}
