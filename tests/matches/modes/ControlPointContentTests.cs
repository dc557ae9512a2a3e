using App;
using Game;
using Game.TankComponents;

namespace Tests.OfModes;

/// <summary>The control points of the shipped arena.</summary>
public sealed class ControlPointContentTests : EngineTest
{
    [TearDown]
    public void LeaveTheMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    [Test]
    public void AMatchReachesAllNinePointsAndThreeOfThemBringABoss()
    {
        Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(4);
        var names = new HashSet<string>();
        for (int i = 0; i < 200 && names.Count < 9; i++)
        {
            RunFrames(8); // the boss comes after five frames
            var point = Find<ControlPoint>().Single();
            names.Add(point.displayName.text);
            point.Capture();
        }
        Assert.That(names, Has.Count.EqualTo(9));
        Assert.That(names, Has.No.Member(""));
        Assert.That(Find<NPCTank>().Count(static tank => tank.settings!.name == "PressureCooker"), Is.EqualTo(3));
    }

    private static List<T> Find<T>()
        where T : Component
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
