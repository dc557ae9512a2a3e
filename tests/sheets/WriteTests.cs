using System.Numerics;

namespace Tests.Sheets;

public sealed class WriteTests : EngineTest
{
    // One line of every spelling, links in all directions, and what a variant changed.
    private const string mixed = """
        asset Red : Material  color=#ff4030
        template Door  layer=12
          + BoxCollider  size=(4, 0.5)
          Lamp  position=(0, 1, -0.25)
            + Fields  material=Red  link=Lamp
        scene Arena
          Ground  layer=11
            + PolygonCollider  path=[(0, 0), (8, 0), (8, 8)]
            + Fields  enabled=false  fraction=0.1 time=0.1 whole=-5 small=7 medium=-300 positive=4294967295 large=-9007199254740993 largest=18446744073709551615
                mask=[4, 13] flag=true text="a \"b\"\n\\ // c" rarity=Rare targets=[Tank, Mine] maybe=0 maybeRarity=Common
                flat=(0.3, -1e20) place=(1, 2, 3) range=(1, 2) area=(1, 2, 3, 4) cell=(5, 6) color=#10203040 exactColor=#010203 rotation=33
                curve=[(0, 0), (1, 20), (2, 5, 0.5), (3, 1, 1, 2)] numbers=[1, 2] names=[none, "none", "B b"] outlines=[[(1, 2)], []]
                values={shine=2 "a b"=1} prices={Rare=5} hidden=9
                node={delay=2 next=[Explode{radius=3 next=[{delay=1}]} {}]}
            + Fields second  link="Left door/Lamp"  linkedObject=Arrow  linkedTransform="Right door"  entries=[(second, 2), (none, 1)]
                onPressed=[Ground.Press, second.Choose(VIP)]  onMoved=second.Move  color=(2, 0, 0, 1)  rotation=(10, 20, 30)
          "Left door" : Door  position=(3, 4)  rotation=90
          "Right door" : Door  active=false  scale=(1, 2, 1)
            Lamp
              + Fields  link="Left door/Lamp"
          Screen
            + Canvas
            Arrow  anchorMin=(0, 1)  anchorMax=(0, 1)  anchoredPosition=(10, -20)  sizeDelta=(32, 16)
          Loose  sizeDelta=(100, 100)
        """;

    private static string Write(Content content, string scene)
    {
        var writer = new SheetWriter(content);
        writer.WriteScene(scene, content.MakeScene(scene)!);
        return writer.ToString();
    }

    [Test]
    public void ASceneWrittenAndReadAgainIsTheSame()
    {
        var text = Write(TestSheets.ReadCorrect(mixed), "Arena");
        var rest = mixed[..mixed.IndexOf("scene", StringComparison.Ordinal)];
        var again = TestSheets.ReadCorrect(rest + text);
        TestContext.Out.WriteLine(text);
        Assert.That(Write(again, "Arena"), Is.EqualTo(text));
    }
}
