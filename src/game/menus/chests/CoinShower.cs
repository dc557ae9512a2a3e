using UIDesigner;

namespace Game;

/// <summary>Lets coins fly to the purse after a chest has brought some: it sends an event for each of them.</summary>
public sealed class CoinShower : Component
{
    public int coins = 8;

    /// <summary>Seconds between two coins.</summary>
    public float interval = 0.06f;
    public AudioSource? audioSource;

    [Authored]
    private EventReference _coinEvent = new();

    private int _balanceBefore;

    protected override void OnCreate()
    {
        ChestOpenMenu.onBeginOpenChest += OnBeginOpenChest;
        ChestOpenMenu.onFinishOpenChest += OnFinishOpenChest;
    }

    protected override void OnRemove()
    {
        ChestOpenMenu.onBeginOpenChest -= OnBeginOpenChest;
        ChestOpenMenu.onFinishOpenChest -= OnFinishOpenChest;
    }

    private void OnBeginOpenChest() => _balanceBefore = Hub.progressionCollection.coins;

    private void OnFinishOpenChest()
    {
        if (Hub.progressionCollection.coins > _balanceBefore)
            StartRoutine(LetCoinsFly());
    }

    private Steps LetCoinsFly()
    {
        audioSource.OrNull()?.Play();
        for (int i = 0; i < coins; i++)
        {
            _coinEvent.Send();
            yield return Wait.Seconds(interval);
        }
    }
}
