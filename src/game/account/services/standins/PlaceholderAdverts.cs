using Game.Ads;

namespace Game;

/// <summary>Stands in for an advertising service: a card that says where an advert would run.</summary>
public sealed class PlaceholderAdverts(AskPlayer ask) : IAdvertService
{
    private const float duration = 3;

    public bool started { get; private set; }

    public void Start(string gameId) => started = true;

    public bool IsReady(string placement) => started;

    public void Show(string placement, Action<AdvertOutcome> onEnded)
    {
        var card = new ServiceQuestion
        {
            icon = "FilmIcon",
            text = ServiceQuestion.GetText("advert_here"),
            refuse = "skip",
            duration = duration,
        };
        ask(card, answer => onEnded(answer != null ? AdvertOutcome.Finished : AdvertOutcome.Skipped));
    }
}
