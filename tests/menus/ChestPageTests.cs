using BackendPlatform.ClientModels;
using Game;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>The chests of the first page and their opening, clicked through the shipped screens with a real backend.</summary>
public sealed class ChestPageTests : AccountTest
{
    private const string pip = "Tank_StandardShield";
    private const string thimble = "Tank_StandardHeal";

    /// <summary>What the next match brings.</summary>
    private readonly List<(string chest, int weight)> _won = [];
    private Peer _player = null!;

    [SetUp]
    public void SeedAccountAndOpenMenu()
    {
        _won.Clear();
        _won.Add(("VioletChest", 1));
        backend.Dispose();
        var catalogue = ReadCatalogue();
        var chests = catalogue.chests.ToDictionary();
        chests["WoodChest"] = new("WoodChest", tiered: true, hoursToUnlock: 0) { coins = new(120, 120), tanks = [(thimble, 3), (pip, 1)] };
        chests["VioletChest"] = new("VioletChest", tiered: true, hoursToUnlock: 3) { coins = new(300, 300) };
        backend = new(
            catalogue with
            {
                newAccountCoins = 100,
                newAccountGems = 20,
                chests = chests,
                matchChests = _won,
                tutorialChests = [],
            }
        );
        line.Begin(backend);
        _player = StartGame("chests", fresh: true);
        _player.Run(static () =>
        {
            Input.screenSize = new(1280, 720);
            FinishedTutorial.Pretend();
            Startup.Prepare();
            Scenes.Load("Main");
        });
        Do("click Choice/Guest", "await Strip", "wait 0.5");
        GiveChest(_player);
        _won[0] = ("WoodChest", 1);
        GiveChest(_player);
        for (int i = 0; i < 3; i++)
            GiveStars(_player, 10);
        PassTime(_player, TimeSpan.FromMinutes(1));
    }

    [Test]
    public void AReadyChestShowsItsCardsAndThenTheNewTank()
    {
        Do("click Slot2/Chest/Ready/Open", "await Opening/Front/Hint");
        Assert.That(_player.Run(static () => DescribeCards()), Is.EqualTo("120, x3 new, x1"));
        Do("wait 0.5");
        Assert.That(_player.Run(static () => AccountPeer.MeasureFrames(60)), Is.Zero);
        Do("press Space", "await Opening/NewTank/Popup", "wait 0.5");
        Assert.That(GetText("Opening/NewTank/Popup/Words/Name"), Is.EqualTo("Thimble"));
        Do("press Space", "wait 2");
        Assert.That((IsShown("Opening"), GetText("TopBar/Coins/Amount"), IsShown("Slot2/Empty")), Is.EqualTo((false, "220", true)));
    }

    [Test]
    public void ATankInTwoEntriesIsNewOnce()
    {
        _player.Run(
            thimble,
            static name =>
            {
                var tank = Array.Find(Game.Settings.Tank.tanks, tank => tank.name == name)!;
                var contents = new OpenChestResultChestContents
                {
                    tanks = [new() { tank = tank, amount = 2 }, new() { tank = tank, amount = 1 }],
                };
                Hub.OpenFreeChest();
                Hub.progressionCollection.OpenChest(contents);
                Hub.chestInventory.OnChestOpened(new() { contents = contents });
            }
        );
        Do("await Opening/Front/Hint");
        Assert.That(_player.Run(static () => DescribeCards()), Is.EqualTo("x2 new, x1"));
    }

    [Test]
    public void AStarterPackShowsAllThatWasPaidFor()
    {
        _player.Run(static () => AccountOperations.Do("take a starter pack"));
        Do("await Opening/Front/Hint");
        Assert.That(_player.Run(static () => DescribeCards()), Is.EqualTo("100, 10, x2, x2 new"));
    }

    [Test]
    public void ALockedChestCostsAGemForEachTenMinutes()
    {
        Do("click Slot1/Chest", "wait 0.3");
        Assert.That(GetText("Caption/Price"), Is.EqualTo("18"));
        Do("click Buttons/Start", "wait 0.5", "click Slot1/Chest", "wait 0.3");
        Assert.That((GetText("Caption/Price"), IsShown("Buttons/Start")), Is.EqualTo(("18", false)));
        Do("click Buttons/Now", "await Opening/Front/Hint", "press Space", "wait 2");
        Assert.That((GetText("TopBar/Gems/Amount"), GetText("TopBar/Coins/Amount")), Is.EqualTo(("2", "400")));
    }

    [Test]
    public void EscapeClosesThePopupAlsoWhereItCoversTheMiddle()
    {
        _won[0] = ("VioletChest", 1);
        GiveChest(_player);
        GiveChest(_player);
        _player.Run(static () => Input.screenSize = new(1024, 768));
        Do("click Slot4/Chest", "wait 0.5");
        Assert.That(IsShown("ChestPopup/Popup"), Is.True);
        Do("press Escape", "wait 0.3");
        Assert.That(IsShown("ChestPopup/Popup"), Is.False);
    }

    [Test]
    public void ThePopupClosesWhenTheTimerEnds()
    {
        Do("click Slot1/Chest", "click Buttons/Start", "wait 0.5", "click Slot1/Chest", "wait 0.3");
        Assert.That(IsShown("ChestPopup/Popup"), Is.True);
        PassTime(_player, TimeSpan.FromHours(3));
        Assert.That((IsShown("ChestPopup/Popup"), IsShown("Slot1/Chest/Ready")), Is.EqualTo((false, true)));
    }

    [TestCase("Free/First/Open", "Free/Second/Wait")]
    [TestCase("Star/Open", "Star/Count")]
    [TestCase("VIP/Open", "VIP/Wait")]
    public void ADailyChestOpensOnceAndThenWaits(string button, string wait)
    {
        Do("click " + button);
        FinishOpening();
        Assert.That((IsShown(button), IsShown(wait)), Is.EqualTo((false, true)));
    }

    [TestCase("Slot2/Chest/Ready/Open")]
    [TestCase("Buttons/Start")]
    [TestCase("Buttons/Now")]
    [TestCase("Free/First/Open")]
    [TestCase("Star/Open")]
    [TestCase("VIP/Open")]
    public void AFailedRequestLeavesNothingUpAndADoubleClickPaysOnce(string button)
    {
        var before = Describe();
        foreach (var fault in new[] { Fault.TimeOut, Fault.Error })
        {
            line.fault = fault;
            Press(button);
            Do("wait 0.5");
            line.fault = Fault.None;
            Assert.That((IsShown("Opening"), IsShown("ChestPopup/Dim"), Describe()), Is.EqualTo((false, false, before)));
        }

        Press(button);
        FinishOpening();
        Assert.That(Describe(), Is.Not.EqualTo(before));
        var account = Describe();
        PassTime(_player, TimeSpan.Zero);
        Assert.That(Describe(), Is.EqualTo(account), "as the backend has it");
    }

    [Test]
    public void ThePageAllocatesNothingWhileNothingChanges() =>
        Assert.That(_player.Run(static () => AccountPeer.MeasureFrames(60)), Is.Zero);

    private void Press(string button)
    {
        if (button.StartsWith("Buttons/"))
            Do("click Slot1/Chest", "await " + button);
        else
            Do("await " + button);
        ClickTwice(button);
    }

    /// <summary>Goes on until no screen of the opening is left.</summary>
    private void FinishOpening()
    {
        for (int i = 0; i < 10 && (i == 0 || IsShown("Opening")); i++)
            Do("wait 3", "press Space");
        Assert.That(IsShown("Opening"), Is.False);
    }

    /// <summary>The list of items is only renewed with the inventory.</summary>
    private string Describe() =>
        string.Join("\n", _player.Run(static () => AccountPeer.Describe()).Split('\n').Where(static line => !line.StartsWith("items")));

    private void Do(params string[] steps) => _player.Run(steps, static steps => ScriptedPlay.Run(steps));

    private bool IsShown(string path) => _player.Run(path, static path => ScriptedPlay.Find(path) != null);

    private string GetText(string path) => _player.Run(path, static path => ScriptedPlay.Find(path)?.GetComponent<Text>()?.text ?? "");

    /// <summary>Both in the same frame.</summary>
    private void ClickTwice(string path) =>
        _player.Run(
            path,
            static path =>
            {
                var button = ScriptedPlay.Find(path)!.GetComponent<Button>()!;
                button.OnPointerClick(new());
                button.OnPointerClick(new());
            }
        );

    private static string DescribeCards()
    {
        var cards = ScriptedPlay.Find("Stage/Eye/Cards")!.transform;
        return string.Join(
            ", ",
            Enumerable.Range(0, cards.childCount).Select(i => Describe(cards.GetChild(i).GetComponent<ChestOpenCard>()!))
        );
    }

    private static string Describe(ChestOpenCard card) =>
        card switch
        {
            ChestOpenCoinCard coins => coins.amountText.text,
            ChestOpenTankCard tank => tank.countText.text + (tank.newIndicator.activeSelf ? " new" : ""),
            _ => "",
        };
}
