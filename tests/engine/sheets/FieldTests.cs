using System.Numerics;

namespace Tests.OfSheets;

public sealed class FieldTests : EngineTest
{
    private static IEnumerable<TestCaseData> spellings =>
        [
            new("fraction=-1.5e1", -15f),
            new("time=0.1", 0.1),
            new("whole=-3", -3),
            new("small=255", (byte)255),
            new("medium=-7", (short)-7),
            new("positive=4000000000", 4000000000u),
            new("large=-9223372036854775808", long.MinValue),
            new("largest=18446744073709551615", ulong.MaxValue),
            new("mask=[4, 13, 22]", 0x402010),
            new("mask=-1", -1),
            new("flag=true", true),
            new("text=\"Say \\\"hi\\\"\\nto {0} // all\"", "Say \"hi\"\nto {0} // all"),
            new("text=Flash", "Flash"),
            new("text=none", null),
            new("rarity=VIP", Fields.Rarity.VIP),
            new("rarity=1", Fields.Rarity.Rare),
            new("targets=[Tank, Mine]", Fields.Targets.Tank | Fields.Targets.Mine),
            new("targets=Tank", Fields.Targets.Tank),
            new("targets=-2", (Fields.Targets)(-2)),
            new("maybe=2", 2f),
            new("maybe=none", null),
            new("maybeRarity=Rare", Fields.Rarity.Rare),
            new("flat=(1, 2)", new Vector2(1, 2)),
            new("place=(1, 2)", new Vector3(1, 2, 0)),
            new("place=(1, 2, 3)", new Vector3(1, 2, 3)),
            new("range=(1, 1.2)", new FloatRange(1, 1.2f)),
            new("range={max=2}", new FloatRange(0, 2)),
            new("cell=(3, -4)", new Fields.Cell(3, -4)),
            new("color=#ff000080", new Color(1, 0, 0, 128 / 255f)),
            new("color=(2, 0, 0, 1)", new Color(2, 0, 0)),
            new("exactColor=#010203", new Color32(1, 2, 3)),
            new("rotation=90", Euler.AboutZ(90)),
            new("rotation=(10, 20, 30)", Euler.ToRotation(new(10, 20, 30))),
            new("numbers=[1 2, 3]", new[] { 1, 2, 3 }),
            new("names=[Anna, \"B b\"]", new List<string> { "Anna", "B b" }),
            new("outlines=[[(0, 1)], []]", new[] { new[] { new Vector2(0, 1) }, [] }),
            new("values={shine=2 \"a b\"=1}", new Dictionary<string, float> { ["shine"] = 2, ["a b"] = 1 }),
            new("prices={Rare=5 2=7}", new Dictionary<Fields.Rarity, int> { [Fields.Rarity.Rare] = 5, [Fields.Rarity.VIP] = 7 }),
        ];

    [TestCaseSource(nameof(spellings))]
    public void EveryFieldTypeCanBeRead(string written, object? value)
    {
        var content = TestSheets.ReadCorrect($"template Thing\n  + Fields {written}");
        var field = typeof(Fields).GetField(written[..written.IndexOf('=')])!;
        Assert.That(field.GetValue(content.Load<Fields>("Thing")), Is.EqualTo(value));
    }
}
