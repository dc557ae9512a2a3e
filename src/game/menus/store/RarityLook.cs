namespace Game.UI;

/// <summary>Shows the rarity of a tank by its name and its colour.</summary>
public sealed class RarityLook : Component
{
    public Text? rarityName;

    /// <summary>Get the colour of the rarity, and keep their own alpha.</summary>
    public Graphic[] colorizedGraphics = [];

    /// <summary>One for each rarity.</summary>
    public Color[] colors = [];

    public void Show(TankRarity rarity)
    {
        if (rarityName != null)
            rarityName.text = TermKeys.Translate($"rarity_{rarity}", rarity.ToString());
        foreach (var graphic in colorizedGraphics)
            graphic.color = colors[(int)rarity].WithAlpha(graphic.color.a);
    }
}
