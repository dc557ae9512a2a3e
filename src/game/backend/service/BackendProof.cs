using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace BackendPlatform.Service;

/// <summary>
/// Challenge and response: proves to a game which backend it has reached. The backend also signs the place where the question arrived, and
/// the game compares it with the place that it asked, so nobody can pass on the answer of another backend.
/// </summary>
public static class BackendProof
{
    /// <summary>The part of a question's address that holds random digits.</summary>
    public const string challengeKey = "challenge";

    /// <summary>The place of a backend over plain HTTP. Both sides may write the same address differently.</summary>
    public static string GetPlace(IPAddress address, int port) =>
        new IPEndPoint(address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : new(address.GetAddressBytes()), port).ToString();

    /// <summary>The place of a backend over HTTPS, whose certificate also holds behind a router.</summary>
    public static string GetPlace(X509Certificate certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256);

    public static byte[] Sign(ECDsa key, string place, string challenge) =>
        key.SignData(GetText(place, challenge), HashAlgorithmName.SHA256);

    public static bool Verify(HelloAnswer answer, string place, string challenge)
    {
        using var key = ECDsa.Create();
        try
        {
            key.ImportSubjectPublicKeyInfo(answer.publicKey, out _);
            return key.VerifyData(GetText(place, challenge), answer.signature ?? [], HashAlgorithmName.SHA256);
        }
        catch (CryptographicException)
        {
            return false; // no key at all
        }
    }

    private static byte[] GetText(string place, string challenge) => Encoding.UTF8.GetBytes($"{place} {challenge}");
}
