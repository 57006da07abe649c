/*
 * Shows the fish species in pages, three by two, in front of a painted tank. Build sets the shared
 * light, adds camera, backdrop and weeds, and then one Aquarium that serves both as the
 * interface's source and as a component of the scene. Make supplies the fish for one place on a
 * page. Each fish carries a CircleSwimmer, which moves it and drives the renderer and animator on
 * the same object.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// All species, alive: they swim in small circles, gape, and thrash while F is held.
public sealed class Aquarium() : PagedShowroom("Aquarium", 3, 2)
{
    /// <summary>
    /// Make's item number is an index into this array, so Count and the names come from one list.
    /// </summary>
    readonly string[] species = [.. FishBodies.All.Keys];

    protected override int Count => species.Length;
    protected override Vector2 Spacing => new(2.15f, 1.55f);

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        Water.Fill();
        scene.Add(new SceneObject("Camera", new Camera { FieldOfView = 30, BackgroundColour = new Vector4(Water.Middle, 1) }) { Transform = { Position = new Vector3(0, .06f, -6.6f) } });
        scene.Add(new SceneObject("Water", new MeshRenderer(Water.Backdrop(), Material.Plain(lit: false))));
        scene.Add(new SceneObject("Weeds", new GearRenderer(Water.Weeds())));
        var aquarium = new Aquarium();
        scene.Add(aquarium.BuildInterface());
        scene.Add(new SceneObject("Fish", aquarium));
    }

    protected override (string, SceneObject?) Make(int item)
    {
        // The model is not waited for: until it is there, an empty name and no object are
        // returned, and the frame goes on.
        var loading = FishModels.Load(species[item]);
        if (!loading.IsCompleted)
            return ("", null);
        // The scale below brings the length to 1.28 and shrinks deep bodies further. Up to a depth
        // of .40 the second factor is 1; a depth of .60 gives .30 / .60 + .25 = .75, so that fish
        // comes out .96 long.
        var model = loading.Result;
        // All about as large, whatever the species.
        var fish = new SceneObject(model.Body.Name, new FishRenderer(model), new FishAnimator(), new CircleSwimmer()) { Transform = { LocalScale = new Vector3(1.28f / model.Body.Length * MathF.Min(1, .30f / (model.Form.Back(.4f) - model.Form.Belly(.4f)) + .25f)) } };
        return (model.Body.Name, fish);
    }

    /// The look of clear green water in a tank.
    static class Water
    {
        /// <summary>
        /// Also the camera's background, so that whatever the backdrop leaves uncovered has the
        /// water's colour.
        /// </summary>
        public static readonly Vector3 Middle = new(.16f, .50f, .54f);
        static readonly Vector3 Deep = new(.05f, .26f, .32f), Lit = new(.62f, .90f, .82f);

        /// <summary>
        /// These values are static, so they outlast this scene until other code sets them.
        /// </summary>
        public static void Fill()
        {
            (SceneLight.WaterLevel, SceneLight.WaterDeep, SceneLight.WaterMiddle, SceneLight.WaterLit) = (3, Deep, Middle, Lit);
            (SceneLight.WaterDensity, SceneLight.Caustics, SceneLight.SunDirection) = (.012f, 1, Vector3.Normalize(new Vector3(-.3f, .8f, -.5f)));
        }

        public static GpuMesh Backdrop()
        {
            var mesh = new MeshBuilder();
            // Each tone belongs to the height with the same index, so both arrays must stay
            // equally long; five of them give four bands that blend from dark below to light
            // above.
            Vector3[] tones = [Deep * .8f, Deep, Middle, Vector3.Lerp(Middle, Lit, .45f), Lit];
            float[] heights = [-5, -2.6f, 0, 2, 4.6f];
            for (var i = 0; i + 1 < tones.Length; i++)
                mesh.Quad(new(-11, heights[i], 5), new(-11, heights[i + 1], 5), new(11, heights[i + 1], 5), new(11, heights[i], 5), tones[i], tones[i + 1], tones[i + 1], tones[i]);
            return mesh.ToGpu();
        }

        public static GpuMesh Weeds()
        {
            var mesh = new MeshBuilder();
            for (var i = 0; i < 16; i++)
            {
                // A weed farther back stands lower and takes on more of the water's colour: at 1.2
                // its foot is at -2.69 and the water's share is .29. The sixteen feet are spread
                // evenly from -4.6 to 4.6 across.
                var away = 1.2f + 2.6f * Grain.Hash(i, 1, 3);
                var place = new Vector3((i / 15f * 2 - 1) * 4.6f, -2.5f - away * .16f, away);
                var green = Vector3.Lerp(new Vector3(.20f, .48f, .28f), Middle * .75f, away * .24f);
                mesh.Strands(place, Vector3.UnitY, 1.1f + 1.5f * Grain.Hash(i, 2, 3), .22f, 7, .045f, [green, green * 1.3f, green * .8f], i);
            }
            return mesh.ToGpu();
        }
    }
}

/// Swims a small circle around where it was put, so that it is seen from all sides.
public sealed class CircleSwimmer : Component
{
    Vector3 home;
    float angle;

    protected override void OnStart()
    {
        // The object must have its place before it starts, because every later position is
        // reckoned from this one.
        home = Transform.LocalPosition;
        // Neighbours start out of step: two fish that are 2.15 apart sideways begin 3.66 radians
        // apart.
        angle = home.X * 1.7f + home.Y * 2.3f;
        Place();
    }

    protected override void OnUpdate()
    {
        // Both components must sit on this same object, as Make arranges; without them the update
        // fails.
        var fish = Object.Get<FishRenderer>()!;
        var swim = Object.Get<FishAnimator>()!;
        swim.Fighting = Keys.IsHeld(Key.F);
        swim.FightAmount = Maths.PingPong(Clock.Time, 1);
        // The speed stays between .37 and .87 radians a second, so a fish never turns back on its
        // round.
        angle += Clock.DeltaTime * (.62f + .25f * MathF.Sin(Clock.Time * .7f + home.X));
        // The mouth opens only while the sine is above .5, a third of the time: .75 gives a weight
        // of 50, and 1 gives 100.
        fish.MouthWeight = 100 * Maths.Clamp01(MathF.Sin(Clock.Time * 1.3f + home.X * 2 + home.Y) * 2 - 1);
        Place();
    }

    void Place()
    {
        // The fish looks roughly along its path. The signs are those of the path's slope, but the
        // sideways part is enlarged from .26 to .9, which keeps the fish longer in side view.
        // Height runs at half the angle, so the whole movement repeats after two rounds.
        var (sin, cos) = MathF.SinCos(angle);
        Transform.LocalPosition = home + new Vector3(sin * .26f, MathF.Sin(angle * .5f) * .05f, cos * .55f);
        Transform.LocalRotation = Maths.LookRotation(new Vector3(cos * .9f, MathF.Cos(angle * .5f) * .06f, -sin * .55f));
    }
}
