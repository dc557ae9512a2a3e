using UIDesigner;

namespace Game;

/// <summary>Tells the screens of the match whether the player drives, and takes the commands that they write.</summary>
public static class HUDVariableUpdater
{
    private const string hudVariablesName = "HUDVariables";
    private const string usingEmojiIndexVariable = "usingEmojiIndex";
    private const string tankSpawnedVariable = "tankSpawned";
    private const int noCommand = -1;

    private static readonly LocalPlayerFollower _player = new();
    private static IntVariable _usingEmojiIndex = null!;
    private static BoolVariable _tankSpawned = null!;

    public static void Initialize()
    {
        var variables = GlobalVariableCollection.variableCollections[hudVariablesName]!;
        _usingEmojiIndex = variables.intVariables[usingEmojiIndexVariable]!;
        _tankSpawned = variables.boolVariables[tankSpawnedVariable]!;
        _usingEmojiIndex.AddValueChangeListener(OnUsingEmojiIndexChanged, execute: false);
        // The match before may have ended while the player drove.
        _player.onControllerAdded = static _ => _tankSpawned.SetValue(false);
        _player.onTankAdded = static _ => _tankSpawned.SetValue(true);
        _player.onTankRemoved = static _ => _tankSpawned.SetValue(false);
        _player.Begin();
    }

    private static void OnUsingEmojiIndexChanged()
    {
        if (_usingEmojiIndex.value >= 0)
            _usingEmojiIndex.SetValue(noCommand);
    }
}
