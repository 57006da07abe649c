/*
 * Runs the main menu: Build makes the controller with its background and canvas, and OnStart does
 * the round of sign-in, badges, mail, purchases, reports and prompts. Button presses arrive at the
 * public Pressed methods, which open dialogs or other scenes. Notifications and game service
 * events keep the badges and sign-in buttons up to date until OnDestroy unsubscribes them. The
 * static launchedWith tells a return to the menu from the first visit with a save game, so the
 * steps of OnStart depend on their order.
 */
using System.Collections;
using System.Globalization;
using Vantor;
using Vantor.Config;
using Vantor.Config.File;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Orvane.Version;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The first screen: the way to the water and to everything beside it, and the chores that are done at each visit.
/// Under an overlay scene only its canvas is hidden, so that its routines and delayed calls go on.
/// </summary>
public sealed class MainMenuController : SceneController
{
    public const string SceneName = "MainMenu";
    public const string QuitTitle = "Leave Game?";
    public const string LoadedNotification = "MainMenuSceneLoaded";

    /// <summary>Seconds before a badge is counted again, so that other observers have done their part.</summary>
    const float BadgeDelay = .125f;
    static readonly TimeSpan Month = TimeSpan.FromDays(30);
    static readonly string[] AwardsChangedNotifications =
    [
        GenericClaimDialogRow.ClaimedNotification,
        Vantor.Saving.PromoCodeRedeemer.PromoCodeRedeemedNotification,
        ClaimDialogTidehaulPage.FishRedeemOverlayDismissedNotification,
        StaticDialog.HiddenNotification,
        ScheduleManager.DayBeganNotification,
    ];

    /// <summary>The save game of the last visit, by which a reload is noticed.</summary>
    static SaveGame? launchedWith;

    readonly MenuBackground background = new();
    readonly Canvas canvas = new(SceneName);
    readonly MainMenuView view;

    /// <summary>
    /// Registers a reset of both statics, so that after a fresh start neither an old menu nor an
    /// old save game is taken for the present one.
    /// </summary>
    static MainMenuController() => FreshStart.Add(static () => (Instance, launchedWith) = (null, null));

    /// <summary>
    /// Private, so that a menu is made only by Build, which also puts its background and canvas
    /// into the scene.
    /// </summary>
    MainMenuController() => canvas.Add([background.BackgroundPlaceholder, view = new MainMenuView(this)]);

    /// <summary>The menu that was opened last.</summary>
    public static MainMenuController? Instance { get; private set; }

    /// <summary>Whether the menu was shown since the save game was loaded.</summary>
    public static bool Launched => launchedWith != null && launchedWith == HalvikSaveManager.Instance?.CurrentSaveGame;

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.MainMenu;
    public override bool HasDesignScreen => true;
    public override string SceneOfGuideMessages => SceneName;
    public override (PreferencesData.SceneType, string?)? LastLocation => (PreferencesData.SceneType.None, null);

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;
    static long RealPrizeTournamentID => RemoteConfigQueries.RealPrizeTournamentID;
    bool HasBeenFishing => SaveGame.Tutorials.HasSeenTutorial(Tutorial.ToFirstGame);

    public static SceneRequest Request() => new(SceneName, LoadedNotification);

    public static void Build(Scene scene)
    {
        var menu = new MainMenuController();
        // The overlay is added first, since the menu may open the shop as it starts.
        scene.Add(new SceneObject("Overlay", new Overlay { Owner = menu, HasTicker = true }));
        scene.Add(new SceneObject("Controller", menu, menu.background));
        scene.Add(menu.canvas);
    }

    protected override void OnStart()
    {
        if (ConsentManager.Instance.MustRequestConsent())
            ConsentManager.Instance.RequestConsent(null, applyResult: true);
        LogInToTeamPlay();
        FollowGameServices();
        // The sign-in dialog is offered only to a player who has been fishing and still has an
        // empty name. Comparing with "!= true" lets the check pass also when there is no save
        // manager.
        if (
            HasBeenFishing
            && HalvikSaveManager.Instance?.Account.CheckForSigninError() != true
            && SaveGame.GameData.Player.PlayerName == ""
        )
            FacebookSigninDialogManager.DisplayFacebookDialog(SaveGame, FacebookSigninFlowType.OnStart, null);
        foreach (var name in AwardsChangedNotifications)
            Notifications.AddObserver(UpdateAwardCountLater, name);
        UpdateAwardCount();
        // The observer is added before CheckForMailNow, so that a notification sent during that
        // check isn't missed.
        Notifications.AddObserver(MessagesLoaded, InboxManager.InboxMessagesLoadedNotification);
        UpdateInboxNotification();
        InboxManager.Instance.CheckForMailNow();
        // ThreadingUtil runs this and not the menu itself, because the wait for the server's time
        // may outlast the menu. The static iterator uses none of the menu's members.
        ThreadingUtil.Instance.RunLater(UploadDailyCopy());
        PreloadBigStuff();
        LookForUnconsumedPurchases();
        SaveGame.Tutorials.ContinueFTUETutorial();
        ReportRetention();
        this.CheckRemoteConfigMessages();
        (Instance, launchedWith) = (this, SaveGame);
        ShowPrompts();
        // An ID of 0 means that there is no such tournament, and the button stays hidden.
        view.TournamentButton.Shown = RealPrizeTournamentID != 0;
    }

    protected override void OnDestroy()
    {
        Notifications.RemoveObserver(this);
        // These are plain events, which RemoveObserver doesn't cover. Left subscribed, they would
        // keep the menu in memory and go on changing its view.
        GameServices.Authenticated -= OnAuthenticated;
        GameServices.AuthenticationFailed -= OnSignedOut;
        GameServices.UserSignedOut -= OnSignedOut;
    }

    void LogInToTeamPlay()
    {
        // A player ID of 0 skips the login as well as the observer for ended tournaments.
        if (SaveGame.GameData.TeamPlay.PlayerID == 0)
            return;
        SaveGame.TeamPlay.Login(null);
        Notifications.AddObserver(UpdateAwardCountLater, Vantor.Orvane.TeamPlay.Tournament.EndedNotification);
        // Launched still speaks of the earlier visit here, because OnStart sets launchedWith only
        // after this method. The tournaments are thus refreshed on a return to the menu but not on
        // the first visit with a save game; setting the field earlier would refresh them each
        // time.
        if (Launched)
            SaveGame.TeamPlay.Session.RefreshAllTournaments();
    }

    void FollowGameServices()
    {
        GameServices.Authenticated += OnAuthenticated;
        GameServices.AuthenticationFailed += OnSignedOut;
        GameServices.UserSignedOut += OnSignedOut;
        // The events tell only of later changes, so the present state is applied once by hand.
        SetSignInSignOut(showSignIn: !GameServices.IsLoggedIn());
    }

    void OnAuthenticated(object? sender, EventArgs e) => SetSignInSignOut(showSignIn: false);

    void OnSignedOut(object? sender, EventArgs e) => SetSignInSignOut(showSignIn: true);

    void SetSignInSignOut(bool showSignIn)
    {
        view.SignInSignOut.Shown = showSignIn;
        foreach (var button in view.GameServicesButtons)
            button.Shown = !showSignIn;
    }

    /// <summary>Counts the badge again a moment later. This is also needed while a dialog is open, in which letters are read.</summary>
    void UpdateAwardCountLater(Notification note)
    {
        // Only the award count waits; the inbox icon is brought up to date at once.
        Invoke(UpdateAwardCount, BadgeDelay);
        UpdateInboxNotification();
    }

    public void UpdateAwardCount() => view.AwardsCount.Value = ClaimDialog.TotalAwardableCount(SaveGame);

    public void UpdateInboxNotification() => view.InboxMessageNotificationIcon.Shown = InboxManager.Instance.CountUnreadMessages() > 0;

    /// <summary>
    /// Only a player who has been fishing gets the urgent letter opened, and only if the
    /// notification asks for it. The queued action may run much later, so it goes through OrNull in
    /// case the menu is gone, and ShowUrgentLetter checks the conditions again.
    /// </summary>
    void MessagesLoaded(Notification note)
    {
        UpdateInboxNotification();
        // The inbox opens when the messages before it were answered.
        if (HasBeenFishing && note.UserInfo.Get(InboxManager.MustShowKey, false))
            MessageQueueManager.Instance.GameMessages.QueueMessage(new InvisibleActionMessage(), _ => this.OrNull()?.ShowUrgentLetter());
    }

    /// <summary>Opens the inbox for an urgent letter, but not over the shop, and not when it has been read meanwhile.</summary>
    void ShowUrgentLetter()
    {
        // The canvas is hidden by SetSceneContentVisible while another scene lies over the menu.
        // PressedInbox adds its own check for open dialogs and tutorials.
        if (canvas.Shown && InboxManager.Instance.MustShow())
            PressedInbox();
    }

    /// <summary>Uploads the day's copy of the save, once the date is known. By then the player may have left the menu.</summary>
    static IEnumerator UploadDailyCopy()
    {
        yield return Wait.Until(static () => TimeUtil.HasServerTime);
        GameDataTransfer.Instance.AutoTransferSaveGame();
    }

    /// <summary>Loads what the first clicks will need.</summary>
    static void PreloadBigStuff()
    {
        GlobeRenderer.Preload();
        ClaimDialog.Preload();
    }

    void LookForUnconsumedPurchases()
    {
        // During a tutorial nothing is reported and no observer is added, so the matter rests
        // until a later start of the menu.
        if (SaveGame.Tutorials.ActiveTutorial.Exists())
            return;
        if (LostIAPConsumer.HasUnconsumedInAppPurchases())
            ReportUnconsumedPurchases(null);
        else
            Notifications.AddObserver(ReportUnconsumedPurchases, InAppPurchase.PurchaseRestoredNotification);
    }

    void ReportUnconsumedPurchases(Notification? note)
    {
        // Taking the observer away first means that several restored purchases lead to one report
        // and not to one each. On the direct call, with a null note, there is none to remove.
        Notifications.RemoveObserver(this, InAppPurchase.PurchaseRestoredNotification);
        Invoke(() => LostIAPConsumer.ReportUnconsumedInAppPurchases(SaveGame), .1f);
    }

    void ReportRetention()
    {
        // An undated first launch is the earliest possible date, so without the test for default
        // the difference would far exceed a month. The test is strict: exactly 30 days is not yet
        // enough. Both flags are kept with the player's data, so each event is sent once and not
        // at every visit.
        var (player, firstLaunch) = (SaveGame.GameData.Player, SaveGame.GameData.Schedule.FirstLaunch);
        // The first launch is dated only when the lessons are over.
        if (!player.ReportedFirstMonth && firstLaunch != default && GameTime.Now - firstLaunch > Month)
        {
            AnalyticsEvents.PlayedOneMonth();
            player.ReportedFirstMonth = true;
        }
        // More than one transaction is asked for, not exactly two, so a player who made several
        // since the last visit is still counted.
        if (!player.ReportedSecondPurchase && SaveGame.Transactions.Count > 1)
        {
            AnalyticsEvents.MadeSecondPurchase();
            player.ReportedSecondPurchase = true;
        }
    }

    /// <summary>Shows the update prompt, and then the ratings prompt, whose settings may arrive later.</summary>
    void ShowPrompts(Notification? note = null)
    {
        // This method is also its own observer. It drops the earlier registration and waits again
        // only while the update settings are missing, so settings that arrive late run the whole
        // method once more. ShowPrompt is called either way, with the ratings prompt as its
        // follow-up.
        Notifications.RemoveObserver(this, Configuration.ConfigurationReinitializedNotification);
        if (UpdateManager.UpdateManagerConfig == null)
            Notifications.AddObserver(ShowPrompts, Configuration.ConfigurationReinitializedNotification, ConfigManager.Instance.Vantor);
        AppUpdateManagerConnector.ShowPrompt(static () => RatingsPromptManager.Show(force: false));
    }

    public Button RewardsButton => view.RewardsButton;

    public void PressedPlay() => GotoScene(GlobeMapController.Request());

    public void PressedShop() => Overlay.ActiveOverlay?.DisplayShop("MainMenu", null);

    public void PressedSettings() => SettingsDialog.Show(SaveGame);

    public void PressedTournament()
    {
        // The ID travels on as text, so it is written the same way whatever the player's culture.
        var id = RealPrizeTournamentID.ToString(CultureInfo.InvariantCulture);
        EngineLog.Write(LogLevel.Info, $"Real prize tournament: {id}");
        Overlay.ActiveOverlay?.HandleAppAction("ViewTournament", id, null);
    }

    public void PressedAchievements()
    {
        // When signed out, the method hands itself to the login prompt as the callback; called
        // again after a login, it takes the first branch.
        if (GameServices.IsLoggedIn())
            ClaimDialog.ShowAchievements(this);
        else
            GameServices.PromptLogin("view and earn achievements", PressedAchievements);
    }

    public void PressedLeaderboards() => LeaderboardsDialog.Show(SaveGame, null);

    public void PressedInbox()
    {
        // A press does nothing while a dialog is open or a tutorial is active, and this holds for
        // the urgent letter too.
        if (StaticDialog.ActiveStaticDialog.Exists() || SaveGame.Tutorials.ActiveTutorial.Exists())
            return;
        HalvikInbox.ShowDefault();
        Invoke(UpdateInboxNotification, BadgeDelay);
    }

    public void PressedRewards()
    {
        // The dialog is shown before the tutorial is told that it was displayed.
        ClaimDialog.Show(this);
        SaveGame.Tutorials.Step(TutorialStep.ClaimDialogDisplayed);
    }

    public void PressedSignInSignOut()
    {
        if (GameServices.IsLoggedIn())
            GameServices.LogOut();
        else
            GameServices.AuthenticateOrExplain();
    }

    public override DesignConsoleScreen CreateDesignConsoleScreen() =>
        new(
            DesignConsoleScreen.DefaultTitle,
            (form, _) =>
                form.Slider("Camera Animation Speed Multipier", background.CameraSpeed, 1, 50, speed => background.CameraSpeed = speed)
        );

    public override void SetSceneContentVisible(bool visible)
    {
        canvas.Shown = visible;
        background.SetVisible(visible);
    }

    /// <summary>
    /// The question is inserted at index 0, ahead of system messages that are already waiting. Any
    /// answer but Yes changes nothing.
    /// </summary>
    public override void EscapePressed() =>
        MessageQueueManager.Instance.SystemMessages.InsertMessage(
            0,
            new DialogMessage("Do you really want to leave?", QuitTitle, "Yes", "No"),
            static answer =>
            {
                if (answer.Result == DialogResult.Yes)
                    App.Quit();
            }
        );
}
