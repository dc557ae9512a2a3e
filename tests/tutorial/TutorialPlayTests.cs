/*
 * Disturbs the tutorial with odd habits, other tanks, self-destruction, restarts and lost
 * requests, and checks that it still leads on. The proof is mostly Play itself: it fails when the
 * Newcomer hasn't reached the given message within the time limit. Changes to the peer are made
 * between two calls of Play, while the Newcomer rests.
 */
using System.Text.RegularExpressions;

namespace Tests.OfMenus;

/// <summary>The tutorial leads on whatever a newcomer does, and whatever fails.</summary>
public sealed class TutorialPlayTests : NewcomerTest
{
    [TestCase(Habits.LandsFarAway)]
    [TestCase(Habits.Taps)]
    [TestCase(Habits.PressesWrongKeys)]
    [TestCase(Habits.TurnsBack)]
    public void TheTrainingEndsForEveryNewcomer(Habits habits)
    {
        player.Run(
            (int)habits,
            static habits =>
            {
                // Newcomer.Begin leaves the habits alone, so they can be set before Play.
                Newcomer.habits = (Habits)habits;
            }
        );
        Play(until: "ChestSlot");
    }

    /// <summary>
    /// The range includes both ends, so nine enabled tanks are tried. The choice is made at
    /// "Train", before the player drops in.
    /// </summary>
    [Test]
    public void TheTrainingEndsWithEachTank([Range(0, 8)] int tank)
    {
        Play(until: "Train");
        player.Run(
            tank,
            static tank =>
            {
                Game.Settings.Tank.selectedSettings = Game.Settings.Tank.enabledTanks[tank];
            }
        );
        Play(until: "Done");
    }

    [Test]
    public void WhoeverStandsStillInTheThirdRoomSurvivesAndCanUseTheAbility()
    {
        Play(until: "Charge");
        // Charges and spends the ability before the tutorial asks for it, so that the later check
        // needs it to be charged again.
        player.Run(static () => PlaySession.tank!.ChargeAbility());
        player.Run(static () => PlaySession.tank!.UseAbility());
        Play(until: "Ability");
        // The Newcomer let go of the keys on reaching the message, so the tank stands still all
        // this time.
        Advance(seconds: 30);
        Assert.That(player.Run(static () => PlaySession.tank!.canUseAbility), "although it was used too early");
        Play(until: "Done");
    }

    [Test]
    public void WhoeverBurstsInTheTrainingIsConsoledAndTriesAgain()
    {
        Play(until: "Foe");
        player.Run(static () => PlaySession.tank!.SelfDestruct());
        Play(until: "Burst");
        // The Newcomer has no answer to "Burst", so the tutorial must move on from it by itself.
        Play(until: "ChestSlot");
    }

    [Test]
    public void WhoeverKeepsPressingEnterComesIntoTheTraining([Values] bool hasBurst)
    {
        if (hasBurst)
        {
            Play(until: "Foe");
            player.Run(static () => PlaySession.tank!.SelfDestruct());
            Play(until: "Burst");
        }
        player.Run(static () => KeepPressingEnter());
        Advance(seconds: 20);
        Assert.That(player.Run(static () => Scenes.active.name), Is.EqualTo("Map_Tutorial"));
    }

    /// <summary>Anew in each frame.</summary>
    private static void KeepPressingEnter()
    {
        // Released and pressed again within one frame, so that it is a new press each time and not
        // one long hold.
        Input.SetKey(Key.Enter, false);
        Input.SetKey(Key.Enter, true);
        // Posts itself without end, so it goes on until the peer does.
        MainThread.Post(KeepPressingEnter);
    }

    [Test]
    public void AfterARestartTheTutorialGoesOn()
    {
        // In the order in which they must come, since each Play starts where the last restart left
        // off. A message that is passed over would let the next Play run out of time. The empty
        // one at the end stands for driving in a real match.
        string[] messages =
        [
            "Welcome",
            "Train",
            "DropIn",
            "Drive",
            "Fire",
            "Cogs",
            "Star",
            "Gate",
            "Foe",
            "Charge",
            "Ability",
            "Prize",
            "Done",
            "ChestSlot",
            "ChestStart",
            "ChestWait",
            "ChestOpen",
            "UpgradeTab",
            "UpgradeTile",
            "Upgrade",
            "BackToPlay", // and Ready, for which nothing more is stored
            "",
        ];
        foreach (var message in messages)
        {
            Play(until: message);
            RestartGame();
        }
    }

    /// <param name="isCarriedOut">Only the answer gets lost.</param>
    [Test]
    public void EachRequestMayFailOnce([Values] bool isCarriedOut)
    {
        var failed = new HashSet<string>();
        match.losesOnlyAnswers = isCarriedOut;
        // Add is true only for a new entry, so the first request of each kind is lost and its
        // repetition gets through. The kind is the path plus the function name in the body; where
        // there is none, the match is empty and the path alone counts.
        match.losesRequest = (path, body) => failed.Add(path + Regex.Match(body, "\"functionName\":\"\\w+\"", RegexOptions.IgnoreCase));
        Play(until: "");
        // Makes sure that these requests were really lost once; otherwise the test could pass
        // without having disturbed them.
        var steps = string.Join(" ", failed);
        foreach (
            var step in (string[])["GrantTutorialTank", "GrantTutorialChest", "StartTimer", "OpenSlotChest", "upgradeTank", "Matchmake"]
        )
            Assert.That(steps, Does.Contain(step));
    }

    [Test]
    public void AFirstTankThatFailsLateDisturbsNoMatch()
    {
        Play(until: "Welcome");
        // Loses this request each time, not just once.
        match.losesRequest = static (_, body) => body.Contains("GrantTutorialTank");
        match.requestTimeout = 8;
        // The last wait is as long as the timeout, so that a request sent before it has run out by
        // the time of the check.
        match.Do(player, "press Enter", "wait 0.5", "click PlayPage/Host", "await Between/Strip", "wait 8");
        Assert.That(player.Run(static () => ScriptedPlay.Find("Between/Strip") != null), "the pages stay in reach");
    }
}
