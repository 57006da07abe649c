/*
 * Registers a scene for each lake place and lets keys change what is seen there. Build adds a
 * Guide and leaves the rest to LakeWorld. When it starts, the Guide looks up the lake, puts an
 * angler in the boat and remembers the camera's pose. On each update it reads the keys, then sets
 * the camera anew from that pose and its own turn, tilt and depth.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// A place alone, without fishing. Keys: Right and Left another place · W weather · C clear or murky · H hour ·
/// D dive and surface · Space splash · M marks · L lightning, in heavy rain · Q the next step of a slow machine ·
/// A and S look around, Up and Down look up and down.
/// </summary>
public static class LakesideScene
{
    /// <summary>"Lakeside" is the first place, "Lakeside/ID" any other.</summary>
    public static void Register()
    {
        Scenes.RegisterGradual("Lakeside", static scene => Build(scene, LakePlaces.First));
        // The place is looked up when the scene loads, not here. The first place is registered
        // under its ID as well, so stepping through the places can come round to it.
        foreach (var id in RecordFiles.Ids(LakePlaces.Folder))
            Scenes.RegisterGradual("Lakeside/" + id, scene => Build(scene, LakePlaces.All[id]));
    }

    /// <summary>
    /// Not an iterator itself: the guide is added at once, and the caller then steps through what
    /// LakeWorld returns.
    /// </summary>
    static IEnumerator Build(Scene scene, LakePlace place)
    {
        scene.Add(new SceneObject("Guide", new Guide()));
        return LakeWorld.Build(scene, place, forFishing: false);
    }

    sealed class Guide : Component
    {
        LakeWorld lake = null!;
        Vector3 home;
        Quaternion aim;
        List<(string Name, Action Apply)> qualities = [];
        int quality;
        WeatherType weather;
        WaterConditionType water;
        /// <summary>
        /// Turn and tilt are in degrees. Depth runs from 0 to 1 and follows wantedDepth, which is
        /// either 0 or 1.
        /// </summary>
        float turn,
            tilt,
            depth,
            wantedDepth;

        protected override void OnStart()
        {
            lake = Scenes.FindAll<LakeWorld>().First();
            // The guide sets the camera on each update, and the sway would work against it.
            lake.Location.Camera3D.Get<SaltwaterCameraSway>()!.Enabled = false;
            var angler = GameTemplates.Get("FishingGuy")!.Clone();
            angler.Replace(lake.Location.FishermanPlaceholder, destroyOther: true);
            angler.Require<Fisherman>().Rod = GameTemplates.Get("RodReedmasterI")!.Clone().Get<RodBehavior>();
            (home, aim) = (lake.Location.Camera3D.Transform.Position, lake.Location.Camera3D.Transform.Rotation);
            // Spreading into a list runs the iterator to its end once, so the key and the
            // comparison share the same finished steps.
            FrameComparison.Offer(qualities = [.. StepsOfSlowMachine()]);
        }

        /// <summary>
        /// Feeds made-up frame rates to one QualitySteps, whose answer can depend on those before,
        /// so their order counts. Each result is copied into locals because the action runs later,
        /// when steps has moved on.
        /// </summary>
        IEnumerable<(string Name, Action Apply)> StepsOfSlowMachine()
        {
            var steps = new QualitySteps(512, LakeTerrain.UsualError);
            foreach (var fps in (float[])[60, 24, 24, 28])
            {
                steps.Judge(fps);
                var (size, error) = (steps.WaterTextureSize, steps.PixelError);
                yield return (
                    $"water texture {size}, ground error {error}",
                    () => (lake.Surface.textureSize, lake.Terrain.heightmapPixelError) = (size, error)
                );
            }
        }

        protected override void OnUpdate()
        {
            if (Keys.WentDown(Key.Right) || Keys.WentDown(Key.Left))
            {
                var all = LakePlaces.All.Keys.ToList();
                // Left adds Count - 1 instead of taking 1 away, which keeps the index from going
                // negative: with 5 places, Left from 0 gives 4 % 5 = 4. Right wins if both went
                // down.
                Scenes.Load("Lakeside/" + all[(all.IndexOf(lake.Place.Id) + (Keys.WentDown(Key.Right) ? 1 : all.Count - 1)) % all.Count]);
            }
            if (Keys.WentDown(Key.W))
                lake.Location.Weather!.EnableSettings(weather = (WeatherType)(((int)weather + 1) % 3));
            // Swaps the values 0 and 1.
            if (Keys.WentDown(Key.C))
                lake.Location.WaterConditions!.EnableSettings(water = 1 - water);
            if (Keys.WentDown(Key.H))
                lake.Hour = (Hour)(((int)lake.Hour + 1) % 3);
            // Sets only the goal; the camera gets there over the next updates.
            if (Keys.WentDown(Key.D))
                wantedDepth = wantedDepth > 0 ? 0 : 1;
            if (Keys.WentDown(Key.Space))
                lake.Location.Splasher.MoveAndSplash(new Vector3(3, 0, 13), 100);
            if (Keys.WentDown(Key.L))
                lake.Object.GetBelow<LightningSystem>(includeInactive: false)?.Strike();
            // Counts on without end, and the remainder leads back to the first step after the
            // last.
            if (Keys.WentDown(Key.Q))
                qualities[quality++ % qualities.Count].Apply();
            if (Keys.WentDown(Key.M))
                ShowMarks();
            turn += ((Keys.IsHeld(Key.S) ? 1 : 0) - (Keys.IsHeld(Key.A) ? 1 : 0)) * 40 * Clock.DeltaTime;
            tilt += ((Keys.IsHeld(Key.Down) ? 1 : 0) - (Keys.IsHeld(Key.Up) ? 1 : 0)) * 30 * Clock.DeltaTime;
            // A whole dive takes 3 seconds. SmoothStep then eases both ends: a depth of .25 places
            // the camera at about .16 of the way.
            depth = Maths.MoveTowards(depth, wantedDepth, Clock.DeltaTime / 3);
            Place(Maths.SmoothStep(0, 1, depth));
        }

        /// <summary>Shows the reticle, and hotspots as they are seen with a fish finder.</summary>
        void ShowMarks()
        {
            // The glows are shared templates, so clones of them are placed.
            var area = lake.Location.LakeCastArea;
            Put(new SceneObject("Aim", new WaterMark(WaterMark.Sign.Target) { Radius = 1.5f }), area.CastTarget);
            Put(HotspotMarkers.Glow.Clone(), area.GetAreaCenter(1));
            Put(HotspotMarkers.SecretGlow.Clone(), area.GetAreaCenter(3));
            Put(HotspotMarkers.JumpingFish(GameTemplates.Get("FishLargemouthBass")!), area.GetAreaCenter(1));

            void Put(SceneObject thing, Vector3 at)
            {
                thing.Transform.Position = at;
                lake.Location.AboveWater.Add(thing);
            }
        }

        /// <summary>Moves the camera: 0 is above the boat, 1 is down where lures are worked.</summary>
        void Place(float down)
        {
            var camera = lake.Location.Camera3D.Transform;
            Vector3 deep = new(2, -5.6f, 15),
                focus = new(3, -6.3f, 24);
            // Starts at home and ends at deep. The middle point only bends the path, carrying the
            // camera forward before it sinks.
            camera.Position = Maths.Bezier(home, new Vector3(1.5f, 2.2f, 14), deep, down);
            // Yaw on the left turns about the world's upright axis and tilt on the right about the
            // camera's own, so looking around doesn't roll the horizon. With both at 0 and down at
            // 0 this is just aim.
            camera.Rotation = Maths.Yaw(turn) * Quaternion.Slerp(aim, Maths.LookRotation(focus - deep), down) * Maths.Euler(tilt, 0, 0);
        }
    }
}
