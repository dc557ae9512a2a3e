using System.Numerics;

namespace Game;

/// <summary>A plate that is on while a player's tank stands on it.</summary>
public sealed class PressureSwitch : Trigger
{
    /// <summary>Sinks into the floor while it is pressed.</summary>
    public Transform pressurePlate = null!;
    public Material? pressedMaterial;
    public AudioSource? switchOnAudioSource;
    public AudioSource? switchOffAudioSource;

    private static readonly List<PressureSwitch> _pressureSwitches = [];

    private readonly TankCollectionTrigger _tankTrigger = new();
    private Collider _collider = null!;
    private MeshRenderer? _pressurePlateRenderer;
    private Material? _pressurePlateOriginalMaterial;
    private Vector3 _pressurePlateOriginalPosition;
    private TankPlayer.TankPlayerReference _triggeredPlayer;

    // Called by the match.

    public static void OnNetworkWorldCreated() => Scenes.FindAll(_pressureSwitches);

    public static new void OnNetworkWorldDestroyed() => _pressureSwitches.Clear();

    public static void UpdatePressureSwitches()
    {
        foreach (var plate in _pressureSwitches)
            plate.UpdatePressureSwitch();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = GetComponent<Collider>()!;
        _pressurePlateOriginalPosition = pressurePlate.localPosition;
        _pressurePlateRenderer = pressurePlate.sceneObject.GetComponent<MeshRenderer>();
        _pressurePlateOriginalMaterial = _pressurePlateRenderer?.material;
    }

    protected override void OnColliderEnter(Collider other) => _tankTrigger.OnColliderEnter(other);

    protected override void OnColliderExit(Collider other) => _tankTrigger.OnColliderExit(other);

    /// <summary>One player holds the plate at a time. When he leaves, it passes to the next one on it.</summary>
    private void UpdatePressureSwitch()
    {
        var tanks = _tankTrigger.tanks;
        if (tanks.Count > 0)
            _tankTrigger.PurgeEmptyTanks();
        if (!_triggeredPlayer.isNullReference && !IsInside(_triggeredPlayer))
        {
            SwitchOff(_triggeredPlayer);
            _triggeredPlayer = default;
        }
        if (!_triggeredPlayer.isNullReference || tanks.Count == 0)
            return;
        _triggeredPlayer = tanks[0].player;
        SwitchOn(_triggeredPlayer);
    }

    private bool IsInside(TankPlayer.TankPlayerReference player)
    {
        foreach (var tank in _tankTrigger.tanks)
            if (tank.IsOwner(player))
                return true;
        return false;
    }

    public override void SwitchOn(TankPlayer.TankPlayerReference player)
    {
        base.SwitchOn(player);
        Show(Vector3.Zero, pressedMaterial, switchOnAudioSource);
    }

    public override void SwitchOff(TankPlayer.TankPlayerReference player)
    {
        base.SwitchOff(player);
        Show(_pressurePlateOriginalPosition, _pressurePlateOriginalMaterial, switchOffAudioSource);
    }

    private void Show(Vector3 place, Material? material, AudioSource? sound)
    {
        pressurePlate.localPosition = place;
        if (_pressurePlateRenderer != null)
            _pressurePlateRenderer.material = material;
        sound.OrNull()?.Play();
    }
}
