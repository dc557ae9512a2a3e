/*
 * Follows a guest through the menu to see when the question about the VIP chest comes up and when
 * it stays away. OpenTutorialChests gets the account past the tutorial without clicks, and the
 * next Start or LoadMenu brings up the questions. The one about the name comes first and has to be
 * dismissed before the chest can be offered.
 */
using Game;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>What the menu tells of the VIP chest.</summary>
public sealed class VIPChestTests : JourneyTest
{
    [Test]
    public void PlayersAreToldOfTheChestOnceTheyHaveFinishedTheTutorial()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 1");
        Assert.That(IsShown("VIPChest/Question"), Is.False);
        Do("click VIP/Info", "await VIPInfo/Window", "wait 0.5", "press Escape", "wait 0.5");
        Assert.That(IsShown("VIPInfo/Dim"), Is.False);

        OpenTutorialChests();
        Start();
        Do("await NewName/Question", "wait 1");
        Assert.That(IsShown("VIPChest/Question"), Is.False, "one question after the other");
        Do("press Escape", "await VIPChest/Question", "wait 0.5", "click VIPChest/Question/Answers/Later", "wait 1");
        Assert.That(IsShown("VIPChest/Question"), Is.False);

        // Later only puts the question off, so a new start must ask again.
        Start();
        Do("await VIPChest/Question", "wait 0.5", "click VIPChest/Question/Answers/Open", "wait 1");
        Assert.That(IsShown("VIPChest/Question"), Is.False);
        Assert.That(player.Run(static () => Hub.dailyChests.vipChestAvailableTime > UtcClock.now), "it was opened");
    }

    [Test]
    public void AChestThatWasOpenedIsNotOfferedAfterAMatch()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 0.5"); // nobody is asked before the end of the tutorial
        OpenTutorialChests();
        player.Run(static () => AccountOperations.Do("open the VIP chest"));
        Settle(player);
        player.Run(static () => MenuVariableUpdater.LoadMenu());
        Do("await NewName/Question", "wait 0.5", "press Escape", "wait 1");
        Assert.That(IsShown("VIPChest/Question"), Is.False);
    }

    /// <summary>
    /// Takes and opens two chests in turn, and lets each operation settle before the next begins.
    /// </summary>
    private void OpenTutorialChests()
    {
        for (int i = 0; i < 2; i++)
            foreach (var operation in (string[])["take a tutorial chest", "open a chest for gems"])
            {
                // A static lambda cannot capture the loop variable, so it is passed in.
                player.Run(operation, static operation => AccountOperations.Do(operation));
                Settle(player);
            }
    }
}
