using UIDesigner;

namespace Game;

/// <summary>The variables of the asset TankVariables that code uses.</summary>
public static class TankVariables
{
    public static readonly VariableName<CustomObjectListVariable> tanks = new("tanks");
    public static readonly VariableName<CustomObjectListVariable> tankTiers = new("tankTiers");
    public static readonly VariableName<IntVariable> usedTankIndex = new("usedTankIndex");
    public static readonly VariableName<IntVariable> upgradingTankIndex = new("upgradingTankIndex");
}

/// <summary>An entry of <see cref="TankVariables.tanks"/>.</summary>
public static class TankRecord
{
    public static readonly VariableName<SpriteVariable> icon = new("icon");
    public static readonly VariableName<IntVariable> upgradeLevel = new("upgradeLevel");
    public static readonly VariableName<IntVariable> rarity = new("rarity");
    public static readonly VariableName<IntVariable> ownedTanks = new("ownedTanks");
    public static readonly VariableName<IntVariable> requiredTanks = new("requiredTanks");
    public static readonly VariableName<FloatVariable> speedStat = new("speedStat");
    public static readonly VariableName<FloatVariable> healthStat = new("healthStat");
    public static readonly VariableName<FloatVariable> upgradedSpeedStat = new("upgradedSpeedStat");
    public static readonly VariableName<FloatVariable> fullyUpgradedSpeedStat = new("fullyUpgradedSpeedStat");
    public static readonly VariableName<SpriteVariable> abilityIcon = new("abilityIcon");
    public static readonly VariableName<StringVariable> name = new("name");
    public static readonly VariableName<StringVariable> description = new("description");
    public static readonly VariableName<StringVariable> abilityDescription = new("abilityDescription");
    public static readonly VariableName<StringListVariable> upgradeNames = new("upgradeNames");
    public static readonly VariableName<IntVariable> upgradeCost = new("upgradeCost");
}

/// <summary>An entry of <see cref="TankVariables.tankTiers"/>.</summary>
public static class TankTierRecord
{
    public static readonly VariableName<IntVariable> index = new("index");
    public static readonly VariableName<CustomObjectListVariable> tanks = new("tanks");
    public static readonly VariableName<BoolVariable> tanksLocked = new("tanksLocked");
    public static readonly VariableName<BoolVariable> locked = new("locked");
}

/// <summary>A tank of a tier. It also has the first five variables of <see cref="TankRecord"/>.</summary>
public static class TierTankRecord
{
    public static readonly VariableName<BoolVariable> unlocked = new("unlocked");
    public static readonly VariableName<IntVariable> tankIndex = new("tankIndex");
}
