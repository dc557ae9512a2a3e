using System.Collections;
using System.Reflection;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

/// <summary>What a match must not leave behind, with the content as the game ships it.</summary>
public class MatchEndTests : EngineTest
{
    private const BindingFlags statics = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    [TearDown]
    public void LeaveTheMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    /// <summary>The first match fills the caches. In the second nobody drives, so what the third leaves behind is more.</summary>
    [Test]
    public void NoStaticGrowsFromMatchToMatch()
    {
        using var all = Assert.EnterMultipleScope(); // a leftover may spoil the next match, too
        App.Play.OpenContent();
        PlayMatch(drives: true);
        PlayMatch(drives: false);
        var before = MeasureStatics();
        PlayMatch(drives: true);
        Assert.That(
            MeasureStatics().Where(now => now.Value > before.GetValueOrDefault(now.Key)).Select(static grown => grown.Key),
            Is.Empty,
            "to be cleared from MatchWorld"
        );
    }

    private static void PlayMatch(bool drives)
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(4);
        if (drives)
        {
            RunFrames(20 * 64);
            localPlayer.SpawnTank(0, 0, force: true);
            RunFrames(128);
            Assert.That(Game.TournamentComponents.Tournament.isActiveTournament, "the match ends in the middle of a tournament");
            var controller = TankPlayerController.localPlayerController!;
            controller.enabled = false; // so that the trigger stays as it is
            controller.tank!.SetFiringInput(true);
            RunFrames(4);
            Assert.That(GetShots(), Is.Not.Empty, "the match ends with a shot in the air");
        }
        MenuVariableUpdater.LoadMenu();
        RunFrames(4);
    }

    private static List<Projectile> GetShots()
    {
        var shots = new List<Projectile>();
        Scenes.FindAll(shots);
        return shots;
    }

    /// <summary>Each closed generic base has statics of its own.</summary>
    private static IEnumerable<Type> GetTypeAndBases(Type type)
    {
        for (Type? current = type; current?.Assembly == typeof(TankPlayer).Assembly; current = current.BaseType)
            yield return current;
    }

    /// <summary>How many listeners each static event has, and how many items each static collection.</summary>
    private static Dictionary<string, int> MeasureStatics()
    {
        var sizes = new Dictionary<string, int>();
        var types = typeof(TankPlayer).Assembly.GetTypes().Where(static type => !type.ContainsGenericParameters);
        foreach (var type in types.SelectMany(GetTypeAndBases).Distinct())
        foreach (var field in type.GetFields(statics).Where(static field => !field.IsLiteral))
            sizes[$"{type}.{field.Name}"] = field.GetValue(null) switch
            {
                Delegate listeners => listeners.GetInvocationList().Length,
                ICollection items => items.Count,
                IEnumerable items and not string => items.Cast<object>().Count(),
                { } value when value.GetType().GetProperty("Count") is { } count => (int)count.GetValue(value)!,
                _ => 0,
            };
        return sizes;
    }
}
