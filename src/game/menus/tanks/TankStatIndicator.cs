namespace Game.UI;

/// <summary>A stat of a tank as a row of bars, of which so many are filled.</summary>
public sealed class TankStatIndicator : Component
{
    public Image[] barImages = [];
    public Color filledColor = Color.white;
    public Color unfilledColor = Color.white;

    public void UpdateStat(int bars)
    {
        for (int i = 0; i < barImages.Length; i++)
            barImages[i].color = i < bars ? filledColor : unfilledColor;
    }
}
