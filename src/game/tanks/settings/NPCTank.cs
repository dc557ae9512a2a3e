namespace Game.Settings;

/// <summary>A type of NPC tank: its stats, weapons and behaviour.</summary>
public sealed class NPCTank : Asset, ILocalizedObject
{
    public WeaponCollection weaponCollection = null!;
    public Stats stats = null!;
    public int droppedResources;

    /// <summary>Seconds of rest between two moves while it has no target.</summary>
    public FloatRange idleMovementInterval = new(1.5f, 2.5f);

    /// <summary>Seconds of rest between two turns of the turret while it has no target.</summary>
    public FloatRange idleTurretRotationInterval = new(1, 1.5f);

    /// <summary>Degrees of one such turn.</summary>
    public FloatRange idleTurretRotationRange = new(40, 180);

    /// <summary>In degrees per second.</summary>
    public float idleTurretRotationSpeed = 360;

    /// <summary>Distance at which it attacks a player's tank.</summary>
    public float targetDetectionRadius;

    /// <summary>Distance at which it gives up a target, and up to which it reacts to an attacker.</summary>
    public float targetDisengageDistance;

    /// <summary>Distance that it keeps from its target.</summary>
    public float desiredTargetDistance;

    /// <summary>Seconds between two evasive moves near the target.</summary>
    public FloatRange desiredTargetOffsetInterval = new(0.25f, 0.5f);

    /// <summary>Distance of an evasive move.</summary>
    public FloatRange desiredTargetOffsetRadius = new(1, 2);

    /// <summary>Assumed projectile speed when it aims ahead of a moving target.</summary>
    public float projectileVelocity;

    public Material? tankSkin;
    public LocalizedString displayName = new();
    public Sprite? icon;
    public int stars;

    /// <summary>All NPC tanks. Messages refer to them by index.</summary>
    public static NPCTank[] tanks => _tanks ??= LoadTanks();

    private static NPCTank[]? _tanks;

    private int _index = -1;

    static NPCTank() => Resources.onOpened += static () => _tanks = null;

    public static void WriteTankSettings(BitWriter writer, NPCTank? settings)
    {
        int bits = tankBits; // loads the tanks first, which sets their indices
        writer.Write(settings == null ? 0 : settings._index + 1, bits, writeSign: false);
    }

    /// <summary>Null for no tank, or if the index is out of range.</summary>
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
