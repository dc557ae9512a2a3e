/*
 * Turns one trigger of a weapon into shots, each shot into a spread of projectiles, and tests each
 * projectile for room before creating it. Fire drives this chain and, if at least one projectile
 * found room, ends with the network message and the fire effects. A peer without authority runs
 * the same steps but neither spawns objects nor queues a message. Configure has to run before
 * Fire, because it stores the message handler and looks up the effect ids.
 */
using System.Numerics;

namespace Game.TankComponents;

/// <summary>Fires the shots of one weapon: creates projectiles on the authority, and effects on every peer.</summary>
internal sealed class WeaponFire(Weapon weapon)
{
    private readonly List<int> _muzzleFlashIds = [];
    private NetworkWorldIdMessageHandlerDelayed<WeaponFiredMessage> _weaponFiredMessageHandler = null!;
    private int _fireAudioEffectId;

    private Settings.Weapon settings => weapon.settings;
    private Tank tank => weapon.tank;
    /// <summary>
    /// Looked up again at each read, so weapon.muzzleIndex must not change until Fire has returned:
    /// projectiles, message and effects all rely on it.
    /// </summary>
    private Muzzle muzzle => weapon.avatar.muzzles[weapon.muzzleIndex];

    public void Configure(NetworkWorldIdMessageHandlerDelayed<WeaponFiredMessage> weaponFiredMessageHandler)
    {
        _weaponFiredMessageHandler = weaponFiredMessageHandler;
        _fireAudioEffectId = EffectsManager.instance.GetEffectId(settings.fireAudioEffect);
        // Without this, configuring a second time would add the same flashes again.
        _muzzleFlashIds.Clear();
        foreach (var flash in tank.muzzleFlashEffects)
            _muzzleFlashIds.Add(EffectsManager.instance.GetEffectId(flash));
    }

    /// <summary>Number of shots fired at once: all charged ones for a release weapon, else 1.</summary>
    public static int GetShots(Weapon weapon, int shotNumber) =>
        weapon.settings.fireType == Settings.WeaponFireType.Release ? shotNumber : 1;

    /// <summary>Returns false if walls left no room for any projectile.</summary>
    public bool Fire(int shotNumber, float holdTime)
    {
        var up = muzzle.transform.up;
        // Normalized after dropping Z, so a tilted muzzle still gives a direction of full length.
        var direction = Maths.Normalize(up.AsVector2());
        // With shotNumber 3, a release weapon fires three shots here and others fire one, but the
        // curves receive 3 in both cases.
        int shots = GetShots(weapon, shotNumber);
        var angles = new SpreadAngles(shots, EvaluateTankTurretMuzzleCurve(settings.releaseSpread, shotNumber, holdTime));
        bool fired = false;
        // The |= operator calls the method for each shot, even after one has succeeded; a
        // short-circuiting || would skip the remaining shots.
        for (int i = 0; i < shots; i++)
            fired |= CreateProjectilesForShot(direction.OffsetDirection(angles[i]), shotNumber, holdTime);
        if (!fired)
            return false;
        if (tank.localAuthority)
        {
            var message = _weaponFiredMessageHandler.QueueMessage();
            message.weaponIndex = weapon.index;
            message.muzzleIndex = weapon.muzzleIndex;
        }
        PlayFireEffects(weapon.muzzleIndex);
        return true;
    }

    /// <summary>Only release weapons have a hold time.</summary>
    private float EvaluateTankTurretMuzzleCurve(TankTurretFireCurve curve, int shotNumber, float holdTime) =>
        settings.fireType == Settings.WeaponFireType.Release ? curve.Evaluate(holdTime, shotNumber) : curve.Evaluate(shotNumber);

    private bool CreateProjectilesForShot(Vector2 direction, int shotNumber, float holdTime)
    {
        // Rounded down, so 2.9 gives two projectiles; a value from 0 to below 1 gives none, and
        // the shot then does not count as fired.
        int count = (int)MathF.Floor(EvaluateTankTurretMuzzleCurve(settings.projectilesPerShot, shotNumber, holdTime));
        var angles = new SpreadAngles(count, EvaluateTankTurretMuzzleCurve(settings.projectileSpreadPerShot, shotNumber, holdTime));
        // The full width of the random deviation: a cone of 10 turns a projectile by -5 to 5.
        float cone = EvaluateTankTurretMuzzleCurve(settings.randomConeAngle, shotNumber, holdTime);
        float inheritance = EvaluateTankTurretMuzzleCurve(settings.velocityInheritance, shotNumber, holdTime);
        bool created = false;
        for (int i = 0; i < count; i++)
        {
            // Also drawn for blocked projectiles, to keep the random numbers in sync between peers.
            float miss = tank.weaponCollection.random.Range(-cone / 2, cone / 2);
            var way = direction.OffsetDirection(angles[i] + miss);
            var position = muzzle.transform.position + new Vector3(way * muzzle.projectileOffset, 0);
            if (!IsFree(position))
                continue;
            // Counts as created on a peer without authority too, where it yields at most a flash.
            CreateProjectile(position, way, inheritance, shotNumber, holdTime);
            created = true;
        }
        return created;
    }

    /// <summary>False where the item cannot be, such as a mine above a pit, or a shot with a wall between its tank and the muzzle.</summary>
    private bool IsFree(Vector3 position)
    {
        var place = position.AsVector2();
        // A weapon without a template has nothing to block, so its place counts as free.
        return settings.projectileTemplate is not { } template
            || (template.CanBeCreatedAtLocation(place) && !ProjectileSweep.IsWallBetween(template, tank.localPosition, place, position.Z));
    }

    private void CreateProjectile(Vector3 position, Vector2 direction, float velocityInheritance, int shotNumber, float holdTime)
    {
        // Comes before the authority check so that predicting peers see the flash too, and uses
        // the muzzle position before FindStart may move it.
        if (tank.createMuzzleFlashPerProjectile)
            CreateMuzzleFlash(position, direction, muzzle);
        if (!tank.localAuthority)
            return;
        // Only a Projectile gets an adjusted start; other items stay at the tested place. Z is
        // kept either way.
        if (settings.projectileTemplate is Projectile)
            position = new(ProjectileSweep.FindStart(weapon.player, tank.localPosition, position.AsVector2()), position.Z);
        var owner = tank.id.owner;
        NetworkWorldDynamicBehaviour
            .CreateNetworkObjectServer(settings.projectileTemplate, owner, position)
            ?.SetInitialValues(
                weapon.player,
                direction,
                tank.velocity * velocityInheritance,
                holdTime,
                shotNumber,
                TankSpawnedItem.GetCatchUpTime(owner),
                tank.stats.damageMultiplier,
                tank.stats.additionalDamage
            );
    }

    public void PlayFireEffects(int muzzleIndex)
    {
        // An index past the last muzzle plays nothing, not even the sound.
        if (muzzleIndex >= weapon.avatar.muzzles.Count)
            return;
        // Hides the property of the same name, so the effects belong to the muzzle passed in and
        // not to the weapon's current one.
        var muzzle = weapon.avatar.muzzles[muzzleIndex];
        muzzle.Fire();
        tank.OnFired();
        EffectsManager.instance.CreateEffect(_fireAudioEffectId, tank.transform.position)?.transform.SetParent(tank.transform);
        // In Fire, CreateProjectile has already made a flash for each projectile, so another one
        // here would be extra.
        if (tank.createMuzzleFlashPerProjectile)
            return;
        var up = muzzle.transform.up;
        CreateMuzzleFlash(muzzle.transform.position, up.AsVector2(), muzzle);
    }

    private void CreateMuzzleFlash(Vector3 position, Vector2 direction, Muzzle muzzle)
    {
        foreach (int id in _muzzleFlashIds)
        {
            // An effect that yields no object is skipped, and the remaining flashes are still
            // created.
            if (EffectsManager.instance.CreateEffect(id, position, direction.ToRotation()) is not { } flash)
                continue;
            flash.player = weapon.player;
            flash.transform.SetParent(muzzle.transform);
        }
    }
}
