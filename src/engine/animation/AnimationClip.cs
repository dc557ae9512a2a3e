namespace Engine;

/// <summary>Curves that animate transforms and fields of components.</summary>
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

    public float length = 1;
    public bool loop;
    public List<Track> tracks = [];
}
