using System.CommandLine;
using System.CommandLine.Parsing;
using BackendPlatform.Service;

namespace App;

/// <summary>--backend: the backend service to use, by default the one on this computer.</summary>
internal static class BackendOption
{
    public static readonly Option<Uri> instance = new("--backend")
    {
        Description = "Use this backend: HOST, HOST:PORT or https://HOST",
        HelpName = "address",
        DefaultValueFactory = static _ => GetLocalAddress(ServiceHttp.defaultPort),
        CustomParser = Read,
    };

    public static Uri GetLocalAddress(int port) => new($"http://127.0.0.1:{port}");

    /// <summary>A backend that this program may start by itself: on this computer, and without certificates.</summary>
    public static bool IsOwn(Uri address) => address == GetLocalAddress(address.Port);

    private static Uri Read(ArgumentResult result)
    {
        var text = result.Tokens[0].Value;
        bool isSecure = text.StartsWith("https://", StringComparison.OrdinalIgnoreCase);
        if (Uri.TryCreate(isSecure ? text : "http://" + text, UriKind.Absolute, out var address) && address.PathAndQuery == "/")
        {
            if (isSecure)
                return address;
            int port = HasPort(text) ? address.Port : ServiceHttp.defaultPort;
            // The name means ::1 first, where the backend does not listen, and Windows needs two seconds to say so.
            return address.Host == "localhost" ? GetLocalAddress(port) : new UriBuilder(address) { Port = port }.Uri;
        }
        result.AddError($"'{text}' is no address of a backend.");
        return GetLocalAddress(ServiceHttp.defaultPort);
    }

    /// <summary>Port 80 counts as none for the parser of addresses, but not for who typed it.</summary>
    private static bool HasPort(string text) => text.LastIndexOf(':') > text.LastIndexOf(']');
}
