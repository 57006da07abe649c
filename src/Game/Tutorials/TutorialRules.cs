using Vantor.Config;
using Vantor.Util;

namespace Halvik;

/// <summary>The rules that say when a tutorial may start.</summary>
public static class TutorialRules
{
    public const string SecondLakeID = "lakePowell";
    const int ExperiencedLevel = 5;

    static VeveduZoz Catalogue => VeveduZoz.Instance;

    /// <summary>The first lure that level 1 brings into the shop.</summary>
    public static HalvikStoreItemBundle? ShopTutorialPurchase =>
        (HalvikStoreItemBundle?)
            Array.Find(Catalogue.Store.GetItems("lure"), static item => Catalogue.GetIntValue(item.UnlockedVariable, null, 0) == 1);

    public static string LessonLureName => Catalogue.Inventory.Get(ShopTutorialPurchase?.PrimaryInventoryItem)?.Name ?? "";

    /// <summary>
    /// Whether a tutorial may start. Ask only in order to start it, as a rule that finds the player experienced marks tutorials
    /// as seen.
    /// </summary>
    public static bool CanStartTutorial(this TutorialManager tutorials, Tutorial tutorial)
    {
        var (save, outing, level) = (tutorials.SaveGame, tutorials.CurrentGame, tutorials.Level);
        return !tutorials.HasSeenTutorial(tutorial)
            && tutorials.ActiveTutorial == null
            && !(outing is { TimedGame: true } && CanWaitForShore(tutorial))
            && tutorial switch
            {
                Tutorial.ClaimDialog => tutorials.IsChallengeAwardWaiting,
                Tutorial.NeedLine => IsUsedUp(outing?.Player.SelectedLine),
                Tutorial.NeedLure => IsUsedUp(outing?.Player.SelectedLure),
                Tutorial.RescueJigPattern => outing is { TimedGame: false, CanFail: true } && tutorials.HasSeenTutorial(Tutorial.Jigging),
                Tutorial.RescueEnterTournament => save.TeamPlay.TournamentsAvailable,
                Tutorial.RescueHotspot => tutorials.HasSeenTutorial(Tutorial.AimCast) && level is >= 2 and <= ExperiencedLevel,
                Tutorial.ReleaseFish => tutorials.HasSeenTutorial(Tutorial.ClaimDialog),
                Tutorial.LevelUp => level >= 1,
                Tutorial.TipSheet => CanTellOfTipSheet(tutorials),
                Tutorial.NewLake => tutorials.HasSeenJiggingExplanationTutorial() && HasJustOpenedSecondLake(save),
                Tutorial.HowToShop => IsNewcomerUnless(HasHadLessonLure(save))
                    && level >= 1
                    && ShopTutorialPurchase?.CanPurchase(save) == true,
                Tutorial.ToFirstGame => IsNewcomerUnless(level >= ExperiencedLevel) && level >= 1,
                Tutorial.UseLure => IsNewcomerUnless(
                    save.PreferencesData.LastSelectedLure is not ("" or HalvikInventoryItems.DefaultLureID)
                ),
                Tutorial.Tournaments => tutorials.HasSeenTutorial(Tutorial.Jigging)
                    && save.TeamPlay.TournamentsAvailable
                    && save.GameData.Player.TournamentsEntered == 0,
                Tutorial.Hotspots => outing is { TimedGame: true },
                Tutorial.SecondJigPattern => tutorials.HasSeenTutorial(Tutorial.Jigging)
                    && save.GameData.Equipment.GetLureStepsDiscovered(save.PreferencesData.LastSelectedLure) == 0,
                Tutorial.SecretHotSpot => tutorials.TutorialLakeFinished(),
                Tutorial.SaltwaterIntro => outing?.Lake.IsSaltwater == true,
                _ => true,
            };

        bool IsUsedUp(IInventoryItem? item) => item != null && save.Inventory[item.ID] == 0;

        // Whether the player is new. One who knows the game is not shown the tutorial later either.
        bool IsNewcomerUnless(bool knowsTheGame)
        {
            if (knowsTheGame)
                tutorials.MarkAllViewed();
            return !knowsTheGame;
        }
    }

    /// <summary>Whether a tutorial is about gear, which nobody wants explained in the middle of a tournament.</summary>
    static bool CanWaitForShore(Tutorial tutorial) =>
        tutorial
            is Tutorial.UseLure
                or Tutorial.ShopLures
                or Tutorial.ShopLine
                or Tutorial.ExplainRods
                or Tutorial.ExplainFunds
                or Tutorial.SaltwaterIntro
                or Tutorial.ShortRod
                or Tutorial.RescueBuyLure
                or Tutorial.RescueUpgradeRodReel;

    static bool HasHadLessonLure(SaveGame save) =>
        save.Inventory[TutorialManager.LessonLureID] >= 1 || save.GameData.Inventory.GetSpent(TutorialManager.LessonLureID) >= 1;

    static bool CanTellOfTipSheet(TutorialManager tutorials)
    {
        if (!tutorials.SaveGame.Expirables.HasTipSheet(GameTime.Now))
            return tutorials.IsTipSheetForSale;
        tutorials.Mark(Tutorial.TipSheet);
        return false;
    }

    /// <summary>Whether the second lake has just opened, which is no news to somebody who has bought their way into later places.</summary>
    static bool HasJustOpenedSecondLake(SaveGame save)
    {
        var level = save.GameData.Player.Level;
        return Catalogue.Lakes.Get(SecondLakeID)?.GetLocations().FirstOrDefault()?.UnlockLevel == level
            && !Catalogue.LakeLocations.Any(place =>
                place.UnlockLevel > level && save.Lakes.GetPermanentLocationStatus(place) != LakeData.LocationStatus.Locked
            );
    }
}
