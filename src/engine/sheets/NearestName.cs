namespace Engine;

/// <summary>Spelling suggestions for error messages.</summary>
public static class NearestName
{
    /// <summary>"; did you mean 'X'?", or nothing when no name comes near.</summary>
    public static string Suggest(string wrong, IEnumerable<string> names)
    {
        string? best = null;
        int least = Math.Max(1, wrong.Length / 3) + 1;
        foreach (var name in names)
        {
            if (Math.Abs(name.Length - wrong.Length) >= least)
                continue;
            int steps = CountSteps(wrong.ToLowerInvariant(), name.ToLowerInvariant());
            if (steps > least || (steps == least && (best is null || string.CompareOrdinal(name, best) >= 0)))
                continue;
            least = steps;
            best = name;
        }
        return best is null ? "" : $"; did you mean '{best}'?";
    }

    /// <summary>The edit distance (Damerau-Levenshtein): letters inserted, deleted, replaced or swapped with the next.</summary>
    private static int CountSteps(string from, string to)
    {
        var steps = new int[from.Length + 1, to.Length + 1];
        for (int i = 0; i <= from.Length; i++)
            steps[i, 0] = i;
        for (int j = 0; j <= to.Length; j++)
            steps[0, j] = j;
        for (int i = 1; i <= from.Length; i++)
        for (int j = 1; j <= to.Length; j++)
        {
            int changed = steps[i - 1, j - 1] + (from[i - 1] == to[j - 1] ? 0 : 1);
            int least = Math.Min(changed, Math.Min(steps[i - 1, j], steps[i, j - 1]) + 1);
            bool swapped = i > 1 && j > 1 && from[i - 1] == to[j - 2] && from[i - 2] == to[j - 1];
            steps[i, j] = swapped ? Math.Min(least, steps[i - 2, j - 2] + 1) : least;
        }
        return steps[from.Length, to.Length];
    }
}
