using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Celebrates a new level: what it is called, what it opens, what the next one will open, and what it paid. A tap goes to the
/// next step. `PrestorManager` has paid the award already; here its coins fly to the purse.
/// </summary>
public sealed class LevelUpController : OverlaySceneController
{
    public const string SceneName = "LevelUp";
    public const string LoadedNotification = "LevelUpControllerLoaded";
    public const string LastLevelKey = "last";
    public const string NewLevelKey = "new";
    const int LevelToReport = 10;

    /// <summary>The most levels that are celebrated one after another; of more only the last one is.</summary>
    const int MostLevelsShown = 2;

    readonly LevelUpView view = new();
    ActionRunner runner = null!;
    IReadOnlyList<ParticleCurrencyDispenser> coins = [];

    /// <summary>Whether the screen must stay, as it does until everything was shown.</summary>
    public bool DontDismiss { get; private set; } = true;

    public static bool IsOpen => Scenes.IsLoaded(SceneName);

    public override string NotificationName => LoadedNotification;
    public override bool CanOpenShop => !DontDismiss;
    public override bool CanOpenPlayerCard => false;

    public static void Build(Scene scene) => scene.Add(new SceneObject("Controller", new LevelUpController()));

    public static SceneRequest Request(int lastLevel, int newLevel) => new(SceneName, LoadedNotification, Settings(lastLevel, newLevel));

    public static ObjectDictionary Settings(int lastLevel, int newLevel) => new() { [LastLevelKey] = lastLevel, [NewLevelKey] = newLevel };

    public static bool ShouldDisplay(SaveGame saveGame) =>
        saveGame.GameData.Player is var player && player.Level > player.LastLevelUpDisplayed && !IsOpen;

    /// <summary>
    /// Opens the screen if there is a new level. `runAfter` runs when the screen has closed, or at once when there is nothing
    /// to show. Returns whether it opens.
    /// </summary>
    public static bool DisplayIfNecessary(SaveGame saveGame, Action<SceneController?>? runAfter = null)
    {
        if (!ShouldDisplay(saveGame) || !Overlay.ActiveOverlay.Exists())
        {
            runAfter?.Invoke(null);
            return false;
        }
        var player = saveGame.GameData.Player;
        var (lastLevel, newLevel) = ((int)player.LastLevelUpDisplayed, player.Level);
        player.LastLevelUpDisplayed = newLevel;
        FirebaseAnalytics.SetUserProperty("level", newLevel.ToStringInvariant());
        Overlay.ActiveOverlay.LoadOverlay(
            Request(lastLevel, newLevel),
            onDismiss: below =>
            {
                // The player's level may have risen again meanwhile.
                if (ShouldDisplay(saveGame))
                {
                    DisplayIfNecessary(saveGame, runAfter);
                    return;
                }
                runAfter?.Invoke(below);
                // A new level may have brought presents. During a lesson they wait for the next start.
                if (!saveGame.Tutorials.ActiveTutorial.Exists())
                    RewardNotificationDialog.DisplayIfNecessary(saveGame);
            }
        );
        if (newLevel >= LevelToReport && !player.ReportedLevelTen)
        {
            AnalyticsEvents.ReachedLevelTen();
            player.ReportedLevelTen = true;
        }
        return true;
    }

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        Initialize((int)userInfo![LastLevelKey]!, (int)userInfo[NewLevelKey]!);
    }

    void Initialize(int oldLevel, int level)
    {
        if (oldLevel < level - MostLevelsShown)
            oldLevel = level - 1;
        var award = SaveGame.Prestor.GetPaidForLevelingUp(oldLevel, level);
        view.Show(level, SaveGame.Currency.Basic.MaxBalance, award, GetUnlocked(oldLevel, level), GetUnlocked(level, level + 1));
        if (Overlay.ActiveOverlay.OrNull()?.HUD.Flights is not { } flights)
            return;
        flights.Land();
        coins = flights.Hold(SaveGame, award);
    }

    /// <summary>What a level opens, places first. Those are open already when the level is reached.</summary>
    List<LevelUpView.Unlock> GetUnlocked(int oldLevel, int level)
    {
        var catalogue = VeveduZoz.Instance;
        var places = catalogue
            .LakeLocations.GetUnlockedBetweenLevels(oldLevel, level)
            .Where(place =>
                SaveGame.Lakes.GetPermanentGenericStatus(place.ID) == LakeData.LocationStatus.Locked
                || SaveGame.Prestor.LastLevelUpReward?.GetLakeLocation(place.ID) != null
            )
            .Select(static place => new LevelUpView.Unlock(place.Name ?? "", place.Lake));
        var wares = UnlockedWares
            .Between(oldLevel, level)
            .Select(static ware => new LevelUpView.Unlock(ware.Name ?? "", UnlockedWares.Pictured(ware)));
        return [.. places, .. wares];
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // When the scene is opened on its own, it celebrates the next level.
        if (view.Unlocked.Count == 0 && !Overlay.ActiveOverlay.Exists())
            Initialize(SaveGame.GameData.Player.Level, SaveGame.GameData.Player.Level + 1);
        Object.Scene!.Add(new Canvas(SceneName) { Children = { view } });
        Object.Scene.Add(new SceneObject("Overlay", new Overlay { Owner = this }));
        view.Continued = EscapePressed;
        view.LeadsToWater = Overlay.ActiveOverlay.OrNull()?.CurrentGame != null;
    }

    protected override void OnStart()
    {
        runner = Object.Add(new ActionRunner { UnscaledTime = true });
        MusicManager.CurrentSituation = MusicSituation.None;
        SoundManager.PlaySound(SoundEffect.LevelUp);
        view.Celebrate();
        foreach (var part in view.Opening)
        {
            runner.AddWait(part == view.Opening[0] ? 0 : 1);
            runner.AddAction(part.Appear);
        }
        runner.AddBreakPoint();
        RevealUnlocked();
        if (view.NextSection.Shown)
        {
            runner.AddWait(1);
            runner.AddAction(() => Reveal(view.NextSection, SoundEffect.LevelUpNext));
            runner.AddBreakPoint();
        }
        if (view.RewardSection.Shown)
        {
            runner.AddWait(1);
            runner.AddAction(() => Reveal(view.RewardSection, SoundEffect.LevelUpCoins));
            runner.AddAction(view.CountReward());
            runner.AddAction(SendCoins);
            runner.AddBreakPoint();
        }
        runner.AddAction(() => runner.Finishable = false);
        runner.AddWait(1);
        // Waits until the coins have landed, or the guide would stand before them.
        runner.AddAction(() => CurrencyFlights.WhenLanded(AnimationFinished));
    }

    void RevealUnlocked()
    {
        if (!view.UnlockedSection.Shown)
            return;
        runner.AddWait(1);
        runner.AddAction(view.UnlockedSection.Appear);
        var wait = 0f;
        for (var i = 0; i < view.Unlocked.Count; i++)
        {
            var (cell, left) = (view.Unlocked[i], view.Unlocked.Count - 1 - i);
            var sound = left switch
            {
                0 => SoundEffect.LevelUpItemReveal3,
                1 => SoundEffect.LevelUpItemReveal2,
                _ => SoundEffect.LevelUpItemReveal1,
            };
            runner.AddWait(wait);
            runner.AddAction(() => Reveal(cell, sound));
            runner.AddBreakPoint();
            wait = SoundManager.GetSoundDuration(sound);
        }
    }

    static void Reveal(RevealedPart part, SoundEffect sound)
    {
        part.Appear();
        SoundManager.PlaySound(sound);
    }

    void SendCoins()
    {
        CurrencyFlights.Send(coins, view.RewardSection);
        coins = [];
    }

    void AnimationFinished()
    {
        if (IsDestroyed)
            return;
        SaveGame.Tutorials.Step(TutorialStep.LevelUp);
        MusicManager.CurrentSituation = MusicSituation.LevelUp;
        DontDismiss = false;
        Overlay.ActiveOverlay?.BottomBar.Setup(showTicker: false, showBack: true, showShop: true);
        view.ShowContinue();
    }

    protected override void OnUpdate()
    {
        if (Pointer.WentDown && MessageQueueManager.Instance.ActiveQueue == null)
            runner.FinishToNextBreakPoint();
    }

    /// <summary>Closes the screen when the player comes back from the shop.</summary>
    public override void SetSceneContentVisible(bool visible)
    {
        view.Object.Active = visible;
        if (!visible)
            return;
        runner.RemoveAllActions();
        view.ShowAll();
        SendCoins();
        AnimationFinished();
    }

    /// <summary>Releases the held coins, since the money is the player's even when the flight was not shown.</summary>
    protected override void OnDestroy()
    {
        if (coins.Count > 0)
            Overlay.ActiveOverlay.OrNull()?.HUD.Flights.Land();
    }

    public override void EscapePressed()
    {
        if (DontDismiss)
            return;
        base.EscapePressed();
        Overlay.ActiveOverlay?.HUD.UpdateDisplayedLevel();
    }
}
