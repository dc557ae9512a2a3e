namespace Game;

/// <summary>Something that changes what a tank can do for a while, for better or worse.</summary>
public sealed class TankBuff : Asset, IComparable<TankBuff>
{
    public TankValueBuffInt maxHealth = new();

    /// <summary>Of the bubble around the tank, not of the shield that it always has.</summary>
    public TankValueBuffInt maxShield = new();
    public TankValueBuffFloat damageMultiplier = new();
    public TankValueBuffInt additionalDamage = new();
    public TankValueBuffFloat maxVelocity = new();

    /// <summary>Given once, when the buff begins.</summary>
    public int health;
    public int shield;

    /// <summary>Lower ones are worked in first.</summary>
    public int order;

    /// <summary>Seconds; 0 or less lasts until somebody takes it away.</summary>
    public float duration = -1;

    /// <summary>Getting it again gives a second one, in place of more time for the first.</summary>
    public bool stack;

    public Sprite? icon;

    /// <summary>Stays with the tank while the buff lasts.</summary>
    public Effect? effectTemplate;

    private static StaticVariables? _statics;
    private static StaticVariables statics => _statics ??= new();

    private int _index = -1;

    public static void LoadTankBuffs() => _statics = new();

    public static void UnloadTankBuffs() => _statics = null;

    public static void WriteTankBuffReference(BitWriter writer, TankBuff buff) =>
        writer.Write(buff._index, statics.tankBuffIndexBits, writeSign: false);

    /// <summary>None for a number that no buff has.</summary>
    public static TankBuff? ReadTankBuffReference(BitReader reader)
    {
        int index = reader.ReadInt(statics.tankBuffIndexBits, readSign: false);
        return index < statics.buffs.Length ? statics.buffs[index] : null;
    }

    public int CompareTo(TankBuff? other) => _index.CompareTo(other?._index ?? -1);

    /// <summary>Every buff there is, numbered the same on all peers.</summary>
    private sealed class StaticVariables
    {
        public readonly TankBuff[] buffs = [.. Resources.LoadAll<TankBuff>()];
        public readonly int tankBuffIndexBits;

        public StaticVariables()
        {
            for (int i = 0; i < buffs.Length; i++)
                buffs[i]._index = i;
            tankBuffIndexBits = BitUtilities.GetBitsForValue(buffs.Length);
        }
    }
}
