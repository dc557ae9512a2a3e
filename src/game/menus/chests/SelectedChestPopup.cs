using System.Globalization;
using System.Numerics;
using Game.Drops;
using UIDesigner;

namespace Game;

/// <summary>Rises from the slot of a chest that is not ready: start its timer, or open it now for gems.</summary>
public sealed class SelectedChestPopup : Component, ILocalizedObject
{
    public TweenVisible background = null!;

    /// <summary>Is put above the slot, but stays inside of the screen.</summary>
    public Transform popupTransform = null!;

    /// <summary>Units between the popup and the edge of the screen.</summary>
    public float screenMargin;
    public SceneObject startTimerButton = null!;
    public Image chestImage = null!;
    public Text chestText = null!;
    public Text startTimerText = null!;
    public Text gemsText = null!;

    /// <summary>With the hours that the chest takes.</summary>
    public LocalizedString startUnlockString = new();

    /// <summary>With the seconds, for a chest that takes only a few minutes.</summary>
    public LocalizedString startUnlockSecondsString = new();

    private const float fewestHours = 0.1f;
    private const int secondsPerHour = 3600;

    private int _chestIndex;
    private ChestName? _shown;
    private int _shownPrice = -1;

    protected override void OnCreate() => sceneObject.SetActive(false);

    protected override void OnUpdate() => UpdateDisplayElements();

    /// <summary>Ignored while the popup is open.</summary>
    public void Show(Vector3 position, int chestIndex)
    {
        if (sceneObject.activeSelf)
            return;
        _chestIndex = chestIndex;
        sceneObject.SetActive(true);
        background.Show();
        popupTransform.position = position;
        KeepInScreen((RectTransform)popupTransform);
        UpdateDisplayElements();
    }

    public void Hide()
    {
        sceneObject.SetActive(false);
        background.Hide();
    }

    public void OnStartTimerButtonClicked()
    {
        if (!sceneObject.activeSelf)
            return;
        Hub.UnlockChest(_chestIndex);
        Hide();
    }

    public void OnUnlockInstantButtonClicked()
    {
        if (!sceneObject.activeSelf)
            return;
        Hub.OpenChest(_chestIndex, useGems: true);
        Hide();
    }

    private void UpdateDisplayElements()
    {
        var slot = Hub.chestInventory.GetChest(_chestIndex);
        if (slot.chest == null || slot.state == ChestInventoryChestState.Unlocked)
        {
            Hide();
            return;
        }
        startTimerButton.SetActive(!Hub.chestInventory.isUnlockingChest);
        var name = new ChestName(slot);
        if (name != _shown)
            ShowTexts(name);
        int price = slot.gemPrice;
        if (price == _shownPrice)
            return;
        _shownPrice = price;
        gemsText.text = price.ToString(CultureInfo.InvariantCulture);
    }

    private void ShowTexts(ChestName name)
    {
        _shown = name;
        chestImage.sprite = name.chest!.icon;
        chestText.text = name.ToString();
        float hours = name.chest.hoursToUnlock;
        startTimerText.text =
            hours >= fewestHours
                ? TextFormat.Apply(startUnlockString, hours)
                : TextFormat.Apply(startUnlockSecondsString, (int)(hours * secondsPerHour));
    }

    private void KeepInScreen(RectTransform popup)
    {
        Rect rect = popup.rect;
        Vector3 place = popup.position;
        float leftmost = screenMargin - rect.x,
            rightmost = Canvas.size.X - screenMargin - rect.xMax;
        popup.position = place with { X = Math.Clamp(place.X, leftmost, Math.Max(leftmost, rightmost)) };
    }
}
