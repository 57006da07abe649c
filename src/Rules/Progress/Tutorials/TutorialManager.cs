using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Shows a player's tutorials: the answer to what `TutorialManager.Step` reports.</summary>
public interface ITutorialGuide
{
    /// <summary>The overlay, or what the sequence shows now.</summary>
    SceneObject? ActiveTutorial { get; }

    void Step(TutorialStep step, object? context);
    void ContinueFTUETutorial();
    void FinishTutorial(Tutorial tutorial, string name);

    /// <summary>Called when another save game becomes the current one.</summary>
    void Leave();
}

/// <summary>The tutorials that a player has seen. Screens and phases report their steps here, and the guide answers.</summary>
public sealed class TutorialManager(SaveGame saveGame)
{
    public const string TutorialBeganNotification = "TutorialBegan",
        TutorialEndedNotification = "TutorialEnded",
        TutorialKey = "tutorial";

    /// <summary>The first lure that a player buys.</summary>
    public const string LessonLureID = "lure_SlateFin";

    /// <summary>Makes the guide that shows tutorials; set at the start. Without it nothing is shown.</summary>
    public static Func<TutorialManager, ITutorialGuide>? MakeGuide { get; set; }

    public SaveGame SaveGame { get; } = saveGame;
    public int Level => SaveGame.GameData.Player.Level;

    public ITutorialGuide? Guide => field ??= MakeGuide?.Invoke(this);

    public SceneObject? ActiveTutorial => Guide?.ActiveTutorial;

    /// <summary>The outing, from the moment at which its scene has loaded.</summary>
    public Game? CurrentGame { get; private set; }

    /// <summary>Takes a step that a screen or a phase reports.</summary>
    public void Step(TutorialStep step, object? context = null) => Guide?.Step(step, context);

    /// <summary>
    /// Starts the tutorial of the shop, of the first outing or of the chest: the first that may start. Called at each menu and
    /// after the first level.
    /// </summary>
    public void ContinueFTUETutorial() => Guide?.ContinueFTUETutorial();

    /// <summary>Marks a tutorial as seen and closes it, if it is the one that is shown.</summary>
    public void FinishTutorial(Tutorial tutorial, string name) => Guide?.FinishTutorial(tutorial, name);

    /// <summary>Whoever closes the game on the way to the first outing of their own is led there again, so it counts from here.</summary>
    public void StartGame(Game game)
    {
        CurrentGame = game;
        if (!game.IsGearLent)
            Mark(Tutorial.ToFirstGame);
    }

    public void EndGame(Game game)
    {
        if (CurrentGame == game)
            CurrentGame = null;
    }

    /// <summary>Whether the prize of a challenge lies in the chest.</summary>
    public bool IsChallengeAwardWaiting =>
        SaveGame.GameData.UnclaimedAwards.Exists(static award => award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Challenge);

    public bool IsTipSheetForSale =>
        VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID)?.GetStoreItem()?.GetUnlocked(SaveGame) == true;

    public bool HasSeenTutorial(Tutorial tutorial) => BitSetUtil.IsBitSet(SaveGame.PreferencesData.ShownTutorials, (int)tutorial);

    /// <summary>Marks a tutorial as seen or not, and tells whether that changed anything.</summary>
    public bool SetHasSeenTutorial(Tutorial tutorial, bool seen)
    {
        if (HasSeenTutorial(tutorial) == seen)
            return false;
        var preferences = SaveGame.PreferencesData;
        preferences.ShownTutorials = BitSetUtil.SetBit(preferences.ShownTutorials, (int)tutorial, seen, PreferencesData.TutorialSetLength);
        return true;
    }

    public bool TutorialLakeFinished() => HasSeenTutorial(Tutorial.FishingPartTwo) || HasSeenTutorial(Tutorial.ClaimDialog);

    public bool HasSeenJiggingExplanationTutorial() => HasSeenTutorial(Tutorial.Jigging) || HasSeenTutorial(Tutorial.RescueJigPattern);

    public void MarkAllFTUEViewed()
    {
        Mark(
            Tutorial.FishingPartTwo,
            Tutorial.LevelUp,
            Tutorial.HowToShop,
            Tutorial.ToFirstGame,
            Tutorial.UseLure,
            Tutorial.ReplayReminder,
            Tutorial.SecondJigPattern,
            Tutorial.ChallengeCompleted,
            Tutorial.AimCast,
            Tutorial.Jigging
        );
        SetHasSeenTutorial(Tutorial.Tournaments, SaveGame.GameData.TeamPlay.PlayerID != 0);
    }

    public void MarkEarlyTutorialsViewed()
    {
        for (var tutorial = Tutorial.Fishing; tutorial <= Tutorial.ExplainFunds; tutorial++)
            Mark(tutorial);
        Mark(Tutorial.AimCast, Tutorial.Jigging);
    }

    public void MarkRescueTutorialsViewed() =>
        Mark(
            Tutorial.RescueJigPattern,
            Tutorial.RescueEnterTournament,
            Tutorial.RescueBuyLure,
            Tutorial.RescueUpgradeRodReel,
            Tutorial.RescueHotspot,
            Tutorial.ShortRod
        );

    /// <summary>Marks the first outings, the early explanations and the offers of help as seen.</summary>
    public void MarkAllViewed()
    {
        MarkAllFTUEViewed();
        MarkEarlyTutorialsViewed();
        MarkRescueTutorialsViewed();
    }

    /// <summary>Skips the tutorials, and gives the player what they would have given, and a licence for the first lake.</summary>
    public void SkipTutorials()
    {
        if (!HasSeenTutorial(Tutorial.Fishing) && SaveGame.GameData.Player.Level <= 1)
        {
            SaveGame.Prestor.SetLevel(1);
            SaveGame.GameData.Player.LastLevelUpDisplayed = 1;
            SaveGame.GameData.Currency.Earn(CurrencyType.Basic, 270);
            SaveGame.GameData.Currency.Earn(CurrencyType.Premium, 10);
            SaveGame.Inventory.AwardInGame(LessonLureID, 1);
            GiveHomeLicense();
        }
        Mark(Enum.GetValues<Tutorial>());
    }

    /// <summary>Makes this the game of a player who has reached a level and seen the tutorials up to it, for tests and showrooms.</summary>
    public void SkipToLevel(int level)
    {
        SkipTutorials();
        if (SaveGame.GameData.Player.Level >= level)
            return;
        SaveGame.Prestor.SetLevel(level);
        SaveGame.GameData.Player.LastLevelUpDisplayed = level;
    }

    /// <summary>Gives the licence for the first lake.</summary>
    void GiveHomeLicense()
    {
        if (VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.DefaultLakeLicenseID) is { } license)
            SaveGame.Expirables.PurchaseInGame(license);
    }

    public void Mark(params ReadOnlySpan<Tutorial> tutorials)
    {
        foreach (var tutorial in tutorials)
            SetHasSeenTutorial(tutorial, true);
    }

    public bool IsActiveTutorial(string name) => ActiveTutorial.Exists() && ActiveTutorial.Name == name;

    /// <summary>
    /// Marks the first lessons as seen for a player from a version without the second part of the first outing, who is told
    /// what is new instead.
    /// </summary>
    public void BecomeCurrentGame()
    {
        if (!HasSeenTutorial(Tutorial.ClaimDialog) || HasSeenTutorial(Tutorial.FishingPartTwo))
        {
            Mark(Tutorial.ReturningUser1_4);
            return;
        }
        MarkAllFTUEViewed();
        if (IsTipSheetForSale || SaveGame.Expirables.HasTipSheet(GameTime.Now))
            Mark(Tutorial.TipSheet);
    }

    public void ResignCurrentGame() => Guide?.Leave();
}
