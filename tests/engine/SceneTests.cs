/*
 * Checks the order in which scenes load, replace each other and call back into their objects. The
 * scenes come from the text in match, where Map asks for Game and Game for UI by way of Loader.
 * Scenes.Load only notes a request that is carried out when frames run, so the tests ask first,
 * then run frames and compare the log.
 */
namespace Tests.OfEngine;

public sealed class SceneTests : CallbackLogTest
{
    /// <summary>Records its callbacks, and loads the next scene when it is created.</summary>
    private class Loader : CallbackRecorder
    {
        public string next = "";

        protected internal override void OnCreate()
        {
            // The base call comes first, so that the create entry is logged before the next scene
            // is asked for.
            base.OnCreate();
            if (next != "")
                Scenes.Load(next, additive: true);
        }
    }

    /// <summary>
    /// Makes the start order differ from the creation order, so that the log can tell them apart.
    /// </summary>
    [CallOrder(start: -1)]
    private sealed class EarlyLoader : Loader;

    private const string match = """
        scene Map
          Level
            + Loader  next=Game
        scene Game
          World
            + Loader  next=UI
          Rules
            + EarlyLoader
        scene UI
          Hud
            + EarlyLoader
        scene Menu
          Tabs
            + Loader
        """;

    [Test]
    public void NestedSceneLoadsFinishBeforeAnythingStarts()
    {
        TestSheets.ReadCorrect(match);
        Scenes.Load("Map");
        // A scene asked for during creation waits until the asking scene is created and enabled.
        // The start order is sorted within a scene only: Rules goes before World, but Hud, also an
        // EarlyLoader, comes last with its own scene.
        Assert.That(
            RunFramesAndTakeLog(),
            Is.EqualTo(
                "Level.create Level.enable World.create Rules.create World.enable Rules.enable Hud.create Hud.enable Level.start Rules.start World.start Hud.start"
            )
        );

        Scenes.Load("Menu");
        // A plain load closes all three open scenes, in the order in which they were loaded,
        // before it creates anything of Menu.
        Assert.That(
            RunFramesAndTakeLog(),
            Is.EqualTo(
                "Level.disable Level.remove World.disable World.remove Rules.disable Rules.remove Hud.disable Hud.remove Tabs.create Tabs.enable Tabs.start"
            )
        );
        Assert.That(Scenes.active.name, Is.EqualTo("Menu"));
    }

    /// <summary>
    /// A plus marks an additive load. In "Map Menu" the Map is never created, so its Loader asks
    /// for nothing. In "Menu +UI" the additive load that follows a plain one is not carried out
    /// either.
    /// </summary>
    [TestCase("Menu Menu", "Menu")]
    [TestCase("+UI Menu", "Menu")]
    [TestCase("Menu +UI", "Menu")]
    [TestCase("Map Menu", "Menu")]
    [TestCase("+Menu +UI", "Menu UI")]
    public void ANonAdditiveLoadDropsEarlierRequests(string asked, string loaded)
    {
        TestSheets.ReadCorrect(match);
        var names = new List<string>();
        Action<Scene> note = scene => names.Add(scene.name);
        Scenes.onLoaded += note;
        foreach (var name in asked.Split(' '))
            Scenes.Load(name.TrimStart('+'), additive: name[0] == '+');
        RunFrames();
        // Removed before the assertion, so that a failure does not leave the handler on the static
        // event.
        Scenes.onLoaded -= note;
        Assert.That(string.Join(' ', names), Is.EqualTo(loaded));
    }

    [Test]
    public void KeptObjectsSurviveASceneLoad()
    {
        TestSheets.ReadCorrect(match);
        var kept = Make<CallbackRecorder>("Kept");
        Scenes.Keep(kept.sceneObject);
        var old = Make<Actor>("Old");
        // Runs in the middle of the unloading and makes an object there, which must go with the
        // old scene and not reach Menu.
        old.remove = () =>
        {
            LogEvent(Scenes.unloading ? "unloading" : "");
            Make<CallbackRecorder>("Late");
        };
        // Drops the create and enable entries of Kept. Its start is still due, because no frame
        // has run since it was made.
        TakeLog();
        Scenes.Load("Menu");
        Assert.That(
            RunFramesAndTakeLog(),
            Is.EqualTo("unloading Late.create Late.enable Late.disable Late.remove Tabs.create Tabs.enable Kept.start Tabs.start")
        );
        var all = new List<CallbackRecorder>();
        Scenes.FindAll(all);
        Assert.That(all.Select(teller => teller.sceneObject.name), Is.EqualTo(new[] { "Kept", "Tabs" }));
    }

    [Test]
    public void InitialisersRunOnceAfterTheFirstScene()
    {
        // A fresh peer has not loaded a scene yet, whatever other tests have done before.
        var process = Peer.Take("begins", fresh: true);
        Assert.That(
            process.Run(static () =>
            {
                TestSheets.ReadCorrect(match);
                Scenes.initialisers.Add(static () => LogEvent("hub"));
                Scenes.initialisers.Add(static () => LogEvent("binders"));
                Scenes.Load("Map");
                RunFrames();
                // A second load, to show that the initialisers do not run again after it.
                Scenes.Load("Menu");
                return RunFramesAndTakeLog();
            }),
            Does.StartWith("Level.create Level.enable hub binders World.create").And.Not.Contain("Tabs.enable hub")
        );
    }

    [Test]
    public void AMissingSceneKeepsTheCurrentOneOpen()
    {
        TestSheets.ReadCorrect(match);
        Make<CallbackRecorder>("Old");
        Scenes.Load("Nowhere");
        // Old gets no disable or remove entry, so the failed load has closed nothing.
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("Old.create Old.enable Old.start"));
        ExpectError("No Scene To Load: Nowhere");
    }
}
