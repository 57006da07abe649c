/*
 * Gives the sprites of the interface names that the compiler checks, in place of paths spelled out
 * where they are used. Each string becomes a Sprite by implicit conversion when the class is
 * initialised, and the readonly fields then share it with all who use the icon.
 */
namespace Vantor.Engine.Interface;

/// The icon set. Icons take on the colour of what they are drawn on or beside; only money has colours of its own.
public static class Icons
{
    /// <summary>
    /// These lie under money/, apart from the icons/ below that get tinted.
    /// </summary>
    public static readonly Sprite
        Silver = "money/silver",
        SilverJar = "money/silver-jar",
        Pearls = "money/pearls";

    /// <summary>
    /// A path is the field's name in small letters with hyphens between words, so SunAndCloud is
    /// icons/sun-and-cloud.
    /// </summary>
    public static readonly Sprite
        Achievements = "icons/achievements",
        Back = "icons/back",
        Bait = "icons/bait",
        Boat = "icons/boat",
        Check = "icons/check",
        Clock = "icons/clock",
        Cloud = "icons/cloud",
        Cross = "icons/cross",
        Drop = "icons/drop",
        Fish = "icons/fish",
        Flag = "icons/flag",
        Gift = "icons/gift",
        Heart = "icons/heart",
        Home = "icons/home",
        Hook = "icons/hook",
        Inbox = "icons/inbox",
        Leaderboard = "icons/leaderboard",
        Line = "icons/line",
        Lock = "icons/lock",
        Lure = "icons/lure",
        Minus = "icons/minus",
        Net = "icons/net",
        Pause = "icons/pause",
        Pin = "icons/pin",
        Play = "icons/play",
        Plus = "icons/plus",
        Reel = "icons/reel",
        Rod = "icons/rod",
        Ruler = "icons/ruler",
        Scale = "icons/scale",
        Settings = "icons/settings",
        Shop = "icons/shop",
        Star = "icons/star",
        Sun = "icons/sun",
        SunAndCloud = "icons/sun-and-cloud",
        Tag = "icons/tag",
        Thermometer = "icons/thermometer",
        Trophy = "icons/trophy",
        Waves = "icons/waves",
        Wind = "icons/wind";
}
