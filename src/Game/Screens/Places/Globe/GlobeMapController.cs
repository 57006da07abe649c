/*
 * Runs the globe screen: it builds the scene, chooses where the ball turns first, keeps the pins
 * up to date and leads from a pin to a lake's selector and map. `Build` makes the controller and
 * its pins, `LoadScene` stores what the caller asked for, and `OnStart` acts on it, so they must
 * run in that order. `DefaultLake` is the thread through it all: arrows and pins change it, and
 * `SetupLakeIcons` turns the ball to it. A tapped pin goes through `IconHit`, `LoadSelector` and
 * `OpenSelector`, and `MarkChosen` keeps pins and globe in step with the open selector.
 */
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The earth with a pin on every lake. A pin opens the lake's selector, which leads to the lake's map.</summary>
public sealed partial class GlobeMapController : SceneController
{
    public const string SceneName = "GlobeMap";
    public const string LoadedNotification = "GlobeMapSceneLoaded";
    /// <summary>
    /// Keys of the dictionary that `Settings` fills and `LoadScene` reads. Both sides must use the
    /// same key and type, or the setting is lost.
    /// </summary>
    public const string DefaultLakeKey = "sourceLake",
        TournamentKey = "tournament",
        ShowPosterKey = "poster",
        ShowLakeKey = "showLake",
        ShowLuckyStrikeKey = "luckyStrike";
    public const string PurchaseSource = "worldMap";

    readonly Canvas canvas = new(SceneName);
    readonly SceneObject camera3D;
    readonly TopBar prompt = BottomBar.MakeTitle("Choose a lake");
    readonly RoundButton previousButton,
        nextButton;

    /// <summary>The lake whose selector opens as soon as the screen is there.</summary>
    Lake? lakeToShow;
    /// <summary>
    /// True from the request for a selector until its template arrives. `IconHit` ignores taps
    /// meanwhile, so quick taps don't open several selectors.
    /// </summary>
    bool isLoadingSelector;

    GlobeMapController()
    {
        // The renderer draws the ball from the same `Globe` that the canvas holds, so the picture
        // and the pins share one direction. Property initializers run before this body, so `Globe`
        // is there already.
        camera3D = new SceneObject("Camera3D", new Camera { ClearMode = ClearMode.Nothing }, new GlobeRenderer(Globe));
        previousButton = new RoundButton(Icons.Back, Face.Cream, () => TurnToNeighbor(-1), radius: 42) { Name = "Previous lake" };
        nextButton = new RoundButton(Icons.Next, Face.Cream, () => TurnToNeighbor(1), radius: 42) { Name = "Next lake" };
        previousButton.At = nextButton.At = Place.Center();
        Globe.Add(DailySpinButtons = MakeDailySpinButtons());
        canvas.Add([Globe, previousButton, nextButton, prompt, MakeCornerButtons()]);
    }

    public Globe Globe { get; } = new();

    /// <summary>The canvas of the selector and the poster.</summary>
    public Canvas UIOverMapCanvas { get; } = new("UIOverMap", order: 10);

    /// <summary>The lake to which the globe turns at first.</summary>
    public Lake? DefaultLake { get; private set; }
    public HalvikTournament? TournamentToShow { get; private set; }
    /// <summary>
    /// Decides between the poster and the standings when the screen opens with a tournament.
    /// </summary>
    public bool ShowPoster { get; private set; }

    /// <summary>Whether a selector or a poster is open.</summary>
    public bool ShowingDialog { get; private set; }
    public GameTypeSelector? ActiveGameTypeSelector { get; private set; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.WorldMap;
    public override string SceneOfGuideMessages => SceneName;
    public override (PreferencesData.SceneType, string?)? LastLocation => (PreferencesData.SceneType.None, null);

    /// <summary>
    /// Looked up at each use, so a catalogue that was replaced meanwhile is picked up. Don't keep
    /// it in a field.
    /// </summary>
    static LakeDatabase Lakes => VeveduZoz.Instance.Lakes;

    public static SceneRequest Request(
        Lake? defaultLake = null,
        HalvikTournament? tournamentToShow = null,
        bool showTournamentAsPoster = false,
        bool showLakeAsPoster = false,
        bool showLuckyStrike = false
    ) =>
        new(
            SceneName,
            LoadedNotification,
            Settings(defaultLake, tournamentToShow, showTournamentAsPoster, showLakeAsPoster, showLuckyStrike)
        );

    public static ObjectDictionary Settings(
        Lake? defaultLake,
        HalvikTournament? tournamentToShow,
        bool showTournamentAsPoster,
        bool showLakeAsPoster,
        bool showLuckyStrike
    ) =>
        new()
        {
            [DefaultLakeKey] = defaultLake,
            [TournamentKey] = tournamentToShow,
            [ShowPosterKey] = showTournamentAsPoster,
            [ShowLakeKey] = showLakeAsPoster,
            [ShowLuckyStrikeKey] = showLuckyStrike,
        };

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        var map = new GlobeMapController();
        // Inaccessible lakes get no pin, so `IconOf` returns null for them and its callers must
        // allow for that. The list is filled before it is added to the globe below.
        foreach (var lake in Lakes.Where(static lake => !lake.Inaccessible))
            map.Globe.Pins.Add(new LakeIconIdentifier(lake, map.IconHit));
        map.Globe.Add(map.Globe.Pins);
        foreach (var root in (SceneObject[])[new("Controller", map), map.camera3D, map.canvas, map.UIOverMapCanvas])
            scene.Add(root);
        scene.Add(
            new SceneObject(
                "Overlay",
                new Overlay
                {
                    Owner = map,
                    HasTicker = true,
                    HasBack = true,
                    HasShop = true,
                }
            )
        );
    }

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        (DefaultLake, TournamentToShow, ShowPoster) = (
            userInfo.Get<Lake>(DefaultLakeKey),
            userInfo.Get<HalvikTournament>(TournamentKey),
            userInfo.Get(ShowPosterKey, false)
        );
        // One branch runs at most. A tournament without a lake brings its own and leaves the two
        // flags below unread; showing a lake likewise wins over the day's prize. The prize is
        // queued rather than opened here, because its button is chosen later, in `OnStart`.
        if (DefaultLake == null && TournamentToShow != null)
            DefaultLake = TournamentToShow.Lake;
        else if (userInfo.Get(ShowLakeKey, false))
            lakeToShow = DefaultLake;
        else if (userInfo.Get(ShowLuckyStrikeKey, false))
            ThreadingUtil.Instance.RunOnEngineMainThread(OpenDailySpin, .1f);
    }

    protected override void OnStart()
    {
        // The discount is tried when there is no tournament, and the tutorial step is taken when
        // there is no discount either, so that they don't compete for the player's attention.
        if (TournamentToShow != null)
            ShowFirstTournament(TournamentToShow);
        else if (!ShowDiscountedTipSheet())
            SaveGame.Tutorials.Step(TutorialStep.GlobeMapDisplayed);
        // The order matters from here on: `ChooseCenter` needs the prize button's index, and
        // `SetupLakeIcons` turns the ball to the lake that `ChooseCenter` settled on.
        var dailySpinAvailable = SaveGame.Schedule.UpdateDailySpinAvailable();
        SetupDailySpinButton();
        ChooseCenter(dailySpinAvailable);
        SetupLakeIcons();
        if (IconOf(lakeToShow) is { } icon)
            IconHit(icon);
        // Comes after the calls to `ScrollTo`, since it starts the ball a short way off the
        // destination they left: 28 degrees of longitude and 4 of latitude.
        Globe.SkipAhead();
        NotificationCenter.DefaultCenter.AddObserver(LakeUnlocked, LakeStatusManager.LakeUnlockedNotification);
        NotificationCenter.DefaultCenter.AddObserver(ShowToday, TimeUtil.ServerTimeReceivedNotification);
        NotificationCenter.DefaultCenter.AddObserver(ShowToday, ScheduleManager.DayBeganNotification);

        var shown = this.CheckRemoteConfigMessages();
        SetupTipSheetButton();
        LakeDownloadManager.Initialize();
        if (SaveGame.TeamPlay.TournamentsAvailable)
            TournamentsFeature.WarmUp();
        // At most one of these greets the player: a remote message holds back the prize, and
        // either of them holds back the ratings prompt.
        if (!shown && !PromptDailySpin())
            RatingsPromptManager.Show(force: false);
    }

    /// <summary>Keeps the arrows at the sides of the ball.</summary>
    protected override void OnUpdate()
    {
        // The ball's radius of 520 and a gap of 84 put the arrows 604 units from its centre, at
        // -604 and 604. When the ball stands fully aside, its centre is at -270 and they follow to
        // -874 and 334.
        const float Aside = Globe.Radius + 84;
        (previousButton.Box.Position, nextButton.Box.Position) = (new(Globe.Center.X - Aside, -40), new(Globe.Center.X + Aside, -40));
    }

    /// <summary>
    /// Ends the subscriptions made in `OnStart`, whose handlers use pins and save data of this
    /// screen.
    /// </summary>
    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    void ChooseCenter(bool dailySpinAvailable)
    {
        var first = Lakes.First();
        // Below level 2 the first lake replaces even a lake that the caller asked for. From level
        // 2 on, it is taken if no lake was given and it is still new.
        if (SaveGame.GameData.Player.Level < 2 || (DefaultLake == null && StatusOf(first) == LakeData.LocationStatus.New))
            DefaultLake = first;
        else if (dailySpinAvailable)
            Globe.ScrollTo(DailySpinButtons[dailySpinIdx].Location);
        else
            DefaultLake ??= FindDefaultLake(SaveGame);
    }

    /// <summary>Chooses the first new lake, else the one whose licence runs longest, else the last open one.</summary>
    public static Lake? FindDefaultLake(SaveGame saveGame)
    {
        // Returns null if no lake besides the tutorial's is open. Licences that have run out don't
        // count: with one ending in two hours and one in three days, the latter wins; with none
        // running, `MaxBy` gives null and the last open lake is taken.
        var status = saveGame.Lakes;
        var open = Lakes
            .Where(lake => lake.ID != LakeDatabase.TutorialLakeID && status.GetLakeStatus(lake) != LakeData.LocationStatus.Locked)
            .ToList();
        return open.Find(lake => status.GetLakeStatus(lake) == LakeData.LocationStatus.New)
            ?? open.Where(lake => status.ExpirationDateForLakeLicense(lake) > GameTime.Now).MaxBy(status.ExpirationDateForLakeLicense)
            ?? open.LastOrDefault();
    }

    LakeData.LocationStatus StatusOf(Lake lake) => SaveGame.Lakes.GetLakeStatus(lake);

    /// <summary>
    /// Gives null for no lake as well as for a lake without a pin.
    /// </summary>
    public LakeIconIdentifier? IconOf(Lake? lake) => Globe.Pins.Find(icon => icon.VeveduZozID == lake?.ID);

    public void SetupLakeIcons()
    {
        // Until the jigging tutorial has been seen, the level is passed as -1, which hides the
        // lock on the pin.
        var showsLevels = SaveGame.Tutorials.HasSeenTutorial(Tutorial.Jigging);
        foreach (var lake in Lakes)
        {
            var status = StatusOf(lake);
            // The item feeds the pin's sale banner: the permanent unlock for a locked lake, the
            // licence for an open one.
            var item =
                status == LakeData.LocationStatus.Locked
                    ? VeveduZoz.Instance.Store.Get(lake.PermanentUnlockID)
                    : lake.License?.GetStoreItem();
            IconOf(lake)?.SetAvailability(status, showsLevels ? lake.UnlockLevel : -1, item, SaveGame, GameTime.Now);
        }
        // Each refresh therefore turns the ball back to the default lake, also if the player has
        // dragged it away.
        if (DefaultLake != null)
            Globe.ScrollTo(DefaultLake.Position);
    }

    void LakeUnlocked(Notification note)
    {
        // The arguments are evaluated when a pin was found, which takes a lake, so `lake!` holds
        // there. The level of 0 is not displayed, because a new lake shows no lock.
        var lake = note.UserInfo.Get<Lake>(LakeStatusManager.LakeKey);
        IconOf(lake)?.SetAvailability(LakeData.LocationStatus.New, 0, lake!.License?.GetStoreItem(), SaveGame, GameTime.Now);
    }

    /// <summary>Shows licences, weather and shark anew, which may have been those of another day.</summary>
    void ShowToday(Notification note)
    {
        DailySpinButtons[dailySpinIdx].UpdateState();
        SetupLakeIcons();
        ActiveGameTypeSelector?.SoloLakeInfo.Reinitialize();
    }

    /// <summary>Turns to the next or the previous lake, in the order in which they open.</summary>
    void TurnToNeighbor(int step)
    {
        var icons = Globe.Pins.FindAll(static icon => icon.Shown);
        // Adding the count keeps the index from going negative: with 5 pins, a step of -1 from the
        // first gives (0 - 1 + 5) % 5 = 4, the last. A default lake without a visible pin counts
        // as the first.
        var neighbor = icons[(Math.Max(0, icons.IndexOf(IconOf(DefaultLake)!)) + step + icons.Count) % icons.Count];
        IconHit(neighbor);
    }

    public void IconHit(LakeIconIdentifier icon)
    {
        // A chosen pin already has its selector open, so another tap on it does nothing.
        if (Lakes.Get(icon.VeveduZozID) is not { } lake || isLoadingSelector || icon.IsChosen)
            return;
        // Set before the check for a lock, so that the ball turns and the arrows go on from this
        // lake even if no selector opens.
        DefaultLake = lake;
        Globe.ScrollTo(lake.Position);
        if (StatusOf(lake) == LakeData.LocationStatus.Locked && !SaveGame.Tutorials.HasSeenJiggingExplanationTutorial())
        {
            ZAZDialog.MakeZAZSay(TutorialScript.Instance[ZAZMessageKey.CANT_UNLOCK_LAKES_YET]);
            return;
        }
        LoadSelector(lake, opened: () => SaveGame.Tutorials.Step(TutorialStep.GameTypeSelectorDisplayed, lake));
    }

    void LoadSelector(Lake lake, HalvikTournament? tournament = null, Action? opened = null)
    {
        isLoadingSelector = true;
        PrefabLoader.Load(
            GameTypeSelector.Template,
            template =>
            {
                // Cleared before the checks, so that the pins respond again after a failed load.
                // `opened` runs once the selector is in place, which the tournament's poster
                // relies on.
                isLoadingSelector = false;
                if (template == null || !this.Exists())
                    return;
                OpenSelector(template, lake, tournament);
                opened?.Invoke();
            }
        );
    }

    void OpenSelector(SceneObject template, Lake lake, HalvikTournament? tournament)
    {
        // The old selector goes before the new one is stored, because `DialogClosed` clears both
        // the field and the chosen pin, whichever selector they belong to.
        ActiveGameTypeSelector?.Dismiss();
        ActiveGameTypeSelector = template.Clone(UIOverMapCanvas).Require<GameTypeSelector>();
        ActiveGameTypeSelector.Initialize(this, lake, tournament);
        MarkChosen(lake);
        if (StatusOf(lake) != LakeData.LocationStatus.Locked)
            LakeMapController.Preload(lake);
    }

    /// <summary>
    /// Resets the state after a selector has closed; it does not close one itself.
    /// </summary>
    public void DialogClosed()
    {
        ActiveGameTypeSelector = null;
        MarkChosen(null);
    }

    void MarkChosen(Lake? lake)
    {
        // Null means that nothing is open: no pin matches, and the ball glides back to the middle.
        ShowingDialog = Globe.StandsAside = lake != null;
        foreach (var icon in Globe.Pins)
            icon.IsChosen = icon.VeveduZozID == lake?.ID;
        // Its name is read, also where it touches a neighbour.
        IconOf(lake)?.Object.MoveToFront();
    }

    /// <summary>Goes to a lake's map, after buying a licence if the player has none.</summary>
    public void GotoLakeMapForSoloPlay(Lake lake)
    {
        var messages = MessageQueueManager.Instance.GameMessages;
        // The order of the checks matters. `CanUseLicense` may queue an alert, so it is asked
        // last, when a licence would really have to be bought. With a valid licence the player can
        // go even while offline.
        if (StatusOf(lake) == LakeData.LocationStatus.Locked)
            messages.QueueAlert($"{lake.Name} is locked.", "Alert");
        else if (!LakeMapController.HasSpots(lake))
            messages.QueueAlert("There is no way to this place right now.", "No way through");
        else if (SaveGame.Lakes.HasLicenseForLake(lake))
            GotoLakeMap(lake.ID);
        else if (CanUseLicense(lake))
            lake.License?.GetStoreItem()
                ?.Purchase(SaveGame, PurchaseSource)
                .HandlePurchaseResult(SaveGame, () => GotoLakeMap(lake.ID), null, null);
    }

    /// <summary>
    /// Whether a licence would be of use. It runs from the moment it is bought, so none is sold for a lake that cannot be
    /// downloaded now, and the player is told why.
    /// </summary>
    public static bool CanUseLicense(Lake lake)
    {
        if (LakeDownloadManager.Instance.IsWithinReach(lake))
            return true;
        MessageQueueManager.Instance.GameMessages.QueueAlert(
            $"{lake.Name} has to be downloaded before you can fish there, and you are offline. Get your license when you are online again.",
            "Not Downloaded Yet"
        );
        return false;
    }

    /// <summary>Goes to a lake's map. The lake is given by its id, since the catalogue may have been replaced during a purchase.</summary>
    void GotoLakeMap(string lakeID)
    {
        // A purchase may finish after the screen has gone or the lake has left the catalogue; then
        // nothing happens.
        if (this.Exists() && Lakes.Get(lakeID) is { } lake)
            GotoScene(LakeMapController.Request(lake, GameTime.Now));
    }

    public override ITickerMessageSource GetTickerMessages() => WeightedRandomTickerMessageSource.ForMap(null);

    public override void SetSceneContentVisible(bool visible)
    {
        canvas.Shown = UIOverMapCanvas.Shown = camera3D.Active = visible;
        if (!visible)
            return;
        // When the player comes back from the shop, the card of the lake is still open and must be brought up to date.
        ActiveGameTypeSelector?.SoloLakeInfo.Reinitialize();
        // A purchase may have changed locks, licences and sales while the screen was hidden.
        SetupLakeIcons();
        ShowDiscountedTipSheet();
    }

    public override void EscapePressed()
    {
        // Closes one layer at a time, the poster before the selector under it, and leaves for the
        // main menu when neither is open.
        if (ActivePoster != null)
            ActivePoster.Later();
        else if (ActiveGameTypeSelector != null)
            ActiveGameTypeSelector.Dismiss();
        else
            GotoScene(MainMenuController.Request());
    }
}
