using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Engine;

public static class LocalNetwork
{
    /// <summary>The IPv4 address of this computer, preferably on the interface with a gateway; null without a network.</summary>
    public static string? FindOwnAddress() =>
        NetworkInterface
            .GetAllNetworkInterfaces()
            .Where(static device =>
                device.OperationalStatus == OperationalStatus.Up && device.NetworkInterfaceType != NetworkInterfaceType.Loopback
            )
            .Select(static device => device.GetIPProperties())
            .OrderByDescending(static properties => properties.GatewayAddresses.Count)
            .SelectMany(static properties => properties.UnicastAddresses)
            .FirstOrDefault(static known => known.Address.AddressFamily == AddressFamily.InterNetwork)
            ?.Address.ToString();
}
