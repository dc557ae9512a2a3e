using Game;
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>What MenuVariables show of the account, and the commands that screens write into them.</summary>
public sealed class MenuBinderTests : AccountTest
{
    private static string _failure = ""; // of the player's peer

    private Peer _player = null!;

    [SetUp]
    public void LogIn()
    {
        _player = StartGame("menu", fresh: true);
        _player.Run(static () =>
        {
            MenuVariableUpdater.Initialize();
            AccountPeer.LogIn();
        });
        Settle(_player);
    }

    [Test]
    public void ScreensShowAndOpenTheChests()
    {
        Assert.That(Get("coins"), Is.EqualTo(coins));
        _player.Run(static () => AccountOperations.Do("take a tutorial chest"));
        Settle(_player);
        _player.Run(static () => AccountPeer.LogInAnew());
        Settle(_player);
        Assert.That(DescribeChest(), Is.EqualTo("occupied locked"));
        Command("openingChestIndex");
        Assert.That(DescribeChest(), Is.EqualTo("occupied locked"), "its time has not come");
        Command("unlockingChestIndex");
        Assert.That(DescribeChest(), Is.EqualTo("occupied"));
        Assert.That(_player.Run(static () => variables.GetDateTime("chestUnlockTime") > UtcClock.now));
        Command("unlockingInstantChestIndex");
        Assert.That((DescribeChest(), Get("gems")), Is.EqualTo(("", gems - 1)));
    }

    [Test]
    public void TheStarterPackIsOfferedOnceAndNotAtOnce()
    {
        Assert.That(Offer(), Is.False, "just logged in");
        Peer.Step(seconds: 180, frames: 4, _player);
        Assert.That((Offer(), Offer()), Is.EqualTo((true, false)));
        Assert.That(
            _player.Run(static () =>
            {
                var pack = variables.customObjectVariables["starterPack"]!.value!;
                return (pack.GetBool("available"), pack.GetInt("tierIndex"), pack.customObjectListVariables["tanks"]!.count > 0);
            }),
            Is.EqualTo((true, 1, true))
        );
    }

    [Test]
    public void AMatchWhoseArenaIsMissingReturnsToTheMenu()
    {
        _player.Run(static () =>
        {
            MenuVariableUpdater.onFindMatchError += static (title, _) => _failure += title;
            MenuVariableUpdater.HostGame();
            Scenes.Load("Nowhere");
        });
        Peer.Step(seconds: 0.1, frames: 30, _player);
        _player.Run(static () => TestLog.ExpectError("No Scene To Load: Nowhere"));
        Assert.That(_player.Run(static () => _failure), Is.EqualTo("Server Unavailable"));
    }

    [TestCase(-1, 0)]
    [TestCase(59, 3)]
    [TestCase(60, 2)]
    [TestCase(179, 1)]
    [TestCase(180, 0)]
    public void TheSignalHasABarForEach60Milliseconds(int ping, int bars) => Assert.That(GamesList.GetBars(ping), Is.EqualTo(bars));

    private static GlobalVariableCollection variables => GlobalVariableCollection.variableCollections["MenuVariables"]!;

    private bool Offer() => _player.Run(static () => MenuVariableUpdater.CheckShowTierStarterPack());

    private int Get(string name) => _player.Run(name, static name => variables.GetInt(name));

    /// <summary>For the first slot. The variable rests again at once.</summary>
    private void Command(string name)
    {
        _player.Run(name, static name => variables.Set(name, 0));
        Assert.That(Get(name), Is.EqualTo(-1));
        Settle(_player);
    }

    private string DescribeChest() =>
        _player.Run(static () =>
        {
            var chest = variables.customObjectListVariables["chests"]![0]!.value!;
            return !chest.GetBool("occupied") ? "" : "occupied" + (chest.GetBool("locked") ? " locked" : "");
        });
}
