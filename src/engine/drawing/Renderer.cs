using System.Numerics;

namespace Engine;

/// <summary>Something that cameras draw. It holds data only, which the window reads.</summary>
public abstract class Renderer : Component, IListed
{
    internal static readonly List<Renderer> active = [];

    public Material[] materials = [];

    /// <summary>Among transparent renderers in the same queue, higher ones are drawn later.</summary>
    public int sortingOrder;

    /// <summary>The bounding box in the world, for culling.</summary>
    public abstract Bounds bounds { get; }

    public Material? material
    {
        get => materials.Length > 0 ? materials[0] : null;
        set
        {
            if (value is not null && materials.Length > 0)
                materials[0] = value; // in place, because tanks change it with every hit
            else
                materials = value is null ? [] : [value];
        }
    }

    internal PropertyBlock? properties;
    internal PropertyBlock?[]? propertiesByMaterial;
    int IListed.slot { get; set; } = -1;

    /// <summary>Copies the values; null removes them.</summary>
    public void SetPropertyBlock(PropertyBlock? block) => Take(ref properties, block);

    /// <summary>Copies the renderer's own values into the block.</summary>
    public void GetPropertyBlock(PropertyBlock into) => into.CopyFrom(properties);

    /// <summary>The same for one of its materials only.</summary>
    public void SetPropertyBlock(PropertyBlock? block, int materialIndex)
    {
        if (propertiesByMaterial is null || propertiesByMaterial.Length <= materialIndex)
            Array.Resize(ref propertiesByMaterial, Math.Max(materials.Length, materialIndex + 1));
        Take(ref propertiesByMaterial[materialIndex], block);
    }

    protected internal override void OnEnable() => active.Enlist(this);

    protected internal override void OnDisable() => active.Delist(this);

    private static void Take(ref PropertyBlock? mine, PropertyBlock? given)
    {
        if (given is null)
        {
            mine?.Clear();
            return;
        }
        (mine ??= new()).CopyFrom(given);
    }

    private protected Bounds InWorld(Bounds local) => InWorld(local, transform.worldMatrix);

    internal static Bounds InWorld(Bounds local, in Matrix4x4 matrix)
    {
        var half = local.size / 2;
        var reach = new Vector3(
            MathF.Abs(matrix.M11) * half.X + MathF.Abs(matrix.M21) * half.Y + MathF.Abs(matrix.M31) * half.Z,
            MathF.Abs(matrix.M12) * half.X + MathF.Abs(matrix.M22) * half.Y + MathF.Abs(matrix.M32) * half.Z,
            MathF.Abs(matrix.M13) * half.X + MathF.Abs(matrix.M23) * half.Y + MathF.Abs(matrix.M33) * half.Z
        );
        return new Bounds(Vector3.Transform(local.center, matrix), reach * 2);
    }
}

/// <summary>Draws a mesh.</summary>
public class MeshRenderer : Renderer
{
    public Mesh? mesh;
    public bool castsShadow = true;

    /// <summary>Opacity, for transparent materials.</summary>
    public float alpha = 1;

    public override Bounds bounds => mesh is null ? new(transform.position, default) : InWorld(mesh.bounds);
}

/// <summary>Draws a sprite in the world.</summary>
public class SpriteRenderer : Renderer
{
    public Sprite? sprite;
    public Color color = Color.white;

    public override Bounds bounds => InWorld(new(default, sprite is null ? default : new Vector3(sprite.size / sprite.pixelsPerUnit, 0)));
}

/// <summary>Draws a ribbon or a row of marks behind a moving object.</summary>
public class TrailRenderer : Renderer
{
    /// <summary>Lifetime of each segment in seconds.</summary>
    public float time = 0.3f;
    public float width = 0.2f;
    public Color startColor = Color.white;
    public Color endColor = Color.clear;

    /// <summary>Distance between single marks on the floor; 0 draws a ribbon.</summary>
    public float spacing;

    /// <summary>The shape of a mark.</summary>
    public FlatShape shape = FlatShape.Dash;

    /// <summary>Length / width of a mark.</summary>
    public float length = 1;

    public override Bounds bounds => new(transform.position, default);

    /// <summary>The window's record of past positions.</summary>
    internal object? view;
    internal double clearTime = double.NegativeInfinity;

    /// <summary>Drops the trail so far; call it after a teleport.</summary>
    public void Clear() => clearTime = Time.time;
}
