/*
 * Shows one entry of Hub.dailyChests.freeChests: each refresh fetches the entry into _chest, and
 * each update derives from it which of the button, timer, mask and opened mark are visible.
 */
using Game.Ads;

namespace Game;

/// <summary>One of the free chests of a cycle.</summary>
public sealed class FreeChest : Component
{
    public Image icon = null!;
    public UI.DateTime unlockTimer = null!;
    public SceneObject openButton = null!;

    /// <summary>Shown while it is not this chest's turn yet.</summary>
    public SceneObject inactiveMask = null!;
    public SceneObject openedIndicator = null!;

    /// <summary>Its place in the cycle.</summary>
    public int freeChestIndex;

    /// <summary>The player may open it now.</summary>
    public bool chestAvailable => _chest.available && (!AdManager.adsEnabled || AdManager.incentivizedAdAvailable);

    private DailyChest _chest;

    protected override void OnCreate()
    {
        Hub.dailyChests.onRefreshed += OnDailyChestsRefreshed;
        // Fetches the present state at once, as no refresh need follow soon.
        OnDailyChestsRefreshed();
    }

    protected override void OnRemove() => Hub.dailyChests.onRefreshed -= OnDailyChestsRefreshed;

    protected override void OnUpdate()
    {
        if (_chest.chest == null)
            return;
        bool waits = _chest is { active: true, available: false };
        inactiveMask.SetActive(!_chest.available && !_chest.opened);
        // While adverts are enabled, an available chest without a ready advert shows neither
        // button, mask nor timer.
        openButton.SetActive(chestAvailable);
        unlockTimer.sceneObject.SetActive(waits);
        openedIndicator.SetActive(_chest.opened);
        if (waits)
            unlockTimer.UpdateTime(_chest.timeUntilAvailable);
    }

    private void OnDailyChestsRefreshed()
    {
        // With three chests, index 3 ends here and leaves _chest as it was.
        if (freeChestIndex >= Hub.dailyChests.freeChests.Length)
            return;
        _chest = Hub.dailyChests.freeChests[freeChestIndex];
        icon.sprite = _chest.chest?.icon;
        // The subscription lasts until OnRemove, so a later refresh can show a hidden chest again.
        sceneObject.SetActive(_chest.chest != null);
    }
}
