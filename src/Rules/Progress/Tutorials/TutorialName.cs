/*
 * Holds the fixed strings by which a shown tutorial can be recognised:
 * `TutorialManager.IsActiveTutorial` compares the name it is given with the `Name` of the active
 * scene object, exactly and with case. Which tutorials were seen is kept apart from these strings,
 * as bits numbered by the `Tutorial` enum, so changing a string leaves that record alone but stops
 * matching an object that still bears the old name.
 */
namespace Halvik;

/// <summary>The names of tutorials: those of the templates of overlays, and those that sequences give to what they show.</summary>
public static class TutorialName
{
    /// <summary>
    /// The names below spell this out instead of building on it, so a change here does not carry
    /// over to them.
    /// </summary>
    public const string Prefix = "tutorial_";

    public const string Rods = "tutorial_rods";
    public const string Funds = "tutorial_funds";
    public const string ClaimDialog = "tutorial_claimdialog";
    public const string ChallengeCompleted = "tutorial_challengecompleted";
    public const string QuestLocation = "tutorial_questlocation";
    public const string TournamentList = "tutorial_tournamentlist";
    public const string TournamentPoster = "tutorial_tournamentposter";
    public const string UseLure = "tutorial_uselure";
    public const string NeedLure = "tutorial_needlure";
    public const string NeedLine = "tutorial_needline";
    public const string Hotspots = "tutorial_hotspots";
    /// <summary>
    /// Underscores between words are part of the value, while `NeedLure` has "tutorial_needlure"
    /// without one, so copy a value and don't work it out from the constant.
    /// </summary>
    public const string RescueShortRod = "tutorial_rescue_short_rod";
    public const string RescueHotspot = "tutorial_rescue_hotspot";
    public const string ShopLures = "tutorial_shoplures";
    public const string ShopLine = "tutorial_shopline";
    public const string ReeledIn = "tutorial_reeledin";
    public const string AboutToFlee = "tutorial_abouttoflee";
    public const string LiveWell = "tutorial_livewell";
    public const string RescueBuyLure = "tutorial_rescue_buy_lure";
    public const string RescueUpgrade = "tutorial_rescue_upgrade";
    public const string RescueJigging = "tutorial_rescue_jigging";
    public const string SecondJigging = "tutorial_second_jigging";
    public const string SecretHotspot = "tutorial_secret_hotspot";
    public const string RescueCanBuyLake = "tutorial_rescue_can_buy_lake";
    public const string RescueTournaments = "tutorial_rescue_tournaments";
    public const string CanBuyLake = "tutorial_can_buy_lake";
    /// <summary>
    /// Lowercasing the constant after the prefix would give "tutorial_tidehaulkeep", which does not
    /// equal this value.
    /// </summary>
    public const string TidehaulKeep = "tutorial_tide_haul_keep";
    public const string TidehaulRelease = "tutorial_tide_haul_release";
    public const string OfferwallDelay = "tutorial_offerwalldelay";
    public const string LevelUp = "tutorial_levelup";
    public const string TipSheet = "tutorial_tipsheet";
    public const string NewLake = "tutorial_newlake";
    public const string Tournaments = "tutorial_tournaments";
    public const string ShopPurchase = "tutorial_shoppurchase";
    public const string Achievements = "tutorial_achievements";
    public const string ReplayReminder = "tutorial_replay_reminder";
    public const string UpgradingUser1_4 = "tutorial_upgradinguser1_4";
    public const string SaltwaterIntro = "tutorial_saltwater_intro";
}
