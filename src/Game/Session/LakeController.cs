/*
 * Sets up the fishing scene, holds its parts for the other classes and takes it down again.
 * LoadScene settles which game is played, and OnCreate then builds the panels and the phases and
 * starts Load. Load waits for the place, the angler and the fish, and FinishedLoading lifts the
 * curtain and enters WelcomePhase. The place may be handed in with the request or loaded by Load,
 * and until then `content` is null and the properties that forward to it can't be used. OnDestroy
 * takes back what was registered or changed outside the scene.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

/// The fishing scene: the outing, its phases and panels, and what the place hands over.
public sealed partial class LakeController : SceneController
{
    public const string SceneName = "FishingUI";
    public const string LoadedNotification = "GameSceneLoaded";
    public const string CreatedGameKey = "game";
    const int HotspotTries = 10;

    /// <summary>
    /// Goes with DecideCatch both when it is registered for shutdown and when it is removed, so
    /// change it for both.
    /// </summary>
    const int BeforeTheSave = -1;

    readonly Canvas ui = new("FishingUI");
    readonly SceneObject curtain = new Dimmer(1) { Name = "Curtain" };
    /// <summary>
    /// Set by TakeContent alone, either from LoadScene or from Load.
    /// </summary>
    LocationContentController? content;
    /// <summary>
    /// Filled by BuildPhases and kept so that LureCreated can reach the cameras, which hang on an
    /// object of their own.
    /// </summary>
    CameraController[] cameras = [];

    public Game Game { get; private set; } = null!;
    public GamePhaseController Input { get; private set; } = null!;
    public TutorialsController Tutorials { get; private set; } = null!;
    public PersistentStatusController Status { get; private set; } = null!;
    public FindicatorController Findicator { get; private set; } = null!;
    public JigDisplayer JigDisplayer { get; private set; } = null!;
    public BiteAlert BiteAlert { get; private set; } = null!;
    public FightingRing Ring { get; } = new();
    public LoadoutController Loadout { get; private set; } = null!;
    public PauseController PauseController { get; private set; } = null!;
    public FishCaughtController FishCaught { get; private set; } = null!;

    /// Only a tournament has one.
    public TournamentProgressController? TournamentProgress { get; private set; }
    public TimeScaleController SlowMotion { get; } = new();
    public SwipeTrail SwipeTrail { get; } = new();

    /// Signs that belong to the water, below all panels.
    public Group OverWater { get; } = new() { At = Place.Fill() };
    public Fisherman Fisherman { get; private set; } = null!;

    /// <summary>
    /// This and the forwards below throw while there is no place yet. Code that may run that early
    /// asks content.Exists() first, as EscapePressed does.
    /// </summary>
    public SceneObject GameplayContent => content!.GameplayContent;
    public Camera Camera3D => content!.Camera3D;
    public LakeCastArea LakeCastArea => content!.LakeCastArea;
    public FishingLineBehavior FishingLine => content!.FishingLine;
    public SceneObject Boat => content!.Boat;
    public rippleSharp Splasher => content!.Splasher;
    public SceneObject AboveWaterContainer => content!.AboveWater;
    public SceneObject UnderwaterContainer => content!.UnderWater;
    public LineOfSight LineOfSight => content!.LineOfSight;
    public WaterTransitionDetector WaterTransition => content!.WaterTransition;

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.Fishing;

    protected override string SceneOfGuideMessages => "Lake";

    public static SceneRequest Request(Game game) => new(SceneName, LoadedNotification, Settings(game));

    public static ObjectDictionary Settings(Game game) => new() { [CreatedGameKey] = game };

    public static void Build(Scene scene) => scene.Add(new SceneObject("FishingScene", new LakeController()));

    /// <summary>
    /// The base call comes first because MakeGame reads SaveGame. A missing save is replaced by the
    /// current one, and a missing game by one made here. If the place comes along in `userInfo`,
    /// Load does not load it again.
    /// </summary>
    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame ?? HalvikSaveManager.Instance!.CurrentSaveGame, userInfo);
        Game = userInfo.Get<Game>(CreatedGameKey) ?? MakeGame();
        if (userInfo.Get<LocationContentController>(LocationContentController.ContentKey) is { } place)
            TakeContent(place);
        AppAdManager.LoadExitFishing(SaveGame);
    }

    void TakeContent(LocationContentController place)
    {
        content = place;
        place.FinishedLoading = true;
    }

    /// For a scene that was opened on its own.
    SoloGame MakeGame()
    {
        EngineLog.Write(LogLevel.Info, "Fishing UI loaded without game. Starting custom game.");
        // The two lessons come first, in their order; a free outing is made only when both have
        // been seen.
        if (!SaveGame.Tutorials.HasSeenTutorial(Tutorial.Fishing))
            return new TutorialGame(SaveGame, TutorialGame.FishingTutorialIndex);
        if (!SaveGame.Tutorials.HasSeenTutorial(Tutorial.FishingPartTwo))
            return new TutorialGame(SaveGame, TutorialGame.ChallengeTutorialIndex);
        // Prefers a location whose scene is already open, so that the outing takes place there.
        // Otherwise it is the first location of the first lake.
        var location =
            VeveduZoz.Instance.LakeLocations.FirstOrDefault(location => Scenes.IsLoaded(location.LocationScene))
            ?? VeveduZoz.Instance.Lakes.First().GetLocations()[0];
        var lake = location.Lake ?? VeveduZoz.Instance.Lakes.First();
        TackleBox.TakeFirstSaltwaterGear(lake, SaveGame);
        return new SoloGame(SaveGame, lake, location, GameTime.Now);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SaveGame.Prefs.SetLastLocation(null);
        // Nobody called LoadScene before. The game must be known from here on, since BuildPanels
        // asks what kind it is.
        if (Game == null)
            LoadScene(SaveGame, null);
        BuildPanels();
        BuildPhases();
        Object.Scene!.Add(new SceneObject("Overlay", new Overlay { Owner = this, HasHud = false }));
        // Comes after both Build calls, because the end of loading switches Input to a phase and
        // Input is made in BuildPhases.
        StartRoutine(Load());
        Zereze.Instance.OnPause += LogPause;
        Zereze.Instance.OnResume += LogResume;
        // If the program closes while a catch is still undecided, it is settled as when the player
        // leaves.
        Zereze.Instance.RunOnShutdown(DecideCatch, BeforeTheSave);
    }

    void LogPause() => AnalyticsEvents.PauseGame(Game);

    void LogResume() => AnalyticsEvents.ResumeGame(Game);

    protected override void OnStart()
    {
        // A lesson has its HUD hidden, an ordinary outing checks for remote messages, and a
        // tournament gets neither.
        if (Game is TutorialGame)
            DisableHUD();
        else if (Game is not TournamentGame)
            CheckRemoteConfigMessages();
    }

    /// <summary>
    /// The order of the children is the order in which they lie over one another: OverWater first
    /// and so lowest, the curtain last so that it covers the panels while the scene loads.
    /// </summary>
    void BuildPanels()
    {
        Object.Scene!.Add(ui);
        ui.Children.Add(OverWater);
        OverWater.Children.Add(SwipeTrail);
        OverWater.Children.Add(Ring.Input);
        Status = PersistentStatusController.Build(this, ui);
        Findicator = FindicatorController.Build(ui);
        JigDisplayer = JigDisplayer.Build(ui);
        BiteAlert = BiteAlert.Build(ui);
        ui.Children.Add(Ring);
        ui.Children.Add(Loadout = new LoadoutController(this));
        ui.Children.Add(PauseController = new PauseController(this));
        ui.Children.Add(FishCaught = new FishCaughtController(this));
        if (Game is TournamentGame)
            ui.Children.Add(TournamentProgress = new(new TournamentProgressFishingUIDelegate(this)));
        Tutorials = LessonTemplates.Build(this);
        ui.Children.Add(Tutorials.Object);
        ui.Children.Add(curtain);
    }

    /// <summary>
    /// Phases share cameras: WelcomePhase, ChooseEquipmentPhase and CastLinePhase use the same
    /// `aiming`, for example, so a setting changed on one camera shows in several phases. Cameras
    /// and phases are switched off before they are added, and the first phase is entered by
    /// FinishedLoading.
    /// </summary>
    void BuildPhases()
    {
        var aiming = new StaticCameraController { Lake = this };
        var flight = new FollowLureOnCastCameraController { Lake = this, TimeController = SlowMotion };
        var jigging = new JiggingCameraController
        {
            Lake = this,
            FollowSpeed = 7,
            RotateSpeed = 50,
        };
        var fight = new FishFightCameraController { Lake = this };
        var netting = new LandingCameraController { Lake = this, FollowSpeed = 10 };
        var caught = new FishCaughtCameraController { Lake = this };
        cameras = [aiming, flight, jigging, fight, netting, caught];
        var holder = new SceneObject("Cameras", SlowMotion);
        foreach (var camera in cameras)
        {
            camera.Enabled = false;
            holder.Add(camera);
        }
        Input = new GamePhaseController { LakeController = this };
        var phases = new SceneObject("Phases", Input, new FishingSoundManager(), new ReelSoundManager()) { holder };
        foreach (
            var phase in new GenericPhase[]
            {
                new WelcomePhase { CameraController = aiming },
                new ChooseEquipmentPhase { CameraController = aiming },
                new CastLinePhase { CameraController = aiming },
                new BeforeJiggingPhase { CameraController = flight },
                new JiggingPhase { CameraController = jigging },
                new HookPhase { CameraController = jigging },
                new FightingPhase { CameraController = fight },
                new LineSnappedPhase { CameraController = fight },
                new LineSpitPhase { CameraController = fight },
                new NetPhase { CameraController = netting },
                new FishCaughtPhase { CameraController = caught },
                new PausedPhase(),
                new TournamentProgressPhase { RestingCamera = aiming },
            }
        )
        {
            phase.Enabled = false;
            phases.Add(phase);
        }
        Object.Add(phases);
    }

    /// The place, the angler and the fish arrive in any order.
    IEnumerator Load()
    {
        SceneObject? angler = null;
        // Starts at one for the angler, and each species adds one: with three species, four
        // callbacks must come before the count is back at zero.
        var toCome = 1;
        GameTemplates.Load(
            PlayerLook.Template(SaveGame),
            template =>
            {
                angler = template?.Clone();
                // Counts down even if no template came. The angler then stays null, and the check
                // after the wait catches it.
                toCome--;
            }
        );
        foreach (var species in Game.Location.GetFishInLocation().Select(id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>())
        {
            toCome++;
            species.LoadPrefab(_ => toCome--);
        }
        // Runs alongside the loading; the loop below waits for it as well.
        var clothes = PlayerLook.PaintClothes(SaveGame);
        if (content == null)
        {
            yield return SceneLoadHelper.LoadAdditive(
                new SceneRequest(Game.Location.LocationScene, LocationContentController.LoadedNotification)
                {
                    OnLoaded = place => TakeContent((LocationContentController)place),
                }
            );
        }
        // If the place could not be loaded, there is nothing to wait for, and the loop is skipped
        // in favour of the alert.
        while (content != null && (toCome > 0 || !clothes.IsCompleted))
            yield return null;
        // Without a place or an angler there can be no fishing. The alert leads back to the map,
        // which ends an ordinary outing but leaves a tournament entry open.
        if (content == null || angler == null)
        {
            MessageQueueManager.Instance.GameMessages.QueueAlert(
                "This place can't be reached right now.",
                "No way through",
                callback: _ => ReturnToMap(endGame: Game is not TournamentGame)
            );
            yield break;
        }
        content.Weather?.EnableSettings(Game.Weather);
        content.WaterConditions?.EnableSettings(Game.WaterCondition);
        // The angler takes the spot of the placeholder that came with the place, which is
        // destroyed.
        angler.Replace(content.FishermanPlaceholder, destroyOther: true);
        Fisherman = angler.Require<Fisherman>();
        // Reading the result does not hold up the frame, since the loop above has waited until the
        // clothes were done.
        Fisherman.Wear(clothes.Result);
        angler.Add(new PlayerLookFollower());
        FinishedLoading();
    }

    /// <summary>
    /// The slow work comes before the curtain fades, so that its hitches are not seen.
    /// </summary>
    void FinishedLoading()
    {
        Rehearse();
        PlaceActiveHotspot();
        SetupSecretHotspot();
        AnalyticsEvents.StartGame(Game);
        SaveGame.Tutorials.StartGame(Game);
        // A pause may come at once.
        curtain.GetActionRunner().UnscaledTime = true;
        curtain.AddAction(curtain.FadeOut(.25f));
        Input.SwitchToPhase<WelcomePhase>(reset: true);
        Object.Add(new PerformanceTuner(GameplayContent));
    }

    /// Behind the curtain: whatever is done for the first time takes several times as long as later.
    void Rehearse()
    {
        FishCaughtPhase.WarmUp();
        ShopController.Rehearse(SaveGame, Game);
        // The text is thrown away; the call is made only so that its first, slow run is over.
        _ = AbstractSaveManager.AbstractInstance?.SaveCurrentDataToString();
    }

    /// Everyone who follows a lure learns of the new one.
    public void LureCreated(LureBehavior lure)
    {
        // Goes by the components and not by the current phase, so phases that are switched off
        // learn of the lure too.
        foreach (var phase in Input.Object.Components.OfType<GenericPhase>())
            phase.LureCreated(lure);
        foreach (var camera in cameras)
            camera.LureCreated(lure);
    }

    /// <summary>
    /// Measured across the water only, as height is dropped. A point 3 along X, 5 below and 4 along
    /// Z from the boat is 5 away.
    /// </summary>
    public float DistanceFromBoat(Vector3 point) => ((point - Boat.Transform.Position) with { Y = 0 }).Length();

    /// The lure itself is drawn larger than life, and would stick out of the fish's cheek.
    public void PutLureInMouth(FishRenderer fish, LureBehavior lure)
    {
        // Only the drawn lure is swapped: it is hidden, and the line is tied to the end of the
        // held one.
        lure.Hidden = true;
        FishingLine.AttatchedTo = HeldLure.Give(fish, lure).LineEnd;
    }

    /// At the surface.
    public void Splash(SceneObject effect, Vector3 at, int force, float size = 1)
    {
        // The height of `at` is ignored, as the surface is taken to lie at Y = 0. `size` scales
        // the cloned effect, while `force` goes to the ripples alone.
        var splash = effect.Clone();
        splash.Transform.Position = at with { Y = 0 };
        splash.Transform.LocalScale = new(size);
        GameplayContent.Add(splash);
        Splasher.MoveAndSplash(at with { Y = 0 }, force);
    }

    protected override void OnDestroy()
    {
        Zereze.Instance.OnPause -= LogPause;
        Zereze.Instance.OnResume -= LogResume;
        Zereze.Instance.RemoveRunOnShutdown(DecideCatch, BeforeTheSave);
        ZAZDialog.Silence();
        // The clock is shared by the whole program, so slow motion or a pause would otherwise
        // carry over into the next scene.
        Clock.TimeScale = 1;
        // Goes through the whole catalogue and not just the species that Load asked for here, and
        // does the same for lures and rods.
        foreach (var fish in VeveduZoz.Instance.Fish)
            fish.UnloadPrefab();
        foreach (var lure in VeveduZoz.Instance.Inventory.GetItems<Lure>())
            lure.UnloadPrefab();
        foreach (var rod in VeveduZoz.Instance.Inventory.GetItems<Rod>())
            rod.UnloadPrefab();
    }

    /// <summary>
    /// Does nothing before the place has come, or while a whole screen covers it.
    /// </summary>
    public override void EscapePressed()
    {
        if (content.Exists() && GameplayContent.Active)
            Input.EscapePressed();
    }
}
