/*
 * Checks the way from objects back to sheets: scenes and templates as text, unnamed assets and
 * meshes saved along with a scene, sheets for image files, serialization callbacks and values with
 * their own syntax. Some tests stay in memory, reading with TestSheets and writing with
 * ItemWriter. Those on ContentOnDisk go through the static Sheets, MediaSheet and Resources, and
 * call Resources.Update after a write before they load what was written. The nested components,
 * records and assets exist for the callback and custom value tests.
 */
using Game;

namespace Tests.OfSheets;

public sealed class WriteTests : EngineTest
{
    // Every kind of value, links in all directions, and objects made from templates.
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

    /// <summary>
    /// Makes the scene anew from the content on each call, so the text reflects what was read and
    /// not objects that a test has changed.
    /// </summary>
    private static string Write(Content content, string scene)
    {
        var writer = new ItemWriter(content);
        writer.WriteScene(scene, content.MakeScene(scene)!);
        return writer.ToString();
    }

    [Test]
    public void ASceneWrittenAndReadAgainIsTheSame()
    {
        // The first output is not compared with the sample, whose layout differs; it is read and
        // written once more, and the two outputs must be equal.
        var text = Write(TestSheets.ReadCorrect(mixed), "Arena");
        // Only the scene is written, so the asset and the template it refers to are taken from the
        // sample. The cut is at the first "scene", a word that must not appear above the scene
        // itself.
        var rest = mixed[..mixed.IndexOf("scene", StringComparison.Ordinal)];
        var again = TestSheets.ReadCorrect(rest + text);
        // Guards the sample: a field added to Fields fails here until the scene text carries a
        // value for it.
        Assert.That(
            FieldPlan.Of(typeof(Fields)).fields.Select(field => field.name),
            Has.All.Matches<string>(name => text.Contains(name + "=")),
            "a field of every kind"
        );
        Assert.That(Write(again, "Arena"), Is.EqualTo(text));
    }

    [Test]
    public void UnnamedAssetsAreSavedWithTheSceneAndMeshesInFiles()
    {
        // The layer asset gives the number a name, which is why the object is written with
        // layer=Wall.
        using var content = new ContentOnDisk(
            ("layers.sheet", $"asset Wall : Layer number={Layers.wall}"),
            ("paint.sheet", "asset Red : Material")
        );
        // The copy belongs to no sheet yet. Saving has to give it a name, and as Red is taken, it
        // becomes Red_2.
        var paint = Asset.Copy(Resources.Load<Material>("Red")!);
        // An empty triangle list and a single color for three vertices are uneven on purpose: both
        // must come back from the mesh file as they are.
        var floor = new Mesh
        {
            name = "Floor",
            vertices = [new(0.1f, 2, 3), new(4, 5, 6), new(7, 8, 9)],
            triangles =
            [
                [0, 1, 2],
                [],
            ],
            colors = [new(1, 2, 3)],
        };
        var root = new SceneObject("Sector") { layer = Layers.wall };
        var renderer = root.AddComponent<MeshRenderer>();
        renderer.mesh = floor;
        renderer.materials = [Resources.Load<Material>("Red")!, paint];
        Sheets.Write("arenas/baked/Arena.sheet", "Arena", [root]);

        // Red is only linked, since another sheet already holds it. The copy and the mesh become
        // assets of the scene's own sheet, and the mesh data goes to a file beside it.
        Assert.That(
            File.ReadAllText(Path.Combine(content.folder, "arenas/baked/Arena.sheet")),
            Is.EqualTo(
                """
                scene Arena
                  Sector  layer=Wall
                    + MeshRenderer  materials=[Red, Red_2]  mesh=Floor

                asset Red_2 : Material

                asset Floor : StoredMesh  file="Floor.mesh"

                """
            )
        );
        Assert.That(Resources.Update(), Is.Empty);
        var read = Resources.content.MakeScene("Arena")![0].GetComponent<MeshRenderer>()!.mesh!;
        Assert.That((read.vertices, read.triangles, read.colors), Is.EqualTo((floor.vertices, floor.triangles, floor.colors)));
        Sheets.Write("arenas/baked/Arena.sheet", "Arena", [root]); // must reuse the same names
        Assert.That(Resources.Update(), Is.Empty);
        // A second write that picked new names would leave a second mesh here.
        Assert.That(Resources.LoadAll<Mesh>().Select(mesh => mesh.path), Is.EqualTo(new[] { "arenas/baked/Floor" }));
    }

    [Test]
    public void SerializationCallbacksReachRecordsBeforeTheirOwners()
    {
        // The records turn weight into loaded first, giving 3 and 4, and then the owner adds them
        // up to 7. If the owner were called first, its story would read "loaded 0".
        var content = TestSheets.ReadCorrect("scene Zoo\n  Cage\n    + Keeper  animals=[{weight=3}, {weight=4}]");
        var keeper = content.MakeScene("Zoo")![0].GetComponent<Keeper>()!;
        Assert.That(keeper.story, Is.EqualTo("loaded 7"));
        Assert.That(SceneObject.Copy(keeper).story, Is.EqualTo("loaded 7"), "run-time fields of a copy start fresh");
        // Changes only the run-time value; the 9 reaches the text because the writer calls
        // OnBeforeSerialize on the record before it writes weight.
        keeper.animals[0].loaded = 9;
        var writer = new ItemWriter(content);
        writer.WriteTemplate(keeper.sceneObject);
        Assert.That(writer.ToString(), Does.EndWith("animals=[{weight=9}, {weight=4}]"));
        // A single "saved" also shows that copying the keeper earlier did not call this callback
        // on it.
        Assert.That(keeper.story, Is.EqualTo("loaded 7, saved"));
    }

    private sealed class Keeper : Component
    {
        public sealed class Animal : IAuthoredRecord
        {
            public float weight;

            /// <summary>
            /// Kept out of the text and filled from weight after reading, so each write has to
            /// bring it back into weight first.
            /// </summary>
            [NonSerialized]
            public float loaded;

            public void OnAfterDeserialize() => loaded = weight;

            public void OnBeforeSerialize() => weight = loaded;
        }

        public Animal[] animals = [];
        /// <summary>
        /// Both callbacks append to it, so the text records how often and in which order they ran.
        /// </summary>
        public string story { get; private set; } = "";

        protected internal override void OnAfterDeserialize() => story += "loaded " + animals.Sum(animal => animal.loaded);

        protected internal override void OnBeforeSerialize() => story += ", saved";
    }

    [Test]
    public void ImageFilesWithoutAnAssetGetOne()
    {
        // Only coin-pile.png lacks an asset, as a.sheet already names gem.png; hence the count of
        // 1.
        using var content = new ContentOnDisk(
            ("icons/coin-pile.png", "..."),
            ("icons/gem.png", "."),
            ("icons/a.sheet", "asset Gem : Texture file=\"gem.png\"")
        );
        // Readers are chosen by file extension. This one takes the length of the text as the
        // width, so the three dots of coin-pile.png give 3.
        var readers = new Dictionary<string, Func<string, Asset>>
        {
            [".png"] = path => new Texture { width = File.ReadAllText(path).Length },
        };
        for (int time = 0; time < 2; time++) // the second run must still overwrite its own sheet
        {
            Assert.That(MediaSheet.Write(readers), Is.EqualTo(1));
            Assert.That(Resources.Update(), Is.Empty);
            // The asset name is made from the file name, coin-pile becoming CoinPile, while the
            // file keeps its path from the content folder.
            Assert.That(
                (Resources.Load<Texture>("icons/CoinPile")!.file, Resources.Load<Texture>("icons/CoinPile")!.width),
                Is.EqualTo(("icons/coin-pile.png", 3))
            );
        }
        content.Save("icons/a.sheet", "asset Gem : Texture file=\"gem.png\"\nasset Pile : Texture file=\"coin-pile.png\"");
        Assert.That(Resources.Update(), Is.Empty);
        // The tuple is evaluated from left to right: write, update, then count. Since a.sheet now
        // covers both images, nothing is left to generate, and CoinPile must disappear, leaving
        // Gem and Pile.
        Assert.That((MediaSheet.Write(readers), Resources.Update().Count, Resources.LoadAll<Texture>().Count), Is.EqualTo((0, 0, 2)));
    }

    [Test]
    public void CustomValuesRecreateTheirHelperComponents()
    {
        const string text = "scene Menu\n  Label\n    + Counter  count=Prices.coins";
        var content = TestSheets.ReadCorrect("asset Prices : Purse  amounts={coins=3}\n" + text);
        // The helper component that reading adds must not show up as a line of its own, or the
        // text would differ from the input.
        Assert.That(Write(content, "Menu"), Is.EqualTo(text));
        // The copied value must point to a helper on the copied object, not to the one on the
        // original.
        var counter = SceneObject.Copy(content.MakeScene("Menu")![0].GetComponent<Counter>()!);
        Assert.That((counter.count.source!.amount, counter.count.source.sceneObject), Is.EqualTo((3, counter.sceneObject)));
        // Only the scene text is misspelled, not the asset. Single also demands that a failed Read
        // leads to no second error after the one it reports itself.
        Assert.That(
            TestSheets.Read("asset Prices : Purse  amounts={coins=3}\n" + text.Replace("coins", "coin")).errors.ToList().Single().text,
            Is.EqualTo("Prices has no 'coin'; did you mean 'coins'?")
        );
    }

    private sealed class Purse : Asset
    {
        public Dictionary<string, int> amounts = [];
    }

    private sealed class Counter : Component
    {
        public Amount count = new();
    }

    private sealed class AmountSource : Component
    {
        public Purse purse = null!;
        public string entry = "";
        /// <summary>
        /// Looks the entry up on each call and throws when the key is missing; Amount.Read checks
        /// the key before it sets up a source.
        /// </summary>
        public int amount => purse.amounts[entry];
    }

    /// <summary>
    /// A value written as asset and entry, such as Prices.coins. Read turns it into a helper
    /// component on the object, and Write builds the same text again from that helper.
    /// </summary>
    private sealed class Amount : IAuthoredValue
    {
        [Authored]
        private AmountSource? _source;
        public AmountSource? source => _source;

        public bool Read(SheetValue value, SheetScope scope)
        {
            var parts = value.text.Split('.');
            // Without a matching purse the value is refused with no message from here; only a
            // wrong entry gets its own error, with the nearest key as a suggestion.
            if (scope.Find<Purse>(value, parts[0]) is not { } purse)
                return false;
            if (!purse.amounts.ContainsKey(parts[1]))
            {
                scope.Error(value, $"{parts[0]} has no '{parts[1]}'{NearestName.Suggest(parts[1], purse.amounts.Keys)}");
                return false;
            }
            // Added only after both checks, so a refused value leaves no helper behind.
            _source = scope.Add<AmountSource>();
            _source.purse = purse;
            _source.entry = parts[1];
            return true;
        }

        /// <summary>
        /// Needs a source that is already set. The link is asked of the writer, so the purse gets
        /// the name by which a sheet refers to it.
        /// </summary>
        public void Write(SheetWriter writer) => writer.AppendName($"{writer.GetLink(_source!.purse, typeof(Purse))}.{_source.entry}");
    }
}
