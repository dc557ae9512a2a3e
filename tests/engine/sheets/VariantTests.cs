/*
 * Checks that a template, asset or scene with another one named after its colon starts as that
 * original and changes only what is written below it. The template cases are appended to the
 * shared originals, loaded as X, written back by ItemWriter and compared with the expected tank
 * text after one replacement. That text must therefore match the writer's output for an unchanged
 * variant character by character, and the text to replace must occur in it literally.
 */
namespace Tests.OfSheets;

public sealed class VariantTests : EngineTest
{
    private const string originals = """
        template Wheel
          + Fields               whole=1
        template Gun
          + Fields               whole=9
        template Tank
          + Fields               whole=1  fraction=1  node={delay=1}  numbers=[1, 2]
          + Fields second        whole=2
          Wheel : Wheel          position=(1, 0, 0)
            + Fields             fraction=3
          Wheel : Wheel          position=(2, 0, 0)
          Turret
            Tip
              + Fields           whole=5
        """;

    /// <summary>
    /// The nested Wheel templates are written out in full, so whole=1 shows up in both wheels.
    /// Fields come in the writer's order, not in that of the originals: fraction before whole,
    /// numbers before node.
    /// </summary>
    private const string tank = """
        template X
          + Fields  fraction=1  whole=1  numbers=[1, 2]  node={delay=1}
          + Fields second  whole=2
          Wheel  position=(1, 0, 0)
            + Fields  fraction=3  whole=1
          Wheel  position=(2, 0, 0)
            + Fields  whole=1
          Turret
            Tip
              + Fields  whole=5
        """;

    // The variant, the lines of the original that it changes, and the result.
    private static IEnumerable<TestCaseData> variants =>
        [
            new("template X : Tank", "", ""),
            new(
                "template X : Tank layer=3\n  + Fields whole=4",
                "template X\n  + Fields  fraction=1  whole=1",
                "template X  layer=3\n  + Fields  fraction=1  whole=4"
            ),
            new("template X : Tank\n  + Fields second whole=4", "second  whole=2", "second  whole=4"),
            new(
                "template X : Tank\n  + Fields node={next=[{}]} numbers=[3]",
                "numbers=[1, 2]  node={delay=1}",
                "numbers=[3]  node={delay=1 next=[{}]}"
            ),
            new("template X : Tank\n  Turret\n    Tip\n      + Fields whole=6", "whole=5", "whole=6"),
            new(
                "template X : Tank\n  Wheel scale=(2, 2, 2)\n  Wheel\n    + Fields whole=3",
                "Wheel  position=(1, 0, 0)\n    + Fields  fraction=3  whole=1\n  Wheel  position=(2, 0, 0)\n    + Fields  whole=1",
                "Wheel  position=(1, 0, 0)  scale=(2, 2, 2)\n    + Fields  fraction=3  whole=1\n  Wheel  position=(2, 0, 0)\n    + Fields  whole=3"
            ),
            new("template X : Tank\n  - second", "\n  + Fields second  whole=2", ""),
            new("template X : Tank\n  - Turret", "\n  Turret\n    Tip\n      + Fields  whole=5", ""),
            new("template X : Tank\n  Turret : Gun", "Turret\n    Tip\n      + Fields  whole=5", "Turret\n    + Fields  whole=9"),
        ];

    /// <summary>
    /// The cases show what merges and what is replaced: node keeps delay=1 and gains next, while
    /// numbers=[3] replaces the whole list. Of two children called Wheel, the first mention changes
    /// the first and the second mention the second. Giving Turret another template drops its Tip
    /// and leaves only the Fields of Gun.
    /// </summary>
    [TestCaseSource(nameof(variants))]
    public void AVariantOverridesItsOriginal(string variant, string changed, string to)
    {
        var content = TestSheets.ReadCorrect(originals + "\n" + variant);
        var writer = new ItemWriter(content);
        writer.WriteTemplate(content.Load<Transform>("X")!.sceneObject);
        // An empty text means that nothing changes; it needs its own branch because string.Replace
        // throws on an empty search text.
        Assert.That(writer.ToString(), Is.EqualTo(changed == "" ? tank : tank.Replace(changed, to)));
    }

    [Test]
    public void AssetsAndScenesHaveVariantsToo()
    {
        // Both variants stand before their originals, so the order in the sheet must not matter.
        var content = TestSheets.ReadCorrect(
            """
            asset Dark : Bright      queue=7  floats={rim=2}
            asset Bright : Material  color=#ffffff  floats={rim=1 sky=3}
            scene Night : Day
              - Sun
              Moon
            scene Day
              Sun
              Ground
            """
        );
        var dark = content.Load<Material>("Dark")!;
        // Dictionaries merge by key: rim is overridden with 2 and sky keeps the 3 of Bright.
        Assert.That((dark.queue, dark.color, dark.floats["rim"], dark.floats["sky"]), Is.EqualTo((7, Color.white, 2, 3)));
        // Moon does not exist in Day, so it is added after the inherited roots, of which Sun is
        // removed.
        Assert.That(content.MakeScene("Night")!.Select(root => root.name), Is.EqualTo(new[] { "Ground", "Moon" }));
    }
}
