using BackendPlatform.Client;
using BackendPlatform.Server;
using Game;
using Game.Matchmaking;
using UIDesigner;

namespace Tests.Account;

/// <summary>What players and servers do in a match. Runs inside a peer.</summary>
public static class MatchSteps
{
    /// <summary>The names of the chests and capsules that have arrived at the own tank.</summary>
    public static string collected { get; private set; } = "";
    public static string events { get; private set; } = "";

    /// <param name="port">Of the relay in front of the server.</param>
    public static void Join(int port) =>
        Matchmaker.GetBestTicket(
            ticket => MenuVariableUpdater.OnGetTicket(ticket with { port = port }),
            static error => Assert.Fail("No ticket: " + error),
            regionName: null
        );

    public static void Spawn()
    {
        var player = TankPlayerController.localPlayerController!.player;
        player.onChestCollected -= OnCollected;
        player.onEngramCollected -= OnCollected;
        player.onChestCollected += OnCollected;
        player.onEngramCollected += OnCollected;
        Assert.That(player.SpawnTank(player.position.X, player.position.Y));
    }

    /// <summary>On the server, which can ignore where the player looks.</summary>
    public static void SpawnBeside(string userId, string other)
    {
        var place = Find(other).position;
        Find(userId).SpawnTank(place.X + 2, place.Y, force: true);
    }

    public static void TakeEmojiFromPlayers(int index) => EmojiSettings.emojiSettings[index].isDefault = false;

    public static void BuyAllOffers()
    {
        for (int i = 0; i < SocialUserTankUpgradeProgressCollection.store.tankStoreItems.Count; i++)
            SocialUserTankUpgradeProgressCollection.PurchaseTankStoreItem(i);
    }

    public static void UpgradeAll()
    {
        foreach (var tank in Game.Settings.Tank.tanks)
            if (SocialUserTankUpgradeProgressCollection.progressionCollection[tank].owned)
                SocialUserTankUpgradeProgressCollection.UpgradeTank(
                    SocialUserTankUpgradeProgressCollection.progressionCollection[tank],
                    null
                );
    }

    public static void PressEmojiButton(int index) =>
        GlobalVariableCollection.variableCollections[nameof(HUDVariables)]!.intVariables[HUDVariables.usingEmojiIndex]!.SetValue(index);

    /// <summary>The player with this id in the backend.</summary>
    public static TankPlayer Find(string userId)
    {
        for (int i = 0; i < TankPlayer.playerCount; i++)
            if (TankPlayer.GetPlayer(i).userId == userId)
                return TankPlayer.GetPlayer(i);
        throw new AssertionException("No player has the id " + userId);
    }

    public static void Hit(string victim, string attacker, int damage = 1) => Find(victim).tank.Damage(new(Find(attacker)), damage);

    /// <summary>The first heap of the arena that is in play.</summary>
    public static void HitHeap(string attacker)
    {
        var heaps = new List<StaticResource>();
        Scenes.FindAll(heaps);
        heaps[0].Damage(new(Find(attacker)), 1, predicted: false);
    }

    /// <summary>The name of the last capsule that the backend granted.</summary>
    public static string givenCapsule { get; private set; } = "";

    public static void GiveCapsule(string userId) =>
        BackendServerAPI.GivePlayerEngram(
            userId,
            SkirmoraServerVars.vars.scriptPassword,
            static result => givenCapsule = result.engramName
        );

    /// <summary>A server that asks something as a player fails the test.</summary>
    public static void ForbidClientRequests() =>
        BackendClientAPI.connection = new DirectConnection(static (path, _, _, _) => Log.Error("A server asks as a player: " + path));

    public static void StartKillLog(string folder)
    {
        Game.Analytics.folder = folder;
        Game.Analytics.Initialize("lobby");
    }

    public static void NoteEvents() =>
        Engine.Analytics.onEvent += static (name, values) =>
            events += name + string.Concat(values?.Select(static value => $" {value.Key} {value.Value}") ?? []) + "\n";

    public static string? GetShownEmoji(string userId) => Find(userId).tank.transform!.GetComponent<PlayerTank>()!.currentEmoji?.name;

    private static void OnCollected(Asset drop) => collected += drop.name + " ";
}
