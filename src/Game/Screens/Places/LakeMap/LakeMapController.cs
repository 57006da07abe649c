/*
 * Runs one lake's map, for solo play and for tournaments. Request packs the visit into settings,
 * Build waits for the model and creates the controller, and LoadScene unpacks the settings. From
 * then on UpdateButtonStates builds the spot buttons and ClickedSpot keeps buttons, info panel and
 * background picture on the same location. GoToLocation starts GoFish, which waits for the
 * server's time and hands the outing from CreateGame to the download scene. A tournament outing in
 * progress changes several rules: it keeps its date, and going back toggles the progress panel
 * instead of leaving.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The map of one lake with a button on each of its locations. From here the boat puts out.</summary>
public sealed class LakeMapController : SceneController
{
    public const string LoadedNotification = "LakeMapSceneLoaded";
    public const string UnlockedLocationsKey = "unlockedLocations",
        LakeKey = "lake",
        ReferenceTimeKey = "time",
        TournamentKey = "tournament",
        InProgressTournamentGameKey = "game",
        SelectedLocationKey = "lastLocation";
    const float ScreenshotOpacity = .5f,
        FadeSeconds = .25f;

    /// <summary>
    /// How long a visit stays on the day of its arrival: over midnight, so that no hotspot is taken away from who is fishing, but not until
    /// the next morning.
    /// </summary>
    static readonly TimeSpan LongestVisit = TimeSpan.FromHours(6);

    readonly Canvas canvas;
    /// <summary>
    /// Anchors on the model, one for each spot of the map. Index i means the same place here, in
    /// Buttons, in Screenshots and in the lake's locations.
    /// </summary>
    readonly Widget[] spots;
    readonly Column screenshots = new() { At = Place.Fill() };
    readonly TopBar title = BottomBar.MakeTitle("");
    /// <summary>
    /// True from the start of GoFish until the outing has failed to begin. It blocks a second start
    /// and, in solo play, going back.
    /// </summary>
    bool isPuttingOut;

    LakeMapController(DioramaModel model)
    {
        var map = model.Map;
        spots = Array.ConvertAll(map.Spots, static spot => new Column { At = Diorama.Above(spot), Size = default });
        // Shifted left by half the card's width and 24 more, which leaves room for the info panel.
        var diorama = new Diorama(model) { At = Place.Center(-PlaceCard.CardWidth / 2 - 24, 14), Children = { spots } };
        // Lake is still null here. The panel and the tournament delegate may keep this controller,
        // but must not read the lake from it while they are constructed.
        canvas = new Canvas(map.Id) { Children = { new Sky(map), screenshots, diorama, title, (Info = new LakeMapInfoPanel(this)) } };
        canvas.Add(TournamentProgress = new(new TournamentProgressLakeMapDelegate(this)));
    }

    public Lake? Lake { get; private set; }

    /// <summary>The date that the outing is made for.</summary>
    public DateTime ReferenceTime { get; private set; }
    public LakeLocation? SelectedLocation { get; private set; }

    /// <summary>The location that is selected when the buttons are built.</summary>
    public LakeLocation? DefaultLocation { get; private set; }
    public LakeLocation[]? UnlockedLocations { get; private set; }
    public HalvikTournament? ActiveTournament { get; private set; }
    /// <summary>
    /// Comes with the settings, or from CreateGame once a tournament outing is begun. While it is
    /// set, OnUpdate leaves the date alone.
    /// </summary>
    public TournamentGame? InProgressTournamentGame { get; private set; }
    public SpotButton[] Buttons { get; private set; } = [];
    public Panorama[] Screenshots { get; private set; } = [];
    public LakeMapInfoPanel Info { get; }
    public TournamentProgressController TournamentProgress { get; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.LakeMap;
    /// <summary>
    /// Null during a tournament, so only a solo visit is reported as the last place.
    /// </summary>
    public override (PreferencesData.SceneType, string?)? LastLocation =>
        Lake != null && ActiveTournament == null ? (PreferencesData.SceneType.LakeMap, Lake.ID) : null;

    /// <summary>Leads to the globe instead when the map has nothing to show, or when a solo player has no licence.</summary>
    public static SceneRequest Request(
        Lake lake,
        DateTime referenceTime,
        LakeLocation? lastLocation = null,
        HalvikTournament? tournament = null,
        TournamentGame? inProgressTournamentGame = null
    ) =>
        HasSpots(lake) && (tournament != null || HalvikSaveManager.Instance!.CurrentSaveGame.Lakes.HasLicenseForLake(lake))
            ? new(
                lake.MapScene,
                LoadedNotification,
                Settings(lake, null, referenceTime, tournament, inProgressTournamentGame, lastLocation)
            )
            : GlobeMapController.Request(lake);

    /// <summary>The request for a player who comes back from an outing, or from the way to it.</summary>
    public static SceneRequest Request(Game outing, LakeLocation? lastLocation = null)
    {
        // A solo game gives null here, so the player needs a valid licence to come back to the
        // map; a tournament game needs none.
        var entry = outing as TournamentGame;
        return Request(outing.Lake, outing.ReferenceTime, lastLocation, entry?.Tournament, entry);
    }

    /// <summary>The request for a tournament, with the outing that was interrupted, if any.</summary>
    public static SceneRequest Request(Lake lake, HalvikTournament tournament, TournamentGame? left) =>
        Request(lake, left?.ReferenceTime ?? GameTime.Now, left?.Location, tournament, left);

    /// <summary>
    /// LoadScene reads the same keys back, so a new entry has to be added in both places.
    /// </summary>
    public static ObjectDictionary Settings(
        Lake lake,
        LakeLocation[]? unlockedLocations,
        DateTime referenceTime,
        HalvikTournament? tournament,
        TournamentGame? inProgressTournamentGame,
        LakeLocation? defaultLocation
    ) =>
        new()
        {
            [UnlockedLocationsKey] = unlockedLocations,
            [LakeKey] = lake,
            [TournamentKey] = tournament,
            [ReferenceTimeKey] = referenceTime,
            [InProgressTournamentGameKey] = inProgressTournamentGame,
            [SelectedLocationKey] = defaultLocation,
        };

    /// <summary>
    /// Without a map the comparison with null yields false. A true result therefore also promises
    /// that FindMap finds something, on which Preload relies.
    /// </summary>
    public static bool HasSpots(Lake lake) => lake.LocationIDs.Length > 0 && LakeBundle.FindMap(lake.MapScene)?.Spots.Length > 0;

    /// <summary>Begins to model the map, so that it is ready when the player goes there.</summary>
    public static void Preload(Lake lake)
    {
        if (HasSpots(lake))
            DioramaModel.Prepare(LakeBundle.FindMap(lake.MapScene)!);
    }

    public static IEnumerator Build(Scene scene, LakeMap map)
    {
        var modelling = DioramaModel.Prepare(map);
        // The scene waits here until the model is done; Result must not be read earlier.
        yield return modelling;
        var controller = new LakeMapController(modelling.Result);
        scene.Add(new SceneObject("Controller", controller));
        scene.Add(controller.canvas);
        scene.Add(
            new SceneObject(
                "Overlay",
                new Overlay
                {
                    Owner = controller,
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
        // Without a lake in the settings, the scene's own name decides. First throws when no lake
        // has that map.
        Lake = userInfo.Get<Lake>(LakeKey) ?? VeveduZoz.Instance.Lakes.First(lake => lake.MapScene == Object.Scene!.Name);
        (DefaultLocation, UnlockedLocations) = (
            userInfo.Get<LakeLocation>(SelectedLocationKey),
            userInfo.Get<LakeLocation[]>(UnlockedLocationsKey)
        );
        (ActiveTournament, InProgressTournamentGame) = (
            userInfo.Get<HalvikTournament>(TournamentKey),
            userInfo.Get<TournamentGame>(InProgressTournamentGameKey)
        );
        ReferenceTime = userInfo.Get(ReferenceTimeKey, GameTime.Now);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Covers a scene that was opened without settings: the lake then comes from the scene's
        // name and the date is now.
        if (Lake == null)
            LoadScene(SaveGame, null);
        title.Title.Value = Lake!.Name ?? "";
        // One picture for each location, in the order of the locations, because ClickedSpot finds
        // them by index. They start invisible and are faded in; a location without a picture
        // borrows the title's.
        Screenshots =
        [
            .. Lake.GetLocations()
                .Select(static location => new Panorama(PlacePictures.Find(location.LocationScene) ?? TitleArt.Lake) { Opacity = 0 }),
        ];
        screenshots.Add(Screenshots);
    }

    protected override void OnStart()
    {
        // Set before the buttons are built, because building them selects a spot and thereby
        // initializes the panel. Only Wi-Fi may be used at this point; setting out later allows
        // any connection.
        Info.DownloadRequired =
            LakeDownloadManager.Instance.EnsureLevelReady(Lake!, LevelDownloadAllowance.WifiOnly)
                is { Status: LevelDownloadStatus.NotDownloading };
        UpdateButtonStates();
        if (InProgressTournamentGame is { } entry)
        {
            // The progress panel opens at once if the outing's time is used up or the tournament
            // is over. Otherwise the map comes first.
            TournamentProgress.Shown = entry.TimeRemaining <= 0 || !entry.Tournament.IsRunning;
            if (entry.FishBucket.LastFish is { } fish)
                TournamentProgress.SetFishCaught(fish);
        }
        SaveGame.Tutorials.Step(TutorialStep.LakeMapDisplayed, this);
        if (TackleBox.TakeFirstSaltwaterGear(Lake!, SaveGame))
        {
            // Saved before the message, so the gear is kept even if the game is closed while it is
            // being read.
            SaveGame.SaveNow();
            TellOfSaltwaterGear();
        }
        // Registered last, when lake and buttons exist, because ShowToday rebuilds them.
        NotificationCenter.DefaultCenter.AddObserver(ShowToday, TimeUtil.ServerTimeReceivedNotification);
    }

    /// <summary>
    /// Otherwise the notification would still reach a controller whose scene is gone.
    /// </summary>
    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    protected override void OnUpdate()
    {
        // An outing under way keeps its day. A clock that was ahead may have dated the visit.
        if (InProgressTournamentGame == null && (GameTime.Now - ReferenceTime).Duration() > LongestVisit)
            ShowToday();
    }

    /// <summary>Shows the map anew, which may have been that of another day.</summary>
    void ShowToday(Notification? note = null)
    {
        ReferenceTime = GameTime.Now;
        Refresh();
    }

    /// <summary>Builds the map's buttons anew; the chosen one stays chosen.</summary>
    void Refresh()
    {
        // UpdateButtonStates selects DefaultLocation, so the current choice has to be copied there
        // first.
        DefaultLocation = SelectedLocation ?? DefaultLocation;
        UpdateButtonStates();
    }

    void UpdateButtonStates()
    {
        // Locations beyond the number of spots on the map get no button.
        var locations = Lake!.GetLocations().Take(spots.Length).ToList();
        // The schedule is asked only for a saltwater lake whose own SharkLocation is -1. Otherwise
        // shark is -1, which matches no index, and only a location's own encounter marks its
        // button.
        var shark = Lake.IsSaltwater && Lake.SharkLocation == -1 ? SaveGame.Schedule.GetCurrentSharkLocation(ReferenceTime) : -1;
        Buttons =
        [
            .. locations.Select(
                (location, i) =>
                    new SpotButton(location, StatusOf(location), location.HasSharkEncounter() || shark == i, () => ClickedSpot(i))
            ),
        ];
        foreach (var (spot, button) in spots.Zip(Buttons))
            spot.Fill([button], static made => made);
        // FindIndex gives -1 when there is no default or it has no button, and Max turns that into
        // the first spot. Without buttons nothing is selected, as index 0 would be out of range.
        if (Buttons.Length > 0)
            ClickedSpot(Math.Max(0, locations.FindIndex(location => location.ID == DefaultLocation?.ID)));
    }

    LakeData.LocationStatus StatusOf(LakeLocation location) => SaveGame.Lakes.GetLocationStatus(location);

    public void ClickedSpot(int index)
    {
        for (var i = 0; i < Buttons.Length; i++)
            Buttons[i].IsChosen = i == index;
        // Brings the chosen spot above its neighbours, which may overlap it.
        spots[index].Object.MoveToFront();
        SelectedLocation = Lake!.GetLocations()[index];
        Info.Initialize(SelectedLocation);
        foreach (var (i, screenshot) in Screenshots.Index())
        {
            var opacity = i == index ? ScreenshotOpacity : 0;
            // A fade still under way is stopped first, or after quick clicks two fades would pull
            // at the same picture. A picture already at its target gets no new one, so rebuilding
            // the buttons causes no flicker.
            screenshot.GetActionRunner().RemoveAllActions();
            if (screenshot.Opacity != opacity)
                screenshot.AddAction(screenshot.Object.FadeTo(FadeSeconds, opacity));
        }
    }

    public void GoToLocation()
    {
        if (SelectedLocation is not { } location || StatusOf(location) == LakeData.LocationStatus.Locked || isPuttingOut)
            return;
        // The pattern matches only a tournament that exists and has ended. In solo play
        // ActiveTournament is null, and the outing begins.
        if (ActiveTournament is { IsRunning: false })
            TellOfEnd();
        else
            StartRoutine(GoFish(location));
    }

    /// <summary>Tells that the tournament has ended while the map was open. An outing under way can still be handed in or given up.</summary>
    void TellOfEnd()
    {
        if (InProgressTournamentGame != null)
            TournamentProgress.Shown = true;
        else
            MessageQueueManager.Instance.GameMessages.QueueAlert(
                "The tournament ended while you were ashore. Let's see how it turned out.",
                "Too late",
                callback: _ => GotoScene(GlobeMapController.Request(Lake, ActiveTournament))
            );
    }

    /// <summary>Begins an outing. It waits until the time is known, or what is given now would be dated 1970.</summary>
    IEnumerator GoFish(LakeLocation location)
    {
        // Set before the first wait, so that a second click during the dialog is refused by
        // GoToLocation.
        isPuttingOut = true;
        // A using statement accepts null, so no dialog appears when the time is already known.
        // Otherwise it closes as soon as the loop ends.
        using (TimeUtil.HasServerTime ? null : WaitDialog.During("Asking the harbor clock for the time..."))
            while (!TimeUtil.HasServerTime)
                yield return null;
        // CreateGame runs only now, after the wait, because it may start and save a tournament
        // outing.
        DownloadingSceneController.StartGameAfterDownload(CreateGame(location), LevelDownloadAllowance.Always);
        // When this scene is still there a frame later, the outing could not begin.
        yield return null;
        isPuttingOut = false;
    }

    /// <summary>
    /// Solo play makes a new game each time. A tournament reuses the outing in progress and sends
    /// it to the new location; only without one is a new entry started.
    /// </summary>
    Game CreateGame(LakeLocation location)
    {
        if (ActiveTournament == null)
            return new SoloGame(SaveGame, Lake!, location, ReferenceTime);
        if (InProgressTournamentGame is { } entry)
        {
            entry.PrepareForNewOutingTo(location);
            return entry;
        }
        SaveGame.GameData.TeamPlay.StartTournamentGame(ActiveTournament.TournamentID);
        // The fee is used now, so the outing must be kept even when the lake cannot be opened.
        InProgressTournamentGame = new(SaveGame, Lake!, location, ReferenceTime, ActiveTournament);
        SaveGame.SaveNow();
        return InProgressTournamentGame;
    }

    public void PurchaseLocation()
    {
        if (SelectedLocation is not { } location || StatusOf(location) != LakeData.LocationStatus.Locked)
            return;
        // The callback calls UpdateButtonStates directly, not Refresh, so this line decides the
        // selection: the bought location is chosen even if another was clicked meanwhile.
        DefaultLocation = location;
        VeveduZoz
            .Instance.Store.Get(location.PermanentUnlockID)
            ?.Purchase(SaveGame, "unlockLocation")
            .HandlePurchaseResult(SaveGame, () => this.OrNull()?.UpdateButtonStates(), null, null);
    }

    static void TellOfSaltwaterGear() => ZAZDialog.MakeZAZSay(TutorialScript.Instance[ZAZMessageKey.SALTWATER_GEAR]);

    public override ITickerMessageSource GetTickerMessages() => WeightedRandomTickerMessageSource.ForMap(Lake);

    public override void SetSceneContentVisible(bool visible)
    {
        canvas.Shown = visible;
        // Location states may have changed while the map was hidden, so the buttons are built anew
        // when it returns.
        if (visible)
            Refresh();
    }

    public override void EscapePressed() => GoBack();

    public override void AskToLeave(Action leave)
    {
        // With an outing in progress, TournamentReturn receives the leave action and takes over
        // the question; otherwise the player leaves at once.
        if (InProgressTournamentGame is { } entry)
            TournamentReturn.AskToLeave(entry, leave);
        else
            leave();
    }

    /// <summary>Shows the standings when the outing is over.</summary>
    public void GoToStandings(TournamentGame entry) => GotoScene(GlobeMapController.Request(Lake, entry.Tournament));

    public void GoBack()
    {
        // With an outing in progress, back only opens or closes the progress panel. In solo play
        // it leads to the globe, except while GoFish is running, which would otherwise lose its
        // scene.
        if (InProgressTournamentGame != null)
            TournamentProgress.Shown = !TournamentProgress.Shown;
        else if (!isPuttingOut)
            GotoScene(GlobeMapController.Request(Lake));
    }

    sealed class Sky : Graphic
    {
        readonly Gradient colours;

        /// <summary>
        /// The gradient takes the first two entries of the map's sky, so a map must have at least
        /// two.
        /// </summary>
        public Sky(LakeMap map) => (At, colours) = (Place.Fill(-4), new(From(map.Sky[0]), From(map.Sky[1])));

        static Colour From(System.Numerics.Vector3 colour) => new(colour.X, colour.Y, colour.Z);

        protected override void Paint(Painter painter, Area area) => painter.Fill(area, 0, colours);
    }
}
