using Game.Drops;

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
        public const string tutorialChest0Name = "TutorialChest_A";
        public const string tutorialChest1Name = "TutorialChest_B";

        protected override bool IsMet(TutorialMessageGroupCondition condition) =>
            condition switch
            {
                TutorialMessageGroupCondition.TutorialIndex0 => Hub.playerProgress.tutorialIndex == 0,
                TutorialMessageGroupCondition.TutorialIndex1 => Hub.playerProgress.tutorialIndex == 1,
                TutorialMessageGroupCondition.TutorialIndex2 => Hub.playerProgress.tutorialIndex == 2,
                TutorialMessageGroupCondition.NoTankSelected => Settings.Tank.selectedSettings == null,
                TutorialMessageGroupCondition.OpeningChest => ChestOpenMenu.openingChest,
                TutorialMessageGroupCondition.NoTutorialChest0 => Find(tutorialChest0Name).chest == null,
                TutorialMessageGroupCondition.NoTutorialChest1 => Find(tutorialChest1Name).chest == null,
                TutorialMessageGroupCondition.TutorialChest0Locked => Is(tutorialChest0Name, ChestInventoryChestState.Locked),
                TutorialMessageGroupCondition.TutorialChest0Unlocking => Is(tutorialChest0Name, ChestInventoryChestState.Unlocking),
                TutorialMessageGroupCondition.TutorialChest0Unlocked => Is(tutorialChest0Name, ChestInventoryChestState.Unlocked),
                TutorialMessageGroupCondition.TutorialChest1Locked => Is(tutorialChest1Name, ChestInventoryChestState.Locked),
                TutorialMessageGroupCondition.TutorialChest1Unlocking => Is(tutorialChest1Name, ChestInventoryChestState.Unlocking),
                TutorialMessageGroupCondition.TutorialChest1Unlocked => Is(tutorialChest1Name, ChestInventoryChestState.Unlocked),
                TutorialMessageGroupCondition.NoTanksUpgraded => !IsAnyTankUpgraded(),
                TutorialMessageGroupCondition.MainTabSelected => true,
                _ => false,
            };

        private static ChestInventoryChest Find(string chest) => Hub.chestInventory.GetChest(chest);

        private static bool Is(string chest, ChestInventoryChestState state) =>
            Find(chest) is { chest: not null } slot && slot.state == state;

        private static bool IsAnyTankUpgraded()
        {
            foreach (var tank in Settings.Tank.tanks)
                if (Hub.progressionCollection[tank].upgradeLevel > 0)
                    return true;
            return false;
        }
    }
}
