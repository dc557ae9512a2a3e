using System.Security.Cryptography;
using System.Text;

namespace Backend;

/// <summary>What only game servers may know. The key proves that a server may speak for players, the password that it may reward them.</summary>
/// <param name="titleSecretKey">Made at the first start and kept in a file, from which a server reads it.</param>
public sealed class ServerKeys(string titleSecretKey)
{
    private const int keyBits = 256;

    /// <summary>Servers get it with the title data. It outlives a restart because it follows from the key.</summary>
    public string scriptPassword { get; } =
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(titleSecretKey), "scriptPassword"u8));

    public static string MakeTitleSecretKey() => Secrets.Make(keyBits);

    public bool IsKey(string? text) => Secrets.AreEqual(text, titleSecretKey);

    public bool IsPassword(string? text) => Secrets.AreEqual(text, scriptPassword);
}
