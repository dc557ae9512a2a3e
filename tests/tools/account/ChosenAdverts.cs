using Game.Ads;

namespace Tests.Account;

/// <summary>Adverts that are always ready and end at once, as the test chooses.</summary>
public sealed class ChosenAdverts(AdvertOutcome outcome) : IAdvertService
{
    public bool started => true;

    public static void Use(AdvertOutcome outcome)
    {
        AdManager.adsEnabled = true;
        AdManager.service = new ChosenAdverts(outcome);
    }

    public void Start(string gameId) { }

    public bool IsReady(string placement) => true;

    public void Show(string placement, Action<AdvertOutcome> onEnded) => onEnded(outcome);
}
