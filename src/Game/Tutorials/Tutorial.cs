/// What is explained to a player once. The values are bits in the save.
public enum Tutorial
{
    /// <summary>
    /// Numbered on from 1, so ClaimDialog is 2 and SaltwaterIntro is 50. A new member belongs at
    /// the end: one put in between, or one taken out, would shift those after it and give old saves
    /// the wrong marks.
    /// </summary>
    Fishing = 1, ClaimDialog, TournamentList, TournamentPoster, ShopLine, ShopLures, ReeledIn, LiveWell, RedeemCode, ProShop,
    LineTension, CutLine, NeedLine, NeedLure, ExplainRods, ExplainFunds, RescueJigPattern, RescueEnterTournament, RescueBuyLure, RescueUpgradeRodReel,
    RescueHotspot, ShortRod, ActiveQuestLocation, EveryplayInstability, CanBuyLake, RescueCanBuyLake, KeepFish, ReleaseFish, OfferwallDelay, FishingPartTwo,
    LevelUp, TipSheet, NewLake, HowToShop, ToFirstGame, UseLure, Tournaments, Hotspots, Achievements, WatchForLicense,
    NewUserBundle, ReplayReminder, SecondJigPattern, SecretHotSpot, ChallengeCompleted, ReturningUser1_4, AboutToFlee, AimCast, Jigging, SaltwaterIntro,
}

/// What screens report to the tutorials.
public enum TutorialStep
{
    /// <summary>
    /// Numbered on from 2, apart from Tutorial, though some names are in both: LevelUp is 29 here
    /// and 31 there. A step is an event, which may start, advance or end several tutorials.
    /// </summary>
    ClaimDialogDisplayed = 2, RewardClaimed, ClaimDialogDismissed, EndClaimTutorial, TournamentListDisplayed, TournamentPosterDisplayed, LuresDisplayed,
    LinesDisplayed, RodsDisplayed, FundsDisplayed, LoadoutDisplayed, OpenLureFilter, ChooseLureFilter, FinishLureTutorial, ReeledIn, AboutToFlee,
    LiveWellViewed, ShopDisplayed, ChallengeCompleted, GlobeMapDisplayed, PhaseChange, QuestAccepted, GameTypeSelectorDisplayed, FishCaught, FishKept,
    FishReleased, DismissedOfferwall, LevelUp, ChooseLure, LakeMapDisplayed, UseLure, AchievementsDisplayed,
}
