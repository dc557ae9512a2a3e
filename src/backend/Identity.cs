using System.Security.Cryptography;

namespace Backend;

/// <summary>
/// The key by which games know a backend again wherever they reach it. It is in the players' file, because the accounts there are only
/// known by device ids that were made for it.
/// </summary>
internal sealed class Identity : IDisposable
{
    private const int notSupported = unchecked((int)0x80090029);

    /// <summary>Null in Wine, which has no such keys: there games know a backend by its address.</summary>
    private readonly ECDsa? _key = CreateKey();

    public Identity(Database database)
    {
        if (_key == null)
            return;
        if (database.Get<byte[]>("SELECT key FROM identity") is { } known)
            _key.ImportPkcs8PrivateKey(known, out _);
        else
            database.Run("INSERT INTO identity (key) VALUES ($1)", _key.ExportPkcs8PrivateKey());
    }

    /// <summary>Adds the proof to the answer. From any thread.</summary>
    public void Prove(HelloAnswer hello, string place, string challenge)
    {
        if (_key == null)
            return;
        lock (_key)
        {
            hello.publicKey = _key.ExportSubjectPublicKeyInfo();
            hello.signature = BackendProof.Sign(_key, place, challenge);
        }
    }

    public void Dispose() => _key?.Dispose();

    private static ECDsa? CreateKey()
    {
        try
        {
            return ECDsa.Create(ECCurve.NamedCurves.nistP256);
        }
        catch (CryptographicException exception) when (exception.HResult == notSupported)
        {
            return null;
        }
    }
}
