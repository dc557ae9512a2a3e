namespace Backend;

// The arguments of functions, spelled as players send them. A missing one is an error, never 0.

internal sealed class FriendArguments
{
    public required string friendPlayFabId;
}

internal sealed class FriendRequestArguments
{
    public required string friendPlayFabId;
    public required bool force;
}

internal sealed class TankArguments
{
    public required string tankItemId;
}

internal sealed class ChestSlotArguments
{
    public required int chestSlotIndex;
}

internal sealed class OpenChestArguments
{
    public required int chestSlotIndex;

    /// <summary>1 for yes, 0 for no.</summary>
    public required int useGems;
}

internal sealed class OpenPickupsArguments
{
    /// <summary>1 for yes, 0 for no.</summary>
    public required int doublePickups;
}

internal sealed class UtcOffsetArguments
{
    /// <summary>Hours ahead of UTC.</summary>
    public required double utcOffset;
}

internal sealed class OfferArguments
{
    public required int index;
}
