using BackendPlatform.ServerModels;
using Game.Drops;

namespace Game;

public partial class TankPlayer
{
    /// <summary>The server's copy of what the player owns, as of the last tank.</summary>
    private sealed class ServerAccount(TankPlayer player)
    {
        public ChestInventory chestInventory { get; } = new();
        public PlayerProgress playerProgress { get; } = new();

        private TankUpgradeProgressCollection? _upgradeProgression; // null until the backend has answered
        private EmojiInventory? _emojiInventory;

        /// <summary>Players without an account are those of this machine, so their tanks have the upgrades of its user.</summary>
        public int GetUpgradeLevel(Settings.Tank settings) =>
            string.IsNullOrEmpty(player.id.owner?.userId)
                ? SocialUserTankUpgradeProgressCollection.progressionCollection[settings].upgradeLevel
                : _upgradeProgression?[settings].upgradeLevel ?? 0;

        /// <summary>Without data from the backend, everybody owns all tanks.</summary>
        public bool Owns(Settings.Tank settings) => _upgradeProgression == null || _upgradeProgression[settings].owned;

        /// <summary>Without data from the backend, everybody owns the default emojis.</summary>
        public bool Owns(EmojiSettings emoji) => (_emojiInventory ??= new()).emojis[emoji.index].owned;

        public void Refresh(GetPlayerCombinedInfoResult info)
        {
            _upgradeProgression ??= new();
            _upgradeProgression.RefreshProgress(info.inventoryItems);
            chestInventory.RefreshChests(info.playerData);
            playerProgress.RefreshProgress(info.playerData);
            _emojiInventory ??= new();
            _emojiInventory.RefreshInventory(info.inventoryItems);
        }
    }
}
