using Game.Drops;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

public enum TutorialMessageGroupCondition
{
    TutorialIndex0,
    TutorialIndex1,
    TutorialIndex2,
    NoTankSelected,

    /// <summary>Never holds.</summary>
    MainTabNotSelected,
    OpeningChest,
    NoTutorialChest0,
    NoTutorialChest1,
    TutorialChest0Locked,
    TutorialChest0Unlocking,
    TutorialChest0Unlocked,
    TutorialChest1Locked,
    TutorialChest1Unlocking,
    TutorialChest1Unlocked,
    NoTanksUpgraded,

    /// <summary>Always holds.</summary>
    MainTabSelected,
}

public sealed partial class Menu
{
    /// <summary>Messages for one state of the account.</summary>
    public sealed class TutorialMessageGroup : Game.Tutorial.TutorialMessageGroup<TutorialMessageGroupCondition>
    {
        protected override bool IsMet(TutorialMessageGroupCondition condition) =>
            condition switch
            {
                TutorialMessageGroupCondition.TutorialIndex0 => Hub.playerProgress.tutorialIndex == 0,
                TutorialMessageGroupCondition.TutorialIndex1 => Hub.playerProgress.tutorialIndex == 1,
                TutorialMessageGroupCondition.TutorialIndex2 => Hub.playerProgress.tutorialIndex == 2,
                TutorialMessageGroupCondition.NoTankSelected => Settings.Tank.selectedSettings == null,
                TutorialMessageGroupCondition.OpeningChest => ChestOpenMenu.openingChest,
                TutorialMessageGroupCondition.NoTutorialChest0 => Find(0).chest == null,
                TutorialMessageGroupCondition.NoTutorialChest1 => Find(1).chest == null,
                TutorialMessageGroupCondition.TutorialChest0Locked => Is(0, ChestInventoryChestState.Locked),
                TutorialMessageGroupCondition.TutorialChest0Unlocking => Is(0, ChestInventoryChestState.Unlocking),
                TutorialMessageGroupCondition.TutorialChest0Unlocked => Is(0, ChestInventoryChestState.Unlocked),
                TutorialMessageGroupCondition.TutorialChest1Locked => Is(1, ChestInventoryChestState.Locked),
                TutorialMessageGroupCondition.TutorialChest1Unlocking => Is(1, ChestInventoryChestState.Unlocking),
                TutorialMessageGroupCondition.TutorialChest1Unlocked => Is(1, ChestInventoryChestState.Unlocked),
                TutorialMessageGroupCondition.NoTanksUpgraded => !IsAnyTankUpgraded(),
                TutorialMessageGroupCondition.MainTabSelected => true,
                _ => false,
            };

        /// <param name="index">Among the chests of the tutorial.</param>
        private static ChestInventoryChest Find(int index) =>
            PlayerProgress.tutorialChests.ElementAtOrDefault(index) is { } chest ? Hub.chestInventory.GetChest(chest.name) : default;

        private static bool Is(int index, ChestInventoryChestState state) => Find(index) is { chest: not null } slot && slot.state == state;

        private static bool IsAnyTankUpgraded()
        {
            foreach (var tank in Settings.Tank.tanks)
                if (Hub.progressionCollection[tank].upgradeLevel > 0)
                    return true;
            return false;
        }
    }
}
