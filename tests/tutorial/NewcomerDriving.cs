/*
 * Turns the newcomer's aims into held keys, pointer positions and shots. DriveTo, Gather and Fight
 * return sequences in which each element stands for one frame; Newcomer runs a sequence to its end
 * and then reads the tutorial's message again, so each covers only a short step. Approach does the
 * steering for both driving and attacking. An empty sequence means that there is nothing to do,
 * and Newcomer then lets go of the keys.
 */
using System.Numerics;
using Game;
using static Tests.OfMenus.Newcomer;
using static Tests.OfMenus.PlaySession;

namespace Tests.OfMenus;

/// <summary>How a <see cref="Newcomer"/> drives and shoots.</summary>
internal static class NewcomerDriving
{
    private const int fullPatience = 20;
    private static readonly (Key key, Vector2 way)[] _keys =
    [
        (Key.A, new(-1, 0)),
        (Key.D, new(1, 0)),
        (Key.S, new(0, -1)),
        (Key.W, new(0, 1)),
    ];
    /// <summary>
    /// Counts sidesteps as well as shots; whether it is even decides both the side to dodge to and
    /// whether a shot is aimed well.
    /// </summary>
    private static int _shots;
    private static int _steps;
    private static int _patience = fullPatience;
    private static Vector2 _lastPosition;

    /// <summary>One step on the way, so that a new message is noticed.</summary>
    public static IEnumerable<bool> DriveTo(Vector2 goal, float closeness)
    {
        if (tank == null || Vector2.Distance(position, goal) < closeness)
            yield break;
        foreach (bool frame in Approach(goal))
            yield return frame;
    }

    /// <summary>One step; past an obstacle a longer one to the side.</summary>
    private static IEnumerable<bool> Approach(Vector2 goal)
    {
        var way = FindWay(goal) - position;
        // A step that moved the tank less than 0.02 costs one patience, and any real movement
        // restores it. The twentieth such step in a row brings it from 20 to 0 and starts a
        // sidestep.
        _patience = Vector2.Distance(position, _lastPosition) < 0.02f ? _patience - 1 : fullPatience;
        _lastPosition = position;
        // The sidestep is the way turned by a right angle: (3, 0) becomes (0, -3) for an even
        // count and (0, 3) for an odd one.
        Steer(_patience > 0 ? way : new(_shots % 2 == 0 ? way.Y : -way.Y, _shots % 2 == 0 ? -way.X : way.X));
        if (_patience <= 0)
        {
            _shots++;
            _patience = fullPatience;
            // The keys stay held during this second, which carries the tank past the obstacle.
            foreach (bool frame in Wait(1))
                yield return frame;
        }
        yield return true;
    }

    /// <summary>Far places are reached by the middle line, on which all gates are and nothing stands.</summary>
    private static Vector2 FindWay(Vector2 goal)
    {
        float ahead = goal.X - position.X;
        if (MathF.Abs(ahead) < 5 || Scenes.active.name == Arenas.first)
            return goal;
        // Off the middle line it first heads straight back to it: from (0, 3) to a goal at X 37.5
        // the way leads to (0, 0), and from (0, 0.5) directly to (37.5, 0).
        return new(position.X + (MathF.Abs(position.Y) > 1 ? 0 : ahead), 0);
    }

    private static void Steer(Vector2 way)
    {
        // Integer division makes blocks of three steps: 3 to 5 press keys, 6 to 8 release them.
        // LetGo counts as a step too.
        if (habits.HasFlag(Habits.Taps) && ++_steps / 3 % 2 == 0)
            way = default;
        // The way is not normalized, so 0.4 is a distance: (3, 0.5) holds D and W, (3, 0.3) only
        // D. A zero way releases all four keys.
        foreach (var (key, direction) in _keys)
            Input.SetKey(key, Vector2.Dot(way, direction) > 0.4f);
    }

    public static void LetGo() => Steer(default);

    // Shooting.

    /// <summary>Shoots at heaps, and drives over what falls out of them.</summary>
    public static IEnumerable<bool> Gather(float west, float east)
    {
        if (tank == null)
            return [];
        // Cogs within 9 come before heaps, even outside the given west and east.
        var cog = Find<ResourceDropItem>().MinBy(static cog => Vector2.Distance(cog.transform.position.AsVector2(), position));
        if (cog != null && Vector2.Distance(cog.transform.position.AsVector2(), position) < 9)
            return DriveTo(cog.transform.position.AsVector2(), 0.5f);
        var heap = Find<StaticResource>()
            .Where(heap => heap.transform.position.X > west && heap.transform.position.X < east && heap.GetComponent<Collider>()!.enabled)
            .MinBy(static heap => Vector2.Distance(heap.transform.position.AsVector2(), position));
        return heap == null ? [] : Attack(heap.transform.position.AsVector2(), range: 4.5f);
    }

    public static IEnumerable<bool> Fight(Vector2 place)
    {
        if (tank == null)
            return [];
        var foe = Find<PlayerTank>()
            .Where(static other => other.player.team != player.team && !other.invincible)
            .MinBy(static other => Vector2.Distance(other.localPosition, position));
        return foe == null ? DriveTo(place, 1) : Attack(foe.localPosition, range: 5.8f); // it keeps its distance
    }

    private static IEnumerable<bool> Attack(Vector2 target, float range)
    {
        if (Vector2.Distance(position, target) > range)
        {
            foreach (bool frame in Approach(target))
                yield return frame;
            yield break;
        }
        LetGo();
        // Without a loaded gun it still yields a frame, which tells Newcomer that something is
        // being done.
        var gun = tank!.weaponCollection[0]!;
        if (!gun.hasAmmo || gun.localState.nextShotCooldownMS > 0)
        {
            yield return true;
            yield break;
        }
        // Every second shot goes past.
        var way = target - position;
        // The miss is turned by a right angle: a target at offset (4, 1) is aimed at as (-1, 4).
        AimAt(_shots++ % 2 == 0 ? target : position + new Vector2(-way.Y, way.X));
        // Gives the game a frame with the new aim before the button goes down.
        yield return true;
        Input.SetMouseButton(0, true);
        foreach (bool frame in Wait(gun.settings.fireType == Game.Settings.WeaponFireType.Release ? 0.9 : 0.15))
            yield return frame;
        Input.SetMouseButton(0, false);
        foreach (bool frame in Wait(0.35))
            yield return frame;
    }

    private static void AimAt(Vector2 place)
    {
        var seen = TankPlayerController.localPlayerController!.cameraFollowCamera!.ToViewport(new(place, 0));
        var pointer = seen.AsVector2() * Input.screenSize;
        // Must come before the position is overwritten, or the delta would be zero.
        Input.mouseDelta = pointer - Input.mousePosition;
        Input.mousePosition = pointer;
    }
}
