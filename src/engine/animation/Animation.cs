namespace Engine;

/// <summary>Curves that drive fields of components over time.</summary>
public class AnimationClip : Asset
{
    public sealed class Track { public string target = "", property = ""; public AnimationCurve curve = new([]); }

    public float length = 1;
    public bool loop;
    public List<Track> tracks = [];
}
