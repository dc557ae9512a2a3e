using System.Numerics;

namespace Utilities.Networking;

/// <summary>How far players see. It should be a little more than the camera shows.</summary>
public sealed class GridVisibilitySettings : Asset
{
    /// <summary>The side of a cell, in world units.</summary>
    public float gridSpaceSize = 8;

    /// <summary>The cells seen on each side of the one that is looked at.</summary>
    public int updateRange = 3;

    /// <summary>The side of the square that is seen, in cells.</summary>
    public int updateSize => 2 * updateRange + 1;

    private float _gridSpaceSizeConversion;

    protected override void OnAfterDeserialize() => _gridSpaceSizeConversion = 1 / gridSpaceSize;

    public ShortVector2 GetGridSpace(Vector2 position) =>
        new((short)(int)MathF.Floor(position.X * _gridSpaceSizeConversion), (short)(int)MathF.Floor(position.Y * _gridSpaceSizeConversion));

    /// <summary>Names a cell in dictionaries; the hash of the cell itself is the same for whole columns left of the origin.</summary>
    internal static int GetKey(ShortVector2 gridSpace) => (ushort)gridSpace.x | gridSpace.y << 16;

    public Vector2 GetGridSpaceCenter(ShortVector2 gridSpace) =>
        new((gridSpace.x + 0.5f) * gridSpaceSize, (gridSpace.y + 0.5f) * gridSpaceSize);
}
