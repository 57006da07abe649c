/*
 * Plays an endless cycle of leaps over a lake, driven by one clock that OnUpdate advances. Build
 * adds the component and hands back the lake's own building routine; OnStart needs that lake, and
 * places the camera and the marks in it. Take begins a cycle by swapping the fish and clearing the
 * clock and the splash count, and from these two OnUpdate works out where the fish is and which
 * splash is due.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Fish leap out of a lake and fall back, one species after another; behind them the marks of good places. Right for the next one.
/// </summary>
public sealed class LeapRoom : Component
{
    /// <summary>
    /// Seconds under water, in flight and at rest: the flight fills 1.1 to 2.6 on the clock, and
    /// the next fish comes after 4.2.
    /// </summary>
    const float Wait = 1.1f,
        Leap = 1.5f,
        Calm = 1.6f;
    static readonly Vector3 Place = new(2.5f, 0, 11);

    readonly string[] species = [.. FishBodies.All.Keys.Where(id => FishBodies.All[id] is { Flat: false })];
    LakeWorld lake = null!;
    SceneObject? fish;
    float time;
    int next = Array.IndexOf([.. FishBodies.All.Keys], "largemouthbass") - 1,
        splashes;

    public static IEnumerator Build(Scene scene)
    {
        scene.Add(new SceneObject("Leaps", new LeapRoom()));
        return LakeWorld.Build(scene, LakePlaces.First, forFishing: false);
    }

    protected override void OnStart()
    {
        lake = Scenes.FindAll<LakeWorld>().First();
        var camera = lake.Location.Camera3D.Transform;
        camera.Position = Place + new Vector3(-.5f, 1.05f, -2.7f);
        foreach (
            var (spot, place) in new[] { (HotspotMarkers.Glow, new Vector3(-3, 0, 22)), (HotspotMarkers.SecretGlow, new Vector3(8, 0, 21)) }
        )
        {
            var shown = spot.Clone();
            shown.Transform.Position = place;
            Object.Add(shown);
        }
        // The camera is so near the water that the lens would show a waterline.
        lake.Location.Camera3D.Object.Get<WaterLens>()!.Enabled = false;
        camera.LookAt(Place + new Vector3(0, .62f, 0));
    }

    protected override void OnUpdate()
    {
        time += Clock.DeltaTime;
        if (fish == null || time > Wait + Leap + Calm || Keys.WentDown(Key.Right))
            Take();
        // Goes from 0 to 1 during the flight; outside that range the fish is kept three units
        // below its place.
        var leap = (time - Wait) / Leap;
        if (leap is < 0 or > 1)
        {
            fish!.Transform.Position = Place - Vector3.UnitY * 3;
            return;
        }
        var high = .35f + 1.1f * MathF.Min(1, fish!.Require<FishRenderer>().Model.Body.Length);
        // A parabola that starts and ends under the surface, since 1 - 4.6 * .25 = -.15; it
        // crosses height 0 near t = .03 and t = .97.
        Vector3 At(float t) => Place + new Vector3((t - .5f) * 1.7f, high * (1 - 4.6f * (t - .5f) * (t - .5f)), 0);
        fish.Transform.Position = At(leap);
        // The nose follows the path, whose direction comes from a point slightly further on.
        fish.Transform.Rotation = Maths.LookRotation(At(leap + .02f) - At(leap)) * Maths.Euler(0, 0, 50 * MathF.Sin(leap * 5));
        fish.Require<FishRenderer>().MouthWeight = 100;
        // The count lets each splash happen once: one on the first frame of the flight, one just
        // before the fish falls through the surface.
        if (splashes == 0 || (splashes == 1 && leap > .93f))
        {
            var at = At(leap) with { Y = 0 };
            lake.Location.Splasher.MoveAndSplash(at, splashes == 0 ? 25 : 100);
            var splash = FishingEffects.JumpSplash.Clone();
            splash.Transform.Position = at;
            splash.Transform.LocalScale = new Vector3(.6f + .8f * fish.Require<FishRenderer>().Model.Body.Length);
            Object.Add(splash);
            splashes++;
        }
    }

    void Take()
    {
        fish?.Destroy();
        (time, splashes, next) = (0, 0, (next + 1) % species.Length);
        fish = Object.Add(FishTemplate.Make(FishModels.Get(species[next])));
        var animator = fish.Require<FishAnimator>();
        (animator.Fighting, animator.FightAmount) = (true, .6f);
    }
}
