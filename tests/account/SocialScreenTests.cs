using Social;

namespace Tests.Account;

/// <summary>The screens that try the social features show friends, and pass on what is clicked.</summary>
public sealed class SocialScreenTests : AccountTest
{
    private Peer _ada = null!;

    [SetUp]
    public void LogIn()
    {
        _ada = StartGame("Ada");
        _ada.Run(static () => AccountPeer.LogIn());
        Settle(_ada);
    }

    [Test]
    public void ThePopupAsksAboutAnInviteFirstAndThenAboutARequest()
    {
        var ben = StartGame("Ben");
        ben.Run(static () => AccountPeer.LogIn());
        Settle(ben);
        ben.Run(static () => SocialUser.localUser.SetName("Ben", null));
        ben.Run(GetPlayerId(_ada), static id => SocialUser.localUser.SendFriendRequest(id));
        Settle(ben);

        _ada.Run(static () => AccountPeer.OpenPopup());
        _ada.Run(static () => SocialUser.localUser.OnReceivedFriendInviteMessage(new() { friendId = "1", friendName = "Carla" }));
        _ada.Run(static () => SocialUser.localUser.RefreshFriendsList());
        Settle(_ada);
        Assert.That(_ada.Run(static () => AccountPeer.popupText), Is.EqualTo("Carla wants to be your friend."));
        _ada.Run(static () => AccountPeer.popup.Decline());
        Settle(_ada);
        _ada.Run(static () => SocialUser.localUser.RefreshFriendsList());
        Settle(_ada);
        Assert.That(_ada.Run(static () => AccountPeer.popupText), Is.EqualTo("Ben wants to be your friend."));
        backend.holdsAnswers = true;
        _ada.Run(static () => AccountPeer.popup.Accept());
        _ada.Run(static () => SocialUser.localUser.friends.RefreshOnlineStatuses(new Dictionary<string, string>()));
        backend.holdsAnswers = false;
        backend.Deliver();
        Settle(_ada);
        Assert.That(_ada.Run(static () => SocialUser.localUser.friends[0]!.friendStatus.ToString()), Is.EqualTo("Friends"));
        Assert.That(_ada.Run(static () => AccountPeer.popup.tweenVisible.visible), Is.False, "the player has answered");
    }

    [Test]
    public void AfterANoThePopupAsksOnlyAboutLaterRequests()
    {
        SendRequest("Stranger1");
        SendRequest("Stranger2");
        _ada.Run(static () => AccountPeer.OpenPopup());
        Settle(_ada);
        Assert.That(_ada.Run(static () => AccountPeer.popup.tweenVisible.visible));
        _ada.Run(static () => AccountPeer.popup.Decline());
        Settle(_ada);
        Assert.That(_ada.Run(static () => SocialUser.localUser.friends.count), Is.EqualTo(1));
        Assert.That(_ada.Run(static () => AccountPeer.popup.tweenVisible.visible), Is.False, "the other one already waited");

        SendRequest("Friend");
        Assert.That(_ada.Run(static () => AccountPeer.popup.tweenVisible.visible));
    }

    private void SendRequest(string name)
    {
        var player = StartGame(name);
        player.Run(static () => AccountPeer.LogIn());
        Settle(player);
        player.Run(GetPlayerId(_ada), static id => SocialUser.localUser.SendFriendRequest(id));
        Settle(player);
        _ada.Run(static () => SocialUser.localUser.RefreshFriendsList());
        Settle(_ada);
    }

    [Test]
    public void FriendshipsAreMadeAndEndedOnTheScreen()
    {
        var ben = StartGame("Ben");
        ben.Run(static () => AccountPeer.LogIn());
        Settle(ben);
        _ada = StartGame("Ada", fresh: true); // only such a one can load scenes
        _ada.Run(static () => AccountPeer.LogIn());
        _ada.Run(static () => Scenes.Load("SocialTest"));
        Settle(_ada);
        _ada.Run(static () => AccountPeer.Find<TestSocialMenu>().Show());
        _ada.Run(GetPlayerId(ben), static id => AccountPeer.Find<TestSendFriendRequest>().playerIdField.text = id);
        _ada.Run(static () => AccountPeer.Find<TestSendFriendRequest>().Send());
        Settle(_ada);
        _ada.Run(static () =>
        {
            AccountPeer.Find<TestFriendsList>().selectedFriend = SocialUser.localUser.friends[0];
        });
        Settle(_ada);
        Assert.That(_ada.Run(static () => AccountPeer.Find<TestSelectedFriendInfo>().sentRequestDisplay.activeInHierarchy));
        Assert.That(_ada.Run(static () => AccountPeer.Find<TestFriendsListElement>().interactable), Is.False, "it is selected");
        _ada.Run(static () => AccountPeer.Find<TestSelectedFriendInfo>().Unfriend());
        Settle(_ada);
        Assert.That(_ada.Run(static () => SocialUser.localUser.friends.count), Is.Zero);
        Assert.That(_ada.Run(static () => AccountPeer.Find<TestSelectedFriendInfo>().sceneObject.activeInHierarchy), Is.False);
    }

    [Test]
    public void TheListPutsRequestsFirstThenThosePlaying()
    {
        var order = _ada.Run(static () =>
        {
            var list = new TestFriendsList();
            SocialUserFriend[] friends =
            [
                MakeFriend("sent", "requester", "lobby"),
                MakeFriend("offline", "confirmed", null),
                MakeFriend("playing", "confirmed", "lobby"),
                MakeFriend("asking", "requestee", null),
            ];
            return string.Join(" ", friends.Order(list).Select(static friend => friend.playerId));
        });
        Assert.That(order, Is.EqualTo("asking playing offline sent"));
    }

    private static SocialUserFriend MakeFriend(string id, string tag, string? gameId)
    {
        var friend = new SocialUserFriend(new() { playerId = id, tags = [tag] });
        SocialUser.SetUserOnlineStatus(friend, gameId == null ? SocialUserOnlineStatus.Offline : SocialUserOnlineStatus.Online, gameId);
        return friend;
    }
}
