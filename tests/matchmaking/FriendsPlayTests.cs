using Game;
using Social;
using Tests.Account;
using Tests.OfMenus;

namespace Tests.OfMatchmaking;

/// <summary>Two players become friends in a match, and meet again from the menu. They only click, with the shipped screens.</summary>
public sealed class FriendsPlayTests
{
    private const string leave = "press Escape\nawait Pause/Question\nwait 0.3\npress Y\nawait PlayPage/Play";

    private MatchmadeMatch _match = null!;
    private Peer _ada = null!;
    private Peer _ben = null!;

    [SetUp]
    public void PlayTogether()
    {
        _match = new(AccountTest.ReadCatalogue());
        _match.StartServer();
        _match.Advance(seconds: 2);
        _ada = AddPlayer("Ada");
        _ben = AddPlayer("Ben");
        Play(_ada);
        Play(_ben);
    }

    [TearDown]
    public void EndMatch() => _match.Dispose();

    [Test]
    public void PlayersOfAMatchBecomeFriendsAndMeetAgain()
    {
        Do(_ada, "press T", "click Card1/Ask", "await Friendship/Question", "wait 0.3");
        Assert.That(
            _ada.Run(static () => AccountPeer.Find<Game.UI.SendFriendInvite>().descriptionText.text),
            Is.EqualTo("Send a friend request to Ben?")
        );
        Do(_ada, "press Y", "wait 0.5", "press Escape");
        _ben.Run(static () => AccountPeer.Find<SpawnMenu>().Show()); // as after a death, when it reads who has asked
        _match.Advance(seconds: 1);
        Do(_ben, "press T", "click Card1/Ask", "await Friendship/Question", "wait 0.3", "press Y", "wait 0.5", "press Escape");
        foreach (var player in (Peer[])[_ada, _ben])
            Do(player, "press T", "await Card1/Friend", "press Escape");

        Do(_ada, leave);
        var otherServer = _match.StartServer();
        _match.Advance(seconds: 2);
        Do(_ada, "click FriendsTab", "click JoinableFriend/Join", "await Respawn/Prompt", "wait 1");
        Assert.That(otherServer.Run(static () => TankPlayer.playerCount), Is.Zero);
        Assert.That(
            _ada.Run(static () => TankPlayerController.localPlayerController!.player.team.playerCount),
            Is.EqualTo(1),
            "two players have somebody to fight"
        );

        Do(_ada, leave, "click FriendsTab", "click JoinableFriend/Remove", "await Unfriend/Question", "wait 0.3");
        Assert.That(
            _ada.Run(static () => AccountPeer.Find<Game.UI.FriendsListUnfriendPopup>().descriptionText.text),
            Is.EqualTo("Do you want to remove Ben as a friend?")
        );
        Do(_ada, "press Y", "await FriendsPage/Nobody");
    }

    /// <summary>The backend does what it is asked, but its answers get lost. Each button is clicked twice.</summary>
    [Test]
    public void LostAnswersLeaveAllScreensUsable()
    {
        Do(_ada, "press T", "click Card1/Ask", "await Friendship/Question", "wait 0.3");
        ClickWithoutAnswer(_ada, "Friendship/Question/Answers/Yes");
        Do(_ada, "click Card1/Ask", "await Friendship/Question", "wait 0.3", "press Y", "wait 0.3", "press Escape", "wait 0.3", leave);
        Do(_ada, "click FriendsTab", "await AskedFriend");

        Do(_ben, leave, "click FriendsTab", "await Friendship/Question", "wait 0.3");
        ClickWithoutAnswer(_ben, "Friendship/Question/Answers/Accept");
        Do(_ben, "click PlayTab", "click FriendsTab", "await OfflineFriend", "click PlayTab");
        Play(_ben);

        Do(_ada, "click PlayTab", "click FriendsTab", "await JoinableFriend/Join");
        ClickWithoutAnswer(_ada, "JoinableFriend/Join");
        Do(
            _ada,
            "await Error/Question",
            "wait 0.3",
            "press Enter",
            "wait 0.3",
            "click JoinableFriend/Remove",
            "await Unfriend/Question",
            "wait 0.3"
        );
        ClickWithoutAnswer(_ada, "Unfriend/Question/Answers/Yes");
        Do(_ada, "click PlayTab", "click FriendsTab", "await FriendsPage/Nobody");
    }

    private void ClickWithoutAnswer(Peer player, string button)
    {
        _match.backend.losesAnswers = true;
        player.Run(button, static button => ScriptedPlay.ClickTwice(button));
        _match.Advance(seconds: 1);
        _match.backend.losesAnswers = false;
    }

    private Peer AddPlayer(string name)
    {
        var player = _match.AddClient();
        _match.Advance(seconds: 0.5);
        player.Run(name, static name => SocialUser.localUser.SetName(name, null));
        player.Run(static () => MenuVariableUpdater.Set(MenuVariables.vipPopupVisible, false)); // which would cover the menu
        _match.Advance(seconds: 1);
        return player;
    }

    private void Play(Peer player) => Do(player, "click PlayPage/Play", "await Respawn/Prompt", "wait 0.5");

    private void Do(Peer player, params string[] steps) => _match.Do(player, steps);
}
