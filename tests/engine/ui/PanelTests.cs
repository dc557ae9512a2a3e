using System.Numerics;
using UIDesigner;

namespace Tests.OfUi;

/// <summary>Shipped panels, which communicate with the game only through variables.</summary>
public sealed class PanelTests : UiTest
{
    /// <summary>They have parts of arenas, whose files are large.</summary>
    private static readonly string[] _unused = ["arenas", "stages/battle", "stages/Diagnostics", "stages/OldScreens"];

    private readonly DateTime _now = new(2030, 1, 1);
    private ContentOnDisk _content = null!;
    private GlobalVariableCollection _menu = null!;

    [SetUp]
    public void OpenBoard()
    {
        var files =
            from file in Directory.EnumerateFiles(ContentFolder.path, "*", SearchOption.AllDirectories)
            let name = Path.GetRelativePath(ContentFolder.path, file).Replace('\\', '/')
            where !Array.Exists(_unused, name.StartsWith)
            select (name, File.ReadAllText(file));
        _content = new([.. files]);
        Game.Localization.instance!.currentLanguage = Game.LanguageCode.EN;
        UtcClock.Follow(() => _now);
        Scenes.Load("PanelsBoard");
        RunFrames(2);
        _menu = GlobalVariableCollection.variableCollections["MenuVariables"]!;
    }

    [TearDown]
    public void RemoveContent()
    {
        Scenes.Close();
        _content.Dispose();
    }

    [Test]
    public void ChestSlotsShowTheirVariables()
    {
        ShowChests();
        Assert.That(ReadChests(), Is.EqualTo(new[] { "Won in battle", "8 h Waits", "02:41:17 17", "OPEN" }));
        Assert.That(
            (Click("OPEN", "openingChestIndex"), Click("8 h", "unlockingChestIndex"), Click("17", "unlockingInstantChestIndex")),
            Is.EqualTo((3, 1, 2))
        );

        _menu.customObjectListVariables["chests"]![3]!.value!.Set("occupied", false);
        _menu.customObjectListVariables["chests"]![2]!.value!.Set("openTime", _now);
        _menu.Set("chestUnlockTime", _now);
        RunFrames(2);
        Assert.That(ReadChests(), Is.EqualTo(new[] { "Won in battle", "8 h START", "OPEN", "Won in battle" }));
    }

    [Test]
    public void AHotReloadedPanelKeepsWorking()
    {
        ShowChests();
        var sheet = File.ReadAllText(Path.Combine(_content.folder, "interface/ChestPanel.sheet"));
        _content.Save(
            "interface/ChestPanel.sheet",
            sheet.Replace("spacing=8", "spacing=20").Replace("formatString=hours", "formatString=\"{0}\"")
        );
        Assert.That(Resources.Update(), Is.Empty);
        RunFrames(3);
        Assert.That(
            ReadChests(),
            Is.EqualTo(new[] { "Won in battle", "8 Waits", "02:41:17 17", "OPEN" }),
            "anew, with what the variables held"
        );
        Assert.That(Click("OPEN", "openingChestIndex"), Is.EqualTo(3));
        _menu.UpdateList("chests", (int[])[0], static (_, chest) => chest.Set("occupied", false));
        RunFrames(2);
        Assert.That(ReadChests(), Is.EqualTo(new[] { "Won in battle" }));
    }

    [Test]
    public void AnEmojiButtonSendsItsIndexToTheMatch()
    {
        var emojis = GlobalVariableCollection.variableCollections["CosmeticsVariables"]!;
        var hud = GlobalVariableCollection.variableCollections["HUDVariables"]!;
        emojis.UpdateList("selectedEmojis", (bool[])[true, false, true], static (exists, emoji) => emoji.Set("exists", exists));
        RunFrames(2);
        var buttons = new List<Button>();
        Find("Emojis").GetComponentsBelow(buttons);
        var commands = buttons.Select(button =>
        {
            hud.Set("usingEmojiIndex", -1);
            button.OnPointerClick(new());
            return hud.GetInt("usingEmojiIndex");
        });
        Assert.That(commands, Is.EqualTo(new[] { 0, -1, 2 }), "an empty place sends nothing");
    }

    /// <summary>Fills the slots: empty, a locked chest, one that is being unlocked, and one that is ready.</summary>
    private void ShowChests()
    {
        _menu.UpdateList(
            "chests",
            (int[])[0, 1, 2, 3],
            (place, chest) =>
            {
                chest.Set("occupied", place > 0);
                chest.Set("locked", place == 1);
                chest.Set("hoursToUnlock", 8);
                chest.Set("openTime", place == 2 ? _now.AddSeconds(9677) : _now.AddHours(-1));
            }
        );
        _menu.Set("chestUnlockTime", _now.AddSeconds(9677));
        RunFrames(3);
    }

    private static string[] ReadChests()
    {
        var chests = Find("Chests");
        return
        [
            .. Enumerable.Range(0, chests.childCount).Select(i => string.Join(' ', GetTexts(chests.GetChild(i)).Select(text => text.text))),
        ];
    }

    private static IEnumerable<Text> GetTexts(Transform part)
    {
        var texts = new List<Text>();
        part.GetComponentsBelow(texts);
        return texts.Where(text => text.isActive && text.text != "");
    }

    /// <summary>Clicks on a text, and returns the value that this wrote into the command variable.</summary>
    private int Click(string text, string command)
    {
        _menu.Set(command, -1);
        var label = GetTexts(Find("Chests")).Single(found => found.text == text);
        Input.mousePosition = label.transform.position.AsVector2();
        Input.SetMouseButton(0, true);
        RunFrames();
        Input.SetMouseButton(0, false);
        RunFrames();
        return _menu.GetInt(command);
    }

    private static Transform Find(string name)
    {
        var all = new List<Transform>();
        Scenes.FindAll(all);
        return all.Single(found => found.sceneObject.name == name);
    }
}
