/*
 * Runs the weapons of one tank. Configure rebuilds them and their aiming indicators from the
 * settings and the avatar, and has to run before UpdateInput has anything to drive. UpdateInput
 * turns the turrets and advances each weapon, and the authority then queues the weapon's state for
 * a remote owner. There it is stored as the confirmed state, to which ResetToRemoteState returns
 * before prediction repeats its steps. The muzzle counts of the last two configurations set the
 * widths of the index fields in messages.
 */
using System.Numerics;

namespace Game.TankComponents;

/// <summary>A tank's weapons, its turret rotation, and their network messages.</summary>
public sealed class WeaponCollection
{
    /// <summary>
    /// Writer and reader must use the same width, or the fields after the angle are misread.
    /// </summary>
    private const int aimRotationBits = 9;
    private const int maxWeapons = 10;
    /// <summary>
    /// No more than 255, so that the seed fits in a byte.
    /// </summary>
    private const int randomSeeds = 255;
    private const float indicatorDistance = 1.25f; // ahead of the muzzle

    public Settings.WeaponCollection? settings { get; private set; }
    public int weapons => _weapons.activeObjects;

    /// <summary>Null if the index is out of range.</summary>
    public Weapon? this[int index] => _indexedWeapons[index];

    /// <summary>
    /// Random spread of the shots. Owner and authority use the same seed, so prediction matches; nothing else may use it.
    /// </summary>
    internal RandomGenerator random { get; } = new(0);

    private readonly Tank _tank;
    private readonly NetworkWorldIdMessageHandlerDelayed<WeaponStateMessage> _weaponStateMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<WeaponFiredMessage> _weaponFiredMessageHandler;
    private readonly ObjectRecycler<Weapon> _weapons = new();
    private readonly FiniteList<Weapon> _indexedWeapons = new(maxWeapons);
    private readonly BehaviourRecycler<RecycleableBehaviour>? _aimingIndicatorRecycler;
    /// <summary>
    /// Messages that still wait to be sent, by weapon index; SendState overwrites them with newer
    /// states.
    /// </summary>
    private readonly WeaponStateMessage?[] _queuedStateMessages = new WeaponStateMessage?[maxWeapons];
    private List<int> _muzzles = [];
    private List<int> _formerMuzzles = []; // muzzle count per weapon before the last level-up
    private Avatar.Tank? _avatar;
    private float _aimRotation;
    private byte _randomSeed;

    public WeaponCollection(Tank tank, RecycleableBehaviour? aimingIndicator)
    {
        _tank = tank;
        _weaponStateMessageHandler = new(
            tank.id,
            (message, _) => OnWeaponStateMessageReceived(message),
            message => message.weaponCollection = this
        );
        _weaponFiredMessageHandler = new(
            tank.id,
            (message, _) => OnWeaponFiredMessageReceived(message),
            message => message.weaponCollection = this
        );
        if (aimingIndicator != null)
            _aimingIndicatorRecycler = new(aimingIndicator);
    }

    /// <summary>Called on the authority.</summary>
    public void OnTankSpawned()
    {
        // Kept beside the generator, whose state moves on as shots draw from it, so that
        // SerializeNetworkState can send the starting value.
        _randomSeed = (byte)Random.Range(0, randomSeeds);
        random.state = _randomSeed;
    }

    public void Configure(Settings.WeaponCollection settings, Avatar.Tank avatar, TankPlayer.TankPlayerReference player)
    {
        this.settings = settings;
        if (_avatar != avatar)
        {
            _avatar = avatar;
            UpdateAvatarAimRotation();
        }
        _weapons.DeactivateAll();
        _indexedWeapons.Clear();
        ClearAimingIndicators();
        // A host also owns the tanks of bots.
        bool isUsers = _tank.localOwner && TankPlayerController.localPlayerController is { } user && player == user.player;
        (_muzzles, _formerMuzzles) = (_formerMuzzles, _muzzles);
        // After the swap this list holds the counts from before the previous configuration, which
        // can go, while _formerMuzzles holds those of the previous one.
        _muzzles.Clear();
        for (int i = 0; i < settings.weapons.Length; i++)
        {
            var weapon = _weapons.ActivateObject();
            _indexedWeapons.Add(weapon);
            _muzzles.Add(avatar.weapons[i].muzzles.Count);
            weapon.Configure(_tank, player, avatar.weapons[i], settings.weapons[i], _weaponFiredMessageHandler, i);
            if (isUsers)
                CreateAimingIndicators(weapon);
        }
    }

    public void Clear()
    {
        settings = null;
        // Forgets the avatar, so that the next Configure turns the turrets even if it gets the
        // same one again.
        _avatar = null;
        _aimRotation = 0;
        _weapons.DeactivateAll();
        _indexedWeapons.Clear();
        ClearAimingIndicators();
    }

    // Aiming and firing.

    /// <summary>In degrees, counter-clockwise from up.</summary>
    public float aimRotation
    {
        get => _aimRotation;
        set
        {
            _aimRotation = value;
            UpdateAvatarAimRotation();
        }
    }

    public void ResetToRemoteState()
    {
        for (var node = _weapons.firstActiveNode; node != null; node = node.Next)
            node.Value.ResetToRemoteState();
    }

    /// <param name="replay">Prediction repeats an old step, whose shots were already fired.</param>
    public void UpdateInput(Vector2 aimInput, bool firingInput, int deltaTimeMS, bool replay)
    {
        bool aims = !aimInput.IsNearlyZero();
        // Brings negative angles into the range from 0 to 360, as the angle is sent without a
        // sign: -90 becomes 270, and 90 stays 90. Without aim input the last angle stays.
        if (aims)
            _aimRotation = (aimInput.GetAngle() + 360) % 360;
        // Also needed without aim input, because a turning tank carries its turrets along.
        UpdateAvatarAimRotation();
        ShowAimingIndicators(aims);
        // A remote owner needs the authority's state to correct its prediction; an owner that is
        // itself the authority already has it.
        bool isDrivenElsewhere = _tank.localAuthority && !_tank.localOwner;
        for (var node = _weapons.firstActiveNode; node != null; node = node.Next)
        {
            node.Value.UpdateInput(firingInput, deltaTimeMS, replay);
            if (isDrivenElsewhere && !replay)
                SendState(node.Value);
        }
    }

    /// <summary>In world space: turrets do not turn with the tank.</summary>
    private void UpdateAvatarAimRotation()
    {
        if (_avatar == null)
            return;
        var rotation = Euler.AboutZ(_aimRotation);
        foreach (var turret in _avatar.turretTransforms)
            turret.rotation = rotation;
    }

    /// <summary>Once a frame, although several inputs may arrive in it: the owner only uses the newest state.</summary>
    private void SendState(Weapon weapon)
    {
        if (weapon.index >= maxWeapons)
            return;
        // An empty queue means that the stored messages have gone out, so they must be forgotten,
        // or ??= would pick them up again. With two weapons and three steps in a frame, the first
        // step queues two messages and the others overwrite them.
        if (!_weaponStateMessageHandler.hasQueuedMessages)
            Array.Clear(_queuedStateMessages);
        var message = _queuedStateMessages[weapon.index] ??= _weaponStateMessageHandler.QueueMessage();
        message.state = weapon.localState;
        message.weaponIndex = weapon.index;
    }

    // Aiming indicators.

    private void CreateAimingIndicators(Weapon weapon)
    {
        var muzzles = weapon.avatar.muzzles;
        var ahead = new Vector3(0, indicatorDistance, 0);
        if (!weapon.settings.averageAimingIndicators)
        {
            foreach (var muzzle in muzzles)
                CreateAimingIndicator(weapon, muzzle.transform, ahead);
            return;
        }
        // Averaged in world space, since each muzzle has its own local space, then converted for
        // the first muzzle as parent. For unrotated muzzles at x -1 and 1 the middle is at x 0,
        // which is 1 to the right of the first.
        var middle = Vector3.Zero;
        foreach (var muzzle in muzzles)
            middle += muzzle.transform.ToWorld(ahead) / muzzles.Count;
        CreateAimingIndicator(weapon, muzzles[0].transform, muzzles[0].transform.ToLocal(middle));
    }

    private void CreateAimingIndicator(Weapon weapon, Transform parent, Vector3 localPosition)
    {
        if (_aimingIndicatorRecycler?.ActivateObject() is not { } indicator)
            return;
        indicator.transform.SetParent(parent, keepWorld: false);
        indicator.transform.localRotation = Quaternion.Identity;
        indicator.transform.localPosition = localPosition;
        if (indicator.GetComponent<AimLine>() is { } line)
            line.shot = weapon.settings.projectileTemplate;
    }

    private void ShowAimingIndicators(bool visible)
    {
        for (var node = _aimingIndicatorRecycler?.firstActiveNode; node != null; node = node.Next)
            node.Value.sceneObject.SetActive(visible);
    }

    /// <summary>Detaches the indicators before the avatar returns to its pool.</summary>
    private void ClearAimingIndicators()
    {
        // Must come before DeactivateAll, after which there are no active nodes left to walk.
        for (var node = _aimingIndicatorRecycler?.firstActiveNode; node != null; node = node.Next)
            node.Value.transform.SetParent(null);
        _aimingIndicatorRecycler?.DeactivateAll();
    }

    // Network.

    /// <summary>During a level-up, incoming messages still refer to the previous weapons.</summary>
    private List<int> knownMuzzles => _tank.leveling ? _formerMuzzles : _muzzles;

    /// <summary>
    /// Both ends must derive the same width, so TankCheck reports tanks whose counts need different
    /// widths at different levels.
    /// </summary>
    internal int weaponIndexBits => BitUtilities.GetBitsForValue(knownMuzzles.Count);

    internal int GetMuzzleIndexBits(int weaponIndex) =>
        BitUtilities.GetBitsForValue(weaponIndex < knownMuzzles.Count ? knownMuzzles[weaponIndex] : 0);

    private void OnWeaponStateMessageReceived(WeaponStateMessage message)
    {
        // Dropped during a level-up, because the index refers to the previous weapons. Otherwise
        // an index out of range gives null and is ignored.
        if (!_tank.leveling)
            this[message.weaponIndex]?.OnRemoteStateUpdated(message.state);
    }

    private void OnWeaponFiredMessageReceived(WeaponFiredMessage message)
    {
        if (!_tank.leveling)
            this[message.weaponIndex]?.PlayFireEffects(message.muzzleIndex);
    }

    public void SerializeNetworkState(BitWriter writer)
    {
        writer.WriteRotation(_aimRotation, aimRotationBits, writeSign: false);
        writer.Write(_randomSeed);
    }

    public void DeserializeNetworkState(BitReader reader)
    {
        // Read in the order of writing. This only stores the angle; the turrets take it on in
        // UpdateInput, or in Configure with a new avatar.
        _aimRotation = reader.ReadRotation(aimRotationBits, readSign: false);
        _randomSeed = reader.ReadByte();
        random.state = _randomSeed;
    }
}
