/*
 * Checks how names written in sheet text turn into references: links between the objects of a
 * template, component links in a scene, the paths and order of loaded resources, and the choice
 * between equally named assets in different folders. Each test builds content from inline text,
 * through TestSheets.ReadCorrect or from pairs of path and text, and compares the paths, names or
 * values of what was found. The scene test discards the content it reads and goes on through
 * Scenes.Load, RunFrames and Scenes.FindAll, so there the reading has to come first.
 */
namespace Tests.OfSheets;

public sealed class LinkTests : EngineTest
{
    /// <summary>The links of all <see cref="Fields"/> in a template, as "from > to".</summary>
    private static string[] GetLinks(Content content, string template)
    {
        // Fields without a link are left out, so a link that stays unset shortens the result
        // instead of throwing. The order is that of GetComponentsBelow, and the caller compares it
        // too.
        var all = new List<Fields>();
        content.Load<Transform>(template)!.GetComponentsBelow(all);
        return
        [
            .. all.Where(fields => fields.link != null).Select(fields => $"{fields.sceneObject.path} > {fields.link!.sceneObject.path}"),
        ];
    }

    [Test]
    public void ANameResolvesToTheNearestObject()
    {
        // Two objects are called Gun below Tank and two are called Tip, so each link has a wrong
        // candidate. Right has no Gun below it, so the search widens to Tank, where Tank/Gun at
        // depth one beats Left/Mount/Gun at depth three. The Gun inside Other must not be found
        // from Tank.
        var content = TestSheets.ReadCorrect(
            """
            template Tank
              Left
                + Fields      link=Gun      // below its own object
                Mount
                  Gun
                    + Fields  link=Tip      // next to it, not the deeper one of the other side
                  Tip
                    + Fields
              Gun
                + Fields      link=Left/Mount/Gun
              Right
                + Fields      link=Gun      // the least deep of those below the tank
                Far
                  Tip
                    + Fields  link=Other    // a template
            template Other
              + Fields
              Gun
                + Fields
            """
        );
        Assert.That(
            GetLinks(content, "Tank"),
            Is.EqualTo(
                new[]
                {
                    "Tank/Left > Tank/Left/Mount/Gun",
                    "Tank/Left/Mount/Gun > Tank/Left/Mount/Tip",
                    "Tank/Gun > Tank/Left/Mount/Gun",
                    "Tank/Right > Tank/Gun",
                    "Tank/Right/Far/Tip > Other",
                }
            )
        );
    }

    [Test]
    public void LinksFindComponentsByNameOrTypeAcrossTheRootsOfAScene()
    {
        // The name "hit" selects the second source with volume 0.2, while the type name
        // AudioSource selects the first with 0.1. Two types are called Twin, so a part of the
        // namespace has to tell them apart. Second/Part starts at another root than the one that
        // holds the link.
        TestSheets.ReadCorrect(
            """
            scene Arena
              First
                + AudioSource           volume=0.1
                + AudioSource hit       volume=0.2
                + Loudspeaker              source=hit  plain=AudioSource  twin=Left.Twin  place=Second/Part
              Second
                + Tests.OfSheets.Left.Twin
                + Right.Twin
                Part
            """
        );
        Scenes.Load("Arena");
        RunFrames();
        var speakers = new List<Loudspeaker>();
        Scenes.FindAll(speakers);
        Assert.That(
            (speakers[0].source?.volume, speakers[0].plain?.volume, speakers[0].twin is Left.Twin, speakers[0].place?.sceneObject.path),
            Is.EqualTo((0.2f, 0.1f, true, "Second/Part"))
        );
    }

    private sealed class Loudspeaker : Component
    {
        public AudioSource? source;
        public AudioSource? plain;
        /// <summary>
        /// Declared as Component, so both Twin types would fit and only the written name decides.
        /// </summary>
        public Component? twin;
        public Transform? place;
    }

    [Test]
    public void ResourcesAreOrderedByPath()
    {
        // A path is the folder of the sheet plus the name of the item; the file name x does not
        // count. Sorted ordinally, with capitals first, the paths are B/Ant, b, b/Ant, b/Zebra,
        // b/c/Y. Other is missing from the result because it has no Fields.
        var content = new Content(
            TestSheets.types,
            [
                new("b/x.sheet", "template Zebra\n  + Fields\ntemplate Ant\n  + Fields"),
                new("a.sheet", "template b\n  + Fields\ntemplate Other\n  + MeshRenderer"),
                new("b/c/x.sheet", "template Y\n  + Fields"),
                new("B/x.sheet", "template Ant\n  + Fields"),
            ]
        );
        Assert.That(content.errors.ToList(), Is.Empty);
        Assert.That(
            content.LoadAll<Fields>("").Select(fields => fields.sceneObject.name),
            Is.EqualTo(new[] { "Ant", "b", "Ant", "Zebra", "Y" })
        );
        // The folder "b" includes its subfolders, but neither the template named b nor the folder
        // B. Load needs the whole path, so "Y" alone finds nothing.
        Assert.That(content.LoadAll<Fields>("b").Select(fields => fields.sceneObject.name), Is.EqualTo(new[] { "Ant", "Zebra", "Y" }));
        Assert.That(content.Load<Fields>("b/c/Y"), Is.Not.Null);
        Assert.That(content.Load<Fields>("Y"), Is.Null);
    }

    // The folder of the sheet, the name in it, and the asset that it resolves to; null when it is ambiguous.
    [TestCase("hud", "Light", "hud/Light"), TestCase("menu", "Light", "Light"), TestCase("menu", "hud/Light", "hud/Light")]
    [TestCase("hud", "Ring", "hud/Ring"), TestCase("menu", "Ring", null), TestCase("menu", "arena/Ring", "arena/Ring")]
    public void AnItemInTheSheetsOwnFolderComesFirst(string folder, string name, string? found)
    {
        // From menu, the Light at the root wins over hud/Light. Ring exists only in hud and arena,
        // so from menu neither is preferred and the link stays null, unless the folder is written
        // out.
        var content = new Content(
            TestSheets.types,
            [
                new("a.sheet", "asset Light : Material"),
                new("hud/a.sheet", "asset Light : Material\nasset Ring : Material"),
                new("arena/a.sheet", "asset Ring : Material"),
                new(folder + "/b.sheet", $"template Thing\n  + Fields material={name}"),
            ]
        );
        Assert.That(content.Load<Fields>(folder + "/Thing")!.material?.path, Is.EqualTo(found));
    }
}
