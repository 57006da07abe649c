/*
 * Puts a lake together from its record and keeps its look in step with hour, weather and water.
 * Build makes the model on another thread, has Assemble hang land, floor, boat, camera and rain
 * under one root, and only then adds that root to the scene. From then on the setters of Hour,
 * Weather and Water call Refresh, which renews the look block and the picture's finish, and
 * SendLook passes the block on for a view. OnDestroy takes back the depth texture that Assemble
 * shared.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// A lake to fish at, built from its place's record: what the fishing needs to know of it, and its weather.
public sealed class LakeWorld : Component
{
    static readonly SharedTexture DepthMap = new("lakeDepths");

    LakeBlock look;
    /// <summary>
    /// Also tells whether assembly has begun: while it is null, Refresh does nothing.
    /// </summary>
    Texture? depths;
    PictureFinish? finish;
    SceneObject? lightRain, heavyRain;

    public required LakePlace Place { get; init; }

    /// Height of the lake's floor and of the land at any point.
    public required LakeGround Ground { get; init; }

    /// <summary>
    /// This and the objects below are null until Assemble has run, which Build sees to before the
    /// lake enters the scene.
    /// </summary>
    public SceneObject GameplayContent { get; private set; } = null!;
    public Camera Camera3D { get; private set; } = null!;

    /// Moves with the waves; its parent `BoatPlace` stays at the origin.
    public SceneObject Boat { get; private set; } = null!;

    /// Where the angler stands, a child of the boat.
    public SceneObject FishermanPlaceholder { get; private set; } = null!;

    public SceneObject AboveWater { get; private set; } = null!;
    public SceneObject UnderWater { get; private set; } = null!;

    /// <summary>
    /// Each of these three setters runs a whole Refresh. Before Assemble they only store the value,
    /// and the Refresh at its end takes it up.
    /// </summary>
    public Hour Hour { get; set { field = value; Refresh(); } }
    public WeatherType Weather { get; set { field = value; Refresh(); } }
    public WaterConditionType Water { get; set { field = value; Refresh(); } }

    internal Matrix4x4 WorldToMirror { get; set; } = Matrix4x4.Identity;

    /// Builds the place into a scene, the slow part beside the game's frames.
    public static IEnumerator Build(Scene scene, LakePlace place)
    {
        WorldLayer.Open();
        var modelling = Task.Run(() => new LakeModel(place));
        // A stepped run must not depend on how fast the machine is.
        if (!Clock.IsStepped)
            yield return Wait.For(modelling);
        // In a stepped run this blocks until the model is done, so the lake comes in the same step
        // each time; otherwise the task has ended by now. If the modelling failed, its own
        // exception comes out here and not an AggregateException.
        var model = modelling.GetAwaiter().GetResult();
        var lake = new LakeWorld { Place = place, Ground = model.Ground };
        var root = new SceneObject(place.Id, lake);
        lake.Assemble(root, model);
        scene.Add(root);
    }

    void Assemble(SceneObject root, LakeModel model)
    {
        LakeTextures.Share();
        DepthMap.Texture = depths = model.Depths;

        GameplayContent = root.Add(new SceneObject("GameplayContent"));
        // The camera must come before the boat, as AddBoat hangs the sun's shadow on the camera's
        // object.
        AddCamera();
        AddBoat(model);
        AboveWater = GameplayContent.Add(new SceneObject("AboveWater", new SkyDome(), new WaterSurface()));
        UnderWater = GameplayContent.Add(new SceneObject("UnderWater"));
        Add(AboveWater, "Land", model.Land.Select(Scenery.Land), DrawPass.Picture | DrawPass.Reflection);
        Add(AboveWater, "Cliffs", model.Cliffs.Select(Scenery.Cliff), DrawPass.Picture | DrawPass.Reflection);
        Add(AboveWater, "Skyline", model.Skyline.Select(Scenery.Of), DrawPass.Picture | DrawPass.Reflection);
        if (model.Things != null)
            Add(AboveWater, "Things", [Scenery.Of(model.Things)], DrawPass.Picture | DrawPass.Reflection);
        Add(UnderWater, "Floor", model.Floor.Select(Scenery.Floor), DrawPass.Below);
        UnderWater.Add(new SceneObject("Light and bubbles", [.. Ambience.InWater()]));
        lightRain = AboveWater.Add(new SceneObject("LightRain", Ambience.Rain(420)) { Active = false });
        heavyRain = AboveWater.Add(new SceneObject("HeavyRain", Ambience.Rain(1100)) { Active = false });
        // An hour without a sky of its own gets the first in the record, so there must be at least
        // one. The clouds are made once, here; Refresh does not touch them.
        var heaps = (Place.Skies.GetValueOrDefault(Hour) ?? Place.Skies.Values.First()).Heaps;
        if (heaps.X > 0)
            AboveWater.Add(new SceneObject("Clouds", Clouds.Around(heaps, Place.Seed)));
        foreach (var (kind, near, far, plants) in model.Plants)
        {
            var onFloor = kind.Where == PlantKind.Home.Floor;
            (onFloor ? UnderWater : AboveWater).Add(new SceneObject("Plants", new PlantField(kind, near, far, plants)
            {
                Passes = onFloor ? DrawPass.Below : DrawPass.Picture | (kind.Mirrored ? DrawPass.Reflection : 0),
                StaysKnown = true,
            }));
        }
        Refresh();
    }

    static void Add(SceneObject to, string name, IEnumerable<Renderer> renderers, DrawPass passes)
    {
        var part = to.Add(new SceneObject(name));
        foreach (var renderer in renderers)
        {
            renderer.Passes = passes;
            part.Add(renderer);
        }
    }

    void AddCamera()
    {
        var view = Place.Camera;
        Vector3 from = new(view.Position), to = new(view.Target);
        Camera3D = new Camera { FieldOfView = view.Lens, Near = .12f, Far = 1000 };
        finish = new PictureFinish();
        var camera = GameplayContent.Add(new SceneObject("Camera3D", Camera3D, new WaterMirror(this), finish));
        camera.Transform.Position = from;
        camera.Transform.LookAt(to);
    }

    void AddBoat(LakeModel model)
    {
        Boat = new SceneObject("Boat", new RidesWaves())
        {
            Components =
            {
                new MeshRenderer(new GpuMesh(model.HullMesh), Material.Plain()) { Passes = DrawPass.Picture | DrawPass.Reflection | DrawPass.Shadow | DrawPass.Below },
                HullLid.Over(model.Hull.Rim),
            },
        };
        GameplayContent.Add(new SceneObject("BoatPlace")).Add(Boat);
        var sea = Place.Vessel == Vessel.Skiff;
        FishermanPlaceholder = Boat.Add(new SceneObject("FishermanPlaceholder")
        {
            Transform = { LocalPosition = sea ? new Vector3(-.02f, .31f, .75f) : new Vector3(-.02f, .08f, -.10f), LocalRotation = Maths.Yaw(6) },
        });
        Camera3D.Object.Add(new SunShadow { Centre = Boat, Radius = sea ? 4 : 3.2f });
    }

    void Refresh()
    {
        if (depths == null)
            return;
        LakeLook.Apply(Place, Hour, Weather, Water, ref look);
        // Light rain stays on in heavy rain, so then both fall.
        lightRain!.Active = Weather != WeatherType.Sunny;
        heavyRain!.Active = Weather == WeatherType.HeavyRain;
        var corner = LakeGround.Centre - new Vector2(LakeGround.Half);
        // With these, (point - corner) * scale runs from 0 to 1 across the square of ground: its
        // centre gives Half / (2 * Half) = .5.
        look.LakeMap = new Vector4(corner, 1 / (2 * LakeGround.Half), 0);
        var sky = Place.Skies.GetValueOrDefault(Hour) ?? Place.Skies.Values.First();
        var rain = Weather != WeatherType.Sunny;
        finish!.Contrast = sky.Contrast;
        finish.Saturation = sky.Saturation * (rain ? .86f : 1);
        // The first three numbers of Tint are for the shadows and the next three for the lights.
        // In rain a fixed tint takes the place of the latter.
        finish.ShadowTint = new Vector3(sky.Tint.AsSpan(0, 3));
        finish.LightTint = rain ? new Vector3(-.01f, 0, .012f) : new Vector3(sky.Tint.AsSpan(3, 3));
    }

    internal void SendLook(View view)
    {
        // The mirror's matrix is kept apart from the look and copied in at each send, so a new one
        // needs no Refresh.
        look.WorldToMirror = WorldToMirror;
        LakeLook.Send(look);
        LakeWaves.Set(look, view.Position);
    }

    protected override void OnDestroy()
    {
        // Another lake may have shared its own depths by now, and those must stay. The slot is
        // emptied before the texture is disposed, so that it does not go on holding a dead one.
        if (DepthMap.Texture == depths)
            DepthMap.Texture = null;
        depths?.Dispose();
        SceneLight.Reset();
    }
}
