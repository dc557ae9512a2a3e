/*
 * Writes small template sheets into a temporary folder and opens it as the resources, then checks
 * the two ways to reach the templates of one component type: a loader that hands out recycled
 * copies, and a settings asset that lists them. The folder is made anew for each test and deleted
 * afterwards.
 */
namespace Tests.Core;

public sealed class Puff : RecycleableBehaviour<Puff>
{
    public int size;
}

/// <summary>
/// The path is relative to the resource folder: the sheet in Lists declares the asset Puffs, which
/// names Effects as its directory. LostList has no such attribute and falls back to a path made
/// from its full type name.
/// </summary>
[SingletonAssetPath("Lists/Puffs")]
public sealed class PuffList : TemplateCollection<PuffList, Puff>;

public sealed class LostList : TemplateCollection<LostList, Puff>;

public sealed class TemplateLoaderTests : EngineTest
{
    private string _folder = "";

    [SetUp]
    public void WriteTemplates()
    {
        _folder = Directory.CreateTempSubdirectory("skirmora").FullName;
        // Smoke is written before Dust, yet the tests expect Dust at index 0 and Smoke at 1, so
        // the indices do not follow the order in the sheet. Stone has no Puff and gets no index,
        // which leaves two recyclers.
        Write(
            "Effects",
            """
            template Smoke
              + Puff size=2
            template Dust
              + Puff size=1
            template Stone
            """
        );
        Write("Other", "template Ash\n  + Puff size=3");
        Write("Lists", "asset Puffs : PuffList directory=Effects");
        Resources.Open(_folder, typeof(Puff).Assembly, typeof(RecycleableBehaviour).Assembly);

        void Write(string folder, string sheet)
        {
            Directory.CreateDirectory(Path.Combine(_folder, folder));
            File.WriteAllText(Path.Combine(_folder, folder, "all.sheet"), sheet);
        }
    }

    [TearDown]
    public void RemoveTemplates()
    {
        Resources.Open("");
        Directory.Delete(_folder, recursive: true);
    }

    [Test]
    public void TemplatesAreIndexedByTheirOrderInTheFolder()
    {
        var loader = new RecycleableBehaviourLoader<Puff>("Effects");
        var smoke = loader.GetObject(1)!;
        Assert.That((loader.recyclers, smoke.size, smoke.sceneObject.activeSelf), Is.EqualTo((2, 2, true)));
        Assert.That(loader.GetRecyclerIndex(smoke), Is.EqualTo(1));
        Assert.That(loader.GetTemplateRecyclerIndex(loader.GetObjectTemplate(1)), Is.EqualTo(1));
        Assert.That(loader.GetObject(loader.GetObjectTemplate(0))!.size, Is.EqualTo(1));

        smoke.recycler.DeactivateObject(smoke);
        Assert.That(smoke.sceneObject.activeSelf, Is.False);
        // The object that was just switched off is handed out again instead of a new copy.
        Assert.That(loader.GetObject(1), Is.SameAs(smoke));

        var ash = new RecycleableBehaviourLoader<Puff>("Other");
        // Objects and templates of another folder are unknown here, even though their component
        // type is the same. They give -1 or null, as do null and indices outside 0 to 1.
        Assert.That(loader.GetRecyclerIndex(ash.GetObject(0)), Is.EqualTo(-1));
        Assert.That(loader.GetObject(ash.GetObjectTemplate(0)), Is.Null);
        Assert.That(
            (loader.GetObject(2), loader.GetObject(-1), loader.GetObject(null), loader.GetRecyclerIndex(null)),
            Is.EqualTo(((Puff?)null, (Puff?)null, (Puff?)null, -1))
        );
    }

    [Test]
    public void ASettingsAssetIsLoadedOnDemand()
    {
        var list = PuffList.instance!;
        Assert.That((list[0]!.size, list[1]!.size, list[2], list[-1]), Is.EqualTo((1, 2, (Puff?)null, (Puff?)null)));
        Assert.That((list.GetTemplateIndex(list[1]), list.GetTemplateIndex(null)), Is.EqualTo((1, -1)));
        Assert.That(PuffList.savePath, Is.EqualTo("Assets/Resources/Lists/Puffs.asset"));

        // A missing asset gives null and logs an error, which the next line expects word for word.
        Assert.That(LostList.instance, Is.Null);
        ExpectError("No asset found at path ScriptableSingletonData/Tests.Core.LostList, please create asset in editor");
    }
}
