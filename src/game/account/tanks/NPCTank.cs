namespace Game.Settings;

/// <summary>One model of computer tank: what it can do, and how it behaves.</summary>
public sealed class NPCTank : Asset, ILocalizedObject
{
    public WeaponCollection weaponCollection = null!;
    public Stats stats = null!;
    public int droppedResources;

    /// <summary>Seconds of rest between two walks, while it sees nobody.</summary>
    public FloatRange idleMovementInterval = new(1.5f, 2.5f);

    /// <summary>It looks round by so many degrees, then rests for so many seconds.</summary>
    public FloatRange idleTurretRotationInterval = new(1, 1.5f);
    public FloatRange idleTurretRotationRange = new(40, 180);

    /// <summary>Degrees a second.</summary>
    public float idleTurretRotationSpeed = 360;

    /// <summary>How near it lets a player's tank come before it attacks.</summary>
    public float targetDetectionRadius;

    /// <summary>How far it minds the one that it attacks, or that hits it.</summary>
    public float targetDisengageDistance;
    public float desiredTargetDistance;

    /// <summary>It never stands still there: after so many seconds it goes somewhere else, so many units away.</summary>
    public FloatRange desiredTargetOffsetInterval = new(0.25f, 0.5f);
    public FloatRange desiredTargetOffsetRadius = new(1, 2);

    /// <summary>How fast it believes its shots to be, when it aims ahead of a target.</summary>
    public float projectileVelocity;

    public Material? tankSkin;
    public LocalizedString displayName = new();
    public Sprite? icon;
    public int stars;

    /// <summary>All of them, in the order that numbers them on the wire.</summary>
    public static NPCTank[] tanks => _tanks ??= LoadTanks();

    private static NPCTank[]? _tanks;

    private int _index = -1;

    static NPCTank() => Resources.onOpened += static () => _tanks = null;

    public static void WriteTankSettings(BitWriter writer, NPCTank? settings)
    {
        int bits = tankBits; // asks for the tanks, which get their numbers then
        writer.Write(settings == null ? 0 : settings._index + 1, bits, writeSign: false);
    }

    /// <summary>None for 0 and for a number that no tank has.</summary>
    public static NPCTank? ReadTankSettings(BitReader reader)
    {
        int index = reader.ReadInt(tankBits, readSign: false) - 1;
        return index >= 0 && index < tanks.Length ? tanks[index] : null;
    }

    public void LogTerms(IDictionary<string, string> terms) => displayName.LogTerms(terms);

    private static int tankBits => BitUtilities.GetBitsForValue(tanks.Length);

    private static NPCTank[] LoadTanks()
    {
        NPCTank[] loaded = [.. Resources.LoadAll<NPCTank>()];
        for (int i = 0; i < loaded.Length; i++)
        {
            loaded[i]._index = i;
            TankCheck.Check(loaded[i]);
        }
        return loaded;
    }
}
