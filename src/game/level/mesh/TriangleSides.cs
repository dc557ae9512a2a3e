namespace Game;

/// <summary>Finds the side that a triangle has in common with another one, or with a polygon.</summary>
/// <param name="corners">Of the triangle.</param>
/// <param name="areEqual">Decides when two corners are the same point.</param>
internal readonly ref struct TriangleSides<T>(ReadOnlySpan<T> corners, Func<T, T, bool> areEqual)
    where T : struct
{
    private readonly ReadOnlySpan<T> _corners = corners;

    /// <param name="otherPoint">The corner that is not on the common side.</param>
    public bool Find(ReadOnlySpan<T> otherCorners, out T otherPoint)
    {
        for (int other = 2; other >= 0; other--)
        {
            otherPoint = _corners[other];
            if (Contains(otherCorners, _corners[(other + 1) % 3]) && Contains(otherCorners, _corners[(other + 2) % 3]))
                return true;
        }
        otherPoint = default;
        return false;
    }

    /// <param name="matchIndex">The end of the first common side in the ring; -1 if there is none.</param>
    /// <param name="otherPoint">The corner that is not on the common side.</param>
    public bool FindInRing(IReadOnlyList<T> ring, out int matchIndex, out T otherPoint)
    {
        for (matchIndex = 0; matchIndex < ring.Count; matchIndex++)
            if (Find([ring[matchIndex > 0 ? matchIndex - 1 : ring.Count - 1], ring[matchIndex]], out otherPoint))
                return true;
        matchIndex = -1;
        otherPoint = default;
        return false;
    }

    private bool Contains(ReadOnlySpan<T> points, T corner)
    {
        foreach (T point in points)
            if (areEqual(point, corner))
                return true;
        return false;
    }
}
