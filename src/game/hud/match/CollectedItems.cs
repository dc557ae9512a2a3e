using System.Globalization;

namespace Game.UI.HUD;

/// <summary>While the player has a tank: how many engrams he holds, and how many chest slots are filled.</summary>
public sealed class CollectedItems : Component, ILocalizedObject
{
    public Text collectedCapsulesText = null!;
    public Text collectedChestsText = null!;

    /// <summary>Replaces the number of chests when every slot is filled.</summary>
    public LocalizedString fullString = new();

    private readonly LocalPlayerFollower _player = new();
    private int _collectedCapsules; // as shown; -1 before
    private int _collectedChests;

    protected override void OnCreate() => _player.ShowWithTank(sceneObject, OnControllerAddTank);

    protected override void OnRemove() => _player.End();

    private void OnControllerAddTank(PlayerTank tank)
    {
        _collectedCapsules = -1;
        _collectedChests = -1;
    }

    protected override void OnUpdate()
    {
        int capsules = SocialUserTankUpgradeProgressCollection.engramInventory.engrams;
        if (capsules != _collectedCapsules)
            collectedCapsulesText.text = "x" + capsules.ToString(CultureInfo.InvariantCulture);
        _collectedCapsules = capsules;

        int chests = SocialUserTankUpgradeProgressCollection.chestInventory.chestCount;
        if (chests != _collectedChests)
            collectedChestsText.text = DescribeChests(chests);
        _collectedChests = chests;
    }

    private string DescribeChests(int chests) =>
        chests < Drops.ChestInventory.chestListSize ? $"{chests}/{Drops.ChestInventory.chestListSize}" : fullString.text;
}
