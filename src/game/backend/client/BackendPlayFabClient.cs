/*
 * Sends the client's requests to the backend service and maps answers and errors to the game's
 * result types. A typical method names an operation, builds its request and gives ServiceRequests
 * a function that reads the answer, with the caller's callback. Logins meet in LogIn, which stores
 * the session ticket as the credential and tells SessionRenewal how to log in again. Functions of
 * the economy go through Execute, whose readers see failed requests as well as answers. Work on
 * game servers and lobbies is left to two helpers that the constructor ties to the same sender.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;
using Game.Settings;

namespace BackendPlatform.Client.Internal;

/// <summary>
/// Carries out what <see cref="BackendClientAPI"/> is asked for: one request of the backend service for each call, whose answer it
/// turns into a result of the game's own.
/// </summary>
public sealed class BackendPlayFabClient : BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabClient>
{
    /// <summary>The port of a game server whose listing names none.</summary>
    public int defaultServerPort = 7777;

    /// <summary>The id with which this device last logged in; empty before.</summary>
    public string player_device_id = "";

    /// <summary>
    /// Both helpers need this client, which a field initializer cannot pass, so the constructor
    /// makes them.
    /// </summary>
    internal readonly GameServerRequests servers;
    internal readonly LobbyChoice lobbyChoice;

    /// <summary>
    /// The one sender that logins, other requests and the helpers share, so a credential that LogIn
    /// sets is held in a single place. The connection is given as a function, not as a value,
    /// because the program may set it after this component was made.
    /// </summary>
    private readonly ServiceRequests _requests = new("client/", static () => BackendClientAPI.connection);
    private readonly SessionRenewal _session;

    /// <summary>
    /// The order of these steps matters, as each object is built from ones made before it.
    /// </summary>
    public BackendPlayFabClient()
    {
        // When the session ends, EndSession raises the public event with true after a renewed
        // login and false when the account is gone.
        _session = new(_requests, BackendClientAPI.EndSession);
        // The renewal is built on the sender and the sender calls the renewal, so one of the two
        // can only be connected afterwards.
        _requests.renewCredential = _session.Renew;
        servers = new(this, _requests);
        // Must follow the line that sets servers: before it the field is still null, and the null
        // would be handed over.
        lobbyChoice = new(this, servers);
    }

    // Logins and links.

    public void LogInWithDeviceId(bool createAccount, Action<ClientLoginResult>? onResult)
    {
        // Picks the login by platform. On Windows the check is false and the custom id is used; on
        // an iPhone the check and IsIOS are both true; what then remains is Android.
        if (!CheckForSupportedMobilePlatform())
            LoginWithCustom(createAccount, onResult);
        else if (OperatingSystem.IsIOS())
            LoginWithIOS(createAccount, onResult);
        else
            LoginWithAndroid(createAccount, onResult);
    }

    /// <summary>
    /// The last branch of LogInWithDeviceId relies on this list: a platform added here without a
    /// branch of its own there would log in as an Android device.
    /// </summary>
    private static bool CheckForSupportedMobilePlatform() => OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();

    /// <summary>
    /// Unlike the two mobile logins, this one sends only the id, without the model or the operating
    /// system.
    /// </summary>
    private void LoginWithCustom(bool createAccount, Action<ClientLoginResult>? onResult) =>
        LogIn("LoginWithCustomID", backend => new() { customId = UseDeviceId(backend) }, createAccount, onResult);

    /// <summary>
    /// The request is made by a function because the device id depends on the name of the backend,
    /// which is only known when the request is built.
    /// </summary>
    private void LoginWithAndroid(bool createAccount, Action<ClientLoginResult>? onResult) =>
        LogIn(
            "LoginWithAndroidDeviceID",
            backend =>
                new()
                {
                    androidDeviceId = UseDeviceId(backend),
                    androidDevice = Device.model,
                    operatingSystem = Device.operatingSystem,
                },
            createAccount,
            onResult
        );

    /// <summary>
    /// Works like the Android login, but the same id travels in deviceId and the model in
    /// deviceModel, as this operation has fields of its own.
    /// </summary>
    private void LoginWithIOS(bool createAccount, Action<ClientLoginResult>? onResult) =>
        LogIn(
            "LoginWithIOSDeviceID",
            backend =>
                new()
                {
                    deviceId = UseDeviceId(backend),
                    deviceModel = Device.model,
                    operatingSystem = Device.operatingSystem,
                },
            createAccount,
            onResult
        );

    /// <summary>
    /// Returns the id and also stores it for LinkDeviceId and LogInWithGooglePlayGames. This
    /// happens while the request is built, so the field is already set before the answer comes, and
    /// it stays set when the login fails.
    /// </summary>
    private string UseDeviceId(string backend) => player_device_id = Device.GetId(backend);

    /// <summary>
    /// Reads player_device_id when the request is built, not when the method is called. After a
    /// device login the stored id goes along; without one the field is null instead of an empty
    /// text.
    /// </summary>
    public void LogInWithGooglePlayGames(string serverAuthCode, bool createAccount, Action<ClientLoginResult>? onResult) =>
        LogIn(
            "LoginWithGoogleAccount",
            backend =>
                new()
                {
                    serverAuthCode = GetAuthCode(serverAuthCode, backend),
                    androidDeviceId = player_device_id == "" ? null : player_device_id, // the answer tells whether this device is linked, too
                },
            createAccount,
            onResult
        );

    /// <summary>
    /// Each backend gets a code of its own, as it gets a device id. Only older keys, which are no longer than a code, are shown as they are:
    /// copies of them lead to their accounts.
    /// </summary>
    private static string GetAuthCode(string key, string backend) =>
        key.Length > DerivedSecret.digits ? DerivedSecret.Make(key, backend) : key;

    /// <param name="makeRequest">Gets the name of the backend.</param>
    private void LogIn(string operation, Func<string, LoginRequest> makeRequest, bool createAccount, Action<ClientLoginResult>? onResult)
    {
        // Keeps the request that was built last, because LoginReader needs it next to the answer.
        // It is null only until the sender asks for the request, and no answer can come before
        // that, which is why the later use may rule out null.
        LoginRequest? login = null;
        _requests.SendSecret<LoginAnswer, ClientLoginResult>(
            operation,
            backend => login = MakeLogin(backend, createAccount),
            answer =>
            {
                // This function runs for a successful answer only. After an error ReadError runs
                // instead, and the credential and the remembered login stay as they were.
                var result = LoginReader.Read(answer, login!);
                // Set before the result is returned, and so before onResult runs: requests that
                // the callback sends already use the new session.
                _requests.credential = result.sessionTicket;
                // The remembered login never creates an account, whatever the caller chose. After
                // LogInWithDeviceId(true, ...) the first request has createAccount true, but a
                // renewal sends false; otherwise a deleted account would silently be replaced by a
                // new one. The player's id goes along to tell whose session it is.
                _session.Remember(operation, backend => MakeLogin(backend, createAccount: false), result.playerId);
                return result;
            },
            LoginReader.ReadError,
            onResult
        );

        // Its own createAccount parameter hides the one of LogIn, so that the first login and a
        // renewal can differ in this one value.
        LoginRequest MakeLogin(string backend, bool createAccount)
        {
            // Runs makeRequest anew for each login, so a renewal derives its device id or code
            // again for the backend that it is given.
            var request = makeRequest(backend);
            // While the settings asset is missing, the title is an empty text and the login is
            // still built, without an exception.
            request.titleId = BuildSettings.settings?.playfabTitleId ?? "";
            request.createAccount = createAccount;
            return request;
        }
    }

    /// <summary>
    /// Sends the id that UseDeviceId stored and gets none itself, so a device login has to come
    /// first; before one, the id sent is an empty text. The answer holds nothing to read: its
    /// arrival means true, and an error means false.
    /// </summary>
    public void LinkDeviceId(Action<bool>? onLinked) =>
        _requests.Send<Nothing, bool>(
            "LinkAndroidDeviceID",
            new LinkRequest
            {
                androidDeviceId = player_device_id,
                androidDevice = Device.model,
                operatingSystem = Device.operatingSystem,
            },
            static _ => true,
            static _ => false,
            onLinked
        );

    /// <summary>
    /// Has to derive the code with the same GetAuthCode as the login does. If the two differed, a
    /// later login would send another code than the one linked here.
    /// </summary>
    public void LinkGooglePlayGamesAccount(string serverAuthCode, Action<bool>? onLinked) =>
        _requests.SendSecret<Nothing, bool>(
            "LinkGoogleAccount",
            backend => new LinkRequest { serverAuthCode = GetAuthCode(serverAuthCode, backend) },
            static _ => true,
            static error =>
            {
                // The caller only learns false, so the log is where the code and the message of
                // the error can be found.
                Log.Info("Sign-In Not Linked: " + error.code);
                Log.Info(error.message);
                return false;
            },
            onLinked
        );

    /// <summary>
    /// Gives one pair for each entry of the answer, in the answer's order. Callers should match by
    /// googlePlayId, not by position in their own list. After an error pairs stays null, so error
    /// has to be checked first.
    /// </summary>
    public void GetIdsFromGooglePlayIds(List<string> googlePlayIds, Action<GetIdsForGooglePlayIdsResult>? onResult) =>
        _requests.Send<IdsFromSignInAnswer, GetIdsForGooglePlayIdsResult>(
            "GetPlayFabIDsFromGoogleIDs",
            new IdsFromSignInRequest { googleIds = googlePlayIds },
            static answer =>
                new()
                {
                    pairs = answer.data.ConvertAll(static pair => new GooglePlayIdPair
                    {
                        googlePlayId = pair.googleId,
                        playFabId = pair.playerId,
                    }),
                },
            static _ => new() { error = true },
            onResult
        );

    /// <summary>
    /// The confirmation is requested each time, so confirmationMessage goes out with every
    /// registration.
    /// </summary>
    public void RegisterForPushNotifications(string deviceToken, string confirmationMessage, Action<bool>? onRegistered) =>
        _requests.Send<Nothing, bool>(
            "AndroidDevicePushNotificationRegistration",
            new PushRegistrationRequest
            {
                deviceToken = deviceToken,
                sendPushNotificationConfirmation = true,
                confirmationMessage = confirmationMessage,
            },
            static _ => true,
            static _ => false,
            onRegistered
        );

    // The player and friends.

    public void SetPlayerDisplayName(string displayName, Action<UpdatePlayerDisplayNameResult>? onResult) =>
        _requests.Send<DisplayNameMessage, UpdatePlayerDisplayNameResult>(
            "UpdateUserTitleDisplayName",
            new DisplayNameMessage { displayName = displayName },
            static answer => new() { displayName = answer.displayName },
            static error => new() { error = true, errorMessage = error.message },
            onResult
        );

    /// <summary>
    /// The request names no player. The result's playerData comes from the answer's read-only user
    /// data, and inventory is null after a failure, not an empty inventory.
    /// </summary>
    public void GetPlayerInventory(Action<GetPlayerInventoryResult>? onResult) =>
        _requests.Send<InventoryAnswer, GetPlayerInventoryResult>(
            "GetUserInventory",
            new Nothing(),
            static answer =>
                new()
                {
                    displayName = answer.displayName,
                    inventory = InventoryReader.CreatePlayerInventory(answer.inventory, answer.virtualCurrency),
                    playerData = answer.userReadOnlyData,
                },
            onResult
        );

    /// <summary>
    /// The name in the result is the one asked for, not one from the answer, so a caller with
    /// several requests under way can tell them apart. An answer without a next reset gives the
    /// default DateTime, 0001-01-01, which callers read as a leaderboard that is never reset.
    /// </summary>
    public void GetLeaderboard(string statisticName, int startPos, int maxResults, Action<GetPlayerLeaderboardResult>? onResult) =>
        _requests.Send<LeaderboardAnswer, GetPlayerLeaderboardResult>(
            "GetLeaderboard",
            new LeaderboardRequest
            {
                statisticName = statisticName,
                startPosition = startPos,
                maxResultsCount = maxResults,
            },
            answer =>
                new()
                {
                    leaderboardName = statisticName,
                    nextReset = answer.nextReset ?? default,
                    players = answer.leaderboard.ConvertAll(static entry => new PlayerLeaderboardEntryItem
                    {
                        playerId = entry.playerId,
                        displayName = entry.displayName,
                        position = entry.position,
                        statValue = entry.statValue,
                    }),
                },
            onResult
        );

    /// <summary>
    /// Asks for a single entry. The pattern matches a list with at least one element, so an empty
    /// list gives null. An error gives null too, which means that callers cannot tell a failed
    /// request from a title without news.
    /// </summary>
    public void GetTitleNews(Action<GetTitleNewsResult?>? onResult) =>
        _requests.Send<NewsAnswer, GetTitleNewsResult?>(
            "GetTitleNews",
            new NewsRequest { count = 1 },
            static answer =>
                answer.news is not [var news, ..]
                    ? null
                    : new()
                    {
                        body = news.body,
                        newsId = news.newsId,
                        timestamp = news.timestamp,
                        title = news.title,
                    },
            static _ => null,
            onResult
        );

    /// <summary>
    /// The callback gets a bare text without an error flag, so an empty text is the sign of failure
    /// and has to be checked before the token is used.
    /// </summary>
    public void GetPhotonAuthenticationToken(string photonApplicationId, Action<string>? onResult) =>
        _requests.Send<TokenAnswer, string>(
            "GetPhotonAuthenticationToken",
            new TokenRequest { photonApplicationId = photonApplicationId },
            static answer => answer.photonCustomAuthenticationToken,
            static _ => "",
            onResult
        );

    /// <summary>
    /// Copies each friend in the order of the answer. The tags tell confirmed friends from open
    /// requests, so the list is not limited to confirmed ones.
    /// </summary>
    public void GetPlayerFriendsList(Action<GetPlayerFriendsListResult>? onResult) =>
        _requests.Send<FriendsAnswer, GetPlayerFriendsListResult>(
            "GetFriendsList",
            new Nothing(),
            static answer =>
                new()
                {
                    friends = answer.friends.ConvertAll(static friend => new GetPlayerFriendsListResultFriend
                    {
                        playerId = friend.playerId,
                        displayName = friend.titleDisplayName,
                        tags = friend.tags,
                    }),
                },
            onResult
        );

    /// <summary>
    /// The id is passed twice: within the arguments for the backend, and on its own for the result.
    /// </summary>
    public void SendFriendRequest(string friendId, bool force, Action<FriendRequestResult>? onResult) =>
        ChangeFriendship("friendRequest", friendId, CloudScriptArguments.FriendRequest(friendId, force), onResult);

    /// <summary>
    /// This call and the two after it send the friend's id alone and differ only in the function
    /// they name.
    /// </summary>
    public void AcceptFriendRequest(string friendId, Action<FriendRequestResult>? onResult) =>
        ChangeFriendship("acceptFriendRequest", friendId, CloudScriptArguments.Friend(friendId), onResult);

    /// <summary>
    /// Declining and unfriending are separate functions of the backend, although both take the same
    /// argument and give the same kind of result.
    /// </summary>
    public void DeclineFriendRequest(string friendId, Action<FriendRequestResult>? onResult) =>
        ChangeFriendship("declineFriendRequest", friendId, CloudScriptArguments.Friend(friendId), onResult);

    /// <summary>
    /// The callback gets only the outcome; a caller that shows the list of friends has to request
    /// it again or change its own copy.
    /// </summary>
    public void UnfriendRequest(string friendId, Action<FriendRequestResult>? onResult) =>
        ChangeFriendship("unfriendRequest", friendId, CloudScriptArguments.Friend(friendId), onResult);

    /// <summary>
    /// Tells a refusal from a failed request by the message. Success gives error false and refused
    /// false. A failed request reaches this reader from Execute with error true and an empty
    /// message, so refused is false. An error with a text, such as "too many", gives refused true.
    /// Putting a message into the failed result in Execute would therefore turn lost requests into
    /// refusals. The friend's id is filled in for all three.
    /// </summary>
    private void ChangeFriendship(string function, string friendId, JsonObject arguments, Action<FriendRequestResult>? onResult) =>
        Execute(
            function,
            arguments,
            answer =>
                new()
                {
                    friendId = friendId,
                    error = answer.error,
                    refused = answer.error && answer.resultMessage != "",
                },
            onResult
        );

    /// <summary>
    /// Null stands for any error; its code and message are dropped.
    /// </summary>
    public void CreateInvite(Action<string?>? onCode) =>
        _requests.Send<InviteMessage, string?>("CreateInvite", new Nothing(), static answer => answer.code, static _ => null, onCode);

    /// <summary>
    /// A refusal is known by the error's code here, not by its message as in ChangeFriendship,
    /// since this is an operation of its own and no function of the economy. The message is passed
    /// on for both kinds of error, while the friend's id and name stay empty.
    /// </summary>
    public void OpenInvite(string code, Action<OpenInviteResult>? onResult) =>
        _requests.Send<OpenInviteAnswer, OpenInviteResult>(
            "OpenInvite",
            new InviteMessage { code = code },
            static answer => new() { friendId = answer.friendId, friendName = answer.friendName },
            static error =>
                new()
                {
                    error = true,
                    refused = error.code == ServiceError.refused,
                    errorMessage = error.message,
                },
            onResult
        );

    // Stores.

    public void GetStoreItems(string storeId, Action<GetStoreItemsResult>? onResult) =>
        _requests.Send<StoreAnswer, GetStoreItemsResult>(
            "GetStoreItems",
            new StoreRequest { storeId = storeId },
            static answer =>
                new()
                {
                    items = answer.store.ConvertAll(static item => new GetStoreItemsResultItem
                    {
                        itemId = item.itemId,
                        customData = item.customData,
                        realCurrencyPrices = item.realCurrencyPrices,
                        virtualCurrencyPrices = item.virtualCurrencyPrices,
                    }),
                },
            onResult
        );

    /// <summary>
    /// An answer without items counts as an error even though the request itself succeeded, because
    /// there is no instance to report. Of several items, only the first reaches the caller.
    /// </summary>
    public void PurchaseItem(string itemId, string storeId, string virtualCurrency, int price, Action<PurchaseItemResult>? onResult) =>
        _requests.Send<PurchaseAnswer, PurchaseItemResult>(
            "PurchaseItem",
            new PurchaseRequest
            {
                itemId = itemId,
                storeId = storeId,
                virtualCurrency = virtualCurrency,
                price = price,
            },
            static answer =>
                answer.items is [var item, ..]
                    ? new() { itemId = item.itemId, itemInstanceId = item.itemInstanceId }
                    : new() { error = true },
            onResult
        );

    /// <summary>
    /// The answer carries nothing, so the result tells only success or failure, and the caller has
    /// to work out the remaining uses or read the inventory again.
    /// </summary>
    public void ConsumeItem(string itemInstanceId, int consumeCount, Action<ConsumeItemResult>? onResult) =>
        _requests.Send<Nothing, ConsumeItemResult>(
            "ConsumeItem",
            new ConsumeRequest { itemInstanceId = itemInstanceId, consumeCount = consumeCount },
            static _ => new(),
            static _ => new() { error = true },
            onResult
        );

    /// <summary>
    /// The first of two steps: the receipt in the result is what FinishPurchase needs to grant the
    /// goods. After an error the caller gets the message.
    /// </summary>
    public void StartPurchase(string productId, Action<StartPurchaseResult>? onResult) =>
        _requests.Send<StartPurchaseAnswer, StartPurchaseResult>(
            "StartPurchase",
            new StartPurchaseRequest { productId = productId },
            static answer => new() { receipt = answer.receipt, waitSeconds = answer.waitSeconds },
            static error => new() { error = true, errorMessage = error.message },
            onResult
        );

    /// <summary>
    /// A request can fail after the backend has carried it out, so false does not prove that
    /// nothing was granted. Keep the receipt until true arrives.
    /// </summary>
    public void FinishPurchase(string receipt, Action<bool>? onGranted) =>
        _requests.Send<Nothing, bool>(
            "FinishPurchase",
            new FinishPurchaseRequest { receipt = receipt },
            static _ => true,
            static _ => false,
            onGranted
        );

    /// <summary>
    /// The arguments are built at the time of the call. ReadStore also runs for a failed request
    /// and then gets a result with error set, so it must cope with an empty message.
    /// </summary>
    public void GetTankStore(Action<GetTankStoreResult>? onResult) =>
        Execute("GetTankStore", CloudScriptArguments.LocalTime(), TankStoreReader.ReadStore, onResult);

    /// <summary>
    /// The index is captured for the reader as well, so that the result can refer to the chosen
    /// offer without relying on the answer to repeat it.
    /// </summary>
    public void PurchaseFromTankStore(int tankIndex, Action<PurchaseFromTankStoreResult>? onResult) =>
        Execute(
            "PurchaseFromTankStore",
            CloudScriptArguments.Offer(tankIndex),
            answer => TankStoreReader.ReadPurchase(answer, tankIndex),
            onResult
        );

    // Tanks and chests.

    public void UpgradeTank(Tank tank, Action<UpgradeTankResult>? onResult) =>
        Execute("upgradeTank", CloudScriptArguments.Upgrade(tank), answer => CloudScriptReader.ReadUpgrade(answer, tank), onResult);

    /// <summary>
    /// The function behind it starts the timer of the slot; opening the chest is a separate call to
    /// OpenChest with the same index.
    /// </summary>
    public void UnlockChest(int chestIndex, Action<UnlockChestResult>? onResult) =>
        Execute("StartTimerSlotChest", CloudScriptArguments.ChestSlot(chestIndex), CloudScriptReader.ReadUnlockedChest, onResult);

    /// <summary>
    /// The choice to pay with gems goes only to the backend. The reader gets the index, but not
    /// that choice.
    /// </summary>
    public void OpenChest(int chestIndex, bool useGems, Action<OpenChestResult>? onResult) =>
        Execute(
            "OpenSlotChest",
            CloudScriptArguments.ChestSlot(chestIndex, useGems),
            answer => CloudScriptReader.ReadOpenedChest(answer, chestIndex),
            onResult
        );

    /// <summary>
    /// What the client calls engrams the backend calls pickups; the doubling is asked for in the
    /// arguments, not applied to the result here.
    /// </summary>
    public void OpenEngrams(bool doublePickups, Action<OpenEngramsResult>? onResult) =>
        Execute("OpenPickups", CloudScriptArguments.Pickups(doublePickups), CloudScriptReader.ReadEngrams, onResult);

    /// <summary>
    /// Without arguments, Execute leaves functionParameter null instead of sending an empty object.
    /// </summary>
    public void OpenFreeChest(Action<OpenFreeChestResult>? onResult) =>
        Execute("OpenFreeChest", null, CloudScriptReader.ReadFreeChest, onResult);

    /// <summary>
    /// Sends no count of stars, so the client makes no claim about its progress.
    /// </summary>
    public void OpenStarChest(Action<OpenStarChestResult>? onResult) =>
        Execute("OpenStarChest", null, CloudScriptReader.ReadStarChest, onResult);

    /// <summary>
    /// Sends the local time along, as GetTankStore and OpenCoinChest do, but OpenFreeChest and
    /// OpenStarChest do not.
    /// </summary>
    public void OpenVIPChest(Action<OpenVIPChestResult>? onResult) =>
        Execute("OpenVIPChest", CloudScriptArguments.LocalTime(), CloudScriptReader.ReadVIPChest, onResult);

    /// <summary>
    /// A plain bool has no room for an error, so a failed request shows up only as the value that
    /// the reader gives for it.
    /// </summary>
    public void CheckCoinChestAvailable(Action<bool>? onResult) =>
        Execute("IsCoinChestAvailable", null, CloudScriptReader.ReadCoinChestAvailable, onResult);

    /// <summary>
    /// Does not ask CheckCoinChestAvailable first. Things may change between the two requests, so
    /// an earlier true does not replace checking this result.
    /// </summary>
    public void OpenCoinChest(Action<OpenCoinChestResult>? onResult) =>
        Execute("OpenCoinChest", CloudScriptArguments.LocalTime(), CloudScriptReader.ReadCoinChest, onResult);

    /// <summary>
    /// The result holds the chest slots as JSON text, which the caller still has to parse, and the
    /// tutorial's index.
    /// </summary>
    public void GiveTutorialChest(Action<GiveTutorialChestResult>? onResult) =>
        Execute("GrantTutorialChest", null, CloudScriptReader.ReadTutorialChest, onResult);

    /// <summary>
    /// Takes no arguments, so the caller cannot choose the tank and has to take it from the result.
    /// </summary>
    public void GrantTutorialTank(Action<GrantTutorialTankResult>? onResult) =>
        Execute("GrantTutorialTank", null, CloudScriptReader.ReadTutorialTank, onResult);

    /// <summary>Runs a function of the economy and gives its plain answer; null when the request failed.</summary>
    public void ExecuteCloudScript(string function, JsonObject arguments, Action<ScriptAnswer?>? onAnswer) =>
        _requests.Send<ScriptAnswer, ScriptAnswer?>(
            "ExecuteCloudScript",
            new ScriptRequest { functionName = function, functionParameter = arguments.Deserialize<JsonElement>() },
            static answer => answer,
            static _ => null,
            onAnswer
        );

    /// <summary>Runs a function of the economy. Whatever goes wrong, the result is read from an answer with an error.</summary>
    private void Execute<TResult>(
        string function,
        JsonObject? arguments,
        Func<CloudScriptResult, TResult> read,
        Action<TResult>? onResult
    ) =>
        _requests.Send<ScriptAnswer, TResult>(
            "ExecuteCloudScript",
            new ScriptRequest { functionName = function, functionParameter = arguments?.Deserialize<JsonElement>() },
            answer => read(CloudScriptReader.ParseCloudScriptResult(answer)),
            _ => read(new() { error = true }),
            onResult
        );

    /// <summary>
    /// Uses no state of the component, but BackendClientAPI reaches it through the instance, so a
    /// first call there also creates the component.
    /// </summary>
    public T? DeserializeObject<T>(string? json) => ClientJson.Deserialize<T>(json);
}
