using Game.Drops;
using UIDesigner;

namespace Game.UI;

/// <summary>One slot of the row: empty, or a chest with what can be done to it.</summary>
public sealed class ChestInventoryChest : Component, ILocalizedObject
{
    public Image icon = null!;
    public Text nameText = null!;
    public Text unlockText = null!;
    public DateTime unlockTimer = null!;

    // One of them is shown: for a locked chest, a ready one, and one whose timer runs.
    public SceneObject unlockButton = null!;
    public SceneObject openButton = null!;
    public SceneObject unlockInstantButton = null!;

    // What lies below the chest while its timer runs, and when it is ready.
    public SceneObject unlockingElements = null!;
    public SceneObject readyElements = null!;
    public SceneObject activeElements = null!;
    public SceneObject inactiveElements = null!;

    public LocalizedString emptySlotString = new();

    /// <summary>With the number of hours.</summary>
    public LocalizedString unlockHoursString = new();

    /// <summary>For a chest that takes less than half an hour.</summary>
    public LocalizedString unlockString = new();

    private ChestName? _shown;

    public void UpdateChest(Drops.ChestInventoryChest chest)
    {
        activeElements.SetActive(chest.chest != null);
        inactiveElements.SetActive(chest.chest == null);
        var name = new ChestName(chest);
        if (name != _shown)
            ShowTexts(name);
        if (chest.chest == null)
            return;
        unlockButton.SetActive(chest.state == ChestInventoryChestState.Locked);
        unlockInstantButton.SetActive(chest.state == ChestInventoryChestState.Unlocking);
        unlockingElements.SetActive(chest.state == ChestInventoryChestState.Unlocking);
        readyElements.SetActive(chest.state == ChestInventoryChestState.Unlocked);
        openButton.SetActive(chest.state == ChestInventoryChestState.Unlocked);
        if (chest.state == ChestInventoryChestState.Unlocking)
            unlockTimer.UpdateTime(chest.unlockTimeRemaining);
    }

    private void ShowTexts(ChestName name)
    {
        _shown = name;
        if (name.chest is not { } chest)
        {
            nameText.text = emptySlotString.text;
            return;
        }
        icon.sprite = chest.icon;
        nameText.text = name.ToString();
        int hours = (int)MathF.Round(chest.hoursToUnlock);
        unlockText.text = hours <= 0 ? unlockString.text : TextFormat.Apply(unlockHoursString, hours);
    }
}
