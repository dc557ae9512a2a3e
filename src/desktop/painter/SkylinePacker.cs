/*
 * Packs rectangles into a square by storing only the upper outline of the occupied part, as steps
 * ordered by x. TryAdd tries each step as a left edge, GetTop finds the height there, and Raise
 * enters the winner. Gaps below the outline are lost.
 */
namespace Desktop;

/// <summary>Skyline bin packing: puts each rectangle where its top is lowest.</summary>
internal sealed class SkylinePacker(int size)
{
    /// <summary>Everything below y is occupied, from x to the next step.</summary>
    private readonly record struct Step(int x, int y);

    private readonly List<Step> _steps = [new(0, 0)];

    public bool TryAdd(int width, int height, out int x, out int y)
    {
        int found = -1;
        x = 0;
        y = size;
        for (int i = 0; i < _steps.Count && _steps[i].x + width <= size; i++)
        {
            int top = GetTop(i, _steps[i].x + width);
            // The strict comparison keeps the leftmost of equally low places.
            if (top + height > size || top >= y)
                continue;
            found = i;
            x = _steps[i].x;
            y = top;
        }
        if (found < 0)
            return false;
        Raise(found, x + width, y + height);
        return true;
    }

    private int GetTop(int first, int end)
    {
        int top = 0;
        for (int i = first; i < _steps.Count && _steps[i].x < end; i++)
            top = Math.Max(top, _steps[i].y);
        return top;
    }

    private void Raise(int first, int end, int top)
    {
        int last = first;
        while (last + 1 < _steps.Count && _steps[last + 1].x < end)
            last++;
        // Taken before the removal, because what the last covered step has beyond end keeps its
        // old height: in a size of 10, a 4 by 3 rectangle turns (0, 0) into (0, 3) and (4, 0).
        int rest = last + 1 < _steps.Count ? _steps[last + 1].x : size,
            restTop = _steps[last].y;
        int start = _steps[first].x;
        _steps.RemoveRange(first, last - first + 1);
        _steps.Insert(first, new(start, top));
        if (end < rest)
            _steps.Insert(first + 1, new(end, restTop));
    }
}
