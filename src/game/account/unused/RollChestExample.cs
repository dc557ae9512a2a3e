/*
 * Rolls chests in two ways and keeps the timers that decide when one may be opened. GetCards draws
 * a rarity for each card by weight, while GetCardsV2 gives fixed amounts plus a chance for the
 * remainder. OpenFreeChest and OpenStarChest check the time, change the player's data in place and
 * roll with GetCardsV2; when they return null, nothing has changed. GivePlayerStar collects the
 * stars that OpenStarChest spends.
 */
namespace Game;

/// <summary>
/// An example, without the backend, of how the contents of chests are rolled, and how free chests and star chests are timed. Nothing calls
/// it.
/// </summary>
public sealed class RollChestExample : Component
{
    private const int thousand = 1000;

    public sealed class Card;

    public sealed class DropTable
    {
        /// <summary>
        /// Only GetCards reads this, as a factor of the rarity's weight.
        /// </summary>
        public int totalCardCount;

        public Card GetRandomCard() => new();
    }

    public sealed class Tier
    {
        public DropTable commonCards = new();
        public DropTable uncommonCards = new();
        public DropTable rareCards = new();
    }

    public sealed class Chest
    {
        public float commonCardMultiplier;
        public float uncommonCardMultiplier;
        public float rareCardMultiplier;
    }

    /// <summary>Cards in thousandths: 2500 are two cards and, half of the time, a third.</summary>
    public sealed class ChestV2
    {
        public int commonCards;
        public int uncommonCards;
        public int rareCards;
    }

    public sealed class FreeChestsTitleData
    {
        public List<ChestV2> chests = [];
        public float refreshInterval; // hours
        public float spacing; // hours
    }

    public sealed class FreeChestsPlayerTitleData
    {
        /// <summary>
        /// Start of the current cycle. The default date lies so far back that a new player begins a
        /// cycle at once.
        /// </summary>
        public DateTime firstChestOpenedTime;
        public DateTime lastChestOpenedTime;
        /// <summary>
        /// Opened in the current cycle, and so also the index of the next chest in the list.
        /// </summary>
        public int openedChests;
    }

    public sealed class StarChestTitleData
    {
        public ChestV2 starChest = new();
        public float refreshInterval; // hours
        public int requiredStars;
    }

    public sealed class StarChestPlayerTitleData
    {
        /// <summary>
        /// The time from which the next wait is counted. OpenStarChest may set it earlier than the
        /// real opening.
        /// </summary>
        public DateTime lastStarChestOpenedTime;
        public int stars;
    }

    /// <summary>Draws each card by the weights of the chest and the tier.</summary>
    public static List<Card> GetCards(Chest chest, Tier tier)
    {
        // One card is drawn per rarity, so all commons of a chest are the same card, and likewise
        // for the others.
        var (common, uncommon, rare) = DrawCards(tier);
        float commonWeight = chest.commonCardMultiplier * tier.commonCards.totalCardCount;
        float uncommonWeight = chest.uncommonCardMultiplier * tier.uncommonCards.totalCardCount;
        float total = commonWeight + uncommonWeight + chest.rareCardMultiplier * tier.rareCards.totalCardCount;
        var cards = new List<Card>();
        // The summed weights are also the number of cards. Weights of 10, 5 and 1 give 16 cards,
        // each common up to 0.625, uncommon up to 0.9375 and rare above. A total that rounds to 0
        // skips the loop, so nothing is divided by zero.
        for (int left = (int)MathF.Round(total); left > 0; left--)
        {
            float drawn = Random.Value();
            if (drawn <= commonWeight / total)
                cards.Add(common);
            else
                cards.Add(drawn <= (commonWeight + uncommonWeight) / total ? uncommon : rare);
        }
        return cards;
    }

    /// <summary>The whole cards of each rarity, and then one more of each by the chance of its fraction.</summary>
    public static List<Card> GetCardsV2(ChestV2 chest, Tier tier)
    {
        var (common, uncommon, rare) = DrawCards(tier);
        (Card card, int thousandths)[] rarities = [(common, chest.commonCards), (uncommon, chest.uncommonCards), (rare, chest.rareCards)];
        var cards = new List<Card>();
        foreach (var (card, thousandths) in rarities)
            cards.AddRange(Enumerable.Repeat(card, thousandths / thousand));
        // At most one extra card per rarity, rolled separately: 250 thousandths give no whole card
        // and one in a quarter of the cases.
        foreach (var (card, thousandths) in rarities)
            if (Random.Value() < thousandths % thousand / (float)thousand)
                cards.Add(card);
        return cards;
    }

    /// <summary>Null when it is not time for the next chest.</summary>
    public static List<Card>? OpenFreeChest(FreeChestsTitleData titleData, FreeChestsPlayerTitleData player, Tier tier)
    {
        // A cycle runs from its first chest, not its last. With three chests, a refresh of 24
        // hours and a spacing of 4, they can be opened at hours 0, 4 and 8, and the next one at
        // hour 24.
        bool isNewCycle = GetHoursSince(player.firstChestOpenedTime) >= titleData.refreshInterval;
        int chest = isNewCycle ? 0 : player.openedChests;
        // The count is checked first, so an empty list returns null even in a new cycle. The
        // spacing does not hold back a cycle's first chest.
        if (chest >= titleData.chests.Count || (!isNewCycle && GetHoursSince(player.lastChestOpenedTime) < titleData.spacing))
            return null;
        if (isNewCycle)
            player.firstChestOpenedTime = UtcClock.now;
        player.lastChestOpenedTime = UtcClock.now;
        player.openedChests = chest + 1;
        return GetCardsV2(titleData.chests[chest], tier);
    }

    /// <summary>Null when it is not time for the next chest, or stars are missing.</summary>
    public static List<Card>? OpenStarChest(StarChestTitleData titleData, StarChestPlayerTitleData player, Tier tier)
    {
        if (GetHoursSince(player.lastStarChestOpenedTime) < titleData.refreshInterval || player.stars < titleData.requiredStars)
            return null;
        // The moment this chest became available, which decides how much waiting time carries
        // over.
        var next = player.lastStarChestOpenedTime.AddHours(titleData.refreshInterval);
        if (GetHoursSince(next) >= titleData.refreshInterval)
        {
            // At least two intervals have passed, so one full interval is kept: with 24 hours and
            // a last time 60 hours ago, it becomes 24 hours ago. The next chest then needs no
            // wait, only enough of the remaining stars.
            player.lastStarChestOpenedTime = UtcClock.now.AddHours(-titleData.refreshInterval);
            player.stars -= titleData.requiredStars;
        }
        else
        {
            // With a last time 30 hours ago it becomes 6 hours ago, leaving 18 to wait. Surplus
            // stars are lost.
            player.lastStarChestOpenedTime = next;
            player.stars = 0;
        }
        return GetCardsV2(titleData.starChest, tier);
    }

    /// <summary>
    /// Stars earned during the wait are dropped; they count only once the interval has passed.
    /// </summary>
    public static void GivePlayerStar(StarChestTitleData titleData, StarChestPlayerTitleData player)
    {
        if (GetHoursSince(player.lastStarChestOpenedTime) >= titleData.refreshInterval)
            player.stars++;
    }

    private static (Card common, Card uncommon, Card rare) DrawCards(Tier tier) =>
        (tier.commonCards.GetRandomCard(), tier.uncommonCards.GetRandomCard(), tier.rareCards.GetRandomCard());

    /// <summary>
    /// Includes fractions of an hour, and is negative for a time in the future.
    /// </summary>
    private static double GetHoursSince(DateTime time) => (UtcClock.now - time).TotalHours;
}
