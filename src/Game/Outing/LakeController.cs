using System.Collections;
using System.Numerics;
using Vantor.Config;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The controller of the fishing scene: it holds the outing, its phases and panels, and the place that it is played in.</summary>
public sealed class LakeController : SceneController
{
    public const string SceneName = "FishingUI";
    public const string LoadedNotification = "GameSceneLoaded";
    public const string CreatedGameKey = "game";

    const int BeforeTheSave = -1;

    /// <summary>Seconds before a message covers the lake, so that the player sees it first.</summary>
    const float TimeBeforeMessage = .5f;

    readonly DisplacedSounds displacedSounds = new();
    readonly Canvas ui = new("FishingUI");
    SceneObject curtain = null!;
    bool followsTitle;
    LocationContent? content;

    public LakeController() => (Losses, Exit) = (new(this), new(this));

    public Game Game { get; private set; } = null!;
    public GamePhaseController Input { get; private set; } = null!;

    /// <summary>The lessons and hints of this outing. What the player has learned is in `SaveGame.Tutorials`.</summary>
    public TutorialsController Tutorials { get; private set; } = null!;
    public PersistentStatusController Status { get; private set; } = null!;
    public FindicatorController Findicator { get; private set; } = null!;
    public JigDisplayer JigDisplayer { get; private set; } = null!;
    public BiteAlert BiteAlert { get; private set; } = null!;
    public FightingRing Ring { get; } = new();
    public LoadoutController Loadout { get; private set; } = null!;
    public PauseController PauseController { get; private set; } = null!;
    public FishCaughtController FishCaught { get; private set; } = null!;

    /// <summary>The panel between the casts of a tournament; null in other outings.</summary>
    public TournamentProgressController? TournamentProgress { get; private set; }
    public TimeScaleController SlowMotion { get; } = new();
    public SwipeTrail SwipeTrail { get; } = new();

    /// <summary>The layer for signs on the water, which lies below all panels.</summary>
    public Group OverWater { get; } = new() { At = Place.Fill() };
    public Fisherman Fisherman { get; private set; } = null!;

    /// <summary>The hotspots of this outing. They are there as soon as the place has loaded.</summary>
    public LakeHotspots Hotspots { get; private set; } = null!;
    public LakeLosses Losses { get; }
    public LakeExit Exit { get; }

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

    public override string SceneOfGuideMessages => "Lake";
    public override Game Outing => Game;
    public override bool UsesTopLeftCorner => TournamentProgress is not { Shown: true, IsAtLeft: false };
    public override (PreferencesData.SceneType, string?)? LastLocation =>
        Game is { GoesOnAshore: false } ? (PreferencesData.SceneType.Location, Game.Location.ID) : null;

    public static SceneRequest Request(Game game) => new(SceneName, LoadedNotification, Settings(game));

    public static ObjectDictionary Settings(Game game) => new() { [CreatedGameKey] = game };

    public static void Build(Scene scene) =>
        scene.Add(new SceneObject("FishingScene", new LakeController { followsTitle = Scenes.IsLoaded(HalvikSaveManager.SplashScene) }));

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame ?? HalvikSaveManager.Instance!.CurrentSaveGame, userInfo);
        Game = userInfo.Get<Game>(CreatedGameKey) ?? MakeGame();
        if (userInfo.Get<LocationContent>(LocationContentController.ContentKey) is { } place)
            TakeContent(place);
        AppAdManager.LoadExitFishing(SaveGame);
    }

    void TakeContent(LocationContent place)
    {
        content = place;
        place.FinishedLoading = true;
    }

    /// <summary>Makes an outing for a scene that was opened without one.</summary>
    SoloGame MakeGame()
    {
        EngineLog.Write(LogLevel.Info, "Fishing UI loaded without game. Starting custom game.");
        if (!SaveGame.Tutorials.HasSeenTutorial(Tutorial.Fishing))
            return new TutorialGame(SaveGame, TutorialGame.FishingTutorialIndex);
        if (!SaveGame.Tutorials.HasSeenTutorial(Tutorial.FishingPartTwo))
            return new TutorialGame(SaveGame, TutorialGame.ChallengeTutorialIndex);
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
        if (Game == null)
            LoadScene(SaveGame, null);
        BuildPanels();
        Input = GamePhaseController.Build(this);
        Object.Add(Input.Object);
        Object.Scene!.Add(new SceneObject("Overlay", new Overlay { Owner = this, HasHud = false }));
        StartRoutine(Load());
        Zereze.Instance.OnPause += LogPause;
        Zereze.Instance.OnResume += LogResume;
        Zereze.Instance.RunOnShutdown(Exit.DecideCatch, BeforeTheSave);
    }

    void LogPause() => AnalyticsEvents.PauseGame(Game);

    void LogResume() => AnalyticsEvents.ResumeGame(Game);

    protected override void OnStart()
    {
        if (Game.IsGearLent)
            DisableHUD();
        else if (!Game.TimedGame)
            this.CheckRemoteConfigMessages();
    }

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
        FrameMeter.Offer("The open lake, while aiming:", Loadout.EquipmentSelectionFinished);
        ui.Children.Add(PauseController = new PauseController(this));
        ui.Children.Add(FishCaught = new FishCaughtController(this));
        if (Game.AfterCatch == AfterCatch.Standings)
            ui.Children.Add(TournamentProgress = new(new TournamentProgressFishingUIDelegate(this)));
        Tutorials = TutorialsController.Make!(this);
        ui.Children.Add(Tutorials.Object);
        ui.Children.Add(curtain = MakeCurtain());
    }

    /// <summary>Makes what hides the place until it has loaded: its photograph, or still the title when the game has just started.</summary>
    Panorama MakeCurtain()
    {
        var photograph = followsTitle ? null : PlacePictures.Find(Game.Location.LocationScene);
        var view = new Panorama(photograph ?? TitleArt.Lake) { Name = "Curtain", Children = { TitleArt.MakeSpinner() } };
        if (followsTitle)
            view.Children.Add(TitleArt.MakeWordMark());
        return view;
    }

    /// <summary>Loads the place, the angler and the fish, which arrive in any order, and then begins the outing.</summary>
    IEnumerator Load()
    {
        SceneObject? angler = null;
        var toCome = 1;
        GameTemplates.Load(
            PlayerLook.Template(SaveGame),
            template =>
            {
                angler = template?.Clone();
                toCome--;
            }
        );
        // A shark may come to any place in salt water.
        string[] sharks = Game.Lake.IsSaltwater ? [FishDatabase.SharkID] : [];
        foreach (
            var species in Game.Location.GetFishInLocation().Union(sharks).Select(id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>()
        )
        {
            toCome++;
            species.LoadPrefab(_ => toCome--);
        }
        var clothes = PlayerLook.PaintClothes(this, SaveGame);
        var rehearsal = StartRoutine(Rehearse());
        var loadout = StartRoutine(Loadout.Prepare());
        if (content == null)
        {
            yield return SceneLoadHelper.LoadAdditive(
                new SceneRequest(Game.Location.LocationScene, LocationContentController.LoadedNotification)
                {
                    OnLoaded = place => TakeContent(((LocationContentController)place).Content),
                }
            );
        }
        while (content != null && (toCome > 0 || !clothes.IsDone || !rehearsal.IsDone || !loadout.IsDone))
            yield return null;
        if (content == null || angler == null)
        {
            MessageQueueManager.Instance.GameMessages.QueueAlert(
                "This place can't be reached right now.",
                "No way through",
                callback: _ => Exit.ReturnToMap(endGame: !Game.GoesOnAshore)
            );
            yield break;
        }
        content.Weather?.EnableSettings(Game.Weather);
        content.WaterConditions?.EnableSettings(Game.WaterCondition);
        angler.Replace(content.FishermanPlaceholder, destroyOther: true);
        angler.Require<Fisherman>().Wear(clothes.Result);
        angler.Add(new PlayerLookFollower());
        // The place's first picture takes longer than the curtain's fade, which would be over unseen.
        yield return null;
        Fisherman = angler.Require<Fisherman>();
        FinishedLoading();
    }

    void FinishedLoading()
    {
        Hotspots = new(Game, SaveGame, content!);
        Hotspots.PlaceActiveHotspot();
        Hotspots.SetupSecretHotspot();
        AnalyticsEvents.StartGame(Game);
        SaveGame.Tutorials.StartGame(Game);
        // A pause may come at once.
        curtain.GetActionRunner().UnscaledTime = true;
        curtain.AddAction(curtain.FadeOut(.4f));
        Input.SwitchToPhase<WelcomePhase>(reset: true);
        Object.Add(new PerformanceTuner(GameplayContent));
    }

    /// <summary>
    /// Does some slow things once while the curtain hides the scene, because the first time takes several times as long as later ones.
    /// </summary>
    IEnumerator Rehearse()
    {
        FishCaughtPhase.WarmUp();
        yield return null;
        EvaluatedLeaderboard.Rehearse();
        _ = Game.GenerateContext();
        yield return null;
        ShopController.Rehearse(SaveGame, Game);
        yield return null;
        _ = AbstractSaveManager.AbstractInstance?.SaveCurrentDataToString();
    }

    public float DistanceFromBoat(Vector3 point) => ((point - Boat.Transform.Position) with { Y = 0 }).Length();

    /// <summary>
    /// Ends the cast, tells the player why when there is something to tell, and lets them cast again, with new gear if need be.
    /// </summary>
    public void ResetToFirstPhase(GameFishingEndReason reason, string? message = null)
    {
        SaveGame.Prefs.SetLastLocation(this);
        Game.EndFishing(reason);
        if (!string.IsNullOrEmpty(message))
        {
            var messages = MessageQueueManager.Instance.GameMessages;
            messages.QueueMessage(new InvisibleActionMessage(TimeBeforeMessage));
            messages.QueueAlert(message, "Alert");
        }
        if (Tutorials.CanOpenGear && (Game.ShouldShowLoadout || !ValidateEquipment(showMessage: false)))
        {
            Input.SwitchToPhase<ChooseEquipmentPhase>();
        }
        else
        {
            Input.Get<CastLinePhase>()!.SelectedEquipment();
            Input.SwitchToPhase<CastLinePhase>();
        }
        Hotspots.ShowSecretHotspotMarker();
    }

    /// <summary>Whether one can fish with the selected gear; tells the player of the first piece that is missing.</summary>
    public bool ValidateEquipment(bool showMessage) => ValidateEquipment(showMessage, out _, out _, out _, out _);

    public bool ValidateEquipment(bool showMessage, out bool noLure, out bool noRod, out bool noReel, out bool noLine)
    {
        var player = Game.Player;
        noLure = !ValidateInventory(player.SelectedLure, "lure", showMessage);
        noRod = !ValidateInventory(player.SelectedRod, "rod", showMessage && !noLure);
        noReel = !ValidateInventory(player.SelectedReel, "reel", showMessage && !noLure && !noRod);
        // The line in use has been paid for, even if it was the last one.
        var isPaid = player.SelectedLine is { } line && Game.ActiveLines.Contains(line.ID);
        noLine = !isPaid && !ValidateInventory(player.SelectedLine, "line", showMessage && !noLure && !noRod && !noReel);
        return !(noLure || noRod || noReel || noLine);
    }

    bool ValidateInventory(IInventoryItem? item, string type, bool showMessage)
    {
        if (item != null && SaveGame.Inventory.OwnAny(item.ID))
            return true;
        if (showMessage)
            MessageQueueManager.Instance.GameMessages.QueueAlert($"You must select a {type}", "Alert");
        return false;
    }

    /// <summary>Throws up water at the surface above or below a point, to all sides or mostly to one. With a force of 0 no wave spreads.</summary>
    public void Splash(SceneObject effect, Vector3 at, int force, float size = 1, Vector3 way = default)
    {
        var splash = effect.Clone();
        splash.Require<Splash>().Way = way;
        splash.Transform.Position = at with { Y = LakeWaves.HeightAt(at.X, at.Z) };
        splash.Transform.LocalScale = new(size);
        GameplayContent.Add(splash);
        if (force > 0)
            Splasher.MoveAndSplash(at with { Y = 0 }, force);
    }

    /// <summary>Shows the HUD with the player's money, for which there is no use while the gear is lent.</summary>
    public override void EnableHUD() => Overlay.ActiveOverlay.OrNull()?.HUD.Shown = !Game.IsGearLent;

    public void DisableHUD() => Overlay.ActiveOverlay.OrNull()?.HUD.Shown = false;

    /// <summary>Whether a panel is open that needs the HUD: the catch screen, the loadout or the progress panel.</summary>
    public override bool NeedsHUD => FishCaught.Shown || Input.CurrentPhase is ChooseEquipmentPhase or TournamentProgressPhase;

    /// <summary>Whether a whole screen lies over the lake, which is not drawn meanwhile.</summary>
    public bool IsCovered => content.Exists() && !GameplayContent.Active;

    public void ShowClaimDialog() => ClaimDialog.Show(this);

    /// <summary>Hides or shows the place and the panels while another screen lies over them. The place can still be heard.</summary>
    public override void SetSceneContentVisible(bool visible)
    {
        SoundManager.PlaySound(visible ? SoundEffect.CloseVeveduZoz : SoundEffect.OpenVeveduZoz);
        if (!visible && content?.Weather?.GetEnabledSettings(Game.Weather) is { } weather)
            displacedSounds.Displace(weather.Select(static setting => setting.AmbientSounds).OfType<SceneObject>());
        if (content.Exists())
            GameplayContent.Active = visible;
        // Only now: in a hidden place they would stop, and begin anew.
        if (visible)
            displacedSounds.PutBack();
        ui.Shown = visible;
        UpdateGuide();
    }

    public override void UpdateGuide() =>
        ZAZDialog.SetZAZHudden(!ui.Shown || ClaimDialog.Current != null || Input.CurrentPhase is PausedPhase);

    public override void AskToLeave(Action leave) => Exit.AskToLeave(leave);

    /// <summary>Whether the place and the angler have loaded, which the page of the design console needs.</summary>
    public override bool HasDesignScreen => Fisherman != null;

    public override DesignConsoleScreen CreateDesignConsoleScreen() => new LakeDesignScreen(this, content!).Create();

    protected override void OnDestroy()
    {
        Zereze.Instance.OnPause -= LogPause;
        Zereze.Instance.OnResume -= LogResume;
        Zereze.Instance.RemoveRunOnShutdown(Exit.DecideCatch, BeforeTheSave);
        ZAZDialog.Silence();
        Clock.TimeScale = 1;
        foreach (var fish in VeveduZoz.Instance.Fish)
            fish.UnloadPrefab();
        foreach (var lure in VeveduZoz.Instance.Inventory.GetItems<Lure>())
            lure.UnloadPrefab();
        foreach (var rod in VeveduZoz.Instance.Inventory.GetItems<Rod>())
            rod.UnloadPrefab();
    }

    public override void EscapePressed()
    {
        if (content.Exists() && GameplayContent.Active)
            Input.EscapePressed();
    }
}
