using Engine.Sounds;

namespace Engine;

/// <summary>Something to be heard. Its length is known also where nobody hears it; what it sounds like is up to its kinds.</summary>
public class AudioClip : Asset
{
    /// <summary>Seconds. Recipes work it out themselves.</summary>
    public float length;

    /// <summary>Grows with every change, so that whoever plays it knows when to make it again.</summary>
    internal int version { get; private set; }

    protected internal override void OnAfterDeserialize() => version++;

    /// <summary>Makes the sound; null for silence. Takes its time, and may run on any thread.</summary>
    internal virtual Recording? Record() => null;
}

/// <summary>Sources that share a volume, such as music.</summary>
public class AudioGroup : Asset
{
    public float volume = 1;
}

/// <summary>The ear of the scene.</summary>
public class AudioListener : Component
{
    /// <summary>What the player has chosen.</summary>
    public static float volume { get; set; } = 1;

    /// <summary>A factor on it, from 0 to 1, while the game fades everything in or out.</summary>
    public static float fade { get; set; } = 1;

    /// <summary>Whose place counts; the last one that was switched on.</summary>
    internal static AudioListener? current { get; private set; }

    protected internal override void OnEnable() => current = this;

    protected internal override void OnDisable()
    {
        if (ReferenceEquals(current, this))
            current = null;
    }
}
