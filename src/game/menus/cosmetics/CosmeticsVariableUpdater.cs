using UIDesigner;

namespace Game;

/// <summary>The variables of the asset CosmeticsVariables that code uses.</summary>
public static class CosmeticsVariables
{
    public static readonly VariableName<CustomObjectListVariable> emojis = new("emojis");
    public static readonly VariableName<CustomObjectListVariable> selectedEmojis = new("selectedEmojis");

    /// <summary>A command: the emoji to put on a key, by its place among all.</summary>
    public static readonly VariableName<IntVariable> puttingOnEmojiIndex = new("puttingOnEmojiIndex");

    /// <summary>A command: the key to free.</summary>
    public static readonly VariableName<IntVariable> takingOffEmojiIndex = new("takingOffEmojiIndex");
}

/// <summary>The variables of an emoji in that list.</summary>
public static class EmojiRecord
{
    public static readonly VariableName<SpriteVariable> icon = new("icon");
    public static readonly VariableName<BoolVariable> owned = new("owned");
    public static readonly VariableName<BoolVariable> selected = new("selected");
}

/// <summary>The variables of one of the six places for emojis on the keys.</summary>
public static class SelectedEmojiRecord
{
    public static readonly VariableName<SpriteVariable> icon = new("icon");
    public static readonly VariableName<BoolVariable> exists = new("exists");
}

/// <summary>Writes the player's emojis into the CosmeticsVariables, and changes their keys as screens ask for there.</summary>
public static class CosmeticsVariableUpdater
{
    private static GlobalVariableCollection? _cosmeticsVariables;

    private static EmojiInventory emojiInventory => SocialUserTankUpgradeProgressCollection.emojis;

    public static void Initialize()
    {
        if (_cosmeticsVariables != null)
            return;
        _cosmeticsVariables = GlobalVariableCollection.variableCollections[nameof(CosmeticsVariables)];
        emojiInventory.onRefreshed += RefreshEmojis;
        emojiInventory.onSelectedRefreshed += RefreshSelectedEmojis;
        EmojiKeys.Restore();
        RefreshSelectedEmojis();
        _cosmeticsVariables?.Handle(CosmeticsVariables.puttingOnEmojiIndex, EmojiKeys.PutOn);
        _cosmeticsVariables?.Handle(CosmeticsVariables.takingOffEmojiIndex, EmojiKeys.TakeOff);
    }

    private static void RefreshEmojis() => _cosmeticsVariables?.UpdateList(CosmeticsVariables.emojis, emojiInventory.emojis, WriteEmoji);

    private static void RefreshSelectedEmojis()
    {
        _cosmeticsVariables?.UpdateList(CosmeticsVariables.selectedEmojis, emojiInventory.selectedEmojis, WriteSelectedEmoji);
        RefreshEmojis(); // which say whether they are selected
    }

    private static void WriteEmoji(Emoji emoji, CustomObject record)
    {
        record.Set(EmojiRecord.icon, emoji.settings.sprite);
        record.Set(EmojiRecord.owned, emoji.owned);
        record.Set(EmojiRecord.selected, emojiInventory.IsSelected(emoji));
    }

    private static void WriteSelectedEmoji(Emoji? emoji, CustomObject record)
    {
        record.Set(SelectedEmojiRecord.icon, emoji?.settings.sprite);
        record.Set(SelectedEmojiRecord.exists, emoji != null);
    }
}
