/*
 * Drives the friends page of one player, Ada, by scripted input while a second peer, Ben, acts
 * through direct calls. Both talk to the same backend, so what Ben sends reaches Ada only once her
 * lists are refreshed or her page asks again. Settle lets Ben's requests finish before Ada looks.
 * Describe reads the lists that the screens are bound to, and Copy imitates a visit to another
 * program to test invites on the clipboard.
 */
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
        // Ben comes first and has a name before Ada opens the page, since the question about
        // removing him quotes that name.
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
            UseClipboard();
            Scenes.Load("Menu");
        });
        Do("click Choice/Guest", "click Tabs/FriendsTab", "await FriendsPage/Nobody", "wait 0.5");
    }

    [Test]
    public void ARequestIsAnsweredAndAFriendRemoved()
    {
        SendRequest();
        // Leaving the tab and coming back makes the page show the request that arrived in the
        // meantime.
        Do("click StoreTab", "click Tabs/FriendsTab", "await AskingFriend", "wait 0.5");
        Assert.That(Describe(), Is.EqualTo("friends 1, received 1, offline 0"));
        Do("press Y", "await OfflineFriend", "wait 0.5");
        Assert.That(Describe(), Is.EqualTo("friends 1, received 0, offline 1"));

        Do("click OfflineFriend/Ground", "await OfflineFriend/Marked");

        Do("click OfflineFriend/Remove", "await Unfriend/Question", "wait 0.5");
        var sentence = _ada.Run(static () => AccountPeer.Find<Game.UI.FriendsListUnfriendPopup>().descriptionText.text);
        Assert.That(sentence, Is.EqualTo("Do you want to remove Ben as a friend?"));
        // A point near the right edge of the 1280 wide screen, on the bar. With the question open
        // the click must not reach the settings.
        Do("click 1235 34", "wait 0.5");
        Assert.That(IsShown("Settings/Window"), Is.False, "the question also covers the bar");
        Do("press Y", "await FriendsPage/Nobody");
        Assert.That(Describe(), Is.EqualTo("friends 0, received 0, offline 0"));
    }

    [Test]
    public void ARequestWaitsWhileAnotherQuestionIsOpen()
    {
        // Opens a question of the menu's own first, so that the request arrives while the screen
        // is taken.
        _ada.Run(static () => AccountPeer.Find<SetNameMenu>().changeDefaultNamePopup.Show());
        SendRequest();
        _ada.Run(static () => SocialUser.localUser.RefreshFriendsList());
        Do("await AskingFriend", "wait 0.5");
        Assert.That(IsShown("Friendship/Question"), Is.False);
        Do("press Y", "await Rename/Window", "wait 0.5"); // yes to a new name
        // Y went to the question about the name, so the request is still unanswered: received
        // stays at 1.
        Assert.That(Describe(), Is.EqualTo("friends 1, received 1, offline 0"));
        Do("press Escape", "await Friendship/Question");
    }

    [Test]
    public void ASentRequestCanBeWithdrawn()
    {
        // Here Ada is the one who asks, so the row on her page is AskedFriend and not
        // AskingFriend.
        _ada.Run(GetPlayerId(_ben), static id => SocialUser.localUser.SendFriendRequest(id));
        Do("click AskedFriend/Remove", "await FriendsPage/Nobody");
        // Ben has to refresh before his list can tell whether the request is gone from the backend
        // as well.
        _ben.Run(static () => SocialUser.localUser.RefreshFriendsList());
        Settle(_ben);
        Assert.That(_ben.Run(static () => SocialUser.localUser.friends.count), Is.Zero);
    }

    [Test]
    public void OnlyAnInviteThatWasCopiedIsCalledCopied()
    {
        (line.fault, line.faultyPath) = (Fault.TimeOut, "CreateInvite");
        Do("click FriendsPage/Invite", "wait 0.3");
        Assert.That(GetInviteCaption(), Is.EqualTo("RETRY"));
        // The faulty path stays set; clearing the fault is enough for the second click to succeed.
        line.fault = Fault.None;
        Do("click FriendsPage/Invite", "wait 0.3");
        Assert.That(GetInviteCaption(), Is.EqualTo("INVITE COPIED"));
        Assert.That(_ada.Run(static () => AccountPeer.copiedText), Does.Contain("skirmora:invite/"));
    }

    [Test]
    public void AnInviteOnTheClipboardIsFoundWhenTheGameGetsTheFocus()
    {
        _ben.Run(static () => UseClipboard());
        _ben.Run(static () => DeepLinkInvites.ShareFriendInviteLink());
        Settle(_ben);
        var invite = _ben.Run(static () => AccountPeer.copiedText);
        // Ada had no request from Ben before this, so the question that follows can only come from
        // the copied invite.
        Copy(invite);
        Do("await Friendship/Question", "wait 0.3", "press Y", "await OfflineFriend", "wait 0.3");
        Assert.That(_ada.Run(static () => SocialUser.localUser.friends[0]!.friendStatus.ToString()), Is.EqualTo("Friends"));

        // Emptied so that the next check sees only what the second copy of the same invite causes.
        line.requests.Clear();
        Copy(invite);
        Do("wait 0.3");
        Assert.That(line.requests, Has.None.Contains("Invite"), "it is known");
        // An invite of the right form that nobody created. It differs from the last one, so it is
        // looked up, and the player is told that it has expired.
        Copy("skirmora:invite/" + new string('a', 11));
        Do("wait 0.3");
        Assert.That(_ada.Run(static () => AccountPeer.lastQuestion), Does.StartWith("The invite has expired"));
    }

    private void SendRequest()
    {
        _ben.Run(GetPlayerId(_ada), static id => SocialUser.localUser.SendFriendRequest(id));
        Settle(_ben);
    }

    /// <summary>In another program, from which the player comes back.</summary>
    private void Copy(string? text)
    {
        // The text changes while the game is out of focus. The wait below lets a frame see the
        // lost focus; without it, setting it to true again would be no change at all. Callers wait
        // afterwards for the game to react.
        _ada.Run(
            text,
            static text =>
            {
                AccountPeer.copiedText = text;
                Input.focused = false;
            }
        );
        Do("wait 0.1");
        _ada.Run(static () =>
        {
            Input.focused = true;
        });
    }

    private static void UseClipboard()
    {
        // These are statics of the peer that runs this, so each peer that shares or reads invites
        // must call it itself. Questions about links are kept as text in lastQuestion.
        Platform.desktop = new AccountPeer.Clipboard();
        DeepLinkInvites.service = new ClipboardLinks(static (question, _) => AccountPeer.lastQuestion = question.text, openedLink: null);
    }

    private bool IsShown(string path) => _ada.Run(path, static path => ScriptedPlay.Find(path) != null);

    private string GetInviteCaption() => _ada.Run(static () => AccountPeer.Find<Game.UI.InviteFriendButton>().look.words.text);

    private void Do(params string[] steps) => _ada.Run(steps, static steps => ScriptedPlay.Run(steps));

    /// <summary>
    /// A received request counts among the friends too: a request from Ben gives "friends 1,
    /// received 1, offline 0", and accepting it moves him to the offline ones, "friends 1, received
    /// 0, offline 1".
    /// </summary>
    private string Describe() =>
        _ada.Run(static () =>
        {
            var lists = GlobalVariableCollection.variableCollections["SocialVariables"]!.customObjectListVariables;
            return $"friends {lists["friends"]!.count}, received {lists["receivedFriendRequests"]!.count}, offline {lists["offlineFriends"]!.count}";
        });
}
