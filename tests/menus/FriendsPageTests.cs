using Game;
using Social;
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>The menu's page of friends, against the real backend.</summary>
public sealed class FriendsPageTests : AccountTest
{
    private Peer _ada = null!;
    private Peer _ben = null!;

    [SetUp]
    public void OpenThePage()
    {
        _ben = StartGame("Ben");
        _ben.Run(static () => AccountPeer.LogIn());
        Settle(_ben);
        _ben.Run(static () => SocialUser.localUser.SetName("Ben", null));
        _ada = StartGame("Ada", fresh: true);
        _ada.Run(static () =>
        {
            Input.screenSize = new(1280, 720);
            FinishedTutorial.Pretend();
            Startup.Prepare();
            Scenes.Load("Menu");
        });
        Do("click Choice/Guest", "click Tabs/FriendsTab", "await FriendsPage/Nobody");
    }

    [Test]
    public void ARequestIsAnsweredAndAFriendRemoved()
    {
        _ben.Run(GetPlayerId(_ada), static id => SocialUser.localUser.SendFriendRequest(id));
        Settle(_ben);
        _ada.Run(static () => SocialUser.localUser.RefreshFriendsList());
        Do("await AskingFriend", "wait 0.5");
        Assert.That(Describe(), Is.EqualTo("friends 1, received 1, offline 0"));
        Do("press Y", "await OfflineFriend", "wait 0.5");
        Assert.That(Describe(), Is.EqualTo("friends 1, received 0, offline 1"));

        Do("click OfflineFriend/Remove", "await Unfriend/Question", "wait 0.5");
        var sentence = _ada.Run(static () => AccountPeer.Find<Game.UI.FriendsListUnfriendPopup>().descriptionText.text);
        Assert.That(sentence, Is.EqualTo("Do you want to remove Ben as a friend?"));
        Do("press Y", "await FriendsPage/Nobody");
        Assert.That(Describe(), Is.EqualTo("friends 0, received 0, offline 0"));
    }

    [Test]
    public void ASentRequestCanBeWithdrawn()
    {
        _ada.Run(GetPlayerId(_ben), static id => SocialUser.localUser.SendFriendRequest(id));
        Do("click AskedFriend/Remove", "await FriendsPage/Nobody");
        _ben.Run(static () => SocialUser.localUser.RefreshFriendsList());
        Settle(_ben);
        Assert.That(_ben.Run(static () => SocialUser.localUser.friends.count), Is.Zero);
    }

    [Test]
    public void AnInviteLinkMakesFriends()
    {
        _ada.Run(static () =>
        {
            Platform.desktop = new AccountPeer.Clipboard();
            DeepLinkInvites.service = new ClipboardLinks(openedLink: null);
        });
        Do("click FriendsPage/Invite", "wait 0.3");
        Peer carla = StartGame("Carla", fresh: true); // a link counts only at the start
        carla.Run(
            _ada.Run(static () => AccountPeer.copiedText),
            static text =>
            {
                DeepLinkInvites.service = new ClipboardLinks(text);
                DeepLinkInvites.Initialize();
                AccountPeer.OpenPopup();
                AccountPeer.LogIn();
            }
        );
        Settle(carla);
        carla.Run(static () => ScriptedPlay.Run("await FriendRequest/Question", "wait 0.3", "press Y", "wait 0.5"));
        Assert.That(carla.Run(static () => SocialUser.localUser.friends[0]!.friendStatus.ToString()), Is.EqualTo("Friends"));
        Do("click Tabs/TanksTab", "click Tabs/FriendsTab", "await OfflineFriend");
    }

    private void Do(params string[] steps) => _ada.Run(steps, static steps => ScriptedPlay.Run(steps));

    private string Describe() =>
        _ada.Run(static () =>
        {
            var lists = GlobalVariableCollection.variableCollections["SocialVariables"]!.customObjectListVariables;
            return $"friends {lists["friends"]!.count}, received {lists["receivedFriendRequests"]!.count}, offline {lists["offlineFriends"]!.count}";
        });
}
