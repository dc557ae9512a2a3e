namespace Game;

/// <summary>A kind of reward that players win in matches and open between them. It always comes with a tier.</summary>
public abstract class Drop<T> : Asset
    where T : Drop<T>
{
    private static readonly int _tierBits = BitUtilities.GetBitsForValue(Enum.GetValues<TankTier>().Length);

    private static T[]? _drops;

    /// <summary>All of this kind; their order numbers them on the wire.</summary>
    private static T[] drops => _drops ??= [.. Resources.LoadAll<T>()];
    private static int indexBits => BitUtilities.GetBitsForValue(drops.Length);

    public static void Write(BitWriter writer, T drop, TankTier tier)
    {
        writer.Write((int)tier, _tierBits, writeSign: false);
        writer.Write(Array.IndexOf(drops, drop), indexBits, writeSign: false);
    }

    /// <summary>None for a number that no drop has.</summary>
    public static T? Read(BitReader reader, out TankTier tier)
    {
        tier = (TankTier)reader.ReadInt(_tierBits, readSign: false);
        var index = reader.ReadInt(indexBits, readSign: false);
        return index < drops.Length ? drops[index] : null;
    }
}
