using System.Globalization;
using System.Numerics;
using Game;
using Game.Drops;
using Social;
using static Tests.OfMenus.NewcomerDriving;
using static Tests.OfMenus.PlaySession;

namespace Tests.OfMenus;

/// <summary>What a newcomer does besides following the messages.</summary>
[Flags]
public enum Habits
{
    None = 0,

    /// <summary>Drops in as far from Thimble as the screen reaches.</summary>
    LandsFarAway = 1,

    /// <summary>Never holds a key for long.</summary>
    Taps = 2,
    PressesWrongKeys = 4,

    /// <summary>Drives back to the first room after each gate.</summary>
    TurnsBack = 8,
}

/// <summary>
/// Somebody who plays the game for the first time, with keys and mouse alone: reads each message of the tutorial, does what it says, and
/// misses every second shot.
/// </summary>
internal static class Newcomer
{
    private const double readingTime = 4;

    /// <summary>The messages in the order in which they came, each with the time.</summary>
    public static readonly List<(string message, double time)> diary = [];

    /// <summary>The message at which to stop; empty to go on until the tank drives in a real match.</summary>
    public static string goal = "";
    public static bool hasArrived { get; private set; }

    public static Habits habits;

    /// <summary>On a dedicated server.</summary>
    public static bool hasDriven { get; private set; }
    public static double seconds => Time.unscaledTime - _start;

    private static readonly HashSet<string> _visited = [];
    private static IEnumerator<bool> _way = null!;
    private static double _start;

    private static string message => Game.Tutorial.Tutorial.currentInstanceMessage?.name ?? "";
    internal static Vector2 position => tank!.localPosition;

    /// <param name="lastMessage">See <see cref="goal"/>.</param>
    public static void Begin(string lastMessage = "")
    {
        diary.Clear();
        _visited.Clear();
        goal = lastMessage;
        hasArrived = false;
        hasDriven = false;
        _start = Time.unscaledTime;
        _way = Live().GetEnumerator();
        Play();
    }

    public static string Describe() =>
        tank == null ? message : $"{message} at {position}, star {tank.level + 1}, {tank.resources} cogs, {tank.health} health";

    /// <summary>Runs before each frame, and posts itself for the next one.</summary>
    private static void Play()
    {
        if (_way.MoveNext())
            MainThread.Post(Play);
        else
            hasArrived = true;
    }

    private static IEnumerable<bool> Live()
    {
        if (!SocialUser.localUser.loggedIn)
            foreach (bool frame in Do("click Choice/Guest"))
                yield return frame;
        foreach (bool frame in Wait(0.5))
            yield return frame;
        while (true)
        {
            var current = message;
            if (diary.Count == 0 || diary[^1].message != current)
            {
                diary.Add((current, seconds));
                LetGo();
                if (current == goal && current != "")
                    yield break;
                if (current is not ("" or "Silence"))
                    foreach (bool frame in Wait(readingTime))
                        yield return frame;
            }
            if (goal == "" && hasDriven)
                yield break;
            foreach (bool frame in Indulge())
                yield return frame;
            bool acts = false;
            foreach (bool frame in Follow(message))
                yield return acts = frame;
            if (acts)
                continue;
            LetGo();
            yield return true;
        }
    }

    private static IEnumerable<bool> Follow(string wish) =>
        wish switch
        {
            "Welcome" or "Done" or "Ready" => Do("press Enter"),
            "Train" => Do("press Enter"),
            "DropIn" => Do(habits.HasFlag(Habits.LandsFarAway) ? "click 1100 420" : "click 700 420"),
            "Drive" => habits.HasFlag(Habits.Taps) ? Gather(-40, -4) : Do("press D 0.5"),
            "Fire" or "Cogs" => Gather(-40, -4),
            "Star" => Do("press F"),
            "Gate" => DriveTo(new(6, 0), 1),
            "Foe" => Fight(new(8, 0)),
            "Charge" => DriveTo(new(37.5f, 0), 1),
            "Ability" => tank is { canUseAbility: true } ? Do("press Space") : Fight(new(38, 0)),
            "ChestSlot" or "ChestStart" or "ChestOpen" or "SecondChest" or "UpgradeTab" or "UpgradeTile" or "Upgrade" or "BackToPlay" =>
                ClickTarget(),
            "Silence" when TankPlayer.playerCount == 0 => Do("press Space"), // what is shown of chests and upgrades
            "Prize" => DriveTo(new(70, 0), 1),
            "" => TankPlayer.playerCount == 0 ? UseMenu() : FightOnServer(),
            _ => [],
        };

    private static IEnumerable<bool> Indulge()
    {
        if (tank == null)
            yield break;
        if (habits.HasFlag(Habits.PressesWrongKeys) && Random.Range(0, 10) == 0)
            foreach (bool frame in Do("press Space", "press F"))
                yield return frame;
        if (habits.HasFlag(Habits.TurnsBack) && message is "Foe" or "Charge" or "Ability" or "Prize" && _visited.Add(message))
            while (tank != null && position.X > -18)
            {
                foreach (bool frame in DriveTo(new(-20, 0), 1))
                    yield return frame;
            }
    }

    // Without a message.

    /// <summary>Unlocks a chest that was won, and otherwise plays.</summary>
    private static IEnumerable<bool> UseMenu() =>
        Hub.chestInventory.GetChest(0) switch
        {
            _ when IsAsked("NewName") || IsAsked("VIPChest") => Do("press Escape", "wait 0.5"),
            _ when ScriptedPlay.Find("PlayPage/Play") == null => Do("click PlayTab", "wait 0.5"),
            { chest: null } => Do("press Enter", "wait 1"),
            { state: ChestInventoryChestState.Locked } => Do("click Chests/Slot1", "click Buttons/Start", "wait 1"),
            _ => Do("wait 1"),
        };

    private static bool IsAsked(string window) => ScriptedPlay.Find(window + "/Question") != null;

    /// <summary>Leaves the match with the first chest.</summary>
    private static IEnumerable<bool> FightOnServer()
    {
        if (Hub.chestInventory.chestCount > 0)
            return Do("press Escape", "wait 0.5", "press Y", "wait 1");
        if (tank == null)
            return Do("press Enter", "wait 0.5", "click 640 345", "wait 1.5");
        if (!hasDriven)
            return Drive();
        return Gather(position.X - 20, position.X + 20);
    }

    /// <summary>A wall may stand on some sides.</summary>
    private static IEnumerable<bool> Drive()
    {
        foreach (var key in (Key[])[Key.A, Key.D, Key.S, Key.W])
        {
            var start = position;
            foreach (bool frame in Do($"press {key} 0.7"))
                yield return frame;
            hasDriven |= tank != null && Vector2.Distance(position, start) > 1;
        }
    }

    private static IEnumerable<bool> Do(params string[] steps)
    {
        var script = Read(steps);
        for (script.Write(); !script.isOver; script.Write())
            yield return true;
    }

    /// <summary>Clicks into the middle of the hole in the dim.</summary>
    private static IEnumerable<bool> ClickTarget()
    {
        if (Game.Tutorial.Tutorial.cutoutProvider is not { } target || !target.transform.sceneObject.activeInHierarchy)
            return [];
        var middle = target.transform.ToWorld(new(target.cutoutRect.center, 0));
        return Do(string.Create(CultureInfo.InvariantCulture, $"click {middle.X} {Canvas.size.Y - middle.Y}"), "wait 0.5");
    }

    internal static IEnumerable<bool> Wait(double time)
    {
        for (double end = Time.unscaledTime + time; Time.unscaledTime < end; )
            yield return true;
    }
}
