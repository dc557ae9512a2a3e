using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>Makes secrets of one secret. Whoever knows some of them cannot tell the others.</summary>
public static class DerivedSecret
{
    public const int digits = 32;

    /// <param name="name">Whom or what it is for.</param>
    public static string Make(string secret, string name) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(name)))[..digits];
}
