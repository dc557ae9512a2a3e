/*
 * Connects three menu events to their actions: writing feedback, opening the help page and
 * restoring purchases. Both links come from the build settings, and without settings or with an
 * empty entry the event does nothing.
 */
using Social;
using UIDesigner;

namespace Game;

/// <summary>Opens the help page, and letters to those who make the game.</summary>
internal static class HelpLinks
{
    private const string subject = "Skirmora Feedback";

    public static void Initialize(EventList? events)
    {
        events.Handle(MenuEvents.giveFeedback, GiveFeedback);
        events.Handle(MenuEvents.helpWebpage, ShowHelp);
        events.Handle(MenuEvents.restorePurchases, SocialUserTankUpgradeProgressCollection.RestorePurchases);
    }

    private static void ShowHelp()
    {
        if (BuildSettings.settings is { helpPage: not "" } build)
            Platform.OpenLink(build.helpPage);
    }

    private static void GiveFeedback()
    {
        if (BuildSettings.settings is not { feedbackAddress: not "" } build)
            return;
        // Plain text with line breaks, which is why the body is escaped below: unescaped, its
        // spaces and breaks would not survive in a link.
        var body =
            $"Version: {build.serverCompatabilityVersion}\nPF: {SocialUser.localUser.playerId}\n"
            + $"Device: {Device.model}\nOS: {Device.operatingSystem}\n";
        Platform.OpenLink($"mailto:{build.feedbackAddress}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}");
    }
}
