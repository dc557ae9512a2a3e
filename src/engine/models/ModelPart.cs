using System.Numerics;

namespace Engine.Models;

/// <summary>One part of a model, such as a box or a wheel, with its position and rotation.</summary>
public abstract class ModelPart
{
    public Vector3 at;

    /// <summary>Degrees about x, y and z; first about y, then x, then z.</summary>
    public Vector3 turn;
    public float scale = 1;

    /// <summary>Adds a mirrored copy on the other side.</summary>
    public bool mirror;

    /// <summary>Number of copies around the model's vertical axis.</summary>
    public int ring = 1;

    /// <summary>Indices in the ring that stay empty.</summary>
    public int[] skip = [];
    public Paint paint;

    /// <summary>Brightness of the paint.</summary>
    public float shade = 1;

    /// <summary>Emission.</summary>
    public float glow;

    /// <summary>Left out of shadows and outlines.</summary>
    public bool small;

    internal void AddTo(MeshBuilder builder)
    {
        var place =
            Matrix4x4.CreateScale(scale)
            * Matrix4x4.CreateRotationY(float.DegreesToRadians(turn.Y))
            * Matrix4x4.CreateRotationX(float.DegreesToRadians(turn.X))
            * Matrix4x4.CreateRotationZ(float.DegreesToRadians(turn.Z))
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
        builder.small |= small;
        Build(builder);
        builder.small = wasSmall;
        builder.Pop();
    }
}

/// <summary>Parts that are placed, rotated and repeated together.</summary>
public sealed class Group : ModelPart
{
    public List<ModelPart> parts = [];

    protected override void Build(MeshBuilder builder)
    {
        foreach (var part in parts)
            part.AddTo(builder);
    }
}
