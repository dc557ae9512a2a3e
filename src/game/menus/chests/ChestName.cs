using UIDesigner;

namespace Game;

/// <summary>Which chest a label names, and in which language. The text is built only when one of them has changed.</summary>
internal readonly record struct ChestName(Drops.Chest? chest, TankTier tier, LanguageCode language)
{
    public ChestName(Drops.ChestInventoryChest slot)
        : this(slot.chest, slot.tier, Localization.instance?.currentLanguage ?? LanguageCode.N) { }

    /// <summary>Tiers count from 1.</summary>
    public override string ToString() =>
        string.Format(TextFormat.culture, TermKeys.Translate("chest_of_tier", "{0} T{1}"), chest?.localizedDisplayName, (int)tier + 1);
}
