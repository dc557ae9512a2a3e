using Social;
using UIDesigner;

namespace Game.UI;

/// <summary>Asks before a friend request is sent to another player of the match.</summary>
public sealed class SendFriendInvite : Component, ILocalizedObject
{
    public Text descriptionText = null!;

    /// <summary>With a place for the name.</summary>
    public LocalizedString description = new();

    /// <summary>The id of the player to ask. Screens set it to open the question, and the answer clears it.</summary>
    [Authored]
    private StringVariableReference _friendRequestIdReference = new();

    protected override void OnCreate()
    {
        _friendRequestIdReference.SetValue(null!); // the last match may have ended during the question
        _friendRequestIdReference.AddValueChangeListener(ShowName, execute: false);
    }

    protected override void OnRemove() => _friendRequestIdReference.RemoveValueChangeListener(ShowName);

    public void OnYesClicked()
    {
        var playerId = _friendRequestIdReference.value;
        _friendRequestIdReference.SetValue(null!);
        if (!string.IsNullOrEmpty(playerId)) // a second click while the question fades out
            SocialUser.localUser.SendFriendRequest(playerId);
    }

    public void OnNoClicked() => _friendRequestIdReference.SetValue(null!);

    private void ShowName()
    {
        for (int i = 0; i < Game.TankPlayer.playerCount; i++)
            if (Game.TankPlayer.GetPlayer(i) is { userId: { } id, name: var name } && id == _friendRequestIdReference.value)
                descriptionText.text = TextFormat.Apply(description, name ?? "");
    }
}
