using System.Numerics;

namespace Tests.OfSheets;

/// <summary>A component with a field of every type that sheets support.</summary>
public sealed class Fields : Component
{
    public enum Rarity
    {
        Common,
        Rare,
        VIP,
    }

    [Flags]
    public enum Targets
    {
        None = 0,
        Tank = 1,
        Projectile = 2,
        Mine = 4,
    }

    public readonly record struct Cell(int x, int y);

    public struct Entry
    {
        public Fields? link;
        public float weight;
    }

    public class Node
    {
        public float delay;
        public Node[] next = [];
    }

    public sealed class Explode : Node
    {
        public float radius = 1;
    }

    public float fraction;
    public double time;
    public int whole;
    public byte small;
    public short medium;
    public uint positive;
    public long large;
    public ulong largest;
    public int mask;
    public bool flag;
    public string? text;
    public Rarity rarity;
    public Targets targets;
    public float? maybe;
    public Rarity? maybeRarity;
    public Vector2 flat;
    public Vector3 place;
    public FloatRange range;
    public Rect area;
    public Cell cell;
    public Color color;
    public Color32 exactColor;
    public Quaternion rotation = Quaternion.Identity;
    public AnimationCurve? curve;
    public int[] numbers = [];
    public List<string> names = [];
    public Vector2[][] outlines = [];
    public Dictionary<string, float> values = [];
    public Dictionary<Rarity, int> prices = [];
    public Node node = new();
    public Fields? link;
    public SceneObject? linkedObject;
    public Transform? linkedTransform;
    public Material? material;
    public Entry[] entries = [];
    public SceneEvent onPressed = new();
    public SceneEvent<float> onMoved = new();

    [Authored]
    private int _hidden;

    public int hidden => _hidden;
    public float moved { get; private set; }
    public string called { get; private set; } = "";

    public void Press() => called += "Press ";

    public void Choose(Rarity chosen) => called += chosen + " ";

    public void Move(float value) => moved = value;
}
