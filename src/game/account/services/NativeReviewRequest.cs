namespace Game;

/// <summary>Asks the player to review the game, on the page of the shop that it came from.</summary>
public static class NativeReviewRequest
{
    /// <summary>False: no question of the system's own, but the page.</summary>
    public static bool UseNativeReviewRequest() => false;

    /// <summary>Nothing to do, see <see cref="UseNativeReviewRequest"/>.</summary>
    public static void RequestReview() { }

    public static float GetOsVersion() => 10.1f;

    /// <param name="appleId">For a shop that this platform does not have.</param>
    /// <param name="googlePlayId">The game's id in the shop, which ends the address of its page.</param>
    public static void OpenReviewPage(string appleId, string googlePlayId)
    {
        if (BuildSettings.settings is { reviewPage: not "" } build)
            Platform.OpenLink(build.reviewPage + Uri.EscapeDataString(googlePlayId));
    }
}
