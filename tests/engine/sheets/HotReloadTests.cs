namespace Tests.OfSheets;

/// <summary>Hot reload: sheets that are saved while the game runs.</summary>
public sealed class HotReloadTests : EngineTest
{
    [Test]
    public void HotReloadUpdatesAssetsAndTemplatesInPlace()
    {
        using var content = new ContentOnDisk(
            ("paint.sheet", "asset Red : Material color=#ff0000\nasset Old : Material"),
            (
                "tank.sheet",
                """
                template Tank
                  + Fields       material=Red  whole=1  node={delay=1}  names=[a]
                  Wheel
                    + Fields     link=Tank
                  Flag
                template Heavy : Tank
                  + Fields       whole=2
                """
            )
        );
        var tank = Resources.Load<Fields>("Tank")!;
        var heavy = Resources.Load<Fields>("Heavy")!;
        var red = Resources.Load<Material>("Red")!;
        var node = tank.node;
        var names = tank.names;
        var wheel = tank.transform.GetChild(0).GetComponent<Fields>()!;
        var live = SceneObject.Copy(tank);

        content.Save("paint.sheet", "asset Red : Material color=#00ff00\nasset Blue : Material color=#0000ff");
        content.Save(
            "tank.sheet",
            """
            template Tank
              + MeshRenderer materials=[Blue]
              + Fields       material=Red  whole=3  node={delay=2}  names=[a, b]
              Lamp
                + Fields     link=Wheel
              Wheel
                + Fields     link=Lamp
            template Heavy : Tank
              + Fields       fraction=5
            """
        );
        Assert.That(Resources.Update(), Is.Empty);
        Assert.Multiple(() =>
        {
            Assert.That(
                (Resources.Load<Fields>("Tank"), Resources.Load<Fields>("Heavy"), Resources.Load<Material>("Red")),
                Is.EqualTo((tank, heavy, red))
            );
            Assert.That(
                (red.color, tank.material, tank.whole, heavy.whole, heavy.fraction),
                Is.EqualTo((new Color(0, 1, 0), red, 3, 3, 5))
            );
            Assert.That((tank.node, tank.names), Is.EqualTo((node, names)), "records and lists are filled in place");
            Assert.That((node.delay, names.Count), Is.EqualTo((2, 2)));
            Assert.That(tank.GetComponent<MeshRenderer>()!.material, Is.SameAs(Resources.Load<Material>("Blue")));
            Assert.That(ReloadMatcher.GetChildren(tank.sceneObject).Select(child => child.name), Is.EqualTo(new[] { "Lamp", "Wheel" }));
            Assert.That(tank.transform.GetChild(1).GetComponent<Fields>(), Is.SameAs(wheel));
            Assert.That((wheel.link, wheel.link!.link), Is.EqualTo((tank.transform.GetChild(0).GetComponent<Fields>(), wheel)));
            Assert.That(live.whole, Is.EqualTo(1), "what lives already changes when it is next made");
        });
        var next = SceneObject.Copy(tank);
        Assert.That(
            (next.whole, next.transform.childCount, next.transform.GetChild(1).GetComponent<Fields>()!.link!.transform.parent),
            Is.EqualTo((3, 2, next.transform))
        );
    }

    [Test]
    public void HotReloadChangesNothingWhileASheetHasErrors()
    {
        using var content = new ContentOnDisk(
            ("a.sheet", "asset Red : Material queue=1"),
            ("b.sheet", "scene Arena\n  Thing\n    + MeshRenderer materials=[Red]")
        );
        content.Save("a.sheet", "asset Rod : Material queue=2");
        Assert.That(Resources.Update().Single().ToString(), Is.EqualTo("b.sheet:3:31: no Material named 'Red'; did you mean 'Rod'?"));
        ExpectError("no Material named 'Red'");
        Assert.That((Resources.Load<Material>("Red")!.queue, Resources.Load<Material>("Rod")), Is.EqualTo((1, default(Material))));
    }

    [Test]
    public void HotReloadRebuildsOnlyTheChangedRootsOfAnOpenScene()
    {
        const string scene = """
            scene UI
              Game
                + Fields  link=Menu  onPressed=Menu.Press
              Menu
                + Canvas
                + Fields  link=Game  whole=1
              Map
                + Canvas
                + Fields  whole=1
            """;
        using var content = new ContentOnDisk(("ui.sheet", scene));
        Scenes.Load("UI");
        RunFrames();
        Fields Find(int root) => Scenes.active.roots[root].GetComponent<Fields>()!;
        var game = Find(0);
        var menu = Find(1);
        var map = Find(2);
        game.onPressed.Invoke();

        content.Save("ui.sheet", scene.Replace("link=Game  whole=1", "link=Game  whole=2"));
        Assert.That(Resources.Update(), Is.Empty);
        Assert.That((menu == null, Find(0), Find(2)), Is.EqualTo((true, game, map)));
        Assert.That((Find(1).whole, Find(1).link, game.link), Is.EqualTo((2, game, Find(1))));
        game.onPressed.Invoke();
        Assert.That((menu!.called, Find(1).called), Is.EqualTo(("Press ", "Press ")));
    }

    [Test]
    public void ASavedSheetIsReloadedAndErrorsAreShownInTheGame()
    {
        using var content = new ContentOnDisk(("a.sheet", "asset Red : Material queue=1"));
        using var watcher = new ContentWatcher(content.folder);
        content.Save("a.sheet", "asset Red : Material queue=2");
        Assert.That(
            () =>
            {
                RunFrames();
                return Resources.Load<Material>("Red")!.queue;
            },
            Is.EqualTo(2).After(10_000, 20)
        );
        content.Save("a.sheet", "asset Red : Material queue=x");
        Assert.That(
            ReadBoard,
            Does.EndWith("a.sheet:1:28: a whole number from -2147483648 to 2147483647 expected, not 'x'").After(10_000, 20)
        );
        ExpectError("Mistakes In Sheets");
        using (var file = new FileStream(Path.Combine(content.folder, "a.sheet"), FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write("asset Red : Material queue=3"u8);
            file.Flush();
            for (int i = 0; i < 20; i++) // a slow editor: the first try finds the file in use
            {
                RunFrames();
                Task.Delay(20).Wait();
            }
        }
        Assert.That(ReadBoard, Is.Empty.After(10_000, 20));
        Assert.That(Resources.Load<Material>("Red")!.queue, Is.EqualTo(3));
    }

    private static string ReadBoard()
    {
        RunFrames();
        var texts = new List<Text>();
        Scenes.FindAll(texts);
        return string.Concat(texts.Select(text => text.text));
    }
}
