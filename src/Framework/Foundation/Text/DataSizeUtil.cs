namespace Vantor.Util;

/// <summary>Sizes of downloads and caches, in the largest unit that fits.</summary>
public static class DataSizeUtil
{
    static readonly string[] Units = ["B", "KB", "MB", "GB", "TB", "PB", "EB"];

    public static string GetDataUnit(long bytes, out long unitSize)
    {
        unitSize = 1;
        var unit = 0;
        for (; unit < Units.Length - 1 && bytes >= unitSize * 1024; unit++)
            unitSize *= 1024;
        return Units[unit];
    }

    /// <summary>Both formats hold {0} for the number and {1} for the unit; the second is for plain bytes.</summary>
    public static string FormatDataSize(long bytes, string format = "{0:N1} {1}", string byteFormat = "{0:N0} {1}")
    {
        var unit = GetDataUnit(bytes, out var unitSize);
        return unitSize == 1
            ? StringUtil.SafeFormat(byteFormat, bytes, unit)
            : StringUtil.SafeFormat(format, bytes / (double)unitSize, unit);
    }
}
