using System.Globalization;

namespace Vantor.Util;

/// <summary>Versions as single numbers: 1.7.0 is 10700.</summary>
public static class VersionUtil
{
    public static int ConvertToInt(string versionString) => ConvertToInt(versionString, out _, out _, out _);

    /// <summary>The version as a number. A part that is missing or no number counts 0.</summary>
    public static int ConvertToInt(string versionString, out int major, out int minor, out int bugfix)
    {
        var pieces = versionString.Split('.');
        (major, minor, bugfix) = (Piece(0), Piece(1), Piece(2));
        return unchecked(major * 10000 + minor * 100 + bugfix);

        int Piece(int index) =>
            index < pieces.Length && int.TryParse(pieces[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
                ? number
                : 0;
    }

    public static string ConvertToString(int version) =>
        string.Create(CultureInfo.InvariantCulture, $"{version / 10000}.{version / 100 - version / 10000 * 100}.{version % 100}");
}
