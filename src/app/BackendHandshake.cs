using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using BackendPlatform.Service;

namespace App;

/// <summary>
/// Each connection to a backend begins with this: the backend proves who it is, and must be the one that answered first. Otherwise,
/// whoever takes the port of a backend that has ended would get players' tickets and a server's key.
/// </summary>
internal sealed class BackendHandshake
{
    private const int maxHelloBytes = 4096;
    private const int challengeDigits = 32;

    /// <summary>What the backend said last; null before the first connection.</summary>
    public HelloAnswer? hello { get; private set; }

    /// <summary>What it has proven to be; null for one that could not, as behind a proxy.</summary>
    public string? key { get; private set; }

    private readonly Lock _lock = new();

    /// <summary>Another backend answers than the first one.</summary>
    public sealed class OtherBackendException : IOException;

    public void Protect(SocketsHttpHandler handler) => handler.PlaintextStreamFilter = Check;

    private async ValueTask<Stream> Check(SocketsHttpPlaintextStreamFilterContext context, CancellationToken cancellation)
    {
        var stream = context.PlaintextStream;
        var challenge = RandomNumberGenerator.GetHexString(challengeDigits);
        var answer = await Ask(stream, context.InitialRequestMessage.RequestUri!, challenge, cancellation);
        bool isProven = answer.publicKey != null && BackendProof.Verify(answer, GetPlace(stream), challenge);
        var answeredKey = isProven ? Convert.ToHexStringLower(SHA256.HashData(answer.publicKey!)) : null;
        lock (_lock)
        {
            if (hello != null && answeredKey != key)
                throw new OtherBackendException();
            hello = answer;
            key = answeredKey;
        }
        return stream;
    }

    private static async Task<HelloAnswer> Ask(Stream stream, Uri address, string challenge, CancellationToken cancellation)
    {
        using var handler = new SocketsHttpHandler { ConnectCallback = (_, _) => new(new LentStream(stream)), UseProxy = false };
        using var client = new HttpClient(handler) { MaxResponseContentBufferSize = maxHelloBytes };
        // Without HTTPS, because the stream is encrypted already if it has to be.
        var question = new UriBuilder(Uri.UriSchemeHttp, address.Host, address.Port, ServiceHttp.helloPath)
        {
            Query = $"{BackendProof.challengeKey}={challenge}",
        };
        using var request = new HttpRequestMessage(HttpMethod.Get, question.Uri) { Headers = { Host = address.Authority } };
        using var answer = await client.SendAsync(request, cancellation);
        answer.EnsureSuccessStatusCode();
        var text = Encoding.UTF8.GetString(await answer.Content.ReadAsByteArrayAsync(cancellation));
        return ServiceJson.Read<HelloAnswer>(text) ?? throw new InvalidDataException();
    }

    private static string GetPlace(Stream stream)
    {
        if (stream is SslStream secure)
            return BackendProof.GetPlace(secure.RemoteCertificate!);
        var end = (IPEndPoint)((NetworkStream)stream).Socket.RemoteEndPoint!;
        return BackendProof.GetPlace(end.Address, end.Port);
    }

    /// <summary>Stays open when its user closes it.</summary>
    private sealed class LentStream(Stream stream) : Stream
    {
        public override bool CanRead => true;
        public override bool CanWrite => true;
        public override bool CanSeek => false;
        public override long Length => throw new NotSupportedException();
        public override long Position
        {
            get => throw new NotSupportedException();
            set => throw new NotSupportedException();
        }

        public override int Read(byte[] buffer, int offset, int count) => stream.Read(buffer, offset, count);

        public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellation = default) =>
            stream.ReadAsync(buffer, cancellation);

        public override void Write(byte[] buffer, int offset, int count) => stream.Write(buffer, offset, count);

        public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellation = default) =>
            stream.WriteAsync(buffer, cancellation);

        public override void Flush() => stream.Flush();

        public override Task FlushAsync(CancellationToken cancellation) => stream.FlushAsync(cancellation);

        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

        public override void SetLength(long value) => throw new NotSupportedException();
    }
}
