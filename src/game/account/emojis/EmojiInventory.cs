using BackendPlatform;

namespace Game;

/// <summary>An emoji, and whether the player may use it.</summary>
public sealed class Emoji(EmojiSettings settings)
{
    public EmojiSettings settings { get; } = settings;
    public bool owned { get; private set; } = settings.isDefault;

    /// <param name="item">The player's item for it; null without one.</param>
    public void Refresh(InventoryItem? item) => owned = item != null || settings.isDefault;
}

/// <summary>All emojis with those that a player owns, and the few on the buttons.</summary>
public sealed class EmojiInventory
{
    private const int selectedEmojisSize = 6;

    public event Action? onRefreshed;
    public event Action? onSelectedRefreshed;

    public Emoji[] emojis { get; }

    /// <summary>Those on the buttons. Free places come last and are null.</summary>
    public Emoji?[] selectedEmojis { get; } = new Emoji?[selectedEmojisSize];

    private readonly Dictionary<string, Emoji> _organizedEmojis = [];
    private int _selectedEmojisCount;

    public EmojiInventory()
    {
        emojis = Array.ConvertAll(EmojiSettings.emojiSettings, static settings => new Emoji(settings));
        foreach (var emoji in emojis)
        {
            _organizedEmojis.Add(emoji.settings.name, emoji);
            if (emoji.owned && _selectedEmojisCount < selectedEmojisSize)
                selectedEmojis[_selectedEmojisCount++] = emoji;
        }
    }

    public void RefreshInventory(List<InventoryItem> items)
    {
        foreach (var emoji in emojis)
            emoji.Refresh(null);
        foreach (var item in items)
            if (_organizedEmojis.TryGetValue(item.itemId, out var emoji))
                emoji.Refresh(item);
        Events.Raise(onRefreshed);
    }

    public bool IsSelected(Emoji emoji) => Array.IndexOf(selectedEmojis, emoji) >= 0;

    /// <summary>Does nothing when all places are taken.</summary>
    public void AddEmojiToSelected(Emoji emoji)
    {
        if (_selectedEmojisCount == selectedEmojisSize)
            return;
        selectedEmojis[_selectedEmojisCount++] = emoji;
        Events.Raise(onSelectedRefreshed);
    }

    public void RemoveEmojiFromSelected(Emoji emoji)
    {
        if (_selectedEmojisCount == 0)
            return;
        int index = Array.FindIndex(selectedEmojis, selected => selected?.settings == emoji.settings);
        if (index >= 0)
        {
            _selectedEmojisCount--;
            Array.Copy(selectedEmojis, index + 1, selectedEmojis, index, _selectedEmojisCount - index);
            selectedEmojis[_selectedEmojisCount] = null;
        }
        Events.Raise(onSelectedRefreshed);
    }
}
