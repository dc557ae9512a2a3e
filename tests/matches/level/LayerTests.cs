/*
 * Holds the constants in Layers against the Layer assets of the opened content, ignoring case and
 * order, so that a layer missing on either side or a differing number fails.
 */
using System.Reflection;
using App;
using Game;

namespace Tests.Level;

public sealed class LayerTests : EngineTest
{
    [Test]
    public void EachLayerOfTheContentHasItsConstant()
    {
        Play.OpenContent();
        var constants = typeof(Layers)
            .GetFields(BindingFlags.Public | BindingFlags.Static)
            .Where(static field => field.Name != nameof(Layers.none))
            .Select(static field => (field.Name.ToLowerInvariant(), (int)field.GetRawConstantValue()!));
        // GetRawConstantValue works for const fields, so a static readonly one would throw here.
        Assert.That(
            constants,
            Is.EquivalentTo(Resources.LoadAll<Layer>().Select(static layer => (layer.name.ToLowerInvariant(), layer.number)))
        );
    }

    /// <summary>
    /// Bits 4, 13 and 22.
    /// </summary>
    [Test]
    public void AMaskHasABitForEachLayer() => Assert.That(Layers.Mask(Layers.pit, Layers.block, Layers.lowBlock), Is.EqualTo(0x402010));
}
