namespace Engine;

/// <summary>A sound: a recipe that is rendered once, or a file.</summary>
public class AudioClip : Asset
{
    /// <summary>Seconds; known without opening a file.</summary>
    public float length;
}

/// <summary>Sources that share a volume.</summary>
public class AudioGroup : Asset
{
    public float volume = 1;
}

/// <summary>Something that can be heard. It keeps true time also where nothing sounds.</summary>
public class AudioSource : Component
{
    public AudioClip? clip;
    public AudioGroup? outputGroup;
    public float volume = 1, pitch = 1;
    /// <summary>0 is heard everywhere alike, 1 comes from its place.</summary>
    public float spatialBlend;
    public bool loop, playOnCreate;

    public bool isPlaying => clip != null && Time.time < _startTime + (loop ? double.PositiveInfinity : clip.length / MathF.Max(pitch, 0.01f));

    private double _startTime = double.NegativeInfinity;

    /// <summary>From the beginning.</summary>
    public void Play() => _startTime = Time.time;
    public void Stop() => _startTime = double.NegativeInfinity;
}

/// <summary>The ear of the scene.</summary>
public class AudioListener : Component
{
    /// <summary>What the player has chosen.</summary>
    public static float volume { get; set; } = 1;
    /// <summary>A factor on it, from 0 to 1, while the game fades everything in or out.</summary>
    public static float fade { get; set; } = 1;
}
