/*
 * Enters the menu as a guest and checks what it does while nobody touches it: whether another page
 * hides the camera and the tank of the stage, and whether any page allocates memory over 60
 * frames.
 */
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>What the shipped menu costs while the player only looks at it.</summary>
public sealed class PageCostTests : JourneyTest
{
    /// <summary>
    /// The index is the value written to selectedTab, so the order must match the tabs; the names
    /// only label failures.
    /// </summary>
    private static readonly string[] _pages = ["Play", "Tanks", "Friends", "Store", "Ranks"];

    /// <summary>Other pages cover the stage with the tank.</summary>
    [Test]
    public void TheStageRestsWhileAnotherPageIsOpen()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 0.5");
        Assert.That(player.Run(static () => PlaySession.IsShown<Camera>()));
        Do("click TanksTab", "wait 0.3");
        Assert.That(player.Run(static () => PlaySession.IsShown<Camera>() || PlaySession.IsShown<Game.Avatar.Tank>()), Is.False);
    }

    [Test]
    public void APageAllocatesNothingWhileNoNumberChanges()
    {
        Start();
        Do("click Choice/Guest", "await Strip", "wait 2");
        for (int i = 0; i < _pages.Length; i++)
        {
            player.Run(i, static tab => GlobalVariableCollection.variableCollections["MenuVariables"]!.Set("selectedTab", tab));
            // Lets the page settle, so that the cost of opening it is not measured.
            Do("wait 1");
            Assert.That(player.Run(static () => AccountPeer.MeasureFrames(60)), Is.Zero, _pages[i]);
        }
    }
}
