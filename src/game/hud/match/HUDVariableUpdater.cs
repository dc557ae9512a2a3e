using UIDesigner;

namespace Game;

/// <summary>Binds HUDVariables to the match: says whether the player has a tank, and handles the commands that screens write.</summary>
public static class HUDVariableUpdater
{
    private const int noCommand = -1;

    private static readonly LocalPlayerFollower _player = new();
    private static IntVariable _usingEmojiIndex = null!;
    private static BoolVariable _tankSpawned = null!;

    public static void Initialize()
    {
        var variables = GlobalVariableCollection.variableCollections[nameof(HUDVariables)]!;
        _usingEmojiIndex = variables.intVariables[HUDVariables.usingEmojiIndex]!;
        _tankSpawned = variables.boolVariables[HUDVariables.tankSpawned]!;
        _usingEmojiIndex.AddValueChangeListener(OnUsingEmojiIndexChanged, execute: false);
        // The previous match may have ended while the player had a tank.
        _player.onControllerAdded = static _ => _tankSpawned.SetValue(false);
        _player.onTankAdded = static _ => _tankSpawned.SetValue(true);
        _player.onTankRemoved = static _ => _tankSpawned.SetValue(false);
        _player.Begin();
    }

    private static void OnUsingEmojiIndexChanged()
    {
        int index = _usingEmojiIndex.value;
        if (index < 0)
            return;
        var selected = SocialUserTankUpgradeProgressCollection.emojis.selectedEmojis;
        if (index < selected.Length)
            _player.controller?.player.UseEmoji(selected[index]?.settings);
        _usingEmojiIndex.SetValue(noCommand);
    }
}
