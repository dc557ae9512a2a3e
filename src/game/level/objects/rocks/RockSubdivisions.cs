using System.Numerics;

namespace Game;

/// <summary>How one height layer of a rock is shaped.</summary>
public sealed class RockSubdivisionConfiguration
{
    /// <summary>Euler angles in degrees.</summary>
    public Vector3 rotation;
    public float scale = 1;

    /// <summary>How far the points of the layer are moved along the outline's normal, each by chance.</summary>
    public FloatRange perimeterPointIndentRange;

    /// <summary>How far they are moved down, each by chance.</summary>
    public FloatRange perimeterPointHeightRange;
}

/// <summary>A layer at a height of its own, from 0 to 1. Rocks space their layers evenly, so none has it.</summary>
public sealed class RockSubdivision
{
    public float normalizedHeight;
    public RockSubdivisionConfiguration configuration = new();
}

/// <summary>A corner of the outline, as a place along the unrolled side.</summary>
public sealed class RockHorizontalSubdivision
{
    /// <summary>The distance along the perimeter.</summary>
    public float x;
    public Vector2 position;

    /// <summary>Outwards, with length 1.</summary>
    public Vector2 normal;

    /// <summary>How far the top is moved down here.</summary>
    public float topHeightOffset;
}

/// <summary>A height layer of the side.</summary>
public readonly record struct RockVerticalSubdivision(
    float y,
    RockSubdivisionConfiguration configuration,
    Quaternion additionalRotation,
    float additionalScale
);
