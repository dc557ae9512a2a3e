using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// Interest management: how far around a player's view objects are replicated. Keep it slightly larger than what the
/// camera shows.
/// </summary>
public sealed class GridVisibilitySettings : Asset
{
    /// <summary>The side of a cell, in world units.</summary>
    public float gridSpaceSize = 8;

    /// <summary>How many cells are visible on each side of the centre cell.</summary>
    public int updateRange = 3;

    /// <summary>The side length of the visible square, in cells.</summary>
    public int updateSize => 2 * updateRange + 1;

    private float _gridSpaceSizeConversion;

    protected override void OnAfterDeserialize() => _gridSpaceSizeConversion = 1 / gridSpaceSize;

    public ShortVector2 GetGridSpace(Vector2 position) =>
        new((short)(int)MathF.Floor(position.X * _gridSpaceSizeConversion), (short)(int)MathF.Floor(position.Y * _gridSpaceSizeConversion));

    /// <summary>
    /// The dictionary key of a cell. The hash of <see cref="ShortVector2"/> itself collides for whole columns at
    /// negative x.
    /// </summary>
    internal static int GetKey(ShortVector2 gridSpace) => (ushort)gridSpace.x | gridSpace.y << 16;

    public Vector2 GetGridSpaceCenter(ShortVector2 gridSpace) =>
        new((gridSpace.x + 0.5f) * gridSpaceSize, (gridSpace.y + 0.5f) * gridSpaceSize);
}
