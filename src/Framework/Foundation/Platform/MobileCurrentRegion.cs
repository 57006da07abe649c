using System.Globalization;

namespace Vantor.Util;

/// <summary>The country that the player's device is set to. The game's own texts and numbers do not depend on it.</summary>
public static class MobileCurrentRegion
{
    public static RegionInfo GetCurrentRegion() => GetRegion(CultureInfo.InstalledUICulture.Name);

    /// <summary>The region of a culture. For one that does not exist, such as "en-DE", another one of that country is taken.</summary>
    public static RegionInfo GetRegion(string cultureStr)
    {
        // A language alone names no country: "sv" is Swedish, not El Salvador.
        if (!cultureStr.Contains('-'))
            return new RegionInfo("en-US");
        try
        {
            return new RegionInfo(cultureStr);
        }
        catch (ArgumentException)
        {
            return GetRegionInfoFromInvalidCulture(cultureStr) ?? new RegionInfo("en-US");
        }
    }

    public static RegionInfo? GetRegionInfoFromInvalidCulture(string cultureStr)
    {
        if (cultureStr.Split('-') is not [_, .., { Length: > 0 } country])
            return null;
        var culture = Array.Find(
            CultureInfo.GetCultures(CultureTypes.SpecificCultures),
            known => known.Name.EndsWith("-" + country, StringComparison.Ordinal)
        );
        return culture == null ? null : new RegionInfo(culture.Name);
    }
}
