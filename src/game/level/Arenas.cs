namespace Game;

/// <summary>The arenas of this build, in which matches can take place.</summary>
public static class Arenas
{
    /// <summary>What the bake wrote, below the content folder.</summary>
    public const string folder = "arenas/baked";

    public const string first = "Map_02";

    /// <summary>The picture of an arena's light map, below the content folder.</summary>
    public static string GetLightFile(string arena) => $"{folder}/{arena}.pixels";

    public static bool Has(string arena) => FindLight(arena) != null;

    public static BakedLight? FindLight(string arena) => Resources.Load<BakedLight>($"{folder}/{arena}Light");
}
