using System.Security.Cryptography;

namespace Backend;

/// <summary>
/// The key by which games know a backend again wherever they reach it. It is in the players' file, because the accounts there are only
/// known by device ids that were made for it.
/// </summary>
internal sealed class Identity : IDisposable
{
    public byte[] publicKey { get; }

    private readonly ECDsa _key = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    public Identity(Database database)
    {
        if (database.Get<byte[]>("SELECT key FROM identity") is { } known)
            _key.ImportPkcs8PrivateKey(known, out _);
        else
            database.Run("INSERT INTO identity (key) VALUES ($1)", _key.ExportPkcs8PrivateKey());
        publicKey = _key.ExportSubjectPublicKeyInfo();
    }

    /// <summary>From any thread.</summary>
    public byte[] Sign(byte[] text)
    {
        lock (_key)
            return _key.SignData(text, HashAlgorithmName.SHA256);
    }

    public void Dispose() => _key.Dispose();
}
