using System.Globalization;

namespace Utilities.Networking;

/// <summary>Sends player names and user ids to each connection only once. The value id is the object's index.</summary>
public static class NetworkWorldStringRegistry
{
    private const int maxLength = 32;

    private static NetworkStringRegistry? _registry;
    private static NetworkLongRegistry? _userIdRegistry;

    /// <summary>
    /// Cuts a player name to its maximum length, and at the first null character, because that ends a string on the
    /// wire.
    /// </summary>
    public static string? Shorten(string? name)
    {
        if (name == null)
            return null;
        var end = name.IndexOf('\0');
        if (end < 0)
            end = name.Length;
        if (end > maxLength)
            end = char.IsHighSurrogate(name[maxLength - 1]) ? maxLength - 1 : maxLength;
        return end == name.Length ? name : name[..end];
    }

    public static void WriteString(BitWriter writer, NetworkTransportConnection connection, int valueId, string? value) =>
        _registry!.WriteValue(writer, connection, valueId, Shorten(value));

    public static string? ReadString(BitReader reader, int valueId) => _registry!.ReadValue(reader, valueId);

    /// <param name="value">A hexadecimal number; null or an empty string counts as 0.</param>
    public static void WriteUserId(BitWriter writer, NetworkTransportConnection connection, int valueId, string? value)
    {
        long number = 0;
        if (!string.IsNullOrEmpty(value) && !long.TryParse(value, NumberStyles.AllowHexSpecifier, null, out number))
            Log.Error("User Id Is No Hexadecimal Number: " + value);
        _userIdRegistry!.WriteValue(writer, connection, valueId, number);
    }

    public static string ReadUserId(BitReader reader, int valueId) => _userIdRegistry!.ReadValue(reader, valueId).ToString("X");

    internal static void OnNetworkWorldCreated()
    {
        _registry = new(NetworkWorld.maxDynamicObjects);
        _userIdRegistry = new(NetworkWorld.maxDynamicObjects);
        NetworkTransportManager.onConnectionCreatedServer += OnConnectionCreatedServer;
        NetworkTransportManager.onConnectionDestroyedServer += OnConnectionDestroyedServer;
    }

    internal static void OnNetworkWorldDestroyed()
    {
        NetworkTransportManager.onConnectionCreatedServer -= OnConnectionCreatedServer;
        NetworkTransportManager.onConnectionDestroyedServer -= OnConnectionDestroyedServer;
        _registry = null;
        _userIdRegistry = null;
    }

    private static void OnConnectionCreatedServer(NetworkTransportConnection connection)
    {
        _registry!.AddConnection(connection);
        _userIdRegistry!.AddConnection(connection);
    }

    private static void OnConnectionDestroyedServer(NetworkTransportConnection connection, string? error)
    {
        _registry!.RemoveConnection(connection);
        _userIdRegistry!.RemoveConnection(connection);
    }

    /// <summary>The number of changes since <see cref="KeepChanges"/>, for <see cref="TakeBack"/>.</summary>
    internal static (int texts, int userIds) changes => (_registry?.changes ?? 0, _userIdRegistry?.changes ?? 0);

    internal static void TakeBack((int texts, int userIds) changes)
    {
        _registry?.TakeBack(changes.texts);
        _userIdRegistry?.TakeBack(changes.userIds);
    }

    internal static void KeepChanges()
    {
        _registry?.KeepChanges();
        _userIdRegistry?.KeepChanges();
    }
}
