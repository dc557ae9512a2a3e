using Social;
using UIDesigner;

namespace Game.UI;

/// <summary>The card of a player: the name, the selected tank, and a button that sends a friend request.</summary>
public sealed class TankPlayer : Component, ILocalizedObject
{
    private const string noUserId = "0"; // what clients read for a player without an account

    /// <summary>Shown until the player has selected a tank.</summary>
    public Sprite? noSettingsSprite;
    public Text playerName = null!;
    public Image tankSettingsImage = null!;
    public Color defaultColor = Color.white;
    public Color localPlayerColor = Color.white;

    /// <summary>The background that marks the local player's card.</summary>
    public SceneObject? localPlayerGround;
    public SceneObject? requestFriendButton;

    /// <summary>Marks the card of a friend.</summary>
    public SceneObject? friendIcon;

    /// <summary>Replaces the local player's name.</summary>
    public LocalizedString youString = new();

    /// <summary>Receives the user id of the player for a friend request.</summary>
    public StringVariableReference friendRequestIdReference = new();

    private Game.TankPlayer.TankPlayerReference _player;
    private string? _name; // null until the name of this player is shown
    private Settings.Tank? _settings;

    protected override void OnCreate() => tankSettingsImage.sprite = noSettingsSprite;

    public void UpdatePlayer(Game.TankPlayer.TankPlayerReference player, bool localPlayer)
    {
        if (player != _player)
            Forget(player, localPlayer);
        if (player.isNullReference)
            return;
        string name = localPlayer ? youString.text : player.name ?? "";
        if (_name != name)
            playerName.text = _name = name;
        if (_settings != player.tankSettings)
        {
            _settings = player.tankSettings;
            tankSettingsImage.sprite = _settings?.tankImage ?? noSettingsSprite;
        }
        ShowFriendship(localPlayer);
    }

    // Called by the buttons.

    public void RequestFriend()
    {
        if (_player.isNullReference)
            return;
        requestFriendButton.OrNull()?.SetActive(false);
        if (HasAccount(_player))
            friendRequestIdReference.SetValue(_player.userId);
    }

    private void Forget(Game.TankPlayer.TankPlayerReference next, bool localPlayer)
    {
        _player = next;
        _name = null;
        _settings = null;
        tankSettingsImage.sprite = noSettingsSprite;
        playerName.color = localPlayer ? localPlayerColor : defaultColor;
        localPlayerGround.OrNull()?.SetActive(localPlayer);
    }

    /// <summary>Whoever has asked the player is no friend yet. Asking back makes both friends.</summary>
    private void ShowFriendship(bool localPlayer)
    {
        bool canBeFriend = !localPlayer && HasAccount(_player);
        var known = canBeFriend ? SocialUser.localUser.friends[_player.userId!] : null;
        bool isFriend = known is { friendStatus: not SocialUserFriendStatus.ReceievedRequest };
        bool isAsking = canBeFriend && friendRequestIdReference.value == _player.userId;
        requestFriendButton.OrNull()?.SetActive(canBeFriend && !isFriend && !isAsking);
        friendIcon.OrNull()?.SetActive(isFriend);
    }

    private static bool HasAccount(Game.TankPlayer.TankPlayerReference player) => player.userId is { Length: > 0 } and not noUserId;
}
