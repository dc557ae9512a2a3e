namespace Engine.Sounds;

/// <summary>Synthesizes one voice of a tune, with small random variations in time and volume.</summary>
internal sealed class VoicePlayer(Tune tune, Voice voice, int seat)
{
    private const float late = 0.006f;
    private const float uneven = 0.12f;

    private readonly RandomGenerator _random = new((ulong)seat + 1);
    private readonly Dictionary<(float hertz, int held), float[]> _known = [];

    public void Play(float[] left, float[] right)
    {
        int bar = 0;
        foreach (var parts in tune.order)
        {
            foreach (var part in parts.Split('+'))
                if (voice.notes.TryGetValue(part, out var notes))
                    foreach (var note in notes.notes)
                        Play(note with { start = note.start + bar }, left, right);
            bar += tune.CountBars(parts);
        }
    }

    private void Play(in Note note, float[] left, float[] right)
    {
        float start = tune.GetTime(note.start),
            held = tune.GetTime(note.start + note.length) - start;
        var samples = GetNote(note.hertz, held);
        float volume = voice.volume * note.volume * (1 - uneven * _random.Value());
        var (toRight, toLeft) = MathF.SinCos((voice.side + 1) * MathF.PI / 4);
        toLeft = toLeft * volume;
        toRight = toRight * volume;
        int at = (int)((start + note.order * voice.strum + late * _random.Value()) * Recording.rate);
        for (int i = 0; i < samples.Length; i++)
        {
            int place = (at + i) % left.Length; // wraps round, for a seamless loop
            left[place] += samples[i] * toLeft;
            right[place] += samples[i] * toRight;
        }
    }

    private float[] GetNote(float hertz, float held)
    {
        var key = (hertz, (int)(held * 100));
        if (_known.TryGetValue(key, out var known))
            return known;
        float length = 0;
        foreach (var part in voice.instrument.parts)
            length = MathF.Max(length, part.end + (part.sustained ? held : 0));
        var samples = new float[(int)(length * Recording.rate)];
        foreach (var part in voice.instrument.parts)
            part.AddTo(samples, hertz, _random, held);
        return _known[key] = samples;
    }
}
