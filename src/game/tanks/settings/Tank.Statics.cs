namespace Game.Settings;

public sealed partial class Tank
{
    private const string selectedTankKey = "SelectedTankSettingsIndex";

    /// <summary>With the selected tank; null when the selection was forgotten.</summary>
    public static event Action<Tank?>? onSelectedTankChanged;

    /// <summary>All tanks. Messages refer to them by index.</summary>
    public static Tank[] tanks => statics.tanks;

    /// <summary>The tanks that players can own.</summary>
    public static IReadOnlyList<Tank> enabledTanks => statics.enabledTanks;
    public static TankTierCollection[] tiers => statics.tiers;

    /// <summary>By item id in the backend.</summary>
    public static IReadOnlyDictionary<string, Tank> sortedTanks => statics.sortedTanks;

    /// <summary>The tank that the player has selected on this device, or null before the first selection.</summary>
    public static Tank? selectedSettings
    {
        get => GetTank(StoredSettings.GetInt(selectedTankKey, -1));
        set
        {
            if (value == null)
                return;
            StoredSettings.Set(selectedTankKey, value._index);
            Events.Raise(onSelectedTankChanged, value);
        }
    }

    /// <summary>The one that players begin with.</summary>
    public static Tank? firstTank => Array.Find(tiers, static tier => tier.tanks > 0)?[0];

    /// <summary>The player owns no tank yet, so that the tutorial can offer the first one.</summary>
    public static void ForgetSelection()
    {
        if (selectedSettings == null)
            return;
        StoredSettings.Delete(selectedTankKey);
        Events.Raise(onSelectedTankChanged, null);
    }

    /// <summary>Index among <see cref="enabledTanks"/>.</summary>
    public int enabledIndex => _enabledIndex;

    private static Statics? _statics;
    private static Statics statics => _statics ??= new();

    private int _index = -1;
    private int _enabledIndex = -1;

    static Tank() => Resources.onOpened += static () => _statics = null;

    public static void WriteTankSettings(BitWriter writer, Tank? settings) =>
        writer.Write(settings == null ? 0 : settings._index + 1, tankBits, writeSign: false);

    /// <summary>Null for no tank, or if the index is out of range.</summary>
    public static Tank? ReadTankSettings(BitReader reader) => GetTank(reader.ReadInt(tankBits, readSign: false) - 1);

    private static int tankBits => BitUtilities.GetBitsForValue(tanks.Length);

    private static Tank? GetTank(int index) => index >= 0 && index < tanks.Length ? tanks[index] : null;

    /// <summary>All tanks, loaded on first use.</summary>
    private sealed class Statics
    {
        public readonly Tank[] tanks = [.. Resources.LoadAll<Tank>()];
        public readonly List<Tank> enabledTanks = [];
        public readonly TankTierCollection[] tiers;
        public readonly Dictionary<string, Tank> sortedTanks = [];

        public Statics()
        {
            for (int i = 0; i < tanks.Length; i++)
            {
                var tank = tanks[i];
                tank._index = i;
                sortedTanks.Add(tank.name, tank);
                TankCheck.Check(tank);
                if (tank.disabled)
                    continue;
                tank._enabledIndex = enabledTanks.Count;
                enabledTanks.Add(tank);
            }
            tiers = Array.ConvertAll(Enum.GetValues<TankTier>(), tier => new TankTierCollection(enabledTanks, tier));
        }
    }
}
