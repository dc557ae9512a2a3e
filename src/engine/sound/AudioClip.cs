using Engine.Sounds;

namespace Engine;

/// <summary>A sound that an AudioSource plays. Its length is known also on a server, which never creates the samples.</summary>
public class AudioClip : Asset
{
    /// <summary>In seconds. Synthesized sounds compute it.</summary>
    public float length;

    /// <summary>Counts changes, so that cached recordings are made again.</summary>
    internal int version { get; private set; }

    protected internal override void OnAfterDeserialize() => version++;

    /// <summary>Synthesizes the samples; null for silence. Slow, and thread-safe.</summary>
    internal virtual Recording? Record() => null;
}

/// <summary>A group of sources with a common volume, such as music.</summary>
public class AudioGroup : Asset
{
    public float volume = 1;
}

/// <summary>The position from which the scene is heard.</summary>
public class AudioListener : Component
{
    /// <summary>The master volume from the settings.</summary>
    public static float volume { get; set; } = 1;

    /// <summary>A factor for the volume, from 0 to 1, to fade everything in or out.</summary>
    public static float fade { get; set; } = 1;

    /// <summary>The listener in use: the last one enabled.</summary>
    internal static AudioListener? current { get; private set; }

    protected internal override void OnEnable() => current = this;

    protected internal override void OnDisable()
    {
        if (ReferenceEquals(current, this))
            current = null;
    }
}
