namespace Game;

/// <summary>An emoji that players can show above their tank.</summary>
public sealed class EmojiSettings : Asset
{
    public Sprite? sprite;

    /// <summary>Available to every player from the start.</summary>
    public bool isDefault;

    private static EmojiSettings[]? _emojiSettings;

    private int _index; // set when all of them are loaded

    static EmojiSettings() => Resources.onOpened += static () => _emojiSettings = null;

    public static EmojiSettings[] emojiSettings => _emojiSettings ??= LoadEmojis();

    /// <summary>Index among all emojis, the same on every peer.</summary>
    public int index => emojiSettings.Length > 0 ? _index : 0;

    private static int indexBits => BitUtilities.GetBitsForValue(emojiSettings.Length + 1);

    public static void WriteEmojiSettings(BitWriter writer, EmojiSettings? settings) =>
        writer.Write(settings == null ? 0 : settings.index + 1, indexBits, writeSign: false);

    /// <summary>Null for no emoji, or if the index is out of range.</summary>
    public static EmojiSettings? ReadEmojiSettings(BitReader reader)
    {
        var index = reader.ReadInt(indexBits, readSign: false) - 1;
        return index >= 0 && index < emojiSettings.Length ? emojiSettings[index] : null;
    }

    private static EmojiSettings[] LoadEmojis()
    {
        EmojiSettings[] emojis = [.. Resources.LoadAll<EmojiSettings>()];
        for (var i = 0; i < emojis.Length; i++)
            emojis[i]._index = i;
        return emojis;
    }
}
