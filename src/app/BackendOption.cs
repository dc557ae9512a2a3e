using System.CommandLine;
using System.CommandLine.Parsing;
using Backend;
using BackendPlatform.Service;

namespace App;

/// <summary>--backend: the backend service to use. By default it is the one with this user's data.</summary>
internal static class BackendOption
{
    public static readonly Option<Uri?> instance = new("--backend")
    {
        Description = "Use this backend, not your own: HOST, HOST:PORT or https://HOST",
        HelpName = "address",
        CustomParser = Read,
    };

    public static Uri GetLocalAddress(int port) => new($"http://127.0.0.1:{port}");

    /// <summary>A backend that this program may start by itself: on this computer, and without certificates.</summary>
    public static bool IsOwn(Uri address) => address == GetLocalAddress(address.Port);

    /// <summary>Where the backend listens now. Null for one of this computer that does not run.</summary>
    /// <param name="chosen">Null for the backend that keeps its data in the folder.</param>
    public static Uri? Locate(Uri? chosen, string folder)
    {
        if (chosen == null)
            return DataFolder.FindPort(folder) is { } port ? GetLocalAddress(port) : null;
        return IsOwn(chosen) && LocalPort.HasListener(chosen.Port) == false ? null : chosen;
    }

    private static Uri? Read(ArgumentResult result)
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
        return null;
    }

    /// <summary>Port 80 counts as none for the parser of addresses, but not for who typed it.</summary>
    private static bool HasPort(string text) => text.LastIndexOf(':') > text.LastIndexOf(']');
}
