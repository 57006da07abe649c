using System.Security.Cryptography;
using System.Text;

namespace Vantor.Util;

public static class HashUtil
{
    /// HMAC-SHA256 as Base64.
    public static string MakeHMAC(string message, string key) =>
        Convert.ToBase64String(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(message)));

    /// MD5 in upper-case hexadecimal digits.
    public static string CalculateMd5Hash(string text) => Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}
