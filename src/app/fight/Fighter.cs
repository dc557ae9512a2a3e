using System.Numerics;
using Engine;
using Game;
using Game.Settings;
using Utilities;
using Component = Engine.Component;
using Random = Engine.Random;

namespace App;

/// <summary>
/// Drives a player's tank well enough for a fight: keeps its distance to the nearest foe, sidesteps, and aims ahead with a small
/// error. It goes round walls, but knows nothing of cover.
/// </summary>
[CallOrder(update: -80)]
public sealed class Fighter : Component
{
    private const float farthest = 8, largestError = 7, clearWay = 3, crowd = 3.5f;

    /// <summary>Pit, Wall, Block and LowBlock.</summary>
    public const int obstacles = 1 << 4 | 1 << 12 | 1 << 13 | 1 << 22;

    public TankPlayer player = null!;
    /// <summary>It fights round this place, and does not go farther away than the reach.</summary>
    public Vector2 place;
    public float reach = 8;

    /// <summary>None between two lives.</summary>
    public PlayerTank? tank => PlayerTank.GetTankForReference(player.tank.tankId);

    private static readonly List<Fighter> _all = [];

    private readonly Hit[] _hits = new Hit[1];
    private Vector2 _move;
    private float _error;
    private double _nextTurn;

    protected internal override void OnCreate() => _all.Add(this);
    protected internal override void OnRemove() => _all.Remove(this);

    protected internal override void OnUpdate()
    {
        if (tank is not { } own || FindTarget(own) is not { } target) return;
        var gun = own.weaponCollection[0]!;
        var shot = (Projectile)gun.settings.projectileTemplate!;
        float speed = shot.fireVelocity.Evaluate(gun.GetMaximumHoldTime());
        float range = speed * shot.GetComponent<Game.ProjectileNodes.DestroyAfterTime>()!.destroyTime.Evaluate(0);
        var way = target.localPosition - own.localPosition;
        if (_nextTurn < Time.time) Turn(own.localPosition, way, MathF.Min(farthest, range * 0.65f));
        own.AddMoveInput(_move);
        own.AddAimInput(ProjectileIntersection.CalculateAimDirection(
            new(own.localPosition, 0), new(target.localPosition, 0), new(target.velocity, 0), default, speed, 0).OffsetDirection(_error));
        bool isReady = gun.settings.fireType == WeaponFireType.Release && gun.holdTime >= MathF.Max(gun.GetMaximumHoldTime(), gun.GetMaximumShotsChargeTime());
        own.SetFiringInput(way.Length() < range && !isReady);
    }

    /// <summary>Without a team everybody is a foe.</summary>
    private PlayerTank? FindTarget(PlayerTank own)
    {
        PlayerTank? nearest = null;
        float distance = float.MaxValue;
        foreach (var other in _all)
        {
            if (other == this || other.tank is not { } found || !player.team.isNullReference && player.team == other.player.team) continue;
            float toOther = Vector2.Distance(found.localPosition, own.localPosition);
            if (toOther < distance) (nearest, distance) = (found, toOther);
        }
        return nearest;
    }

    private void Turn(Vector2 from, Vector2 way, float distance)
    {
        _nextTurn = Time.time + Random.Range(0.4f, 1.1f);
        _error = Random.Range(-largestError, largestError);
        var ahead = Vector2.Normalize(way);
        _move = ahead.Perpendicular() * (Random.Value() < 0.5f ? 1 : -1) + ahead * Math.Clamp((way.Length() - distance) / 3, -1, 1);
        if (Vector2.Distance(from, place) > reach) _move -= (from - place) / 3;
        foreach (var other in _all)     // friends leave each other room
            if (other != this && other.tank is { } near && Vector2.Distance(near.localPosition, from) < crowd) _move += (from - near.localPosition) / crowd;
        _move = Maths.Normalize(_move);
        for (int i = 0; i < 8 && IsBlocked(from, _move); i++) _move = _move.OffsetDirection(Random.Range(-90f, 90f));
    }

    private bool IsBlocked(Vector2 from, Vector2 way) => Physics.CircleCast(from, 0.85f, way, clearWay, obstacles, _hits) > 0;
}
