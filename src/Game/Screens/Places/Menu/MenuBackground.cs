using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

/// The living lake behind the main menu, a scene of its own. Until it stands, a picture of its first frame does.
public sealed class MenuBackground : Component
{
    public const string SceneName = "MainMenuBackground";
    const float Delay = .5f, FadeSeconds = 2;

    /// Handed from the loading routine to the scene's builder.
    static LakeModel? prepared;

    bool isVisible = true;

    public Panorama BackgroundPlaceholder { get; } = new(PlacePictures.Find(SceneName) ?? TitleArt.Lake);

    /// Null until it has loaded.
    public SceneObject? Background3DContent { get; private set; }

    /// The first place of the game in the evening, seen from beside the boat.
    public static LakePlace Place =>
        LakePlaces.First with
        {
            Id = SceneName,
            Hour = Hour.Evening,
            Camera = new() { Position = [5.6f, 1.5f, -10.5f], Target = [5.2f, 1.75f, 0], Lens = 42 },
            Things =
            [
                new("cabin", -22, 52, 142), new("ducks", 16, 14, 100), new("heron", 15.5f, 6, -60, 1.1f),
                new("reeds", 2.3f, -5.9f, 0, .8f), new("reeds", 1.7f, -5.2f, 0, .9f), new("reeds", 8.6f, -5.8f, 0, .85f), new("reeds", 9.3f, -5.1f),
                new("pads", 3.6f, -5.4f, 0, .7f), new("pads", 7.4f, -5.2f, 0, .8f), new("pads", 10.2f, -1.5f),
            ],
        };

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        var lake = LakeWorld.MakeScenery(prepared ?? new LakeModel(Place));
        prepared = null;
        var angler = GameTemplates.Get("FishingGuy")!.Clone();
        angler.Replace(lake.Location.FishermanPlaceholder, destroyOther: true);
        angler.Require<Fisherman>().Rod = GameTemplates.Get("RodReedmasterI")!.Clone().Get<RodBehavior>();
        lake.Location.Boat.Transform.LocalRotation = Maths.Yaw(72);
        var leaps = new LeapingFish { Fish = GameTemplates.Get("FishLargemouthBass")!, Rest = (4, 9), Radius = .8f };
        lake.Object.Add(new SceneObject("JumpingFish", leaps) { Transform = { LocalPosition = new(9.6f, 0, 1.5f) } });
        scene.Add(lake.Object);
    }

    /// An overlay scene covers or uncovers the menu.
    public void SetVisible(bool visible)
    {
        isVisible = visible;
        Background3DContent?.Active = visible;
        if (visible && Background3DContent != null)
            BackgroundPlaceholder.Shown = false;
    }

    protected override void OnStart() => StartRoutine(LoadBackground());

    /// The slow part comes before the scene is asked for. So leaving the menu never waits for it, and leaves no scene behind.
    IEnumerator LoadBackground()
    {
        yield return Wait.Seconds(Delay);
        // Without a window there is nothing to look at.
        if (!Gpu.IsReady)
            yield break;
        var place = Place;
        var modelling = Task.Run(() => new LakeModel(place));
        if (!Clock.IsStepped)
            yield return Wait.For(modelling);
        if (SceneLoadHelper.IsBusy)
            yield break;
        prepared = modelling.GetAwaiter().GetResult();
        yield return Scenes.LoadAdditive(SceneName);
        Background3DContent = Scenes.Loaded.FirstOrDefault(static scene => scene.Name == SceneName)?.Roots[0];
        Background3DContent?.Active = isVisible;
        if (Background3DContent == null || !isVisible)
            yield break;
        this.GetActionRunner().UnscaledTime = true;
        this.AddAction(Delay + BackgroundPlaceholder.Object.FadeTo(FadeSeconds, 0) + (() => BackgroundPlaceholder.Shown = false));
    }
}
