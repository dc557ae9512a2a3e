using System.Reflection;
using Backend;

namespace Tests.BackendTests;

/// <summary>The economy as the game ships it.</summary>
public sealed class CatalogueTests : EngineTest
{
    [Test]
    public void TheShippedEconomyHasNoMistakes()
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        var catalogue = CatalogueReader.Read()!;
        Assert.That(CatalogueCheck.FindMistakes(catalogue), Is.Empty);
        Assert.That(catalogue.titleData["FreeChests"], Does.StartWith("""{"Chests":["FreeChest_","""));
    }

    [Test]
    public void MistakesAreFound()
    {
        var catalogue = SmallCatalogue.Make();
        Assert.That(CatalogueCheck.FindMistakes(catalogue), Is.EqualTo(new[] { "Tier2 can be reached, but has no tank." }));
        var wrong = catalogue with { tierCosts = [100, 100], newAccountCoins = 0, tutorialTank = SmallCatalogue.uncommonTank };
        Assert.That(CatalogueCheck.FindMistakes(wrong), Has.Count.EqualTo(3));
    }
}
