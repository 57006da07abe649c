/*
 * Builds a fishable lake as a tree of scene objects and, once it stands, pushes its look to the
 * shaders. `Build` and `BuildScenery` both make an instance through `Of` and step through
 * `Assemble`, which spreads the work over frames and sets `Location` last. After that, hour,
 * weather and water condition are the state that counts: a change to one of them ends in
 * `Refresh`, which works out `look` and the picture's finish anew. `SendLook` then completes
 * `look` for one view and sends it. The lake holds the depth texture and fish models it took from
 * its `LakeModel`, and disposes of them when destroyed.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A lake to fish at, built from its place's record, with its looks at every hour and in every weather.</summary>
public sealed class LakeWorld : Component
{
    /// <summary>
    /// The height of the eye, in metres, up to which no waterline is in the picture. There it stays while a lure is worked.
    /// </summary>
    const float LowestWaterline = -2.2f;

    const DrawPass Seen = DrawPass.Picture | DrawPass.Reflection;

    /// <summary>Half the width of the water that a splash moves.</summary>
    internal const float SplashReach = 6;

    /// <summary>
    /// One slot shared by all lakes, so a lake fills it in `OnCreate` rather than while it is being
    /// built, when another may still be on show.
    /// </summary>
    static readonly SharedTexture DepthMap = new("lakeDepths");

    /// <summary>
    /// One air for each weather, found by the enum's number, so the values of `WeatherType` must
    /// run from 0 without gaps. `SetAirs` changes these objects in place; the weathers made in
    /// `MakeWeathers` hold the same ones and so follow a new hour.
    /// </summary>
    readonly RenderSettingsData[] airs =
    [
        .. Enum.GetValues<WeatherType>().Select(_ => new RenderSettingsData { Skybox = SkyDome.NewSky() }),
    ];
    public LakeTerrain Terrain { get; } = new();
    public WaterSurface Surface { get; } = new() { StaysKnown = true };
    /// <summary>
    /// Parents of everything seen from above and from below the surface. `LocationContent` hands
    /// them to the water transition, so a new object belongs under the one from whose side it is
    /// seen.
    /// </summary>
    readonly SceneObject aboveWater = new("AboveWater"),
        underWater = new("UnderWater");
    /// <summary>
    /// Sits on the camera as one of its effects, and is kept here because `Refresh` sets its
    /// contrast, saturation and tints.
    /// </summary>
    readonly PictureFinish finish = new();
    /// <summary>
    /// Made before `Location` exists, because the large plants take it as what they clear while
    /// `Assemble` is still running. `Location` gets the same instance.
    /// </summary>
    readonly LineOfSight lineOfSight = new();
    rippleSharp? splasher;
    List<FishModel> schoolFish = [];
    FishModel? jumper;
    /// <summary>
    /// Kept between frames: `Refresh` fills what depends on hour, weather and water, and `SendLook`
    /// adds what depends on the view.
    /// </summary>
    LakeBlock look;
    Texture? depths;
    Hour hour;
    WeatherType weather;
    WaterConditionType water;

    public required LakePlace Place { get; init; }

    /// <summary>Height of the lake's floor and of the land at any point.</summary>
    public required LakeGround Ground { get; init; }

    /// <summary>
    /// Null until the last step of `Assemble`, so nothing that runs during the assembly may use it.
    /// </summary>
    public LocationContent Location { get; private set; } = null!;

    /// <summary>
    /// Can be set only after `Assemble` has ended, since the setter needs the camera in `Location`.
    /// </summary>
    public Hour Hour
    {
        get => hour;
        set
        {
            hour = value;
            // The airs must be worked out for the new hour first, as the next line applies one of
            // them to the camera.
            SetAirs();
            airs[(int)weather].Apply(Location.Camera3D);
            Refresh();
        }
    }

    internal Matrix4x4 WorldToMirror { get; set; } = Matrix4x4.Identity;

    /// <summary>How far the surface makes way for an eye beside it, in metres: it sinks before one above, and rises before one below.</summary>
    internal float MakesWay { get; set; }

    /// <summary>Builds the place into a scene, the slow part beside the game's frames.</summary>
    public static IEnumerator Build(Scene scene, LakePlace place, bool forFishing = true)
    {
        WorldLayer.Open();
        // The model is worked out in a job, and the routine waits for it here; its result may be
        // read only after that.
        var modelling = scene.StartJob(() => new LakeModel(place));
        yield return modelling;
        var model = modelling.Result;
        var lake = Of(model);
        // Every step of the assembly runs in either case. In a stepped run none is passed on, so
        // the whole lake is put together within one frame.
        foreach (var step in lake.Assemble(model))
            if (!Clock.IsStepped)
                yield return step;
        // For fishing this stays false until an outing takes the place over; a lake that is only
        // shown counts as finished at once.
        lake.Location.FinishedLoading = !forFishing;
        if (LocationContent.MakeController?.Invoke(lake.Location) is { } controller)
            lake.Location.Object.Add(controller);
        // Comes last, so that the lake enters the scene whole and with its controller already on
        // it.
        scene.Add(lake.Location.Object);
    }

    /// <summary>
    /// Builds the place as a backdrop, above the water only, and hands it over when it is whole. Its `Object` has no scene controller, so no
    /// outing comes of it.
    /// </summary>
    public static IEnumerator BuildScenery(LakeModel model, Action<LakeWorld> built)
    {
        var lake = Of(model);
        foreach (var step in lake.Assemble(model))
            if (!Clock.IsStepped)
                yield return step;
        // `Object` is the "GameplayContent" object, as this component sits on it. Taking it from
        // its parent leaves `Location` and its object behind, so the receiver gets the content
        // alone.
        lake.Object.SetParent(null);
        // One chained assignment: the water transition, the underwater half, the fishing line and
        // the cast area are all switched off, before the receiver can add the lake to a scene.
        lake.Location.WaterTransition.Enabled =
            lake.underWater.Active =
            lake.Location.FishingLine.Object.Active =
            lake.Location.LakeCastArea.Object.Active =
                false;
        built(lake);
    }

    /// <summary>
    /// Writes the field `hour` and not the property, whose setter would use `Location` while it is
    /// still null.
    /// </summary>
    static LakeWorld Of(LakeModel model) =>
        new()
        {
            Place = model.Place,
            Ground = model.Ground,
            hour = model.Place.Hour,
        };

    /// <summary>Puts the lake together, some of it in each frame. Nothing is seen of it until `Location` is added to a scene.</summary>
    IEnumerable Assemble(LakeModel model)
    {
        // Kept in fields so that `OnDestroy` can dispose of them; from here on they are this
        // lake's to release.
        depths = model.Depths;
        schoolFish = model.Schools;
        SetAirs();

        var boat = new SceneObject("Boat");
        var hull = boat.Add(MakeHull(model));
        // Stands under the hull, not the boat, and so rocks with it. The two positions fit the two
        // kinds of vessel.
        var placeholder = hull.Add(
            new SceneObject("FishermanPlaceholder")
            {
                Transform =
                {
                    LocalPosition = Place.Vessel == Vessel.Skiff ? new Vector3(-.02f, .31f, .75f) : new Vector3(-.02f, .08f, -.10f),
                    LocalRotation = Maths.Yaw(6),
                },
            }
        );
        // Made before the weathers, which need its `Camera`. It takes the hull only as the centre
        // of the sun's shadow and is itself placed beside the boat, so the rocking does not carry
        // it.
        var camera = MakeCamera(hull);
        yield return null;
        FillAbove(model);
        yield return null;
        FillBelow(model);
        var conditions = MakeWaterConditions();
        var weathers = MakeWeathers(camera.Require<Camera>());
        yield return null;
        splasher = MakeSplasher(model.Splashed);
        yield return null;
        var castArea = MakeCastArea();
        // Lines are drawn after the plants that fade, which would be painted over them otherwise.
        var (line, glow) = (
            new LineRenderer(41) { Order = 7, FadesWithin = .8f },
            new LineRenderer(41)
            {
                Order = 6,
                FadesWithin = .8f,
                MostPixels = 8,
                Material = Material.Plain(lit: false, state: RenderState.Glow),
            }
        );
        var fishingLine = new SceneObject(
            "FishingLine",
            line,
            new FishingLineBehavior
            {
                Boat = boat,
                Line = line,
                Glow = glow,
                RopeyPoints = 40,
                RodOffsetLength = .6f,
                RodOffsetReturnSpeed = 2.4f,
            }
        )
        {
            // The glow has an object of its own because `LocationContent` adds it to what belongs
            // below the water, apart from the line.
            new SceneObject("Glow", glow),
        };
        // Adding `this` here makes the lake a component of the content, so it is created and
        // destroyed with it.
        var content = new SceneObject("GameplayContent", this, Terrain)
        {
            camera,
            boat,
            castArea,
            fishingLine,
            splasher.Object,
            aboveWater,
            underWater,
            weathers.Object,
            conditions.Object,
        };
        Location = new LocationContent
        {
            GameplayContent = content,
            Camera3D = camera.Require<Camera>(),
            WaterTransition = camera.Require<WaterTransitionDetector>(),
            LakeCastArea = castArea.Require<LakeCastArea>(),
            FishingLine = fishingLine.Require<FishingLineBehavior>(),
            FishermanPlaceholder = placeholder,
            Boat = boat,
            LineOfSight = lineOfSight,
            Splasher = splasher,
            AboveWater = aboveWater,
            UnderWater = underWater,
            Weather = weathers,
            WaterConditions = conditions,
        };
        // The new object needs no variable: it becomes the parent of the content and is reached as
        // `Location.Object`.
        _ = new SceneObject(Place.Id, Location) { content };
    }

    /// <summary>
    /// The effects are made first because each is used twice: as a component of the camera and by
    /// `UnderwaterPicture` or the transition detector. Both must hold the same instance.
    /// </summary>
    SceneObject MakeCamera(SceneObject hull)
    {
        var view = Place.Camera;
        var blur = new Blur();
        var depth = new DepthOfField();
        var vignette = new VignetteAndChromaticAberration();
        var twirl = new Twirl();
        var vortex = new Vortex();
        var camera = new SceneObject(
            "Camera3D",
            new Camera
            {
                FieldOfView = view.Lens,
                Near = .12f,
                Far = 1000,
            },
            new WaterTransitionDetector
            {
                TransitionBottomHeight = LowestWaterline,
                TransitionEffectPrefab = WaterTransitionCamera.MakePrefab(),
                DepthOfField = depth,
            },
            Sway(Place.Water.Waves == Waves.Swell ? 1 : 0),
            new SplashPainter(),
            new WaterMirror(this),
            new KeptScenery(Terrain),
            new SunShadow { Center = hull, Radius = Place.Vessel == Vessel.Skiff ? 4 : 3.2f },
            new WaterLens(this),
            blur,
            depth,
            vignette,
            twirl,
            vortex,
            new UnderwaterPicture(depth, blur, vignette, twirl, vortex),
            finish
        );
        camera.Transform.Position = new Vector3(view.Position);
        // Must follow the position, since the direction to the target depends on where the camera
        // is.
        camera.Transform.LookAt(new Vector3(view.Target));
        return camera;
    }

    /// <summary>
    /// Both curves begin and end at 0, so they repeat without a jump. Their lengths, 12 and 16,
    /// differ so that the joint movement recurs only after 48. The speed is 0 unless the water has
    /// a swell.
    /// </summary>
    static SaltwaterCameraSway Sway(float speed) =>
        new()
        {
            speed = speed,
            xTilt = new([new(0, 0), new(2.1f, .9f), new(4.4f, -.5f), new(7.3f, .7f), new(9.8f, -.9f), new(12, 0)]) { Repeats = true },
            zTilt = new([new(0, 0), new(3.2f, 1.3f), new(6.5f, -1.1f), new(10.4f, 1), new(13.6f, -1.2f), new(16, 0)]) { Repeats = true },
        };

    /// <summary>
    /// `Below` is among the passes because the hull is also seen by an eye under water.
    /// </summary>
    static SceneObject MakeHull(LakeModel model) =>
        new(
            "Hull",
            model.Place.Vessel == Vessel.Skiff
                ? new RidesWaves { Gangway = .55f, Rail = .96f }
                : new RidesWaves { Gangway = .2f, Rail = .50f },
            HullLid.Over(model.Hull.Rim, model.Place.Vessel == Vessel.Skiff ? .6f : 0),
            new OwnMeshRenderer(new GpuMesh(model.HullMesh), Material.Plain()) { Passes = Seen | DrawPass.Shadow | DrawPass.Below }
        );

    SceneObject MakeCastArea()
    {
        var fan = LakeCastArea.At(Place, Ground.HeightAt);
        // Packs x, z and half the width into a vector. In the filter, `thing` is already that
        // vector, so its `Z` is the half width: things without a width are left out.
        fan.LargeThings =
        [
            .. Place.Things.Select(thing => new Vector3(thing.X, thing.Z, Landmark.HalfWidthOf(thing))).Where(thing => thing.Z > 0),
        ];
        // Four numbers: the first is the height of the area's centre, the other three are its
        // size.
        var size = Place.Cast.Population;
        var schools = schoolFish.ConvertAll(FishTemplate.MakeSchool);
        // Each school's entry starts .45 above the one before: 0 for the first, .45 for the
        // second, .9 for the third. The order of `schoolFish` therefore matters.
        var decoration = new SceneObject(
            "DecorativeFish",
            new DecorativeFishSet
            {
                AccuracyMap = [.. schools.Select((school, i) => new DecorativeFishSet.FishAccuracyMap(.45f * i, [school]))],
            }
        );
        foreach (var school in schools)
        {
            // The distance is large here because `SchoolSwimBehavior` draws members in to a tenth of it.
            foreach (var student in school.Children)
            {
                // A member .5 from the middle of its school is put at 7, and a tenth of that is
                // .7: the school ends up 1.4 times as wide as its template.
                student.Transform.LocalPosition *= 14;
                student.Require<FishRenderer>().Passes = DrawPass.Below;
            }
            school.Add(new SchoolSwimBehavior { Students = [.. school.Children] });
            decoration.Add(school);
        }
        fan.PopulationArea = new FishPopulationArea
        {
            Size = new Vector3(size[1], size[2], size[3]),
            DecorativeFish = decoration.Require<DecorativeFishSet>(),
        };
        var area = new SceneObject("PopulationArea", fan.PopulationArea) { decoration };
        // Puts the centre halfway out: with a `MaxDistance` of 40 it lies 20 from the origin of
        // the cast area.
        area.Transform.LocalPosition = new Vector3(0, size[0], Place.Cast.MaxDistance / 2);
        return new SceneObject("LakeCastArea", fan) { area };
    }

    /// <summary>
    /// The renderer and the `rippleSharp` work on the same grid, whose mesh is made to be changed.
    /// It shares the surface's material, so the patch looks like the water around it. It starts
    /// inactive, and `SendLook` goes by that.
    /// </summary>
    rippleSharp MakeSplasher(MeshData grid)
    {
        var renderer = new WaterPatch(new GpuMesh(grid, changes: true), Surface.Material)
        {
            Queue = DrawQueue.Water,
            Order = 1,
            Passes = DrawPass.Picture | DrawPass.Below,
        };
        return new SceneObject("Splasher", renderer) { Active = false }.Add(
            new rippleSharp(renderer, grid) { maxWaveHeight = .34f, HighestShown = .07f }
        );
    }

    void FillAbove(LakeModel model)
    {
        aboveWater.Add(new SkyDome { StaysKnown = true });
        aboveWater.Add(Surface);
        Add(aboveWater, "Land", model.Land.Select(Scenery.Land), Seen | DrawPass.Still);
        Add(aboveWater, "Cliffs", model.Cliffs.Select(Scenery.Cliff), Seen | DrawPass.Still);
        Add(aboveWater, "Skyline", model.Skyline.Select(Scenery.Of), Seen | DrawPass.Still);
        if (model.Things != null)
            Add(aboveWater, "Things", [Scenery.Of(model.Things)], Seen | DrawPass.Still);
        // Floating things get an object each, as each rocks by itself. The model must list only
        // kinds that have a value in `Floats`.
        foreach (var (thing, kind, mesh) in model.Floating)
        {
            var (length, width) = kind.Floats!.Value;
            var spot = aboveWater.Add(
                new SceneObject(thing.Kind)
                {
                    Transform =
                    {
                        LocalPosition = new Vector3(thing.X, 0, thing.Z),
                        LocalRotation = Maths.Yaw(thing.Bearing),
                        LocalScale = new Vector3(thing.Size),
                    },
                }
            );
            // Without `Still`, unlike the land, because these things move.
            Add(spot, "Afloat", [Scenery.Of(mesh)], Seen);
            // The first child is the "Afloat" object just added. It does the rocking, while its
            // parent keeps place, bearing and size.
            spot.Children[0].Add(new RidesWaves { Reach = new Vector2(length, width) });
        }
        foreach (var thing in model.Living)
        {
            // Ground below the water counts as 0: at a height of 3 the thing is raised by 3, at -2
            // it stays at the surface.
            var made = aboveWater.Add(Wildlife.Make(thing));
            // What stands on land stands on its height.
            if (thing.Kind is "flag" or "falls")
                made.Transform.LocalPosition += new Vector3(0, MathF.Max(0, Ground.HeightAt(thing.X, thing.Z)), 0);
        }
        // Taken from the place's own hour while the lake is built; setting `Hour` later does not
        // make the clouds anew.
        var heaps = Place.SkyAt(Place.Hour).Heaps;
        if (heaps.X > 0)
            aboveWater.Add(new SceneObject("Clouds", Clouds.Around(heaps, Place.Seed)));
        // `OfType` drops the calls for which no clip was found, so the effect gets no null among
        // its clips.
        if (Place.Calls.Length > 0)
            aboveWater.Add(
                new SceneObject(
                    "Calls",
                    new RandomAudioEnvironmentEffect(14, 40)
                    {
                        Clips = [.. Place.Calls.Select(call => SoundLibrary.Find("AMB_Shot_" + call)).OfType<AudioClip>()],
                    }
                )
            );
        // Assigns and tests at once: the model is kept for `OnDestroy`, and stays null for a lake
        // without a jumper.
        if ((jumper = model.Jumper) != null)
            aboveWater.Add(FarJumps.Make(Place, Ground, jumper));
        AddPlants(model, onFloor: false);
    }

    void FillBelow(LakeModel model)
    {
        Add(underWater, "Floor", model.Floor.Select(Scenery.Floor), DrawPass.Below);
        // Relies on the floor being the first child of `underWater`. Anything added before it
        // would get the layer in its stead.
        underWater.Children[0].Layer = "Underwater Terrain";

        underWater.Add(new SceneObject("Light and bubbles", [.. Ambience.InWater()]));
        underWater.Add(
            new SceneObject("Sun", new SunLight { CookieFade = .09f }, new CausticCookie { textures = LakeTextures.Caustics, delay = .09f })
        );
        underWater.Add(Shimmer.Make());
        underWater.Add(Sounds("AMB_Underwater"));
        AddPlants(model, onFloor: true);
    }

    void AddPlants(LakeModel model, bool onFloor)
    {
        // Reads as (home is the floor) == `onFloor`. `FillBelow` asks with true and `FillAbove`
        // with false, so each field of plants is added exactly once, and every home other than the
        // floor counts as above.
        foreach (var (name, kind, near, far, plants) in model.Plants.Where(field => field.Kind.Where == PlantKind.Home.Floor == onFloor))
        {
            var passes = onFloor ? DrawPass.Below : DrawPass.Picture | (kind.Mirrored ? DrawPass.Reflection : 0);
            var field = new SceneObject(name, new PlantField(kind, near, far, plants) { Passes = passes, StaysKnown = true });
            // Being large goes before fading: a large kind clears the line of sight even if it
            // also has `Fades` set, and only the others use the place's distances.
            if (kind.IsLarge)
                field.Add(new FadeOutNearCamera { Clears = lineOfSight });
            else if (kind.Fades)
                field.Add(new FadeOutNearCamera { NearFadeDistance = Place.Life.PlantsFade.X, FarFadeDistance = Place.Life.PlantsFade.Y });
            (onFloor ? underWater : aboveWater).Add(field);
        }
    }

    /// <summary>
    /// Adds one child even when there are no renderers, which the callers that go on to use
    /// `Children[0]` count on. The passes given here replace those a renderer came with.
    /// </summary>
    static void Add(SceneObject to, string name, IEnumerable<Renderer> renderers, DrawPass passes)
    {
        var part = to.Add(new SceneObject(name));
        foreach (var renderer in renderers)
        {
            renderer.Passes = passes;
            part.Add(renderer);
        }
    }

    WeatherSettings MakeWeathers(Camera camera)
    {
        var settings = new WeatherSettings
        {
            Weathers =
            [
                Weather(WeatherType.Sunny, 1, 0, "AMB_Lake"),
                Weather(WeatherType.LightRain, 1.7f, Ambience.LightRain, "AMB_Lake", "AMB_Rain"),
                Weather(WeatherType.HeavyRain, 2.1f, Ambience.HeavyRain, "AMB_Rain", "AMB_Wind"),
            ],
        };
        // The look of each weather is both an applier in the settings and a child of this object,
        // so it enters the scene along with it.
        var container = new SceneObject("Weather", settings);
        foreach (var entry in settings.Weathers)
            container.Add(entry.SettingsAppliers[0]!);
        return settings;

        // Wind scales the first three numbers only: in heavy rain, at 2.1, they are .84, .084 and
        // .84, while the fourth stays .5.
        WeatherSettings.WeatherPointer Weather(WeatherType type, float wind, int drops, params string[] sounds)
        {
            var ambience = Sounds(sounds);
            ambience.Add(new MuffledUnderWater());
            var look = new SceneObject(
                type.ToString(),
                new WhenActive(() =>
                {
                    // The new weather must be stored before `Refresh`, which reads it. The same
                    // holds for the water condition below.
                    weather = type;
                    Refresh();
                }),
                new RenderSettingsChanger { RenderSettings = airs[(int)type], MyCamera = camera },
                new WindSettings { Strength = new Vector4(.4f * wind, .04f * wind, .4f * wind, .5f) }
            )
            {
                ambience,
            };
            // Just one weather starts active, matching the first value of the sky shown; its
            // waking also brings about a `Refresh` without anyone setting `Hour`.
            look.Active = type == WeatherType.Sunny;
            if (drops > 0)
                look.Add(Ambience.Rain(drops));
            // A place whose `Lightning.Y` is 0 has heavy rain without a storm.
            if (type == WeatherType.HeavyRain && Place.Life.Lightning.Y > 0)
                look.Add(LightningBolt.MakeStorm(Place.Life.Lightning));
            return new()
            {
                Type = type,
                SettingsAppliers = [look],
                AmbientSounds = ambience,
            };
        }
    }

    WaterConditionsSettings MakeWaterConditions()
    {
        var settings = new WaterConditionsSettings
        {
            WaterConditions = [Condition(WaterConditionType.Clear), Condition(WaterConditionType.Murky)],
        };
        var container = new SceneObject("WaterConditions", settings);
        foreach (var entry in settings.WaterConditions)
            container.Add(entry.SettingsAppliers[0]!);
        return settings;

        // Works as the weathers do: waking the object stores the condition and refreshes the look.
        // Clear water is active at the start.
        WaterConditionsSettings.WaterConditionsPointer Condition(WaterConditionType type) =>
            new()
            {
                Type = type,
                SettingsAppliers =
                [
                    new SceneObject(
                        type.ToString(),
                        new WhenActive(() =>
                        {
                            water = type;
                            Refresh();
                        })
                    )
                    {
                        Active = type == WaterConditionType.Clear,
                    },
                ],
            };
    }

    /// <summary>
    /// The sources play when their object is enabled, so switching a weather's object on also
    /// starts its sounds. Without an ambience group the output is simply left at its default.
    /// </summary>
    static SceneObject Sounds(params string[] names) =>
        new(
            "Sounds",
            [
                .. names.Select(name => new AudioSource
                {
                    Clip = SoundLibrary.Find(name),
                    Loop = true,
                    PlayOnEnable = true,
                    Output = SoundManager.Groups.GetValueOrDefault(SoundCategory.Ambience),
                }),
            ]
        );

    /// <summary>
    /// Fills the airs of all weathers, not just the present one, so that a change of weather finds
    /// its air ready for the hour.
    /// </summary>
    void SetAirs()
    {
        foreach (var type in Enum.GetValues<WeatherType>())
            LakeLook.SetAir(airs[(int)type], Place, hour, type);
    }

    /// <summary>
    /// Must run after any change of hour, weather or water, as nothing else brings `look` and
    /// `finish` up to date with them.
    /// </summary>
    void Refresh()
    {
        LakeLook.Apply(Place, hour, weather, water, ref look);
        var corner = LakeGround.Center - new Vector2(LakeGround.Half);
        // Lets a shader turn a point into map coordinates as (point - corner) * scale. With the
        // centre at 0 and a half of 100, the corner is -100 and the scale .005, so 0 falls on .5.
        look.LakeMap = new Vector4(corner, 1 / (2 * LakeGround.Half), 0);
        var sky = Place.SkyAt(hour);
        // Light and heavy rain are treated alike: both take saturation down to .86 of the sky's
        // and replace its light tint.
        var rain = weather != WeatherType.Sunny;
        finish.Contrast = sky.Contrast;
        finish.Saturation = sky.Saturation * (rain ? .86f : 1);
        // `Tint` holds six numbers, three for the shadows and then three for the lights.
        finish.ShadowTint = new Vector3(sky.Tint.AsSpan(0, 3));
        finish.LightTint = rain ? new Vector3(-.01f, 0, .012f) : new Vector3(sky.Tint.AsSpan(3, 3));
    }

    /// <summary>
    /// Needs a lake that is fully assembled, as the splasher is null before. It depends on the view
    /// and so has to be called for each one that needs its own look.
    /// </summary>
    internal void SendLook(View view)
    {
        look.WorldToMirror = WorldToMirror;
        var at = splasher!.Transform.Position;
        // The reach is 0 while the splasher sleeps. The last number takes its sign from the eye:
        // with a `MakesWay` of .1 it is -.1 for an eye above 0, and .1 for one at 0 or below.
        look.Splash = new Vector4(at.X, at.Z, splasher.Object.Active ? SplashReach : 0, view.Position.Y > 0 ? -MakesWay : MakesWay);
        // Opens the surface only while the splasher's patch is there to fill the gap.
        Surface.HasHole = splasher.Object.Active;
        // The waves are scaled in a copy. Scaled in `look` itself, they would be multiplied by the
        // strength again at each call until the next `Refresh`.
        var now = look;
        now.Wave0.W *= LakeWaves.Strength;
        now.Wave1.W *= LakeWaves.Strength;
        now.Wave2.W *= LakeWaves.Strength;
        now.Wave3.W *= LakeWaves.Strength;
        LakeLook.Send(now);
        // Gets the waves from `look`, unscaled, unlike the shaders.
        LakeWaves.Set([look.Wave0, look.Wave1, look.Wave2, look.Wave3], look.WaveShape.X, view.Position);
    }

    /// <summary>What all shaders share is this lake's from now on; while it was being built, another one was still shown.</summary>
    protected override void OnCreate()
    {
        LakeTextures.Share();
        DepthMap.Texture = depths;
    }

    protected override void OnDestroy()
    {
        // Another lake may have put its own depths here already, and those must stay. The slot is
        // emptied before the texture is disposed of, so it never holds a dead one of this lake.
        if (DepthMap.Texture == depths)
            DepthMap.Texture = null;
        depths?.Dispose();
        schoolFish.ForEach(model => model.Dispose());
        jumper?.Dispose();
        SceneLight.Reset();
    }

    /// <summary>Runs something whenever its object wakes up.</summary>
    sealed class WhenActive(Action action) : Component
    {
        /// <summary>
        /// Nothing happens when the object goes to sleep, so the last weather or water condition
        /// stays in force until another one wakes.
        /// </summary>
        protected override void OnEnable() => action();
    }
}
