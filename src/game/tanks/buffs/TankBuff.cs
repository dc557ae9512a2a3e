namespace Game;

/// <summary>A temporary change to a tank's stats, for better or worse.</summary>
public sealed class TankBuff : Asset, IComparable<TankBuff>
{
    public TankValueBuffInt maxHealth = new();

    /// <summary>Changes the maximum overshield, not the regular shield.</summary>
    public TankValueBuffInt maxShield = new();
    public TankValueBuffFloat damageMultiplier = new();
    public TankValueBuffInt additionalDamage = new();
    public TankValueBuffFloat maxVelocity = new();

    /// <summary>Health given once, when the buff starts.</summary>
    public int health;

    /// <summary>Overshield given once, when the buff starts.</summary>
    public int shield;

    /// <summary>Buffs with a lower order are applied first.</summary>
    public int order;

    /// <summary>In seconds. At 0 or less the buff lasts until it is removed.</summary>
    public float duration = -1;

    /// <summary>True: granting it again adds a second one. False: it restarts the duration.</summary>
    public bool stack;

    public Sprite? icon;

    /// <summary>Attached to the tank while the buff lasts.</summary>
    public Effect? effectTemplate;

    private static StaticVariables? _statics;
    private static StaticVariables statics => _statics ??= new();

    private int _index = -1;

    public static void LoadTankBuffs() => _statics = new();

    public static void UnloadTankBuffs() => _statics = null;

    public static void WriteTankBuffReference(BitWriter writer, TankBuff buff) =>
        writer.Write(buff._index, statics.tankBuffIndexBits, writeSign: false);

    /// <summary>Null if the index is out of range.</summary>
    public static TankBuff? ReadTankBuffReference(BitReader reader)
    {
        int index = reader.ReadInt(statics.tankBuffIndexBits, readSign: false);
        return index < statics.buffs.Length ? statics.buffs[index] : null;
    }

    public int CompareTo(TankBuff? other) => _index.CompareTo(other?._index ?? -1);

    /// <summary>All buffs. Their indices are the same on all peers.</summary>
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
