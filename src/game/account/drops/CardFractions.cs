namespace Game;

/// <summary>Chests hold cards in thousandths: 2500 are two cards and, half of the time, a third.</summary>
public static class CardFractions
{
    private const int thousand = 1000;

    public static int GetWhole(int thousandths) => thousandths / thousand;

    /// <param name="drawn">A random number from 0 to 1</param>
    public static bool IsOneMore(int thousandths, float drawn) => drawn < thousandths % thousand / (float)thousand;
}
