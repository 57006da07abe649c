/*
 * Reports names in the catalogue that have no reader. Two lists of name patterns become two
 * regular expressions when the class is first used. Unread compares the root's keys with a plain
 * list, and the names of the values with both expressions and with the texts of the catalogue's
 * own expressions. IsText lets other code ask whether a name belongs to the plain texts. A value
 * or root key that is newly read must be added to its list here, or it is reported.
 */
using System.Text.RegularExpressions;

namespace Halvik.Tools;

/// <summary>
/// What the game reads at the root of the catalogue and among its values. A misspelt name would do nothing, without a word.
/// </summary>
static class KnownKeys
{
    /// <summary>
    /// These are compared as whole strings and by case, without the wildcards of the two lists
    /// below.
    /// </summary>
    static readonly string[] Roots =
    [
        "revision",
        "values",
        "inventory",
        "expirables",
        "iap",
        "store",
        "codes",
        "fish",
        "lakes",
        "locations",
        "challenges",
        "halvikReport",
        "ticker",
        "actions",
        "awards",
        "compatibility",
        "AllowTutorialSkip",
        "FriendlierFacebookSignin",
        "AutoPromptLuckyStrike",
        "FreeTipSheet",
        "RatingsPromptMinPlayerLevel",
        "RatingsPromptMinShowType",
        "RealPrizeTournamentID",
        "EntryDialog",
        "TutorialGuyMessage",
    ];

    /// <summary>The values that the game reads. "*" stands for an id, "a/b" for either, "#" for a number.</summary>
    static readonly string[] Values =
    [
        "StoreItem.*.Unlocked/Hidden",
        "Currency.Basic/Premium.Max",
        "Awards.LevelUp/GreatCatch.Basic/Premium/Reputation",
        "Awards.Tidehaul.Medium/Large/Monster/Legendary.Basic/Premium/Reputation/Minutes",
        "Tidehaul.RedeemEarlyCost/FinishTimeThreshold/PayoutBonus",
        "Population.Default/Hotspot/Secret/SmartZone.Medium/Large/Monster/Total/LureChance",
        "FishFight.Flee.Time",
        "FishFight.MulliganCost",
        "FishFight.Line.SnapCost/CutCost",
        "FishFight.QTEDurationMultiplier.*",
        "MulligansAllowed",
        "CaughtFish.Scale.*",
        "LakeMap.FishScale.*",
        "Challenge.PrsBonus",
        "DailySpin.Delay",
        "SocialPage",
        "FreeGift.Delay/MinLevel/PremiumChance",
        "FreeGift.Basic/Premium.Min/Max",
        "ArbitraryAd/InsufficientCurrency.Premium.Min/Max",
        "IAPAd.MinSessionCount/MinSessionDurationSeconds",
        "Tutorial.RescueHotspotGameCount/RescueJigCastCount/RescueTournamentSoloGameCount",
        "Tournaments.UnlockLevel",
        "Tournament.ExtraTime",
        "Recast.ElapsedTime",
        "Rename.BasicCost/PremiumCost",
        "PoorHouse.ShowAd",
        "SharkAttack.RandomDays",
        "Kind.*",
        "Lakes.Fished/FirstLegend/Salt",
        "SkipUnrewardedAds",
        "MinLevelForAds",
        "ExitFishingAdDelayAfterLogin/ExitFishingAdDelayAfterLastAd",
    ];

    /// <summary>Values that are plain texts, not expressions.</summary>
    static readonly string[] Texts =
    [
        "PlayerCard.LegendaryNameFormat",
        "SharkAttack.Duration.D#",
        "SharkAttack.MinStartHour.H#",
        "SharkAttack.OverrideDates.D#",
    ];

    /// <summary>
    /// Static fields are set from top to bottom, so both must stay below Values and Texts, or
    /// Pattern would be given null.
    /// </summary>
    static readonly Regex ValueNames = Pattern(Values),
        TextNames = Pattern(Texts);

    /// <summary>
    /// Each part between dots becomes a group of its own, so that "/" chooses only within its part:
    /// "FreeGift.Basic/Premium.Min/Max" becomes (FreeGift)\.(Basic|Premium)\.(Min|Max). It matches
    /// FreeGift.Basic.Max, but not FreeGift.Basic. As "*" becomes \w+, it takes at least one
    /// character and does not cross a dot.
    /// </summary>
    static Regex Pattern(string[] names) =>
        new(
            $"^({string.Join('|', names.Select(name =>
        string.Join(@"\.", name.Split('.').Select(part => $"({part.Replace('/', '|').Replace("*", @"\w+").Replace("#", @"\d+")})"))))})$"
        );

    public static bool IsText(string value) => TextNames.IsMatch(value);

    /// <summary>Finds the values that nothing reads, neither the game nor another expression of the catalogue.</summary>
    public static IEnumerable<string> Unread(VeveduZoz catalogue)
    {
        // A value counts as read if its name occurs anywhere in one of these texts. The array
        // keeps them from being gathered again for each value.
        var used = CatalogueExpressions.All(catalogue).Select(expression => expression.Text).ToArray();
        return
        [
            .. catalogue.Root.Keys.Except(Roots).Select(key => $"nothing reads \"{key}\" at the root."),
            .. catalogue
                .Values.Keys.Where(name => !ValueNames.IsMatch(name) && !TextNames.IsMatch(name) && !used.Any(text => text.Contains(name)))
                .Select(name => $"nothing reads the value \"{name}\"."),
        ];
    }
}
