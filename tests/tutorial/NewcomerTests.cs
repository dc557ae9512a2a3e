/*
 * Plays the first start of the game up to a chosen message and checks what the player can then see
 * and reach. Play hands the peer to the Newcomer, who stops at that message and no longer touches
 * the input, so that Do can go on with scripted steps. Read and IsShown look at the peer's scene
 * between the steps.
 */
namespace Tests.OfMenus;

/// <summary>The first five minutes of a new player.</summary>
public sealed class NewcomerTests : NewcomerTest
{
    [Test]
    public void ANewcomerLearnsTheGameAndDrivesInARealMatch()
    {
        Play(until: "");
        // Has to be asked before the next Play, which starts the clock again.
        Assert.That(player.Run(static () => Newcomer.seconds), Is.LessThan(longest));

        // The first hit wins the second chest.
        Play(until: "SecondChest");
        Play(until: "");
        // Each Play clears the diary, so it holds only the last stretch, beginning with the
        // message that was already open.
        Assert.That(
            player.Run(static () => Newcomer.diary.Select(static entry => entry.message).ToArray()),
            Is.EqualTo(new[] { "SecondChest", "Silence", "" }),
            "and then Thimble is silent for ever"
        );
    }

    [Test]
    public void TheLastMessageOffersAFreeChestAndLeavesTheMenuFree()
    {
        Play(until: "Ready");
        Do(
            "wait 0.5",
            "click Free/First/Open",
            "await Opening/Front/Hint",
            "press Space",
            "wait 2",
            "press Space",
            "wait 2",
            "press Space",
            "wait 2"
        );
        Assert.That(IsShown("Tutorial/Box"), Is.False);
        Do("await NewName/Question", "press Escape", "wait 0.5", "press G", "await Games/Window");
    }

    [Test]
    public void TheOfferOfTheTrainingCoversNoOtherPage()
    {
        Play(until: "Train");
        Advance(seconds: 0.5);
        Assert.That(IsShown("Tutorial/Box"));
        Do("click Tabs/StoreTab", "wait 0.5");
        Assert.That(IsShown("Tutorial/Box"), Is.False);
        Do("click Tabs/PlayTab", "wait 0.5");
        Assert.That(IsShown("Tutorial/Box"));
    }

    [Test]
    public void AChestThatUnlocksMeanwhileLeavesTheMenuFree()
    {
        Play(until: "ChestWait");
        // The Newcomer does nothing at ChestWait, so the store page stays open while the chest
        // unlocks.
        Do("click Tabs/StoreTab");
        Play(until: "ChestOpen");
        Advance(seconds: 0.5);
        Assert.That(IsShown("Tutorial/Box"), Is.False);
        Do("click Tabs/PlayTab", "wait 0.5");
        Assert.That(IsShown("Tutorial/Box"));
        Do("press G", "await Games/Window");
    }

    [Test]
    public void WhoSelfDestructsInTheTrainingReadsThatItEnds()
    {
        Play(until: "Fire");
        Do("press Escape", "wait 0.5");
        Assert.That((Read("Question/Title"), Read("Question/Sentence")), Is.EqualTo(("SELF-DESTRUCT?", "The match ends.")));
        Do("press Y", "await PlayPage/Play");
    }

    private void Do(params string[] steps) => player.Run(steps, static steps => ScriptedPlay.Run(steps));

    /// <summary>
    /// Null both when no active object has this path and when the object has no text.
    /// </summary>
    private string? Read(string path) => player.Run(path, static path => ScriptedPlay.Find(path)?.GetComponent<Text>()?.text);

    private bool IsShown(string path) => player.Run(path, static path => ScriptedPlay.Find(path) != null);
}
