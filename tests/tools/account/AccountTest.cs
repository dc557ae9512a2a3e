using Backend;
using BackendPlatform.Service;
using Game;
using Game.Drops;
using Tests.BackendTests;

namespace Tests.Account;

/// <summary>What tests of the account share: a real backend with the game's own economy, and games that log in to it.</summary>
public abstract class AccountTest : BackendTest
{
    /// <summary>Rich enough to try everything.</summary>
    protected const int coins = 20_000;
    protected const int gems = 2_000;

    /// <summary>Fails requests in the way that a test chooses.</summary>
    protected readonly FaultyLine line = new();

    private static Catalogue? _catalogue;
    private string _lobby = "";

    [SetUp]
    public void UseTheGamesEconomy()
    {
        backend.Dispose();
        backend = new(ReadCatalogue() with { newAccountCoins = coins, newAccountGems = gems });
        line.Begin(backend);
        _lobby = AskAsServer<StartServerAnswer>("StartServer", new Nothing()).lobbyId;
    }

    public static Catalogue ReadCatalogue()
    {
        if (_catalogue != null)
            return _catalogue;
        Resources.Open(ContentFolder.path, typeof(Startup).Assembly);
        _catalogue = CatalogueReader.Read()!;
        Resources.Open("");
        return _catalogue;
    }

    /// <summary>A game on a device of this name, as after its start.</summary>
    /// <param name="profile">The folder where it stores its settings; null to forget them.</param>
    /// <param name="fresh">With stores that were never loaded, and with the calls of each frame.</param>
    protected Peer StartGame(string device, string? profile = null, bool fresh = false)
    {
        var peer = Peer.Take("account " + device, fresh);
        peer.Run((line.send, GetDeviceId(device), profile), static start => AccountPeer.Start(start.send, start.Item2, start.profile));
        return peer;
    }

    /// <summary>Long enough for every answer, and for what follows from it.</summary>
    protected static void Settle(Peer player) => Peer.Step(seconds: 0.8, frames: 30, player);

    /// <summary>The player's clock follows the backend's with the next answer.</summary>
    protected void PassTime(Peer player, TimeSpan time)
    {
        backend.time.Advance(time);
        player.Run(static () => AccountOperations.Do("refresh the inventory"));
        Settle(player);
    }

    // What a match gives, and how the player hears of it.

    protected void GiveChest(Peer player)
    {
        if (Grant<GiveChestAnswer>("GivePlayerChest", player) is not { } given)
            return;
        var slot = given.chestSlots!.Value.GetProperty("Slots")[given.chestIndex];
        bool locked = !slot.TryGetProperty("OpenAtTime", out var time) || time.GetInt64() == 0;
        player.Run(
            (slot.GetProperty("Chest").GetString()!, given.chestIndex, locked),
            static drop => Hub.OnChestDropped(Chest.Get(drop.Item1, out var tier)!, tier, drop.chestIndex, drop.locked)
        );
    }

    protected void GiveEngram(Peer player)
    {
        if (Grant<GiveEngramAnswer>("GivePlayerEngram", player) is { } given)
            player.Run(given.engramName, static name => Hub.engramInventory.OnEngramDropped(Engram.Get(name)!));
    }

    protected void GiveStars(Peer player, int stars)
    {
        if (Grant<GiveStarsAnswer>("GivePlayerStars", player, stars) is { } given)
            player.Run(given.stars, static stars => Hub.OnStarGiven(stars));
    }

    protected static string GetPlayerId(Peer player) => player.Run(static () => Social.SocialUser.localUser.playerId)!;

    /// <summary>Null when the backend refused.</summary>
    private T? Grant<T>(string operation, Peer player, int stars = 0)
        where T : class
    {
        var playerId = GetPlayerId(player);
        KeepAlive(_lobby);
        backend.Admit(_lobby, playerId);
        var request = new PlayerRequest
        {
            lobbyId = _lobby,
            playerId = playerId,
            password = AskAsServer<TitleDataAnswer>("GetTitleData", new Nothing()).data["scriptPassword"],
            stars = stars,
        };
        return TryAsServer<T>(operation, request).answer;
    }
}
