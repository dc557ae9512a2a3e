namespace Engine;

/// <summary>Curves that animate transforms and fields of components, and events at certain times.</summary>
public class AnimationClip : Asset
{
    /// <summary>One curve and the property it animates.</summary>
    public sealed class Track
    {
        /// <summary>A child by its path, as in "Lid/Hinge"; empty is the animated object itself.</summary>
        public string target = "";

        /// <summary>position, rotation (degrees) or scale with .x, .y or .z; or a component's field: ShaderTransform.position.x.</summary>
        public string property = "";
        public AnimationCurve curve = new([]);
    }

    /// <summary>Tells the listeners of <see cref="Animation.onClipEvent"/> that the clip has reached a time.</summary>
    public sealed class ClipEvent
    {
        public float time;
        public string name = "";
    }

    public float length = 1;
    public bool loop;
    public List<Track> tracks = [];
    public List<ClipEvent> events = [];
}
