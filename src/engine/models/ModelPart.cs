using System.Numerics;

namespace Engine.Models;

/// <summary>One piece of tin, wood or rubber in a model. Its own space is that of the model, moved and turned.</summary>
public abstract class ModelPart
{
    public Vector3 at;

    /// <summary>Degrees about x, y and z; first about y, then x, then z.</summary>
    public Vector3 turn;
    public float scale = 1;

    /// <summary>Once more on the other side.</summary>
    public bool mirror;

    /// <summary>So many of them round the model's upright axis.</summary>
    public int ring = 1;

    /// <summary>Places in the ring that stay empty.</summary>
    public int[] skip = [];
    public Paint paint;

    /// <summary>Darkens or lightens the paint.</summary>
    public float shade = 1;

    /// <summary>How much it shines by itself.</summary>
    public float glow;

    protected const float toRadians = MathF.PI / 180;

    internal void AddTo(MeshBuilder builder)
    {
        var place =
            Matrix4x4.CreateScale(scale)
            * Matrix4x4.CreateRotationY(turn.Y * toRadians)
            * Matrix4x4.CreateRotationX(turn.X * toRadians)
            * Matrix4x4.CreateRotationZ(turn.Z * toRadians)
            * Matrix4x4.CreateTranslation(at);
        for (int i = 0; i < ring; i++)
        {
            if (skip.Contains(i))
                continue;
            var round = place * Matrix4x4.CreateRotationZ(i * MathF.Tau / ring);
            AddAt(builder, round);
            if (mirror)
                AddAt(builder, round * Matrix4x4.CreateScale(-1, 1, 1));
        }
    }

    protected abstract void Build(MeshBuilder builder);

    private void AddAt(MeshBuilder builder, in Matrix4x4 place)
    {
        builder.Push(place);
        builder.Use(paint, shade, glow);
        bool wasSmall = builder.small;
        Build(builder);
        builder.small = wasSmall;
        builder.Pop();
    }
}

/// <summary>Parts that move, turn and repeat together.</summary>
public sealed class Group : ModelPart
{
    public List<ModelPart> parts = [];

    protected override void Build(MeshBuilder builder)
    {
        foreach (var part in parts)
            part.AddTo(builder);
    }
}
