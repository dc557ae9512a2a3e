/*
 * Holds the friend in question from Show until the answer. Both answers end in Hide, which forgets
 * him, so a second yes while the popup is still disappearing does nothing.
 */
using Social;
using UIDesigner;

namespace Game.UI;

/// <summary>Asks before a friend is removed.</summary>
public sealed class FriendsListUnfriendPopup : Component, ILocalizedObject
{
    public TweenVisibleBase tweenVisible = null!;
    public Text descriptionText = null!;

    /// <summary>With a place for the name.</summary>
    public LocalizedString description = new();

    private SocialUserFriend? _friend;

    public void Show(SocialUserFriend friend)
    {
        _friend = friend;
        descriptionText.text = TextFormat.Apply(description, friend.name);
        tweenVisible.Show();
    }

    public void OnYesClicked()
    {
        // Has to precede Hide, which clears the friend.
        _friend?.Unfriend();
        Hide();
    }

    public void OnNoClicked() => Hide();

    public void Hide()
    {
        _friend = null;
        tweenVisible.Hide();
    }
}
