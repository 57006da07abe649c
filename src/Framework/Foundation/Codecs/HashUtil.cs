using System.Security.Cryptography;
using System.Text;

namespace Vantor.Util;

public static class HashUtil
{
    /// <summary>The HMAC-SHA256 of a message, as Base64.</summary>
    public static string MakeHMAC(string message, string key) =>
        Convert.ToBase64String(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(message)));

    /// <summary>The MD5 hash of a text, in upper-case hexadecimal digits.</summary>
    public static string CalculateMd5Hash(string text) => Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}
