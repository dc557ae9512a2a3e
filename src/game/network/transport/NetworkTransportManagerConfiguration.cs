namespace Utilities.Networking;

public enum NetworkTransportManagerState
{
    Uninitialized,
    Server,
    Host,
    Client,
}

/// <summary>The role of this process and the address that it listens on or connects to.</summary>
public readonly record struct NetworkTransportManagerConfiguration(
    NetworkTransportManagerState state,
    int port,
    string ipV4 = "",
    string ipV6 = "",
    string ticket = ""
)
{
    private const string localIp = "127.0.0.1";
    private const int localPort = 7777;

    /// <summary>Other machines cannot connect, as in the tutorial.</summary>
    public bool refusesOtherMachines { get; init; }

    public bool valid =>
        state == NetworkTransportManagerState.Client
            ? port >= 0 && !string.IsNullOrEmpty(ipV4)
            : state != NetworkTransportManagerState.Uninitialized;

    /// <summary>On a local host, clients need no connection ticket.</summary>
    public bool localHost => ipV4 == localIp && port == localPort;
    public bool hasTicket => !string.IsNullOrEmpty(ticket);

    public static NetworkTransportManagerConfiguration GetLocalHostConfiguration() =>
        new(NetworkTransportManagerState.Host, localPort, localIp);

    /// <summary>Takes any free port, so that it can run beside a hosted match.</summary>
    public static NetworkTransportManagerConfiguration GetTrainingConfiguration() =>
        new(NetworkTransportManagerState.Host, port: 0) { refusesOtherMachines = true };

    public static NetworkTransportManagerConfiguration GetLocalClientConfiguration(string ip = localIp) =>
        new(NetworkTransportManagerState.Client, localPort, ip);

    public static NetworkTransportManagerConfiguration GetHostConfiguration(int port) => new(NetworkTransportManagerState.Host, port);

    public static NetworkTransportManagerConfiguration GetServerConfiguration(int port) => new(NetworkTransportManagerState.Server, port);

    public static NetworkTransportManagerConfiguration GetClientConfiguration(int port, string ipV4, string ipV6, string ticket) =>
        new(NetworkTransportManagerState.Client, port, ipV4, ipV6, ticket);
}
