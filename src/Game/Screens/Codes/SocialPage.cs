namespace Halvik;

/// <summary>The game's page on a social network: the catalogue's value "SocialPage". Without one nobody is asked to follow it.</summary>
public static class SocialPage
{
    public static string Address => VeveduZoz.Instance.GetStringValue("SocialPage", null, "") ?? "";
    public static bool IsSet => Address != "";
}
