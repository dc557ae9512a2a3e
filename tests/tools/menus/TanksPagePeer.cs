/*
 * Sets up the tanks page in a peer, acts on it and reports its state as strings and numbers that a
 * test can compare. Open has to run first: it logs in, starts the variable updater and puts the
 * page on a canvas, where most of the other methods look it up in the scene. Click and
 * ClickUpgrade act through the buttons, while Use and Upgrade write to the variable collection
 * instead. GetBadge needs no page of its own, because it loads the whole menu scene.
 */
using System.Globalization;
using BackendPlatform;
using Game;
using Game.UI;
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>The page of tanks inside a peer, as the player sees and clicks it.</summary>
public static class TanksPagePeer
{
    /// <summary>
    /// Raised by the handler that Open attaches and not set back here, so DescribeUpgrade reports a
    /// running total.
    /// </summary>
    private static int _upgraded;

    /// <summary>
    /// Looked up anew at each access and with inactive objects included, so a closed popup can be
    /// read too. Without a page the list is empty and the index throws.
    /// </summary>
    private static TankListSelectedTankPopup popup => Find<TankListSelectedTankPopup>()[0];
    private static GlobalVariableCollection variables => GlobalVariableCollection.variableCollections["TankVariables"]!;

    public static void Open()
    {
        AccountPeer.LogIn();
        TankVariableUpdater.Initialize();
        TankVariableUpdater.onTankUpgraded += static () => _upgraded++;
        var screen = new SceneObject("Screen");
        screen.AddComponent<Canvas>();
        var page = SceneObject.Copy(Resources.Load<MenuTab>("menus/TanksPage")!, screen.transform);
        // The page stands alone on a bare canvas, so nothing else selects it.
        page.OnTabSelected(page);
    }

    // The page.

    public static string DescribeRows() =>
        string.Join("\n", PlaySession.Find<TankListTier>().OrderBy(static row => row.tierName.text).Select(Describe));

    /// <summary>The size of a tier, and the places of its tanks.</summary>
    public static string DescribeGrid(int rows)
    {
        Find<TankList>()[0].rows = rows;
        var tier = RebuildList();
        // Sorted by place in the settings, not by place in the hierarchy or on the screen, so the
        // first pair of coordinates belongs to the tier's first tank in the settings even if the
        // layout moves it.
        var places = GetTiles(tier).OrderBy(static tile => Array.IndexOf(Game.Settings.Tank.tanks, GetTank(tile.tankName.text)));
        var size = tier.transform.sizeDelta;
        return $"{size.X}x{size.Y}: "
            + string.Join(", ", places.Select(static tile => $"{tile.transform.localPosition.X} {tile.transform.localPosition.Y}"));
    }

    /// <summary>How wide the first row is drawn in a list of this width.</summary>
    public static float GetRowWidth(float listWidth)
    {
        // The parent of the tiers is resized before the rebuild, so the new row is laid out for
        // that width. The result includes the scale: a row 1000 wide at scale 0.8 counts as 800.
        var list = (RectTransform)PlaySession.Find<TankListTier>()[0].transform.parent!;
        list.sizeDelta = list.sizeDelta with { X = listWidth };
        var row = RebuildList().transform;
        return row.sizeDelta.X * row.localScale.X;
    }

    /// <summary>
    /// Goes through null, so that the list gets a changed value although the tiers are the same.
    /// The tier is looked up only afterwards; don't keep a row from before the call.
    /// </summary>
    private static TankListTier RebuildList()
    {
        var list = Find<TankList>()[0];
        var tiers = list.items;
        list.items = null;
        list.items = tiers;
        return PlaySession.Find<TankListTier>()[0];
    }

    public static string DescribePopup()
    {
        // Read before the check for a shown tank, so the popup must exist even when the answer is
        // "hidden".
        var button = popup.upgradeTankButton;
        return popup.shownTank == null
            ? "hidden"
            : $"{popup.tankName.text} {popup.installedUpgrades.text}, {button.nextUpgradeProgressBar.progressText.text} copies, "
                + (button.interactable ? "on" : "off");
    }

    /// <summary>In the popup, and in the variables.</summary>
    public static string?[] DescribeAbility(string tank) =>
        [popup.abilityDescription.text, GetRecord(tank).GetString("abilityDescription")];

    /// <summary>
    /// Counts the indicators that the popup holds, whether or not they are active.
    /// </summary>
    public static int CountLines() => popup.upgradeIndicators.Length;

    public static int[] CountUpgrades() =>
        [.. Game.Settings.Tank.enabledTanks.Select(static tank => tank.upgradeProgression!.upgrades.Length)];

    /// <summary>
    /// Calls the button's handler directly, so it doesn't matter whether something covers the tile.
    /// Single throws unless exactly one tile bears the name.
    /// </summary>
    public static void Click(string tank) =>
        PlaySession.Find<TankListTank>().Single(tile => tile.tankName.text == tank).GetComponent<Button>()!.OnPointerClick(new());

    public static void ClickUpgrade() => popup.upgradeTankButton.OnPointerClick(new());

    public static void BuyCopies(string tank) =>
        Hub.PurchaseTankStoreItem(Hub.store.tankStoreItems.FindIndex(offer => offer.tank.displayName == tank));

    // The variables.

    public static string DescribeVariables(string tank)
    {
        var record = GetRecord(tank);
        // The number behind the tank's tier doubles as the index into the list of tiers, just as
        // enabledIndex leads to the tank's record.
        var tier = variables.customObjectListVariables["tankTiers"]![(int)GetTank(tank).tier]!.value!;
        bool used = variables.GetInt("usedTankIndex") == GetTank(tank).enabledIndex;
        // A tier counts as open only if neither of its two lock variables is set. The invariant
        // culture keeps the decimal point the same on each machine.
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{record.GetString("name")} level {record.GetInt("upgradeLevel")}, {record.GetInt("ownedTanks")} of {record.GetInt("requiredTanks")} copies, {record.GetInt("upgradeCost")} coins, health {record.GetFloat("healthStat")}, speed {record.GetFloat("speedStat")} {record.GetFloat("upgradedSpeedStat")} {record.GetFloat("fullyUpgradedSpeedStat")}, {(used ? "used" : "idle")}, tier {tier.GetInt("index")} {(tier.GetBool("locked") || tier.GetBool("tanksLocked") ? "locked" : "open")}"
        );
    }

    private static CustomObject GetRecord(string tank) => variables.customObjectListVariables["tanks"]![GetTank(tank).enabledIndex]!.value!;

    /// <summary>
    /// The name comes from the settings after both writes, so it tells which tank is left selected
    /// once 99 has followed the tank's own index.
    /// </summary>
    public static string Use(string tank)
    {
        variables.Set("usedTankIndex", GetTank(tank).enabledIndex);
        variables.Set("usedTankIndex", 99);
        return Game.Settings.Tank.selectedSettings!.displayName;
    }

    public static void Upgrade(string tank)
    {
        // The step to -1 makes the next write a change even if the same tank was asked for before.
        variables.Set("upgradingTankIndex", -1);
        variables.Set("upgradingTankIndex", GetTank(tank).enabledIndex);
    }

    /// <summary>
    /// A negative index means that no upgrade is pending, so "rests" shows that the variable was
    /// set back after the request.
    /// </summary>
    public static string DescribeUpgrade() => $"{(variables.GetInt("upgradingTankIndex") < 0 ? "rests" : "stays")}, {_upgraded} upgraded";

    /// <summary>
    /// Hands the progression an inventory item made up here instead of buying anything, so it takes
    /// neither copies nor coins. The level travels as text in customData.
    /// </summary>
    public static void UpgradeFully(string tank) =>
        Hub.progressionCollection[GetTank(tank)]
            .RefreshUpgradeProgress(
                new InventoryItem
                {
                    remainingUses = 1,
                    customData = new() { ["UpgradeLevel"] = "5" },
                }
            );

    // The tab.

    /// <summary>The number on the tab's badge after a start of the menu; empty while it is hidden.</summary>
    public static string GetBadge(bool open)
    {
        Scenes.Load("Menu");
        // The frames let the loaded menu start before its button is searched.
        Frame.Run(0.1);
        Frame.Run(0.1);
        var button = PlaySession.Find<TanksMenuTabButton>().Single();
        if (open)
            button.OnTabSelected(button.tab);
        // One more frame after the optional visit to the tab, so that the badge is read after the
        // menu had a chance to react.
        Frame.Run(0.1);
        return button.upgradeIndicator.activeSelf ? button.availableUpgradesText.text : "";
    }

    /// <summary>
    /// Unlike the method of the same name in PlaySession, this one asks for inactive objects as
    /// well.
    /// </summary>
    private static List<T> Find<T>()
        where T : Component
    {
        var found = new List<T>();
        Scenes.FindAll(found, inactive: true);
        return found;
    }

    /// <summary>
    /// Searches enabled tanks only, so the name of a disabled tank throws like an unknown one.
    /// </summary>
    private static Game.Settings.Tank GetTank(string name) => Game.Settings.Tank.enabledTanks.Single(tank => tank.displayName == name);

    /// <summary>
    /// Lists the tiles from left to right, as in "Tier: A used, B, C unknown". An alpha of 0.5
    /// would put " faded" before the colon.
    /// </summary>
    private static string Describe(TankListTier row) =>
        row.tierName.text
        + (row.fadeGroup.alpha < 1 ? " faded: " : ": ")
        + string.Join(", ", GetTiles(row).OrderBy(static tile => tile.transform.localPosition.X).Select(Describe));

    /// <summary>
    /// The used mark wins over the locked one, and the first locked item alone decides on
    /// "unknown".
    /// </summary>
    private static string Describe(TankListTank tile) =>
        tile.tankName.text
        + (
            tile.usedIcon.activeSelf ? " used"
            : tile.lockedItems[0].activeSelf ? " unknown"
            : ""
        );

    private static List<TankListTank> GetTiles(TankListTier row)
    {
        var tiles = new List<TankListTank>();
        row.sceneObject.GetComponentsBelow(tiles);
        return tiles;
    }
}
