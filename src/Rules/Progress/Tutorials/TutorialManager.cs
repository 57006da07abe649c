using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>Shows a player's tutorials: the answer to what `TutorialManager.Step` reports.</summary>
public interface ITutorialGuide
{
    /// <summary>The overlay, or what the sequence shows now.</summary>
    SceneObject? ActiveTutorial { get; }

    void Step(TutorialStep step, object? context);
    void ContinueFTUETutorial();
    void FinishTutorial(Tutorial tutorial, string name);

    /// <summary>Another game begins.</summary>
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

    /// <summary>Set at the start; without it nothing is shown.</summary>
    public static Func<TutorialManager, ITutorialGuide>? MakeGuide { get; set; }

    public SaveGame SaveGame { get; } = saveGame;
    public int Level => SaveGame.GameData.Player.Level;

    public ITutorialGuide? Guide => field ??= MakeGuide?.Invoke(this);

    public SceneObject? ActiveTutorial => Guide?.ActiveTutorial;

    /// <summary>The outing on the water, from when its scene has loaded.</summary>
    public Game? CurrentGame { get; private set; }

    /// <summary>What screens and phases report.</summary>
    public void Step(TutorialStep step, object? context = null) => Guide?.Step(step, context);

    /// <summary>
    /// The shop, the first outing or the chest: the first of them that may start. Asked at each menu and after the first level.
    /// </summary>
    public void ContinueFTUETutorial() => Guide?.ContinueFTUETutorial();

    /// <summary>Marks it as seen and takes it off the screen, if it is what is shown.</summary>
    public void FinishTutorial(Tutorial tutorial, string name) => Guide?.FinishTutorial(tutorial, name);

    public void StartGame(Game game) => CurrentGame = game;

    public void EndGame(Game game)
    {
        if (CurrentGame == game)
            CurrentGame = null;
    }

    /// <summary>The prize of a challenge lies in the chest.</summary>
    public bool IsChallengeAwardWaiting =>
        SaveGame.GameData.UnclaimedAwards.Exists(static award => award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Challenge);

    public bool IsTipSheetForSale =>
        VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID)?.GetStoreItem()?.GetUnlocked(SaveGame) == true;

    public bool HasSeenTutorial(Tutorial tutorial) => BitSetUtil.IsBitSet(SaveGame.PreferencesData.ShownTutorials, (int)tutorial);

    /// <summary>Whether this changed anything.</summary>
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

    /// <summary>The first outings, the early explanations and the offers of help.</summary>
    public void MarkAllViewed()
    {
        MarkAllFTUEViewed();
        MarkEarlyTutorialsViewed();
        MarkRescueTutorialsViewed();
    }

    /// <summary>
    /// For those who fish without being shown how: what the tutorials would have given, and a license for the first lake.
    /// </summary>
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

    /// <summary>For tests and showrooms: a player who has come that far, and has been told so.</summary>
    public void SkipToLevel(int level)
    {
        SkipTutorials();
        if (SaveGame.GameData.Player.Level >= level)
            return;
        SaveGame.Prestor.SetLevel(level);
        SaveGame.GameData.Player.LastLevelUpDisplayed = level;
    }

    /// <summary>Before any server has told the time, it would have run out in 1970.</summary>
    void GiveHomeLicense()
    {
        if (VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.DefaultLakeLicenseID) is { } license)
            SaveGame.Expirables.PurchaseInGame(license, TimeUtil.HasServerTime ? GameTime.Now : Clock.DeviceNow);
    }

    public void Mark(params ReadOnlySpan<Tutorial> tutorials)
    {
        foreach (var tutorial in tutorials)
            SetHasSeenTutorial(tutorial, true);
    }

    public bool IsActiveTutorial(string name) => ActiveTutorial.Exists() && ActiveTutorial.Name == name;

    /// <summary>
    /// A player from before the second part of the first outing has done it all; everybody else is told what came with it.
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
