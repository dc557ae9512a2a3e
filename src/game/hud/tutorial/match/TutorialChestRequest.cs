using Game.Drops;

namespace Game;

/// <summary>Asks for the next chest of the tutorial until there is one. It goes on in the menu, if the player leaves the training meanwhile.</summary>
internal sealed class TutorialChestRequest : Component
{
    private const int mostRequests = 3;
    private const float retryDelay = 5;

    private Action<Chest> _onGiven = null!;
    private bool _isGiven;

    public static void Begin(Action<Chest> onGiven)
    {
        var holder = new SceneObject(nameof(TutorialChestRequest));
        Scenes.Keep(holder);
        holder.AddComponent<TutorialChestRequest>()._onGiven = onGiven;
    }

    protected override void OnStart() => StartRoutine(Ask());

    /// <summary>A request that fails gets no answer.</summary>
    private Steps Ask()
    {
        for (int i = 0; i < mostRequests && !_isGiven && !Hub.playerProgress.isTutorialOver; i++)
        {
            Hub.GiveTutorialChest(OnAnswered);
            yield return Wait.Seconds(retryDelay);
        }
        SceneObject.Destroy(sceneObject);
    }

    private void OnAnswered(Chest? chest)
    {
        if (_isGiven || chest is null)
            return;
        _isGiven = true;
        _onGiven(chest);
    }
}
