using System.Globalization;

namespace Utilities.Networking;

/// <summary>Sends the names and user ids of the world's objects, each to a connection once. The value id is the object's index.</summary>
public static class NetworkWorldStringRegistry
{
    private const int maxLength = 32;

    private static NetworkStringRegistry? _registry;
    private static NetworkLongRegistry? _userIdRegistry;

    /// <summary>What players may call themselves: a name ends at a zero, which readers take for its end, and is short.</summary>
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

    /// <param name="value">A hexadecimal number; none or an empty text is 0.</param>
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

    /// <summary>How much was changed since <see cref="KeepChanges"/>, for those who may have to take it back.</summary>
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
