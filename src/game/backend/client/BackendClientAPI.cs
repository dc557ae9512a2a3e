using BackendPlatform.Client.Internal;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;
using Game.Settings;

namespace BackendPlatform.Client;

/// <summary>
/// The client's requests to the backend. Each callback runs exactly once, on the main thread, in a later frame than the call. It
/// may be null.
/// </summary>
public static class BackendClientAPI
{
    private const string matchmakingRegion = "USEast";

    /// <summary>Leads to the backend. The program chooses it at its start.</summary>
    public static IBackendConnection connection { get; set; } = new NoBackendConnection();

    /// <summary>
    /// The backend had ended the player's session. True when the game has logged in to the same account again, false when the account is
    /// gone.
    /// </summary>
    public static event Action<bool>? onSessionEnded;

    private static BackendPlayFabClient client => BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabClient>.instance;

    // Logins and links.

    /// <param name="createAccount">Otherwise a device without an account gets an error with noAccount.</param>
    public static void LogInWithDeviceId(bool createAccount, Action<ClientLoginResult>? onResult) =>
        client.LogInWithDeviceId(createAccount, onResult);

    public static void LogInWithGooglePlayGames(string serverAuthCode, bool createAccount, Action<ClientLoginResult>? onResult) =>
        client.LogInWithGooglePlayGames(serverAuthCode, createAccount, onResult);

    /// <summary>Links the device id of the last login by device to the account.</summary>
    public static void LinkDeviceId(Action<bool>? onLinked) => client.LinkDeviceId(onLinked);

    public static void LinkGooglePlayGamesAccount(string serverAuthCode, Action<bool>? onLinked) =>
        client.LinkGooglePlayGamesAccount(serverAuthCode, onLinked);

    public static void GetIdsFromGooglePlayIds(List<string> googlePlayIds, Action<GetIdsForGooglePlayIdsResult>? onResult) =>
        client.GetIdsFromGooglePlayIds(googlePlayIds, onResult);

    // The player.

    public static void UpdatePlayerDisplayName(string displayName, Action<UpdatePlayerDisplayNameResult>? onResult) =>
        client.SetPlayerDisplayName(displayName, onResult);

    public static void GetPlayerInventory(Action<GetPlayerInventoryResult>? onResult) => client.GetPlayerInventory(onResult);

    public static void GetLeaderboard(string statisticName, int startPos, int maxResults, Action<GetPlayerLeaderboardResult>? onResult) =>
        client.GetLeaderboard(statisticName, startPos, maxResults, onResult);

    /// <summary>The newest news; null when there is none.</summary>
    public static void GetTitleNews(Action<GetTitleNewsResult?>? onResult) => client.GetTitleNews(onResult);

    public static void GetPhotonAuthenticationToken(string photonApplicationId, Action<string>? onResult) =>
        client.GetPhotonAuthenticationToken(photonApplicationId, onResult);

    // Friends.

    public static void GetPlayerFriendsList(Action<GetPlayerFriendsListResult>? onResult) => client.GetPlayerFriendsList(onResult);

    /// <param name="force">Confirms at once; only the sender of an invite that this player opened accepts that.</param>
    public static void SendFriendRequest(string friendId, bool force, Action<FriendRequestResult>? onResult) =>
        client.SendFriendRequest(friendId, force, onResult);

    public static void AcceptFriendRequest(string friendId, Action<FriendRequestResult>? onResult) =>
        client.AcceptFriendRequest(friendId, onResult);

    public static void DeclineFriendRequest(string friendId, Action<FriendRequestResult>? onResult) =>
        client.DeclineFriendRequest(friendId, onResult);

    public static void UnfriendRequest(string friendId, Action<FriendRequestResult>? onResult) =>
        client.UnfriendRequest(friendId, onResult);

    // Invites, for the deep links.

    /// <summary>The code of a new invite; null when the request failed.</summary>
    public static void CreateInvite(Action<string?>? onCode) => client.CreateInvite(onCode);

    public static void OpenInvite(string code, Action<OpenInviteResult>? onResult) => client.OpenInvite(code, onResult);

    // Stores.

    public static void GetStoreItems(string storeId, Action<GetStoreItemsResult>? onResult) => client.GetStoreItems(storeId, onResult);

    public static void PurchaseItem(
        string itemId,
        string storeId,
        string virtualCurrency,
        int price,
        Action<PurchaseItemResult>? onResult
    ) => client.PurchaseItem(itemId, storeId, virtualCurrency, price, onResult);

    public static void ConsumeItem(string itemInstanceId, int consumeCount, Action<ConsumeItemResult>? onResult) =>
        client.ConsumeItem(itemInstanceId, consumeCount, onResult);

    public static void GetTankStore(Action<GetTankStoreResult>? onResult) => client.GetTankStore(onResult);

    public static void PurchaseFromTankStore(int tankIndex, Action<PurchaseFromTankStoreResult>? onResult) =>
        client.PurchaseFromTankStore(tankIndex, onResult);

    // Packs that cost no virtual currency, for the purchasing service.

    public static void StartPurchase(string productId, Action<StartPurchaseResult>? onResult) => client.StartPurchase(productId, onResult);

    /// <summary>Grants what the receipt stands for. Repeating a call that failed is safe.</summary>
    public static void FinishPurchase(string receipt, Action<bool>? onGranted) => client.FinishPurchase(receipt, onGranted);

    // Tanks and chests.

    public static void UpgradeTank(Tank tank, Action<UpgradeTankResult>? onResult) => client.UpgradeTank(tank, onResult);

    public static void UnlockChest(int chestIndex, Action<UnlockChestResult>? onResult) => client.UnlockChest(chestIndex, onResult);

    public static void OpenChest(int chestIndex, bool useGems, Action<OpenChestResult>? onResult) =>
        client.OpenChest(chestIndex, useGems, onResult);

    public static void OpenEngrams(bool doublePickups, Action<OpenEngramsResult>? onResult) => client.OpenEngrams(doublePickups, onResult);

    public static void OpenFreeChest(Action<OpenFreeChestResult>? onResult) => client.OpenFreeChest(onResult);

    public static void OpenStarChest(Action<OpenStarChestResult>? onResult) => client.OpenStarChest(onResult);

    public static void OpenVIPChest(Action<OpenVIPChestResult>? onResult) => client.OpenVIPChest(onResult);

    public static void CheckCoinChestAvailable(Action<bool>? onResult) => client.CheckCoinChestAvailable(onResult);

    public static void OpenCoinChest(Action<OpenCoinChestResult>? onResult) => client.OpenCoinChest(onResult);

    public static void GiveTutorialChest(Action<GiveTutorialChestResult>? onResult) => client.GiveTutorialChest(onResult);

    public static void GrantTutorialTank(Action<GrantTutorialTankResult>? onResult) => client.GrantTutorialTank(onResult);

    // Game servers.

    /// <summary>Lets the backend choose a server.</summary>
    public static void Matchmake(string buildVersion, Action<ClientMatchmakeResult>? onResult) =>
        client.servers.Matchmake(buildVersion, matchmakingRegion, onResult);

    /// <param name="getServerAddress">Pings the server to find the better one of its addresses.</param>
    public static void JoinMatch(string lobbyId, Action<ClientMatchmakeResult>? onResult, bool getServerAddress) =>
        client.servers.JoinMatch(lobbyId, onResult, getServerAddress);

    /// <summary>The running servers, of one region or of all; null when the request failed.</summary>
    public static void GetAvailableGamesList(Action<GamesAnswer?>? onResult, string? regionFilter = null) =>
        client.servers.GetAvailableGamesList(onResult, regionFilter);

    // The backend's own, simpler matchmaker. The game does not use it.

    public static bool foundPreferredRegion => client.lobbyChoice.foundPreferredRegion;

    public static void FindPreferredRegion() => client.lobbyChoice.FindPreferredRegion();

    /// <summary>The servers to try, in this order; null when no region or no list could be had.</summary>
    public static void FindPreferredLobby(Action<List<MatchmadeLobby>?> onResult, MatchmakingSettings settings) =>
        client.lobbyChoice.FindPreferredLobby(onResult, settings);

    public static void JoinMatch(Action<ClientMatchmakeResult>? onResult, MatchmakingSettings settings) =>
        client.lobbyChoice.JoinMatch(onResult, settings);

    internal static void EndSession(bool renewed) => Events.Raise(onSessionEnded, renewed);

    /// <summary>Null for a text that is empty, invalid or of another shape.</summary>
    public static T? DeserializeObject<T>(string? json) => client.DeserializeObject<T>(json);
}
