using System.Numerics;

namespace Game;

public sealed partial class EngramOpenMenu
{
    /// <summary>A grid of capsules, filled from the upper left.</summary>
    /// <param name="spacing">Width and height of a cell.</param>
    /// <param name="start">The middle of the first cell.</param>
    /// <param name="size">The diameter of a capsule.</param>
    /// <param name="height">How far above its cell a capsule begins to fall.</param>
    public readonly record struct LayoutParameters(int columns, int rows, Vector2 spacing, Vector3 start, float size, float height)
    {
        public static LayoutParameters Create(int count, Rect area, float distance)
        {
            int columns = Math.Max(1, (int)MathF.Ceiling(MathF.Sqrt(count)));
            int rows = Math.Max(1, (int)MathF.Ceiling(count / (float)columns));
            var spacing = area.size / new Vector2(columns, rows);
            var start = new Vector3(area.x + spacing.X / 2, area.yMax - spacing.Y / 2, distance);
            float size = MathF.Min(spacing.X, spacing.Y);
            return new(columns, rows, spacing, start, size, area.height + 2 * size);
        }

        public Vector3 GetPosition(int index)
        {
            var (row, column) = Math.DivRem(index, columns);
            return start + new Vector3(column * spacing.X, -row * spacing.Y, 0);
        }
    }
}
