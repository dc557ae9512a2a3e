using System.Globalization;

namespace Game;

/// <summary>A card that shows one reward. Before a camera, its face is a canvas in the world; on a popup it is a part of that one.</summary>
public abstract class ChestOpenCard : Component;

public sealed class ChestOpenCoinCard : ChestOpenCard
{
    public Text amountText = null!;

    public void SetCoinAmount(int amount) => amountText.text = amount.ToString(CultureInfo.InvariantCulture);
}

public sealed class ChestOpenTankCard : ChestOpenCard
{
    public Image tankImageSprite = null!;
    public Text countText = null!;
    public SceneObject newIndicator = null!;

    /// <param name="count">Copies of the tank. Nothing is shown for 0.</param>
    public void SetTank(Settings.Tank tank, int count, bool tankIsNew)
    {
        tankImageSprite.sprite = tank.tankImage;
        countText.text = "x" + count.ToString(CultureInfo.InvariantCulture);
        countText.sceneObject.SetActive(count > 0);
        newIndicator.SetActive(tankIsNew);
    }
}
