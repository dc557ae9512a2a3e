/*
 * Shows single pieces of game content on a Stage by name and counts the components that are in the
 * scenes afterwards. OpenContent runs before each test, and Find collects the components through
 * Scenes.FindAll.
 */
using App;
using Game;

namespace Tests;

public class StageTests : EngineTest
{
    [SetUp]
    public void OpenContent() => Play.OpenContent();

    [Test]
    public void APopupIsShownOpen()
    {
        new Stage().Show("SettingsPopup");
        RunFrames(3);
        Assert.That(Find<MusicToggleButton>(), Has.Count.EqualTo(1));
    }

    [Test]
    public void AMenuPageIsShown()
    {
        new Stage().Show("TanksPage");
        // No frame has run, so Show itself must have built the page.
        Assert.That(Find<MenuTab>(), Has.Count.EqualTo(1));
    }

    [Test]
    public void AnArenaIsShownWithoutTheLoadingPicture()
    {
        new Stage { place = new(50, 0) }.Show("Map_02");
        // Runs a few frames, so that a loading picture that appears late would be found too.
        RunFrames(3);
        Assert.That(Find<SplashMenu>(), Is.Empty);
        Assert.That(Find<Camera>(), Has.Count.EqualTo(1));
    }

    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
