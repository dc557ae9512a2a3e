namespace Engine.Sounds;

/// <summary>A sound effect, synthesized from parts: tones, noise, struck and plucked things.</summary>
public sealed class Sound : AudioClip
{
    public List<SoundPart> parts = [];

    /// <summary>Volume relative to other sounds, which are all normalized to the same loudness.</summary>
    public float loudness = 1;

    /// <summary>The amount of reverb.</summary>
    public float room = 0.1f;

    private const float roomLength = 0.25f;

    protected internal override void OnAfterDeserialize()
    {
        base.OnAfterDeserialize();
        length = room > 0 ? roomLength : 0;
        foreach (var part in parts)
            length = MathF.Max(length, part.end + (room > 0 ? roomLength : 0));
    }

    internal override Recording Record()
    {
        var samples = new float[(int)(length * Recording.rate)];
        for (int i = 0; i < parts.Count; i++)
            parts[i].AddTo(samples, note: 1, new((ulong)i + 1));
        if (room > 0)
            new Reverb().AddTo(samples, room);
        Loudness.Set(samples, loudness);
        return new(samples, 1);
    }
}
