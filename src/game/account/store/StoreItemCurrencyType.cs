namespace Game;

/// <summary>What a store item is paid with.</summary>
public enum StoreItemCurrencyType
{
    Coins,
    Gems,
    RealMoney,
}
