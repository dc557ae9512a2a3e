using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using BackendPlatform.Service;

namespace App;

/// <summary>Connects to a backend, and notes where it has answered the question who it is.</summary>
internal sealed class BackendRoute(Uri address)
{
    /// <summary>As <see cref="BackendProof"/> names places; null before the first answer.</summary>
    public string? place { get; private set; }

    private EndPoint? _endPoint;

    /// <summary>For the question who answers.</summary>
    public SocketsHttpHandler CreateGreeter()
    {
        var handler = HttpBackendConnection.CreateHandler(address);
        if (address.Scheme == Uri.UriSchemeHttps)
            handler.SslOptions.RemoteCertificateValidationCallback = (_, certificate, _, errors) =>
            {
                if (certificate != null)
                    place = BackendProof.GetPlace(certificate);
                return errors == SslPolicyErrors.None;
            };
        else
            handler.ConnectCallback = async (context, cancellation) =>
            {
                var stream = await Connect(context.DnsEndPoint, cancellation);
                var end = (IPEndPoint)stream.Socket.RemoteEndPoint!;
                _endPoint = end;
                place = BackendProof.GetPlace(end.Address, end.Port);
                return stream;
            };
        return handler;
    }

    /// <summary>For all else. Over plain HTTP it leads to the same computer, because a name may lead elsewhere a moment later.</summary>
    public SocketsHttpHandler CreateHandler()
    {
        var handler = HttpBackendConnection.CreateHandler(address);
        if (address.Scheme == Uri.UriSchemeHttp)
            handler.ConnectCallback = async (context, cancellation) => await Connect(_endPoint ?? context.DnsEndPoint, cancellation);
        return handler;
    }

    private static async Task<NetworkStream> Connect(EndPoint end, CancellationToken cancellation)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(end, cancellation);
            return new(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
