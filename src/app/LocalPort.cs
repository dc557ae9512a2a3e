using System.Net;
using System.Net.NetworkInformation;

namespace App;

/// <summary>Which TCP ports of this computer are open. To connect is too slow: Windows needs two seconds to refuse a connection.</summary>
internal static class LocalPort
{
    /// <summary>True if a program listens for connections from this computer. Null when the system does not tell.</summary>
    public static bool? HasListener(int port)
    {
        try
        {
            var listeners = IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners();
            return listeners.Any(listener => listener.Port == port && ReachesLoopback(listener.Address));
        }
        catch (NetworkInformationException) // for example on a Linux without IPv6
        {
            return null;
        }
    }

    private static bool ReachesLoopback(IPAddress address) =>
        address.Equals(IPAddress.Loopback) || address.Equals(IPAddress.Any) || address.Equals(IPAddress.IPv6Any);
}
