/*
 * Answers whether a tutorial may start now, for the overlays and message sequences that the rest
 * of the class requests. CanStartTutorial first refuses what has been seen or would overlap a
 * running tutorial, and only then evaluates the tutorial's own rule. That order matters because
 * IsNewcomerUnless and CanTellOfTipSheet can mark tutorials as seen while answering. The lure
 * found by ShopTutorialPurchase is shared by the shop rule, the lure lesson and the level-up
 * marker.
 */
using Vantor.Config;
using Vantor.Saving;
using Vantor.Util;

/// When a tutorial may start.
public sealed partial class TutorialManager
{
    public const string SecondLakeID = "lakePowell";
    /// <summary>
    /// Level 5 already counts as experienced for ToFirstGame, yet it is still the last level at
    /// which RescueHotspot may start.
    /// </summary>
    const int ExperiencedLevel = 5;

    static VeveduZoz Catalogue => VeveduZoz.Instance;
    int Level => SaveGame.GameData.Player.Level;

    /// The first lure that level 1 brings into the shop.
    public static HalvikStoreItemBundle? ShopTutorialPurchase =>
        (HalvikStoreItemBundle?)
            Array.Find(Catalogue.Store.GetItems("lure"), static item => Catalogue.GetIntValue(item.UnlockedVariable, null, 0) == 1);

    /// Ask only in order to start it: a rule that finds the player experienced marks tutorials as seen.
    public bool CanStartTutorial(Tutorial tutorial) =>
        !HasSeenTutorial(tutorial)
        && ActiveTutorial == null
        && tutorial switch
        {
            Tutorial.ClaimDialog => IsChallengeAwardWaiting,
            Tutorial.NeedLine => IsUsedUp(CurrentGame?.Player.SelectedLine),
            Tutorial.NeedLure => IsUsedUp(CurrentGame?.Player.SelectedLure),
            Tutorial.RescueJigPattern => CurrentGame is SoloGame and not TutorialGame && HasSeenTutorial(Tutorial.Jigging),
            Tutorial.RescueHotspot => HasSeenTutorial(Tutorial.AimCast) && Level is >= 2 and <= ExperiencedLevel,
            Tutorial.ReleaseFish => HasSeenTutorial(Tutorial.ClaimDialog),
            Tutorial.LevelUp => Level >= 1,
            Tutorial.TipSheet => CanTellOfTipSheet(),
            Tutorial.NewLake => HasJustOpenedSecondLake(),
            Tutorial.HowToShop => IsNewcomerUnless(HasHadLessonLure) && Level >= 1 && ShopTutorialPurchase?.CanPurchase(SaveGame) == true,
            Tutorial.ToFirstGame => IsNewcomerUnless(Level >= ExperiencedLevel) && Level >= 1,
            Tutorial.UseLure => IsNewcomerUnless(
                SaveGame.PreferencesData.LastSelectedLure is not ("" or HalvikInventoryItems.DefaultLureID)
            ),
            Tutorial.Tournaments => HasSeenTutorial(Tutorial.Jigging)
                && SaveGame.TeamPlay.TournamentsAvailable
                && SaveGame.GameData.Player.TournamentsEntered == 0,
            Tutorial.Hotspots => CurrentGame is TournamentGame,
            Tutorial.SecondJigPattern => HasSeenTutorial(Tutorial.Jigging)
                && SaveGame.GameData.Equipment.GetLureStepsDiscovered(SaveGame.PreferencesData.LastSelectedLure) == 0,
            Tutorial.SecretHotSpot => TutorialLakeFinished(),
            Tutorial.SaltwaterIntro => CurrentGame?.Lake.IsSaltwater == true,
            _ => true,
        };

    static string LessonLureName => Catalogue.Inventory.Get(ShopTutorialPurchase?.PrimaryInventoryItem)?.Name ?? "";

    bool IsChallengeAwardWaiting =>
        SaveGame.GameData.UnclaimedAwards.Exists(static award => award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Challenge);

    /// <summary>
    /// Counts lures that are gone as well: one bought and since lost leaves a stock of 0 but a
    /// spent count of 1, which is enough.
    /// </summary>
    bool HasHadLessonLure => SaveGame.Inventory[LessonLureID] >= 1 || SaveGame.GameData.Inventory.GetSpent(LessonLureID) >= 1;

    /// <summary>
    /// Having nothing selected is not the same as having run out, so a null item gives false and
    /// prompts no purchase.
    /// </summary>
    bool IsUsedUp(IInventoryItem? item) => item != null && SaveGame.Inventory[item.ID] == 0;

    /// Who knows the game is left alone from then on.
    bool IsNewcomerUnless(bool knowsTheGame)
    {
        // True means the tutorial may go on. The marking below therefore happens only for a player
        // who knows the game, such as one at level 5 when ToFirstGame is asked.
        if (!knowsTheGame)
            return true;
        // From here on HasSeenTutorial refuses what these calls mark, so a single question can
        // silence other tutorials besides the one asked about.
        MarkAllFTUEViewed();
        MarkEarlyTutorialsViewed();
        MarkRescueTutorialsViewed();
        return false;
    }

    bool CanTellOfTipSheet()
    {
        // Without a running tip sheet, the news waits until the one-week sheet is unlocked in the
        // store; a missing catalogue entry or store item counts as locked.
        if (!SaveGame.Expirables.HasTipSheet(GameTime.Now))
            return Catalogue.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID)?.GetStoreItem()?.GetUnlocked(SaveGame) == true;
        // Whoever already has a tip sheet needs no introduction, so the tutorial is marked as seen
        // without being shown.
        Mark(Tutorial.TipSheet);
        return false;
    }

    /// Not news to somebody who has bought their way into later places.
    bool HasJustOpenedSecondLake() =>
        Catalogue.Lakes.Get(SecondLakeID)?.GetLocations().FirstOrDefault()?.UnlockLevel == Level
        && !Catalogue.LakeLocations.Any(place =>
            place.UnlockLevel > Level && SaveGame.Lakes.GetPermanentLocationStatus(place) != LakeData.LocationStatus.Locked
        );
}
