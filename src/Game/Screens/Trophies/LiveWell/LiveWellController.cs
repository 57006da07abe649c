using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>The trophy room: a tank in which the best catch of each species swims. Choosing another sends the one on show away.</summary>
public sealed class LiveWellController : OverlaySceneController
{
    public const string SceneName = "LiveWell";
    public const string LoadedNotification = "LiveWellSceneLoaded";
    public const float AspectRatio3DArea = 1.4824903f;
    const float FieldOfView = 45,
        SwimInSeconds = 1,
        SwimAwaySeconds = 2.5f;

    /// <summary>A fish at rest looks to the right, and a little towards the glass.</summary>
    static readonly Quaternion FishSpawnInitialRotation = Maths.Yaw(106),
        Leftwards = Maths.Yaw(-90),
        Rightwards = Maths.Yaw(90);

    readonly Canvas canvas = new(SceneName);
    readonly Tank tank = new();
    readonly SceneObject content3D;
    readonly RotateFishOnDrag fishSpawnLocation,
        legendaryFishSpawnLocation;
    LiveWellRecordDisplayer? nextRecordToShow;

    LiveWellController()
    {
        canvas.Add(View);
        content3D = new SceneObject("Content3D")
        {
            new SceneObject("Camera", Camera) { Transform = { LocalRotation = Maths.Euler(8, 0, 0) } },
            new SceneObject("Tank", tank),
        };
        fishSpawnLocation = AddSpawnLocation("FishSpawnLocation", new(.18f, -.02f, 1.3f));
        legendaryFishSpawnLocation = AddSpawnLocation("LegendaryFishSpawnLocation", new(.22f, -.03f, 1.85f));
    }

    public LiveWellView View { get; } = new();
    public Camera Camera { get; } = new() { FieldOfView = FieldOfView, Aspect = AspectRatio3DArea };
    public LiveWellRecordDisplayer[] Rows { get; private set; } = [];
    public SceneObject? DisplayedFish { get; private set; }

    /// <summary>Whether another fish can be chosen, which is not while one swims in.</summary>
    public bool CanShowNextFish { get; private set; } = true;

    public override string NotificationName => LoadedNotification;

    public static SceneRequest Request() => new(SceneName, LoadedNotification);

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        var well = new LiveWellController();
        scene.Add(well.content3D);
        scene.Add(well.canvas);
        scene.Add(new SceneObject("Controller", well));
        scene.Add(
            new SceneObject(
                "Overlay",
                new Overlay
                {
                    Owner = well,
                    HasHud = false,
                    HasBack = true,
                }
            )
        );
    }

    /// <summary>Adds a place at which a fish rests. The player turns it there with a drag.</summary>
    RotateFishOnDrag AddSpawnLocation(string name, Vector3 position)
    {
        var grip = new Column { At = Place.Fill(), Shown = false };
        var turntable = new RotateFishOnDrag
        {
            Glass = grip,
            ZoomCamera = Camera,
            MaxZoomFOV = 34,
        };
        View.Glass.Add(grip);
        content3D.Add(
            new SceneObject(name, turntable) { Transform = { LocalPosition = position, LocalRotation = FishSpawnInitialRotation } }
        );
        return turntable;
    }

    /// <summary>The part of the window for the picture, which keeps its shape. A wide window cuts off its bottom.</summary>
    public static Vector4 ViewportFor(float windowAspect) =>
        windowAspect / AspectRatio3DArea is var height ? new(0, 1 - height, 1, height) : default;

    protected override void OnCreate()
    {
        base.OnCreate();
        CreateDisplays();
        View.Show(null, null);
        var caught = SaveGame.GameData.Fish;
        if (caught.LastFishCaught is { } last && Array.Find(Rows, row => row.Fish.ID == last.Fish.FishID) is { } lastRow)
        {
            lastRow.IsChosen = true;
            ShowFish(lastRow.Fish, lastRow.Record ?? last);
        }
        else
            tank.FillLike(LakePlaces.First);
        SaveGame.Tutorials.Step(TutorialStep.LiveWellViewed);
    }

    protected override void OnStart()
    {
        if (Array.FindIndex(Rows, static row => row.IsChosen) is > 0 and var chosen)
            View.ScrollContainer.ScrollTo(Rows[Math.Max(0, chosen - 4)]);
    }

    protected override void OnUpdate() => (Camera.ViewportRect, tank.Pane) = (ViewportFor(Window.Aspect), View.Pane);

    void CreateDisplays()
    {
        Rows =
        [
            .. VeveduZoz
                .Instance.Fish.OrderBy(static fish => fish.Name, StringComparer.CurrentCulture)
                .Select(fish => new LiveWellRecordDisplayer(SaveGame, fish, ShowRecord)),
        ];
        View.ScrollContainer.Add(Rows);
        View.Count.Value = $"{Rows.Count(static row => row.Record != null)} of {Rows.Length} caught";
    }

    /// <summary>Shows another species. Of the choices made while a fish swims in, the last one counts.</summary>
    public void ShowRecord(LiveWellRecordDisplayer row)
    {
        foreach (var other in Rows)
            other.IsChosen = other == row;
        if (CanShowNextFish)
            ShowFish(row.Fish, row.Record);
        else
            nextRecordToShow = row;
    }

    void ShowFish(Fish species, FishCaughtData.FishCaughtEntry? record)
    {
        (nextRecordToShow, CanShowNextFish) = (null, false);
        var isLegend = record == null || !string.IsNullOrEmpty(record.LegendaryName);
        var comeFromLeft = SendAway();
        View.Show(species, record);
        tank.FillLike(HomeOf(species, record));
        species.LoadPrefab(template =>
        {
            if (!this.Exists())
                return;
            if (template == null)
                AllowNextFish();
            else
                LetIn(template.Clone(), species, isLegend, comeFromLeft);
        });
    }

    /// <summary>The place that the tank is modelled after: where the fish was caught, or else the first place at which it lives.</summary>
    static LakePlace HomeOf(Fish species, FishCaughtData.FishCaughtEntry? record)
    {
        var locations = VeveduZoz.Instance.LakeLocations;
        var home =
            locations.Get(record?.Location) ?? locations.FirstOrDefault(location => location.GetFishInLocation().Contains(species.ID));
        return LakePlaces.All.GetValueOrDefault(home?.LocationScene ?? "") ?? LakePlaces.First;
    }

    /// <summary>
    /// Sends the fish away to the side that it looks to. True when that is the right, so that the next one comes from the left.
    /// </summary>
    bool SendAway()
    {
        if (DisplayedFish is not { } fish)
            return true;
        DisplayedFish = null;
        fish.GetActionRunner().RemoveAllActions();
        fish.SetParent(content3D);
        fish.Get<FakeAnimateSwim>()?.Destroy();
        fish.Get<Hovering>()?.Enabled = false;
        fish.Get<FishThrashBehavior>()?.Enabled = false;
        var toTheRight = Maths.Angle(fish.Transform.Rotation, Leftwards) > Maths.Angle(fish.Transform.Rotation, Rightwards);
        StartRoutine(SwimAway(fish, toTheRight ? Rightwards : Leftwards));
        foreach (var spawn in (RotateFishOnDrag[])[fishSpawnLocation, legendaryFishSpawnLocation])
        {
            spawn.StopRotation();
            (spawn.Transform.Rotation, spawn.Glass.Shown) = (FishSpawnInitialRotation, false);
        }
        return toTheRight;
    }

    IEnumerator SwimAway(SceneObject fish, Quaternion heading)
    {
        const float DegreesASecond = 180,
            Speed = 1.5f,
            ZoomSpeed = 30;
        for (var left = SwimAwaySeconds; left >= 0; left -= Clock.DeltaTime)
        {
            fish.Transform.Rotation = Maths.RotateTowards(fish.Transform.Rotation, heading, DegreesASecond * Clock.DeltaTime);
            fish.Transform.Position += fish.Transform.Forward * (Speed * Clock.DeltaTime);
            Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, FieldOfView, ZoomSpeed * Clock.DeltaTime);
            yield return null;
        }
        fish.Destroy();
    }

    void LetIn(SceneObject fish, Fish species, bool isLegend, bool comeFromLeft)
    {
        var spawn = isLegend ? legendaryFishSpawnLocation : fishSpawnLocation;
        DisplayedFish = fish;
        fish.Add(new FakeAnimateSwim());
        fish.Get<FishSwimBehavior>()?.Enabled = false;
        var scale = species.ScaleFactor[new FishSize(FishSize.Level.Medium, 1)];
        var model = fish.Require<FishRenderer>().Model;
        fish.Transform.LocalScale = new(LengthInTank(model, scale) / model.Body.Length * (isLegend ? 2 : 1));
        fish.Transform.LocalPosition = spawn.Transform.TransformPoint(new(0, 0, (comeFromLeft ? -1 : 1) * (isLegend ? 3 : 1)));
        fish.Transform.LocalRotation = spawn.Transform.Rotation * Maths.Yaw(comeFromLeft ? 0 : 180);
        content3D.Add(fish);
        fish.AddAction(fish.Transform.MoveTo(SwimInSeconds, spawn.Transform.Position).EaseOut() + ComeToRest);

        void ComeToRest()
        {
            fish.SetParent(spawn.Object);
            fish.Add(new Hovering());
            spawn.Glass.Shown = true;
            AllowNextFish();
        }
    }

    /// <summary>
    /// How long a fish is shown, in metres without its tail fin. All are about equally long in the tank, the larger kinds a little longer,
    /// and none so much that its fins leave the picture.
    /// </summary>
    static float LengthInTank(FishModel fish, float scale)
    {
        const float ToTail = .44f,
            ToBack = .222f;
        var wanted = float.Lerp(.56f, .72f, Maths.InverseLerp(.25f, 1.3f, fish.Body.Length * scale));
        return MathF.Min(wanted, MathF.Min(ToTail / (fish.Extents.Z - fish.Center.Z), ToBack / (fish.Extents.Y + fish.Center.Y)));
    }

    void AllowNextFish()
    {
        CanShowNextFish = true;
        if (nextRecordToShow != null)
            ShowRecord(nextRecordToShow);
    }

    public override void SetSceneContentVisible(bool visible) => content3D.Active = canvas.Shown = visible;
}
