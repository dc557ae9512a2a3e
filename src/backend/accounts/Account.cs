using System.Text.Json.Serialization;

namespace Backend;

/// <summary>All that one player has and did. It is stored as JSON, so a new field needs no change of the database.</summary>
internal sealed class Account
{
    /// <summary>What others see of a player without a name.</summary>
    public const string nameless = "Player";

    [JsonIgnore]
    public string id = "";

    /// <summary>Null until the player chose one.</summary>
    [JsonIgnore]
    public string? name;

    /// <summary>The game server that admitted the player last. No other one may reward the player, also after a restart of the backend.</summary>
    public string? lobbyId;

    public int coins;
    public int gems;
    public int experience;
    public int tutorialIndex;
    public bool hasTutorialTank;

    /// <summary>The last day on which the player had a daily reward, counted from 1970 on, and when it ends where the player lives.</summary>
    public long day;
    public long dayEnd;

    public List<OwnedItem> items = [];
    public ChestSlot[] slots = [new(), new(), new(), new()];

    /// <summary>Unopened ones with their tiers, oldest first.</summary>
    public List<string> capsules = [];
    public FreeChestProgress freeChests = new();
    public StarChestProgress starChest = new();
    public long nextVIPChest;
    public int coinChestsToday;
    public long coinChestsDayEnd;
    public List<TankOffer> tankOffers = [];
    public long tankOffersEnd;

    /// <summary>When each pack of gems may be taken again.</summary>
    public Dictionary<string, long> packWaits = [];
    public List<Receipt> receipts = [];

    /// <summary>In the order in which they were entered.</summary>
    public List<FriendEntry> friends = [];
    public List<OpenedInvite> openedInvites = [];

    /// <summary>The number of the last invite that no longer counts, by the id of the player who sent it and then ended the friendship.</summary>
    public Dictionary<string, long> expiredInvites = [];

    public OwnedItem? FindItem(string itemId) => items.Find(item => item.itemId == itemId);

    public void AddCoins(int amount) => coins = (int)Math.Min((long)coins + amount, int.MaxValue);

    public void AddGems(int amount) => gems = (int)Math.Min((long)gems + amount, int.MaxValue);
}

/// <summary>A tank with its copies, a starter pack or a subscription.</summary>
internal sealed class OwnedItem
{
    public string itemId = "";
    public string instanceId = "";
    public long purchased;

    /// <summary>Copies of a tank. Once it has been upgraded, one of them is the tank itself.</summary>
    public int uses;
    public int upgradeLevel;

    /// <summary>0 for what stays for ever.</summary>
    public long expires;

    /// <summary>Copies that can pay for upgrades.</summary>
    [JsonIgnore]
    public int spareCopies => upgradeLevel > 0 ? uses - 1 : uses;

    /// <summary>
    /// Whether the player has it now. When the date of a purchase lies in the future, the computer's clock was ahead then, or is behind now.
    /// Until that date a subscription does not count, and the player may take another one.
    /// </summary>
    public bool IsValid(Clock clock) => expires == 0 || (clock.HasCome(purchased) && !clock.HasCome(expires));
}

/// <summary>One of the places for chests; without a chest it is empty.</summary>
internal sealed class ChestSlot
{
    /// <summary>With its tier, as "BlueChest_Tier1".</summary>
    public string? chest;

    /// <summary>0 until the timer has been started.</summary>
    public long opensAt;
}

internal sealed class FreeChestProgress
{
    public long firstOpened;
    public long lastOpened;
    public int opened;
}

internal sealed class StarChestProgress
{
    public long lastOpened;
    public int stars;
}

/// <summary>One offer of today's tank store.</summary>
internal sealed class TankOffer
{
    public string tank = "";
    public int copies;
    public bool inGems;
    public int cost;
    public bool bought;
}

/// <summary>An opened purchase of a pack that costs no virtual currency.</summary>
internal sealed class Receipt
{
    public string code = "";
    public string productId = "";
    public bool granted;
}

internal sealed class FriendEntry
{
    public const string confirmed = "confirmed";

    /// <summary>The other one was asked by this player.</summary>
    public const string requester = "requester";

    /// <summary>The other one asked this player.</summary>
    public const string requestee = "requestee";

    public string id = "";
    public string tag = "";
}

internal sealed class OpenedInvite
{
    public string inviter = "";
    public byte[] hash = [];
}
