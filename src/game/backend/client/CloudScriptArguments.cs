using System.Text.Json.Nodes;
using Game.Settings;

namespace BackendPlatform.Client.Internal;

/// <summary>The arguments of the economy's functions, as JSON objects.</summary>
internal static class CloudScriptArguments
{
    public static JsonObject Friend(string friendId) => new() { ["friendPlayFabId"] = friendId };

    public static JsonObject FriendRequest(string friendId, bool force) => new() { ["friendPlayFabId"] = friendId, ["force"] = force };

    public static JsonObject Upgrade(Tank tank) => new() { ["tankItemId"] = tank.name };

    public static JsonObject ChestSlot(int chestIndex) => new() { ["chestSlotIndex"] = chestIndex };

    public static JsonObject ChestSlot(int chestIndex, bool useGems) =>
        new() { ["chestSlotIndex"] = chestIndex, ["useGems"] = useGems ? 1 : 0 };

    public static JsonObject Pickups(bool doublePickups) => new() { ["doublePickups"] = doublePickups ? 1 : 0 };

    /// <summary>Hours from UTC to the local clock, by which the backend knows when the player's day ends.</summary>
    public static JsonObject LocalTime() => new() { ["utcOffset"] = TimeZoneInfo.Local.GetUtcOffset(UtcClock.now).TotalHours };

    public static JsonObject Offer(int index) => new() { ["index"] = index };
}
