/*
 * Shows a page of live fish for each species in the catalogue. Build prepares the water and adds
 * an Aquarium, whose Make turns an item number into a caption and a fish as soon as its model has
 * loaded. The CircleSwimmer on each fish then moves it every frame and drives the mouth and the
 * thrashing through the renderer and animator beside it.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>All species, alive: they swim in small circles, gape, and thrash now and then or while F is held.</summary>
public sealed class Aquarium() : PagedShowroom("Aquarium", 3, 2)
{
    readonly string[] species = [.. FishBodies.All.Keys];

    protected override int Count => species.Length;
    protected override Vector2 Spacing => new(2.15f, 1.55f);

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        TankWater.Fill(scene);
        var aquarium = new Aquarium();
        scene.Add(aquarium.BuildInterface());
        scene.Add(new SceneObject("Fish", aquarium));
    }

    protected override (string, SceneObject?) Make(int item)
    {
        var loading = FishModels.Load(species[item]);
        // Result is read only once loading is done; until then the item has an empty caption and
        // no object.
        if (!loading.IsDone)
            return ("", null);
        // The scale brings the length to 1.28 and shrinks deep bodies further: a depth of .4 gives
        // .75 + .25 = 1, a depth of .6 only .75.
        var model = loading.Result;
        // All fish are shown about equally large, whatever the species.
        var fish = new SceneObject(model.Body.Name, new FishRenderer(model), new FishAnimator(), new CircleSwimmer())
        {
            Transform =
            {
                LocalScale = new Vector3(
                    1.28f / model.Body.Length * MathF.Min(1, .30f / (model.Form.Back(.4f) - model.Form.Belly(.4f)) + .25f)
                ),
            },
        };
        return (model.Body.Name, fish);
    }
}

/// <summary>Swims a small circle around where it was put, so that it is seen from all sides.</summary>
public sealed class CircleSwimmer : Component
{
    Vector3 home;
    float angle,
        time;

    protected override void OnStart()
    {
        home = Transform.LocalPosition;
        // The start angle depends on the place, so that neighbours do not swim in step.
        angle = home.X * 1.7f + home.Y * 2.3f;
        Place();
    }

    protected override void OnUpdate()
    {
        var fish = Object.Get<FishRenderer>()!;
        var swim = Object.Get<FishAnimator>()!;
        // Thrashes in the last three of every nine seconds. While F is held the right side is not
        // evaluated, so this count stands still.
        swim.Fighting = Keys.IsHeld(Key.F) || (time += Clock.DeltaTime) % 9 > 6;
        swim.FightAmount = Maths.PingPong(Clock.Time, 1);
        // The speed swings between .37 and .87 radians a second. It stays positive, so the fish
        // never swims backwards.
        angle += Clock.DeltaTime * (.62f + .25f * MathF.Sin(Clock.Time * .7f + home.X));
        // The mouth opens only while the sine is above .5: at .75 the weight is 50, at 1 it is
        // 100.
        fish.MouthWeight = 100 * Maths.Clamp01(MathF.Sin(Clock.Time * 1.3f + home.X * 2 + home.Y) * 2 - 1);
        Place();
    }

    void Place()
    {
        var (sin, cos) = MathF.SinCos(angle);
        // The path is an ellipse, longer in depth than in width. Height uses half the angle, so it
        // takes two rounds to repeat.
        Transform.LocalPosition = home + new Vector3(sin * .26f, MathF.Sin(angle * .5f) * .05f, cos * .55f);
        // Looks roughly along the derivative of the path, with the sideways part enlarged from .26
        // to .9. Change the signs here together with those of the position, or the fish swims tail
        // first.
        Transform.LocalRotation = Maths.LookRotation(new Vector3(cos * .9f, MathF.Cos(angle * .5f) * .06f, -sin * .55f));
    }
}
