using System.Security.Cryptography;
using System.Text;

namespace Backend;

/// <summary>Ids, tickets and keys that nobody can guess. The database only holds their hashes.</summary>
internal static class Secrets
{
    public static string Make(int bits) => RandomNumberGenerator.GetHexString(bits / 4, lowercase: true);

    /// <summary>A random player id: 64 bits in upper-case hexadecimal without leading zeros, never 0.</summary>
    public static string MakePlayerId()
    {
        Span<byte> bytes = stackalloc byte[sizeof(ulong)];
        ulong id;
        do
        {
            RandomNumberGenerator.Fill(bytes);
            id = BitConverter.ToUInt64(bytes);
        } while (id == 0);
        return id.ToString("X");
    }

    public static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    /// <summary>Takes equally long whatever is wrong.</summary>
    public static bool AreEqual(string? given, string expected) =>
        given != null && CryptographicOperations.FixedTimeEquals(Hash(given), Hash(expected));
}
