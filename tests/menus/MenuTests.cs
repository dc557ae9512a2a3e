/*
 * Loads the menu scene before each test with a silent backend connection, then drives it by
 * scripted input, by direct calls to its components and by a fixed number of frames. Results are
 * read from the live scene through Find and from _notes, which the analytics handler Note fills.
 * The setup order matters: content and connection are in place before the scene loads, and the
 * sign-in is passed only after frames have run. The teardown unhooks the handler and resets the
 * frame and network state, which is static and would reach the next test.
 */
using System.Net.Sockets;
using BackendPlatform.Client;
using Game;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>The shipped main menu.</summary>
public sealed class MenuTests : EngineTest
{
    private readonly List<string> _notes = [];

    /// <summary>
    /// Looked up at each use, because a test may load the scene again; Single also fails the test
    /// if there are two popups.
    /// </summary>
    private static ErrorPopup message => Find<ErrorPopup>().Single();
    private static string words => $"{message.errorMessageText.text}: {message.errorDescriptionText.text}";

    [SetUp]
    public void OpenMenu()
    {
        App.Play.OpenContent();
        BackendClientAPI.connection = new SilentConnection();
        // NUnit by default runs the tests of a fixture on one instance, so the entries of the
        // previous test would still be here.
        _notes.Clear();
        // Needs the removal in the teardown: the event is static, and a handler left on it would
        // note each event twice in the next test.
        Engine.Analytics.onEvent += Note;
        Scenes.Load("Menu");
        RunFrames();
        PlaySession.PassSignIn();
    }

    [TearDown]
    public void StopListening()
    {
        Engine.Analytics.onEvent -= Note;
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    /// <summary>
    /// An event without an "Error" value is kept as its name and a space, so comparing the whole
    /// list also proves that no other event was sent.
    /// </summary>
    private void Note(string name, IReadOnlyDictionary<string, object>? values) =>
        _notes.Add($"{name} {values?.GetValueOrDefault("Error")}");

    [Test]
    public void AnAnsweredQuestionIsGoneInTheNextScene()
    {
        // The answer itself loads the scene, so one Escape both closes the question and replaces
        // the scene around it.
        ServiceBox.Ask(new() { refuse = "no" }, static _ => Scenes.Load("Menu"));
        ScriptedPlay.Run("await ServiceBox/Popup/Question", "wait 0.5", "press Escape", "wait 0.5");
        Assert.That(ScriptedPlay.Find("ServiceBox/Popup/Question"), Is.Null);
    }

    [Test]
    public void EscapeLeadsToWhereOneQuits()
    {
        ScriptedPlay.Run("press Escape", "await Settings/Window/Quit", "wait 0.5", "press Escape", "wait 0.5");
        Assert.That(ScriptedPlay.Find("Settings/Window"), Is.Null, "a second one goes back");
    }

    /// <summary>As after a login to another backend, where the player is new.</summary>
    [Test]
    public void WhoOwnsNoTankSeesNoneOfAnotherAccount()
    {
        Game.Settings.Tank.selectedSettings = Game.Settings.Tank.firstTank;
        SocialUserTankUpgradeProgressCollection.SelectDefaultTank();
        var stage = Find<ActiveTankDisplay>().Single();
        var plate = Find<PlayerPlate>().Single();
        Assert.That((stage.tankName!.text, plate.tankImage.sceneObject.activeSelf), Is.EqualTo(("", false)));
    }

    /// <summary>
    /// With tier costs of 100 and 600, an experience of 350 gives (350 - 100) / (600 - 100) = 0.5.
    /// At 600 no higher tier is left, and the bar has to be full, not empty.
    /// </summary>
    [TestCase("100", 0), TestCase("350", 0.5f), TestCase("600", 1)]
    public void ThePlateShowsTheWayToTheNextTierAndIsFullInTheLast(string experience, float progress)
    {
        Hub.tierCostCollection.UpdateCosts(new Dictionary<string, string> { ["TierCosts"] = "[100, 600]" });
        Hub.playerProgress.RefreshProgress(new Dictionary<string, string> { ["XP"] = experience });
        Assert.That(Find<PlayerPlate>().Single().tierProgress.fill.fill, Is.EqualTo(progress));
    }

    [Test]
    public void AFailedJoinShowsTheReason()
    {
        LoadingScreen.Show();
        MenuVariableUpdater.OnGetTicketFailed("No Games In Region");
        RunFrames(20);
        Assert.That(
            (words, message.tweenVisible.visible, Find<LoadingScreen>().Count),
            Is.EqualTo(("No Games In Region: Please try again", true, 0))
        );

        // An empty reason falls back to "Server Unavailable", in the popup as well as in the
        // analytics note checked below.
        MenuVariableUpdater.OnGetTicketFailed("");
        Assert.That(words, Is.EqualTo("Server Unavailable: Please try again"));
        message.Hide();
        Assert.That(message.tweenVisible.visible, Is.False, "one message, however many failures");
        Assert.That(_notes, Is.EqualTo(new[] { "Get_Ticket_Error No Games In Region", "Get_Ticket_Error Server Unavailable" }));
    }

    /// <summary>
    /// The cases are a fixed text, a text with an address inside, a text whose reason after the
    /// colon is translated on its own, and an unknown text that passes through unchanged.
    /// </summary>
    [TestCase("No Games In Region", "Kein Server gefunden")]
    [TestCase("The backend at 10.0.0.7:7780 does not answer.", "Das Backend 10.0.0.7:7780 antwortet nicht.")]
    [TestCase("All games in region failed: Server May Be Full", "Kein Server der Region antwortet: Der Server ist wohl voll")]
    [TestCase("Something new", "Something new")]
    public void MessagesAreTranslatedWithTheirParts(string text, string translated)
    {
        Localization.instance!.currentLanguage = LanguageCode.DE;
        MenuVariableUpdater.OnGetTicketFailed(text);
        // Set back before the assertion, so that a failing case does not leave German to the next
        // test; the popup keeps the text it was given.
        Localization.instance.currentLanguage = LanguageCode.EN;
        Assert.That(words, Is.EqualTo(translated + ": Bitte versuche es noch einmal."));
    }

    [Test]
    public void ADisconnectIsExplainedOnce()
    {
        // Set once, before both visits: the first load of the menu has to use the error up, so the
        // second shows no popup and adds no note.
        ClientErrorLogger.error = "Connection Timed Out";
        for (int visit = 0; visit < 2; visit++)
        {
            GlobalVariableCollection.variableCollections["MenuVariables"]!.Set("selectedTab", 3); // as after a match
            Scenes.Load("Menu");
            RunFrames(20);
            Assert.That(message.shown, Is.EqualTo(visit == 0));
            if (visit == 0)
                Assert.That(words, Is.EqualTo("Disconnected From Server: Connection Timed Out\nThe server has not answered for a while."));
        }
        Assert.That(_notes, Is.EqualTo(new[] { "Server_Connection_Error Connection Timed Out" }));
    }

    [Test]
    public void HostingOnATakenPortReturnsToTheMenuWithTheReason()
    {
        // Port 0 lets the system choose a free port, which this socket then holds until the test
        // ends, so hosting on the same number has to fail.
        using var otherMatch = new UdpClient(port: 0);
        int port = ((System.Net.IPEndPoint)otherMatch.Client.LocalEndPoint!).Port;
        Find<Menu>().Single().OnHostButtonClicked();
        // Comes after the click, so that the taken port has the last word before the frames below
        // act on the configuration.
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port);
        RunFrames(64);
        Assert.That(
            (message.shown, message.errorDescriptionText.text, Find<LoadingScreen>().Count),
            Is.EqualTo((true, "A match is already open on this computer.", 0))
        );
    }

    [Test]
    public void TheMusicFollowsItsSettingAndFadesWhenAMatchLoads()
    {
        var menu = Find<Menu>().Single();
        float volume = menu.music!.volume;
        menu.ShowSettings();
        RunFrames(30);
        var toggle = Find<MusicToggleButton>().Single();
        // The first click must give "Off", so the test relies on the music being on at the start;
        // the second click brings back the volume remembered above.
        Click(toggle);
        Assert.That((toggle.displayText.text, menu.music.volume), Is.EqualTo(("Music [Off]", 0)));
        Click(toggle);
        Assert.That((toggle.displayText.text, menu.music.volume), Is.EqualTo(("Music [On]", volume)));

        menu.OnLoadGame();
        // Half the volume after 16 frames and none after 36 fit an even fade of about 32 frames;
        // the tolerance of 0.05 is then about one and a half frames.
        RunFrames(16);
        Assert.That(menu.music.volume / volume, Is.EqualTo(0.5f).Within(0.05f));
        RunFrames(20);
        Assert.That(menu.music.volume, Is.Zero);
    }

    /// <summary>
    /// Empty text is accepted and spaces at the ends are trimmed, while a colon without a port and
    /// a space inside are refused.
    /// </summary>
    [TestCase("192.168.1.5", true)]
    [TestCase("", true)]
    [TestCase(" localhost ", true)]
    [TestCase("::1", true)]
    [TestCase("192.168.1.5:", false)]
    [TestCase("my friend", false)]
    public void JoiningNeedsAValidAddress(string typed, bool accepted)
    {
        var lan = Find<LANMenu>().Single();
        lan.Show();
        lan.address.text = typed;
        // Both values have to follow the verdict: a refused address disables the button and must
        // not be stored in lanAddress either.
        Assert.That((lan.joinButton.interactable, MenuVariableUpdater.lanAddress == typed.Trim()), Is.EqualTo((accepted, accepted)));
    }

    [Test]
    public void TheLANWindowLooksUpTheOwnAddressEachTime()
    {
        var lan = Find<LANMenu>().Single();
        // A text no lookup can return: if Show kept the old address, it would still be here.
        lan.ownAddress.text = "Of Another Network";
        lan.Show();
        Assert.That(lan.ownAddress.text, Is.Not.EqualTo("Of Another Network"));
    }

    /// <summary>Clicks with scripted input, as in the real window.</summary>
    private static void Click(Button button)
    {
        var place = (RectTransform)button.transform;
        var middle = place.ToWorld(new(place.rect.center, 0));
        // The script counts y from the opposite edge, hence the subtraction: on a screen 720 high,
        // a Y of 200 becomes 520. Each pass writes input and then runs frames to consume it, until
        // the script is over.
        for (var script = new Desktop.InputScript($"click {middle.X} {Input.screenSize.Y - middle.Y}"); !script.isOver; RunFrames())
            script.Write();
    }

    /// <summary>
    /// Gives an empty list when nothing is found, so tests can use Count for absence and Single for
    /// exactly one.
    /// </summary>
    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
