using System.Numerics;

namespace Game.UI;

/// <summary>A grid in the middle of its parent, which is filled column by column, from top to bottom.</summary>
public readonly struct LayoutGrid
{
    private readonly int _rows;
    private readonly Vector2 _cell;
    private readonly Vector2 _first;

    /// <summary>Makes the parent as large as the grid, with the padding at its left and right.</summary>
    public LayoutGrid(RectTransform parent, int count, Vector2 cell, int rows, float horizontalPadding)
    {
        _rows = Math.Max(rows, 1);
        _cell = cell;
        int lastColumn = (count - 1) / _rows;
        _first = new Vector2(-lastColumn, _rows - 1) * cell / 2;
        parent.sizeDelta = new((lastColumn + 1) * cell.X + 2 * horizontalPadding, _rows * cell.Y);
    }

    public void Place(Transform item, int index)
    {
        item.localPosition = new(_first.X + index / _rows * _cell.X, _first.Y - index % _rows * _cell.Y, 0);
        item.localScale = Vector3.One;
    }
}
