using Social;

namespace Tests.Account;

/// <summary>Requests that fail change nothing, and answers to an account that the player has left are ignored.</summary>
public sealed class FailureTests : AccountTest
{
    private const int pip = 7; // among all tanks
    private static readonly Fault[] _faults = [Fault.Error, Fault.TimeOut, Fault.Unreadable];

    /// <summary>In an order in which each of them succeeds for a new account, and with what a match must have given before.</summary>
    private static readonly (string operation, int argument)[] _operations =
    [
        ("take the first tank", 0),
        ("take a tutorial chest", 0),
        ("start a timer", 0),
        ("open a chest for gems", 0),
        ("upgrade a tank", pip),
        ("take a tutorial chest", 0),
        ("open a chest for gems", 0),
        ("open a free chest", 0),
        ("open the star chest", 0),
        ("open the coin chest", 0),
        ("open the VIP chest", 0),
        ("open the capsules", 1),
        ("buy coins", 1),
        ("buy a tank", 0),
        ("take gems", 0),
        ("take a starter pack", 0),
        ("subscribe", 0),
    ];

    [Test]
    public void AFailedRequestChangesNothingAndCanBeRepeated()
    {
        var player = StartGame("player");
        player.Run(static () => AccountPeer.LogIn());
        Settle(player);
        for (int i = 0; i < 3; i++)
            GiveStars(player, 10);
        foreach (var (operation, argument) in _operations)
        {
            if (operation == "open the capsules")
                GiveEngram(player); // the tutorial is over by now
            var before = Describe(player);
            foreach (var fault in _faults)
            {
                AskForCoinChest(player);
                line.fault = fault;
                Do(player, operation, argument);
                line.fault = Fault.None;
                Assert.That(Describe(player), Is.EqualTo(before), $"{operation}: {fault}");
                Assert.That(player.Run(static () => AccountPeer.GetOpenOperations()), Is.Zero, $"{operation}: {fault}");
                Assert.That(player.Run(static () => Hub.requestingUnlockChest || Hub.makingPurchase), Is.False, $"{operation}: {fault}");
            }
            AskForCoinChest(player);
            Do(player, operation, argument);
            player.Run(static () => AccountOperations.Do("refresh the inventory"));
            Settle(player);
            Assert.That(Describe(player), Is.Not.EqualTo(before), operation + " works after its failures");
        }
    }

    /// <summary>As the game does between two lives.</summary>
    private static void AskForCoinChest(Peer player)
    {
        player.Run(static () => AccountOperations.Do("ask for the coin chest"));
        Settle(player);
    }

    /// <summary>The backend did what it was asked. If the game did not learn of it, each further try would be refused.</summary>
    [Test]
    public void AfterALostAnswerTheGameReadsWhatTheBackendDid()
    {
        var player = StartGame("player");
        player.Run(static () => AccountPeer.LogIn());
        Settle(player);
        for (int i = 0; i < 3; i++)
            GiveStars(player, 10);
        foreach (
            var (operation, argument) in _operations.Where(static one => one.operation.Contains("chest") || one.operation.Contains("timer"))
        )
        {
            AskForCoinChest(player);
            var before = Describe(player);
            (line.faultyPath, line.fault) = ("ExecuteCloudScript", Fault.LostAnswer);
            Do(player, operation, argument);
            line.fault = Fault.None;
            Settle(player);
            var after = Describe(player);
            player.Run(static () => AccountPeer.LogInAnew());
            Settle(player);
            Assert.That(after, Is.Not.EqualTo(before).And.EqualTo(Describe(player)), operation);
        }
    }

    [Test]
    public void StoresThatFailedToLoadAreAskedForAgain()
    {
        var player = StartGame("player", fresh: true);
        player.Run(static () => AccountPeer.LogIn());
        Peer.Step(seconds: 1 / 30.0, frames: 30, player);
        line.fault = Fault.TimeOut; // the login has left already
        Settle(player);
        Assert.That(player.Run(CountProducts), Is.Zero);
        line.fault = Fault.None;
        Peer.Step(seconds: 31, frames: 10, player);
        Assert.That(player.Run(static () => Hub.store.tankStoreItems.Count), Is.Positive, "after a while, the tank store");
        player.Run(static () => AccountPeer.LogInAnew());
        Settle(player);
        Assert.That(player.Run(CountProducts), Is.EqualTo(3 + 3 + 1 + 3), "at the next login, all others");
    }

    /// <summary>Behind the offers that the player sees, the backend may have new ones.</summary>
    [Test]
    public void ExpiredOffersAreNotSold()
    {
        var player = StartGame("player", fresh: true);
        player.Run(static () => AccountPeer.LogIn());
        Settle(player);
        var before = Describe(player);
        (line.faultyPath, line.fault) = ("ExecuteCloudScript", Fault.LostAnswer);
        PassTime(player, TimeSpan.FromDays(1));
        line.fault = Fault.None;
        Do(player, "buy a tank", 0);
        Assert.That(Describe(player), Is.EqualTo(before));
    }

    [Test]
    public void ABoughtTankIsMarkedEvenWhenTheAnswerLacksTheOffers()
    {
        var player = StartGame("player");
        player.Run(static () => AccountPeer.LogIn());
        Settle(player);
        line.requests.Clear();
        player.Run(static () => Hub.store.OnTankStoreItemPurchased(new() { tankStoreItemIndex = 1 }));
        Assert.That(player.Run(static () => Hub.store.tankStoreItems[1].available), Is.False);
        Settle(player);
        Assert.That(line.requests, Has.Count.EqualTo(1), "the offers are asked for anew");
        Assert.That(player.Run(static () => Hub.store.tankStoreItems[1].available));
    }

    [Test]
    public void AResetLeavesNothingOfTheOldAccount()
    {
        var friend = StartGame("friend");
        friend.Run(static () => AccountPeer.LogIn());
        Settle(friend);
        var player = StartGame("player");
        player.Run(static () => AccountPeer.LogIn());
        Settle(player);
        GiveStars(player, 10);
        foreach (var (operation, argument) in _operations)
            Do(player, operation, argument);
        player.Run(GetPlayerId(friend), static id => SocialUser.localUser.SendFriendRequest(id));
        Settle(player);
        Assert.That(player.Run(static () => SocialUser.localUser.friends.count), Is.EqualTo(1));

        // Every kind of request is on its way when another player takes over.
        PassTime(player, TimeSpan.FromDays(2));
        for (int i = 0; i < AccountOperations.count; i++)
            player.Run(i, static operation => AccountOperations.Do(operation, 0));
        player.Run(GetDeviceId("newcomer"), static device => StoredSettings.Set("DeviceSecret", device));
        player.Run(static () => AccountPeer.LogInAnew());
        Settle(player);
        Settle(player);

        var control = StartGame("control");
        control.Run(static () => AccountPeer.LogIn());
        Settle(control);
        Assert.That(WithoutOffers(Describe(player)), Is.EqualTo(WithoutOffers(Describe(control))));
        Assert.That(player.Run(static () => SocialUser.localUser.friends.count), Is.Zero);
        Assert.That(player.Run(static () => Game.Settings.Tank.selectedSettings == null), "a new player is offered the first tank");

        player.Run(GetPlayerId(friend), static id => SocialUser.localUser.SendFriendRequest(id));
        Settle(player);
        Assert.That(player.Run(static () => SocialUser.localUser.friends.count), Is.EqualTo(1), "the new account gets its own friends");
    }

    private static int CountProducts() =>
        Hub.store.coinStoreItems.Count
        + Hub.store.gemStoreItems.Count
        + Hub.store.subscriptions.Count
        + Hub.store.organizedStarterPacks.Count;

    private static void Do(Peer player, string operation, int argument)
    {
        player.Run((operation, argument), static choice => AccountOperations.Do(choice.operation, choice.argument));
        Settle(player);
    }

    private static string Describe(Peer player) => player.Run(static () => AccountPeer.Describe());

    /// <summary>The tank store is rolled for each account.</summary>
    private static string WithoutOffers(string account) => account.Split("offers")[0];
}
