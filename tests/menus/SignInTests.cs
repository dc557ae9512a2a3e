/*
 * Plays the shipped sign-in and naming screens from a cold start to a named account. Start
 * launches the player, Do feeds scripted input, and the checks read screens by path or state
 * inside the player's process through player.Run. Failures are staged on the connection, line:
 * refusedPath has a request turned down, while fault and faultyPath spoil its transport. They must
 * be set before the step that sends the request and lifted before the part that should work. A
 * repeated Start within a test plays the next launch on the same device, with the account
 * remembered.
 */
using Game;
using Social;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>The way through the shipped screens into an account, with the real backend and scripted input.</summary>
public sealed class SignInTests : JourneyTest
{
    [Test]
    public void ANewPlayerBecomesAGuestAndIsOfferedANameOnce()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 0.5");
        var made = GetName();
        // The name stands on both sides, so the two flags decide; a failure message then shows the
        // name as well.
        Assert.That((made, IsShown("Choice"), IsShown("NewName/Question")), Is.EqualTo((made, false, false)));
        Assert.That(made, Is.Not.Empty.And.EqualTo(GetText("TopBar/Player/Name")));
        // Another account holds "Wren" from here on, which is why the player's own try below is
        // refused.
        TakeName("Wren");

        Start();
        Do("await NewName/Question", "wait 0.5", "press Y", "wait 0.5");
        Write("Wren");
        Assert.That(GetText("Rename/Window/Error/Words"), Is.EqualTo("This name is taken. Try another one."));
        Write("Juniper");
        Assert.That((IsShown("Rename/Window"), GetText("TopBar/Player/Name")), Is.EqualTo((false, "Juniper")));

        // By this third launch the player has chosen a name, so neither the choice nor the
        // question may return.
        Start();
        Do("await Strip", "wait 0.5");
        Assert.That((IsShown("Choice"), IsShown("NewName/Question")), Is.EqualTo((false, false)));
    }

    [Test]
    public void ANameThatIsStoredWithoutAnAnswerClosesItsWindow([Values] bool isFirst)
    {
        // In the first case every generated name is refused until the window opens by itself,
        // without a Close button, as the player must choose. In the second the account has a name
        // and the window is opened on demand, so it can be closed.
        Start();
        Do("await Choice/Guest");
        line.refusedPath = isFirst ? "UpdateUserTitleDisplayName" : null;
        Do("click Choice/Guest", "await Strip", "wait 6");
        line.refusedPath = null;
        if (!isFirst)
            player.Run(static () => AccountPeer.Find<SetNameMenu>().Show());
        Assert.That((IsShown("Rename/Window"), IsShown("Rename/Window/Close")), Is.EqualTo((true, !isFirst)));
        (line.fault, line.faultyPath) = (Fault.LostAnswer, "UpdateUserTitleDisplayName");
        // The name is stored but the answer never arrives; the window has to find that out and
        // close instead of reporting an error.
        Write("Juniper");
        Assert.That((GetName(), IsShown("Rename/Window")), Is.EqualTo(("Juniper", false)));
    }

    [Test]
    public void AGeneratedNameThatIsStoredWithoutAnAnswerIsAskedAboutAtTheNextStart()
    {
        Start();
        // The fault is set between the choice and the click, so that the start itself works and
        // the storing of the generated name is what loses its answer.
        Do("await Choice/Guest");
        (line.fault, line.faultyPath) = (Fault.LostAnswer, "UpdateUserTitleDisplayName");
        Do("click Choice/Guest", "await Strip", "wait 2");
        line.fault = Fault.None;
        Start();
        Do("await NewName/Question");
    }

    /// <summary>The backend gives its reasons in English.</summary>
    [Test]
    public void PlayersReadInTheirLanguageWhyANameIsRefused()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 0.5");
        player.Run(static () =>
        {
            Localization.instance!.currentLanguage = LanguageCode.DE;
            AccountPeer.Find<SetNameMenu>().Show();
        });
        var reasons = new List<string>();
        // Each name breaks one rule, in the order of the expected reasons: "Al" has 2 characters
        // where 3 are needed, " Alma" begins with a space, and "<b>Alma" holds a forbidden
        // character.
        foreach (var name in (string[])["Al", " Alma", "<b>Alma"])
        {
            Write(name);
            reasons.Add(GetText("Rename/Window/Error/Words"));
        }
        string[] expected =
        [
            "Ein Name hat 3 bis 25 Zeichen.",
            "Ein Name beginnt und endet nicht mit einem Leerzeichen.",
            "Der Name hat ein Zeichen, das in Namen nicht erlaubt ist.",
        ];
        Assert.That(reasons, Is.EqualTo(expected));
    }

    [Test]
    public void WithoutABackendThePlayerReadsWhyAndTriesAgain()
    {
        // Set before Start, so the launch fails before the choice can appear.
        line.fault = Fault.TimeOut;
        Start();
        Do("await Failure/Retry");
        Assert.That(GetText("Failure/Reason"), Is.EqualTo("The backend did not answer in time."));
        line.fault = Fault.None;
        Do("click Failure/Retry", "click Choice/Guest", "wait 0.5");
        Assert.That(IsShown("SignIn"), Is.False);
    }

    [Test]
    public void AfterFiveRefusedNamesThePlayerChoosesOne()
    {
        Start();
        Do("await Choice/Guest");
        line.refusedPath = "UpdateUserTitleDisplayName";
        Do("click Choice/Guest", "wait 3");
        // After 3 seconds the tries are still going on, and the player is not bothered yet; by 5.5
        // seconds the window must be up.
        Assert.That(IsShown("Rename/Window"), Is.False);
        Do("wait 2.5");
        Assert.That((IsShown("Rename/Window"), IsShown("Rename/Window/Close")), Is.EqualTo((true, false)));
        // Exactly five requests also shows that the tries stop once the window is open.
        Assert.That(line.requests.Count(static path => path.EndsWith("UpdateUserTitleDisplayName")), Is.EqualTo(5));
    }

    [Test]
    public void SigningOutAndInAgainKeepsTheAccount()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 0.5", "click TopBar/Options", "click Account/SignIn");
        // Escape declines the offered name, so the question does not cover the options in the
        // rounds below.
        Do("await NewName/Question", "wait 0.5", "press Escape", "wait 0.5");
        var account = GetAccount();
        for (int i = 0; i < 3; i++)
        {
            Do("click TopBar/Options", "click Account/SignOut", "wait 1"); // this device still knows the account
            Do("click TopBar/Options", "click Account/SignIn", "wait 1", "click TopBar/Options", "await Account/SignOut", "press Escape");
            Assert.That(GetAccount(), Is.EqualTo(account));
        }
        // Three rounds of signing out and in must leave one tank display and no loading screen
        // behind.
        Assert.That(
            player.Run(static () => (PlaySession.Find<TankUpgradeDisplay>().Count, PlaySession.Find<LoadingScreen>().Count)),
            Is.EqualTo((1, 0))
        );
    }

    [Test]
    public void AGuestWhoSignsInDuringAnOutageKeepsTheAccountAndCanTryAgain()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 0.5");
        var account = GetPlayerId(player);
        // The outage begins after the guest account exists, so the id noted above is what the
        // failed sign-in could lose.
        line.fault = Fault.TimeOut;
        Do("click TopBar/Options", "click Account/SignIn", "await Failure/Retry");
        line.fault = Fault.None;
        Do("click Failure/Retry", "await NewName/Question", "wait 0.5", "press Escape", "wait 0.5");
        Assert.That(GetPlayerId(player), Is.EqualTo(account));

        // A new launch followed by another sign-in must lead to the same id, now linked.
        Start();
        Do("await Strip", "wait 0.5");
        Do("click TopBar/Options", "click Account/SignIn", "wait 1", "click TopBar/Options", "await Account/SignOut");
        Assert.That(GetPlayerId(player), Is.EqualTo(account));
        Assert.That(player.Run(static () => SocialUser.localUser.linkedWithGooglePlayGames));
    }

    [Test]
    public void ARefusedSignInReturnsToTheChoice()
    {
        Start();
        // A null answer stands for a refused sign-in, a name for a granted one.
        player.Run(static () => AccountPeer.answer = null);
        Do("click Choice/SignIn", "wait 0.5");
        Assert.That((IsShown("Choice"), IsShown("Waiting")), Is.EqualTo((true, false)));
        player.Run(static () => AccountPeer.answer = "Ada");
        Do("click Choice/SignIn", "wait 1");
        Assert.That(IsShown("SignIn/Choice"), Is.False);
    }

    /// <summary>
    /// Joins the id with the number of inventory items, so a lost or doubled item fails the
    /// comparison as well as a changed account.
    /// </summary>
    private string GetAccount() => player.Run(static () => SocialUser.localUser.playerId + SocialUser.localUser.inventoryItems.Count);

    private void Write(string name)
    {
        // Needs the rename window to be open already: the text goes straight into its field, and
        // Enter then submits it.
        player.Run(name, static name => AccountPeer.Find<SetNameMenu>().nameInputField.text = name);
        Do("press Enter", "wait 0.5");
    }

    private void TakeName(string name)
    {
        var other = StartGame("other");
        other.Run(static () => AccountPeer.LogIn());
        // The login must be finished before the name is set, and the name stored before the player
        // asks for the same one.
        Settle(other);
        other.Run(name, static name => SocialUser.localUser.SetName(name, null));
        Settle(other);
    }

    private string GetName() => player.Run(static () => SocialUser.localUser.name ?? "");
}
