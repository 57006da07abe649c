using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The living lake behind the main menu, which is a scene of its own. Until it is built, a picture of its first frame is shown.
/// </summary>
public sealed class MenuBackground : Component
{
    public const string SceneName = "MainMenuBackground",
        PictureOfWoman = "MainMenuBackgroundGal";
    const float Delay = .5f,
        FadeSeconds = 2,
        DriftMetres = .2f,
        DriftSeconds = 48;

    const string Angler = "FishingGuy",
        Rod = "RodReedmasterI",
        Jumper = "FishLargemouthBass";

    /// <summary>The lake's model, which the loading routine makes for the scene's builder.</summary>
    static LakeModel? prepared;

    bool isVisible = true;
    Transform? camera;
    float driftAngle;

    /// <summary>How fast the camera drifts from side to side; 1 is as designed.</summary>
    public float CameraSpeed { get; set; } = 1;

    public Panorama BackgroundPlaceholder { get; } = new(PlacePictures.Find(Picture) ?? TitleArt.Lake);

    /// <summary>The picture with the player's own character, who would otherwise turn into another one.</summary>
    static string Picture =>
        SaveGameExtensions.CurrentSaveGame is SaveGame { GameData.Player.Character: PlayerData.PlayerCharacterType.HumanFemale }
            ? PictureOfWoman
            : SceneName;

    /// <summary>The lake's objects; null until they are loaded.</summary>
    public SceneObject? Background3DContent { get; private set; }

    /// <summary>The first place of the game in the evening, seen from beside the boat.</summary>
    public static LakePlace Place =>
        LakePlaces.First with
        {
            Id = SceneName,
            Hour = Hour.Evening,
            Shore = [-170, 40, -120, 34, -80, 26, -50, 52, -20, 74, 12, 84, 38, 66, 60, 44, 90, 34, 120, 36],
            Skies = new() { [Hour.Evening] = Dusk },
            Camera = new()
            {
                Position = [6.4f, 1.5f, -14.5f],
                Target = [6.2f, 2.25f, 0],
                Lens = 42,
            },
            Things =
            [
                new("cabin", -26, 46, 142),
                new("ducks", 16, 10, 100),
                new("heron", 15.2f, 2, -60, 1.1f),
                new("reeds", 3.4f, -10, 0, .9f),
                new("reeds", 2.7f, -9.2f),
                new("reeds", 9.3f, -9.9f, 0, .9f),
                new("reeds", 10, -9.1f),
                new("pads", 4.4f, -9, 0, .7f),
                new("pads", 8.2f, -8.8f, 0, .8f),
                new("pads", 11, -5.5f),
            ],
        };

    /// <summary>The evening sky: teal above and gold below, so that the orange of title and button stands out.</summary>
    static SkyLook Dusk =>
        LakePlaces.First.SkyAt(Hour.Evening) with
        {
            Colours = Colours("#17607E", "#62B4B8", "#FFDC9C", "#FFC9A4"),
            Sun = new(17, 10),
            SunColour = Rgba.Hex("#FFB468"),
            SunPower = .95f,
            Ambient = Colours("#86A4B4", "#4C5654"),
            Air = Colours("#8CB8BC", "#FFD08C"),
            Mist = [.009f, .2f, .6f],
            Tint = [-.02f, .012f, .03f, .02f, .006f, -.015f],
        };

    static Vector3[] Colours(params string[] texts) => Array.ConvertAll(texts, Rgba.Hex);

    public static IEnumerator Build(Scene scene)
    {
        WorldLayer.Open();
        var model = prepared ?? new LakeModel(Place);
        prepared = null;
        return LakeWorld.BuildScenery(model, lake => Furnish(scene, lake));
    }

    /// <summary>Adds the angler and a fish that jumps, and then the whole to the scene.</summary>
    static void Furnish(Scene scene, LakeWorld lake)
    {
        var angler = GameTemplates.Get(Angler)!.Clone();
        angler.Add(new PlayerLookFollower { IsStale = true });
        angler.Replace(lake.Location.FishermanPlaceholder, destroyOther: true);
        angler.Require<Fisherman>().Rod = GameTemplates.Get(Rod)!.Clone().Get<RodBehavior>();
        lake.Location.Boat.Transform.LocalRotation = Maths.Yaw(72);
        var leaps = new LeapingFish
        {
            Fish = GameTemplates.Get(Jumper)!,
            Rest = (4, 9),
            Radius = .8f,
        };
        lake.Object.Add(new SceneObject("JumpingFish", leaps) { Transform = { LocalPosition = new(10.4f, 0, -1) } });
        scene.Add(lake.Object);
    }

    /// <summary>Hides the lake while an overlay scene covers the menu.</summary>
    public void SetVisible(bool visible)
    {
        isVisible = visible;
        Background3DContent?.Active = visible;
        if (visible && Background3DContent != null)
            BackgroundPlaceholder.Shown = false;
    }

    protected override void OnStart() => StartRoutine(LoadBackground());

    protected override void OnDestroy() => prepared = null;

    protected override void OnUpdate()
    {
        if (camera == null || !isVisible)
            return;
        var before = MathF.Sin(driftAngle);
        driftAngle = (driftAngle + Clock.DeltaTime * CameraSpeed * MathF.Tau / DriftSeconds) % MathF.Tau;
        camera.LocalPosition += Vector3.UnitX * (MathF.Sin(driftAngle) - before) * DriftMetres;
    }

    /// <summary>
    /// Loads the lake. The slow part is done before the scene is requested, so that leaving the menu never waits for it, and
    /// leaves no scene behind.
    /// </summary>
    IEnumerator LoadBackground()
    {
        yield return Wait.Seconds(Delay);
        // Without a window nothing is drawn.
        if (!Gpu.IsReady)
            yield break;
        string[] templates = [Angler, Rod, Jumper];
        var toCome = templates.Length;
        foreach (var name in templates)
            GameTemplates.Load(name, _ => toCome--);
        var modelling = StartJob(static () => new LakeModel(Place));
        yield return modelling;
        while (toCome > 0)
            yield return null;
        if (SceneLoadHelper.IsBusy)
            yield break;
        prepared = modelling.Result;
        yield return Scenes.LoadAdditive(SceneName);
        Background3DContent = Scenes.Loaded.FirstOrDefault(static scene => scene.Name == SceneName)?.Roots[0];
        Background3DContent?.Active = isVisible;
        camera = Background3DContent?.GetBelow<Camera>()?.Transform;
        if (Background3DContent == null || !isVisible)
            yield break;
        this.GetActionRunner().UnscaledTime = true;
        this.AddAction(Delay + BackgroundPlaceholder.Object.FadeTo(FadeSeconds, 0) + (() => BackgroundPlaceholder.Shown = false));
    }
}
