using BackendPlatform;
using BackendPlatform.Client;
using BackendPlatform.ClientModels;
using Game;
using PushNotifications;

namespace Social;

/// <summary>The player of this device: logs in to the backend, and keeps what the login returned, the name and the friends.</summary>
public sealed partial class SocialUserLocal : SocialUser
{
    /// <summary>After a pause that is longer, the player logs in anew.</summary>
    private const double longestPause = 10;

    /// <summary>Seconds until the inventory is asked for again after a failure.</summary>
    private const double inventoryRetryDelay = 30;

    /// <summary>All that the login returned is set.</summary>
    public event Action? onLogInSuccess;

    /// <summary>With a sentence for the player.</summary>
    public event Action<string>? onLogInFailure;

    /// <summary>The sign-in failed, or this device has no account yet: the player chooses how to log in.</summary>
    public event Action? onGooglePlayLoginFailed;

    /// <summary>Logged out; everything of the old account is gone.</summary>
    public event Action? onReset;
    public event Action? onNameChanged;
    public event Action? onInventoryRefreshed;
    public event Action? onPlayerDataRefreshed;
    public event Action? onCurrencyRefreshed;
    public event Action? onReceivedFriendInvitesRefreshed;

    public FriendsList friends { get; }
    public bool loggedIn { get; private set; }
    public bool linkedWithDevice { get; private set; }
    public bool linkedWithGooglePlayGames { get; private set; }

    // Never null. They are replaced as a whole, so hold on to none of them.
    public List<InventoryItem> inventoryItems { get; private set; } = [];
    public Dictionary<string, string> titleData { get; private set; } = [];
    public Dictionary<string, string> playerData { get; private set; } = [];

    /// <summary>Balances by <see cref="Currency"/>.</summary>
    public Dictionary<string, int> currencies { get; private set; } = [];

    /// <summary>Invites that the player has not answered yet, the oldest first.</summary>
    public List<ReceivedFriendInviteMessage> receivedFriendInviteMessages { get; private set; } = [];

    private readonly SignIn _signIn;

    /// <summary>Counts the resets. An answer to a request from before the last one belongs to the old account.</summary>
    private int _generation;
    private bool _refreshingFriends;

    /// <summary>When to ask for the inventory after a failure; 0 without one.</summary>
    private double _inventoryRetryTime;

    /// <summary>The minimum date when the last pause must not count.</summary>
    private DateTime _pausedTime;

    public SocialUserLocal()
    {
        friends = new();
        _signIn = new(this);
        InitializeVariables();
        BackendClientAPI.onSessionEnded += OnSessionEnded;
        var listener = new SceneObject("_socialUserSceneListener");
        Scenes.Keep(listener);
        listener.AddComponent<SocialUserSceneListener>();
    }

    // Logging in and out.

    /// <summary>Logs in automatically at the start, if this device has an account.</summary>
    public void Initialize() => _signIn.Initialize();

    /// <summary>Logs in as a guest, by the device's id. Makes an account if there is none.</summary>
    public void DeviceLogIn()
    {
        if (!loggedIn)
            BackendClientAPI.LogInWithDeviceId(createAccount: true, UntilReset<ClientLoginResult>(OnLoggedIn));
    }

    public void GooglePlayLogIn() => _signIn.LogIn();

    public void GooglePlayLogOut() => _signIn.LogOut();

    public void Reset()
    {
        _generation++;
        _refreshingFriends = false;
        _inventoryRetryTime = 0;
        ((IFriendsListInternal)friends).Reset();
        InitializeVariables();
        loggedIn = false;
        linkedWithDevice = false;
        linkedWithGooglePlayGames = false;
        Events.Raise(onReset);
    }

    /// <summary>For platforms that suspend the game. A desktop never does: whoever looks at another window plays on.</summary>
    public void OnPauseChanged(bool paused)
    {
        if (!loggedIn)
            return;
        if (paused)
        {
            bool excused = Game.Ads.AdManager.viewingAd || SocialUserTankUpgradeProgressCollection.makingPurchase;
            _pausedTime = excused ? DateTime.MinValue : UtcClock.now;
        }
        else if (_pausedTime > DateTime.MinValue && (UtcClock.now - _pausedTime).TotalSeconds > longestPause)
            Reset();
    }

    public void OnFrame()
    {
        PushNotificationManager.UpdateRegistration();
        if (_inventoryRetryTime > 0 && Time.unscaledTime >= _inventoryRetryTime)
            RefreshInventory();
    }

    /// <summary>The handler, for an answer that must be ignored once the player has logged out.</summary>
    internal Action<T> UntilReset<T>(Action<T> onAnswer)
    {
        int generation = _generation;
        return answer =>
        {
            if (generation == _generation)
                onAnswer(answer);
        };
    }

    private void InitializeVariables()
    {
        inventoryItems = [];
        titleData = [];
        playerData = [];
        currencies = [];
        receivedFriendInviteMessages = [];
    }

    private void OnSessionEnded(bool renewed)
    {
        if (!loggedIn)
            return;
        if (renewed)
            RefreshInventory(); // the player may have changed it on another computer
        else
            Reset();
    }

    private void OnLoggedIn(ClientLoginResult result)
    {
        if (result.error)
        {
            Events.Raise(onLogInFailure, result.errorMessage);
            return;
        }
        loggedIn = true;
        linkedWithDevice = result.linkedWithDevice;
        linkedWithGooglePlayGames = result.linkedWithGooglePlayGames;
        playerId = result.playerId;
        name = result.displayName;
        Events.Raise(onNameChanged);
        onlineStatus = SocialUserOnlineStatus.Online;
        RefreshFriendsList();
        titleData = result.titleData;
        playerData = result.playerData;
        inventoryItems = result.inventory.items;
        currencies = result.inventory.virtualCurrency;
        Events.Raise(onLogInSuccess);
        Events.Raise(onInventoryRefreshed);
        Events.Raise(onCurrencyRefreshed);
    }

    // The player's name and inventory.

    /// <param name="onAnswered">Whether the name was accepted, and otherwise a sentence for the player.</param>
    /// <returns>False for an empty name or the current one; nothing is asked then.</returns>
    public bool SetName(string? newName, Action<bool, string?>? onAnswered)
    {
        if (string.IsNullOrEmpty(newName) || newName == name)
            return false;
        BackendClientAPI.UpdatePlayerDisplayName(
            newName,
            UntilReset<UpdatePlayerDisplayNameResult>(result =>
            {
                if (result.error || result.displayName != newName)
                {
                    RefreshInventory(); // only the answer may have been lost
                    onAnswered?.Invoke(false, result.errorMessage);
                    return;
                }
                SetName(newName);
                onAnswered?.Invoke(true, null);
            })
        );
        return true;
    }

    /// <summary>Only on this device; the backend is not asked.</summary>
    public void SetName(string newName)
    {
        name = newName;
        Events.Raise(onNameChanged);
    }

    /// <summary>
    /// Also called after a request that failed. The backend may have done it all the same, and only its answer was lost: then the next
    /// request would be refused for what the game does not know. So a refresh that fails is repeated.
    /// </summary>
    public void RefreshInventory()
    {
        _inventoryRetryTime = 0;
        BackendClientAPI.GetPlayerInventory(UntilReset<GetPlayerInventoryResult>(OnGetPlayerInventory));
    }

    private void OnGetPlayerInventory(GetPlayerInventoryResult result)
    {
        if (result.error || result.inventory is not { } inventory)
        {
            _inventoryRetryTime = Time.unscaledTime + inventoryRetryDelay;
            return;
        }
        if (result.displayName is { } knownName && knownName != name)
            SetName(knownName);
        inventoryItems = inventory.items;
        currencies = inventory.virtualCurrency;
        Events.Raise(onInventoryRefreshed);
        playerData = result.playerData;
        Events.Raise(onPlayerDataRefreshed);
    }

    // Friends.

    public void SendFriendRequest(string friendId) => BackendClientAPI.SendFriendRequest(friendId, force: false, OnFriendChanged());

    public override void AcceptFriendRequest(string friendId) => BackendClientAPI.AcceptFriendRequest(friendId, OnFriendAnswered(friendId));

    public override void DeclineFriendRequest(string friendId) =>
        BackendClientAPI.DeclineFriendRequest(friendId, OnFriendAnswered(friendId));

    public override void Unfriend(string friendId) => BackendClientAPI.UnfriendRequest(friendId, OnFriendChanged());

    /// <summary>Ignored while the last refresh is not answered.</summary>
    public void RefreshFriendsList()
    {
        if (_refreshingFriends)
            return;
        _refreshingFriends = true;
        BackendClientAPI.GetPlayerFriendsList(UntilReset<GetPlayerFriendsListResult>(OnFriendsListRefreshed));
    }

    private Action<FriendRequestResult> OnFriendChanged() =>
        UntilReset<FriendRequestResult>(result =>
        {
            if (!result.error)
                RefreshFriendsList();
        });

    /// <summary>After a failure the player is asked again.</summary>
    private Action<FriendRequestResult> OnFriendAnswered(string friendId)
    {
        var onChanged = OnFriendChanged();
        if (friends[friendId] is not { } friend)
            return onChanged;
        friend.dismissed = true;
        return result =>
        {
            friend.dismissed = !result.error;
            onChanged(result);
        };
    }

    private void OnFriendsListRefreshed(GetPlayerFriendsListResult result)
    {
        _refreshingFriends = false;
        if (!result.error && result.friends is { } entries)
            ((IFriendsListInternal)friends).OnFriendsUpdated(entries);
    }
}
