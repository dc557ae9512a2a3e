namespace Game;

/// <summary>Puts emojis on the keys of a match and takes them off. The choice is stored on this device.</summary>
internal static class EmojiKeys
{
    private const string settingKey = "SelectedEmojis";
    private const char separator = ' ';

    /// <summary>Without a stored choice, the first emojis stay on the keys.</summary>
    public static void Restore()
    {
        if (!StoredSettings.Has(settingKey))
            return;
        TakeAllOff();
        foreach (string name in StoredSettings.GetString(settingKey).Split(separator, StringSplitOptions.RemoveEmptyEntries).Distinct())
            if (Array.Find(Hub.emojis.emojis, emoji => emoji.settings.name == name) is { } stored)
                Hub.emojis.AddEmojiToSelected(stored);
    }

    /// <summary>While all keys are taken, the emoji replaces the last one.</summary>
    /// <param name="index">Among all emojis.</param>
    public static void PutOn(int index)
    {
        if (Hub.emojis.emojis.ElementAtOrDefault(index) is not { owned: true } chosen || Hub.emojis.IsSelected(chosen))
            return;
        if (Hub.emojis.selectedEmojis[^1] is { } last)
            Hub.emojis.RemoveEmojiFromSelected(last);
        Hub.emojis.AddEmojiToSelected(chosen);
        Store();
    }

    /// <param name="place">The number of the key, from 0.</param>
    public static void TakeOff(int place)
    {
        if (Hub.emojis.selectedEmojis.ElementAtOrDefault(place) is not { } selected)
            return;
        Hub.emojis.RemoveEmojiFromSelected(selected);
        Store();
    }

    private static void TakeAllOff()
    {
        while (Hub.emojis.selectedEmojis[0] is { } first)
            Hub.emojis.RemoveEmojiFromSelected(first);
    }

    private static void Store() =>
        StoredSettings.Set(settingKey, string.Join(separator, Hub.emojis.selectedEmojis.Select(static emoji => emoji?.settings.name)));
}
