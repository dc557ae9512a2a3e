namespace Game;

/// <summary>A type of reward that players win in matches and open in the menu. Each drop also has a tier.</summary>
public abstract class Drop<T> : Asset
    where T : Drop<T>
{
    public string displayName = "";

    /// <summary>From the start of its timer.</summary>
    public float hoursToUnlock;

    /// <summary>Whether its contents depend on a tier, which the backend then adds to its name.</summary>
    public abstract bool tiered { get; }

    private static readonly int _tierBits = BitUtilities.GetBitsForValue(Enum.GetValues<TankTier>().Length);

    private static T[]? _drops;

    /// <summary>All drops of this type. Messages refer to them by index.</summary>
    private static T[] drops => _drops ??= [.. Resources.LoadAll<T>()];
    private static int indexBits => BitUtilities.GetBitsForValue(drops.Length);

    public static void Write(BitWriter writer, T drop, TankTier tier)
    {
        writer.Write((int)tier, _tierBits, writeSign: false);
        writer.Write(Array.IndexOf(drops, drop), indexBits, writeSign: false);
    }

    /// <summary>Null if the index is out of range.</summary>
    public static T? Read(BitReader reader, out TankTier tier)
    {
        tier = (TankTier)reader.ReadInt(_tierBits, readSign: false);
        var index = reader.ReadInt(indexBits, readSign: false);
        return index < drops.Length ? drops[index] : null;
    }
}
