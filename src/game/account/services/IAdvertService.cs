/*
 * Defines what AdManager needs from an advert platform, with a fallback that never has an advert
 * ready.
 */
namespace Game.Ads;

public enum AdvertOutcome
{
    Finished,
    Skipped,
    Failed,
}

/// <summary>The platform that brings adverts.</summary>
public interface IAdvertService
{
    bool started { get; }
    void Start(string gameId);
    bool IsReady(string placement);

    /// <summary>Answers exactly once, in a later frame.</summary>
    void Show(string placement, Action<AdvertOutcome> onEnded);
}

internal sealed class NoAdverts : IAdvertService
{
    public bool started { get; private set; }

    public void Start(string gameId) => started = true;

    public bool IsReady(string placement) => false;

    /// <summary>
    /// Posted instead of called directly, to keep the promise of a later frame. Failed makes
    /// AdManager pass false to onWatched.
    /// </summary>
    public void Show(string placement, Action<AdvertOutcome> onEnded) => MainThread.Post(() => onEnded(AdvertOutcome.Failed));
}
