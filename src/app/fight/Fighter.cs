using System.Numerics;
using Engine;
using Game;
using Game.Settings;
using Utilities;
using Component = Engine.Component;
using Random = Engine.Random;

namespace App;

/// <summary>
/// A simple computer player for demos and benchmarks. It keeps its distance to the nearest enemy or guards a post, avoids walls,
/// and leads its target with a small error.
/// </summary>
[CallOrder(update: -80)]
public sealed class Fighter : Component
{
    private const float farthest = 8;
    private const float largestError = 7;
    private const float clearWay = 3;
    private const float tankRadius = 0.85f;
    private const float crowd = 3.5f;
    private const float reach = 8;
    private const float abilityRange = 6;
    private const float hurt = 0.7f; // the share of health below which it heals itself
    private const float unseen = 4; // times the error, when it shoots at an invisible tank

    // For a gun that fires something other than a projectile with a fixed lifetime.
    private const float defaultSpeed = 16;
    private const float defaultTime = 0.6f;
    private const float postRadius = 1.1f;

    private static readonly int _mineLayer = Layers.Mask(Layers.mine);
    private static readonly int _walls = Layers.Mask(Layers.wall, Layers.block, Layers.lowBlock);

    /// <summary>Walls and pits.</summary>
    public static readonly int obstacles = _walls | Layers.Mask(Layers.pit);

    public TankPlayer player = null!;

    /// <summary>The position that it guards. If null, it follows its enemy.</summary>
    public Vector2? post;

    /// <summary>Preferred as a target over enemies that are a little nearer, so that not all attack the same one.</summary>
    public Fighter? rival;

    /// <summary>It never levels up, for a fight at a certain number of stars.</summary>
    public bool keepsLevel;

    /// <summary>Null until the player respawns.</summary>
    public PlayerTank? tank => PlayerTank.GetTankForReference(player.tank.tankId);

    private static readonly List<Fighter> _all = [];

    private readonly Hit[] _hits = new Hit[1];
    private readonly Hit[] _mines = new Hit[10];
    private Vector2 _move;
    private float _error;
    private double _nextTurn;

    protected internal override void OnCreate() => _all.Add(this);

    protected internal override void OnRemove() => _all.Remove(this);

    protected internal override void OnUpdate()
    {
        if (tank is not { } own)
            return;
        if (!keepsLevel)
            own.LevelUp();
        var gun = own.weaponCollection[0]!;
        var shot = gun.settings.projectileTemplate as Projectile;
        float speed = shot?.fireVelocity.Evaluate(gun.GetMaximumHoldTime()) ?? defaultSpeed;
        float range = shot == null ? defaultSpeed * defaultTime : GetRange(shot, gun.GetMaximumHoldTime());
        if (FindTarget(own, range) is not { } target)
            return;
        var way = target.localPosition - own.localPosition;
        if (post is { } middle)
            Patrol(middle - own.localPosition);
        else if (_nextTurn < Time.time || IsMined(own.localPosition, _move))
            Turn(own.localPosition, way, GetDistance(own, range));
        own.AddMoveInput(_move);
        own.AddAimInput(
            ProjectileIntersection
                .CalculateAimDirection(new(own.localPosition, 0), new(target.localPosition, 0), new(target.velocity, 0), default, speed, 0)
                .OffsetDirection(target.invisible ? unseen * _error : _error)
        );
        bool isReady =
            gun.settings.fireType == WeaponFireType.Release
            && gun.holdTime >= MathF.Max(gun.GetMaximumHoldTime(), gun.GetMaximumShotsChargeTime());
        if (own.canUseAbility && IsUseful(own, way.Length()))
            own.UseAbility();
        own.SetFiringInput(way.Length() < range && !isReady && IsInSight(own, target));
    }

    /// <summary>How far the shot flies, with what comes out of it at its end.</summary>
    private static float GetRange(Projectile shot, float holdTime)
    {
        float time =
                shot.GetComponent<Game.ProjectileNodes.DestroyAfterTime>()?.destroyTime.Evaluate(holdTime, shotNumber: 0) ?? defaultTime,
            range = shot.fireVelocity.Evaluate(holdTime) * time;
        return shot.GetComponent<Game.ProjectileNodes.CreateTankSpawnedItemsAfterTime>()?.template is Projectile next
            ? range + GetRange(next, holdTime)
            : range;
    }

    /// <summary>It comes close for an ability that only reaches so far.</summary>
    private static float GetDistance(PlayerTank own, float range) =>
        own.canUseAbility && GetAbilityRadius(own) is { } radius ? radius * 0.8f : MathF.Min(farthest, range * 0.65f);

    private static bool IsUseful(PlayerTank own, float distance) =>
        distance < (GetAbilityRadius(own) ?? abilityRange)
        && (GetAbility(own)?.GetComponent<TankAbilityNodeGiveHealth>() == null || own.health < own.stats.maxHealth * hurt);

    private static float? GetAbilityRadius(PlayerTank own) => GetAbility(own)?.GetComponent<CircleCollider>()?.radius;

    private static TankAbility? GetAbility(PlayerTank own) => own.settings?.GetAbility(own.upgradeLevel);

    /// <summary>Players without a team are enemies of everybody.</summary>
    private PlayerTank? FindTarget(PlayerTank own, float range)
    {
        PlayerTank? nearest = null;
        float distance = float.MaxValue;
        foreach (var other in _all)
        {
            if (other == this || other.tank is not { } found || (!player.team.isNullReference && player.team == other.player.team))
                continue;
            float toOther = Vector2.Distance(found.localPosition, own.localPosition);
            if (other == rival && toOther < range)
                toOther /= 2;
            if (!IsInSight(own, found))
                toOther += farthest;
            if (toOther < distance)
            {
                nearest = found;
                distance = toOther;
            }
        }
        return nearest;
    }

    private bool IsInSight(PlayerTank own, PlayerTank other)
    {
        var way = other.localPosition - own.localPosition;
        return Physics.RayCast(own.localPosition, way, way.Length(), _walls, _hits) == 0;
    }

    private void Patrol(Vector2 toPost)
    {
        bool strays = toPost.Length() > postRadius && Vector2.Dot(_move, toPost) < 0.5f * toPost.Length();
        if (!strays && Time.time < _nextTurn)
            return;
        _nextTurn = Time.time + Random.Range(0.4f, 1.1f);
        _error = Random.Range(-largestError, largestError);
        bool rests = !strays && _move != default && toPost.Length() < postRadius;
        _move = rests ? default : Maths.Normalize(toPost).OffsetDirection(Random.Range(-25f, 25f));
    }

    private void Turn(Vector2 from, Vector2 way, float distance)
    {
        _nextTurn = Time.time + Random.Range(0.4f, 1.1f);
        _error = Random.Range(-largestError, largestError);
        var ahead = Vector2.Normalize(way);
        _move = ahead.Perpendicular() * (Random.Value() < 0.5f ? 1 : -1) + ahead * Math.Clamp((way.Length() - distance) / 3, -1, 1);
        if (from.Length() > reach)
            _move -= from / 3;
        foreach (var other in _all) // keeps the tanks apart
            if (other != this && other.tank is { } near && Vector2.Distance(near.localPosition, from) < crowd)
                _move += (from - near.localPosition) / crowd;
        _move = Maths.Normalize(_move);
        for (int i = 0; i < 8 && IsBlocked(from, _move); i++)
            _move = _move.OffsetDirection(Random.Range(-90f, 90f));
    }

    private bool IsBlocked(Vector2 from, Vector2 way) =>
        Physics.CircleCast(from, tankRadius, way, clearWay, obstacles, _hits) > 0 || IsMined(from, way);

    private bool IsMined(Vector2 from, Vector2 way)
    {
        int count = Physics.CircleCast(from, tankRadius, way, clearWay / 2, _mineLayer, _mines, triggers: true);
        foreach (var hit in _mines.AsSpan(0, count))
            if (
                hit.collider.GetComponent<Mine>() is { } mine
                && mine.player != player
                && (player.team.isNullReference || mine.player.team != player.team)
            )
                return true;
        return false;
    }
}
