/*
 * Drives the shipped menu through three finished chests: the review question stays away after the
 * first, its answers lead to the link after the second, and nothing shows after the third.
 */
using Game;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>The question for a review, in the shipped menu.</summary>
public sealed class ReviewTests : JourneyTest
{
    [Test]
    public void AfterTheSecondChestThePlayerIsAskedOnce()
    {
        Start();
        player.Run(static () =>
        {
            BuildSettings.settings!.reviewPage = "https://example.org/games/";
            Platform.desktop = new AccountPeer.Clipboard();
        });
        Do("click Choice/Guest", "await Strip", "wait 0.5");
        OpenChest();
        Assert.That(IsShown("Enjoying"), Is.False);
        OpenChest();
        Do("click Enjoying/Answers/Yes", "click Telling/Answers/Review", "wait 0.5");
        // The expected link is the reviewPage set at the start with "skirmora" appended.
        Assert.That(player.Run(static () => AccountPeer.openedLink), Is.EqualTo("https://example.org/games/skirmora"));
        OpenChest();
        Assert.That((IsShown("Enjoying"), IsShown("Telling"), IsShown("Review/Dim")), Is.EqualTo((false, false, false)));
    }

    private void OpenChest()
    {
        // Calls the popup's handler directly, so no chest has to be won.
        player.Run(static () => AccountPeer.Find<ReviewPopup>().OnFinishOpenChest());
        Do("wait 0.5");
    }
}
