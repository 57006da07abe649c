/*
 * Builds the moving scenery of a place as scene objects, one for each PlacedThing, largely from
 * meshes generated in code. Make looks up a builder by the thing's kind; the builder assembles
 * components and child objects around its own origin, and Make then moves, turns and scales the
 * result. The motion itself comes from the attached components once the scene runs. Where a parent
 * travels or turns, a child often carries the model, so that the model's own pose stays apart from
 * the course.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>What moves about a place on its own: birds, bats, ships, flags, falling water.</summary>
static class Wildlife
{
    static readonly ShaderProgram Wings = new("scenery", "WINGS"),
        Cloth = new("scenery", "SWAYS"),
        White = new("falls");

    /// <summary>
    /// The entries are delegates, so nothing is built until Make calls one. Builders set only
    /// heights and poses of their own and leave the thing's position and bearing to Make.
    /// </summary>
    static readonly Dictionary<string, Func<PlacedThing, SceneObject>> Kinds = new()
    {
        ["ducks"] = Ducks,
        ["eagle"] = thing => Eagle(thing, Hex("#5E4630"), Hex("#F6F0E0"), 2.1f),
        ["gulls"] = thing => Flock(thing, 7, Hex("#FFFFFF"), Hex("#5E6A74"), .75f),
        ["macaws"] = thing => Flock(thing, 9, Hex("#E23A2C"), Hex("#2A6EC8"), .60f),
        ["geese"] = thing => Flock(thing, 8, Hex("#8C7A66"), Hex("#3E342C"), .95f),
        ["bats"] = thing => new SceneObject("Bats", new BatLauncher { batPrefab = Bat() }),
        ["passingboat"] = thing => new SceneObject(
            "Passing boat",
            new boatMover { sailSpeed = .35f },
            Scenery.Of(Mesh(mesh => Buildings.Sailboat(mesh, (int)MathF.Abs(thing.X))))
        ),
        ["alligator"] = _ => new SceneObject("Alligator", new GatorSwim { speed = .22f, delay = 60 })
        {
            // The body is a child, so GatorSwim moves the parent while RidesWaves sits on the body
            // alone; GatorSwim finds its renderer here.
            new SceneObject("Body", Scenery.Of(Mesh(Animals.Alligator)), new RidesWaves { Reach = new Vector2(1, .3f) }),
        },
        ["flag"] = Flag,
        ["falls"] = Falls,
    };

    public static bool Knows(string kind) => Kinds.ContainsKey(kind);

    /// <summary>
    /// An unknown kind throws KeyNotFoundException, so ask Knows first.
    /// </summary>
    public static SceneObject Make(PlacedThing thing)
    {
        var made = Kinds[thing.Kind](thing);
        // Adding keeps the height that a builder chose, such as the eagle's 17.
        made.Transform.LocalPosition += new Vector3(thing.X, 0, thing.Z);
        // The bearing stands on the left, so it turns the builder's finished pose about the
        // vertical; the eagle stays on its face.
        made.Transform.LocalRotation = Maths.Yaw(thing.Bearing) * made.Transform.LocalRotation;
        // Ducks already scales each body by Size, and scaling the family too would apply it twice.
        // For bats Size is ignored.
        made.Transform.LocalScale = new Vector3(thing.Kind is "ducks" or "bats" ? 1 : thing.Size);
        return made;
    }

    static MeshData Mesh(Action<MeshBuilder> build)
    {
        var mesh = new MeshBuilder();
        build(mesh);
        return mesh.Build();
    }

    /// <summary>The mesh that all bats share.</summary>
    static readonly Lazy<GpuMesh> BatMesh = new(() => Birds.Flying(Hex("#2A2230"), Hex("#3E3040"), .30f).ToGpu());

    /// <summary>
    /// Each call makes a new material, so birds can differ in beat and offset while they share one
    /// shader program.
    /// </summary>
    static Material WingsOf(float beats, float reach, float moment) =>
        new Material(Wings, RenderState.SolidBothSides).Set("beat", new Vector2(beats, reach)).Set("animationOffset", moment);

    static OwnMeshRenderer Flying(GpuMesh mesh, float beats, float reach, float moment) =>
        new(mesh, WingsOf(beats, reach, moment)) { Passes = DrawPass.Picture | DrawPass.Reflection, StaysKnown = true };

    /// <summary>A mother and her ducklings, who drift rather than travel.</summary>
    static SceneObject Ducks(PlacedThing thing)
    {
        var family = new SceneObject("Ducks");
        for (var i = 0; i < 5; i++)
        {
            var young = i > 0;
            var duck = new SceneObject("Duck", new duckSwim { swimSpeed = .07f });
            // Ducklings trail behind the mother, swinging to either side: the first is .8 back and
            // about .12 aside, the second 1.35 back and .18 to the other side.
            duck.Transform.LocalPosition = new Vector3(young ? .18f * MathF.Sin(i * 2.4f) : 0, 0, -.55f * i - (young ? .25f : 0));
            var body = duck.Add(
                new SceneObject(
                    "Body",
                    Scenery.Of(Mesh(mesh => Birds.Duck(mesh, young))),
                    new RidesWaves { Reach = new Vector2(.2f, .12f) }
                )
            );
            body.Transform.LocalScale = new Vector3(thing.Size * (young ? .5f : 1.15f));
            family.Add(duck);
        }
        return family;
    }

    /// <summary>An eagle. It flies along its own up axis, so the object lies on its face.</summary>
    static SceneObject Eagle(PlacedThing thing, Vector3 body, Vector3 tips, float span)
    {
        var bird = new SceneObject("Eagle", new eagle { speed = .11f, straightTime = 6.5f });
        bird.Transform.LocalPosition = new Vector3(0, 17, 0);
        // This lays the up axis level and the z axis upright, so the eagle component's turns about
        // z change the heading only. The model's -90 cancels the tilt, and the bird looks upright.
        bird.Transform.LocalRotation = Maths.Euler(90, 0, 0);
        var model = bird.Add(new SceneObject("Model", Flying(Birds.Flying(body, tips, span).ToGpu(), 1.1f, .10f, thing.X)));
        model.Transform.LocalRotation = Maths.Euler(-90, 0, 0);
        return bird;
    }

    /// <summary>Birds that circle together, each at its own height and pace.</summary>
    static SceneObject Flock(PlacedThing thing, int count, Vector3 body, Vector3 tips, float span)
    {
        var flock = new SceneObject("Flock");
        // Seeding from the position gives a place the same flock each time. The draws follow one
        // sequence, so adding or reordering one changes the birds after it.
        var random = new Random((int)(thing.X * 13 + thing.Z));
        for (var i = 0; i < count; i++)
        {
            // Birds 0, 4 and 8 circle against the others.
            var turn = random.Between(9, 15) * (i % 4 == 0 ? -1 : 1);
            var way = new SceneObject("Way", new RotateOverTime { Rotation = new Vector3(0, turn, 0) });
            way.Transform.LocalPosition = new Vector3(random.Between(-4, 4), random.Between(5, 10), random.Between(-4, 4));
            way.Transform.LocalRotation = Maths.Yaw(random.Between(0, 360));
            var bird = way.Add(
                new SceneObject("Bird", Flying(Birds.Flying(body, tips, span).ToGpu(), random.Between(6, 8), .55f, random.Between(0, 6)))
            );
            // The bird stands off from its pivot, whose spin alone carries it round in a circle.
            bird.Transform.LocalPosition = new Vector3(random.Between(7, 15), 0, 0);
            // Facing and bank both flip with the sense of the turn, so that no bird flies tail
            // first.
            bird.Transform.LocalRotation = Maths.Euler(0, turn > 0 ? 180 : 0, turn > 0 ? -14 : 14);
            flock.Add(way);
        }
        return flock;
    }

    static SceneObject Bat()
    {
        var bat = new SceneObject(
            "Bat",
            new BatSense
            {
                flightSpeed = 3.2f,
                orientRange = 70,
                minHeight = 2.5f,
            }
        );
        // A bat flies along its negative z axis, so its model is turned round.
        var model = bat.Add(new SceneObject("Model", new MeshRenderer(BatMesh.Value, WingsOf(21, .8f, 0)) { Passes = DrawPass.Picture }));
        model.Transform.LocalRotation = Maths.Yaw(180);
        // Starting above minHeight keeps a new bat from being made to climb at its first turn.
        bat.Transform.LocalPosition = new Vector3(0, 4, 0);
        return bat;
    }

    static SceneObject Flag(PlacedThing thing)
    {
        var cloth = new MeshBuilder();
        // The whole part of X picks the colour: -3.7 gives 3, which is odd, so the second.
        Vector3 colour = Hex((int)MathF.Abs(thing.X) % 2 == 0 ? "#E8482C" : "#F2B32E");
        for (var i = 0; i < 8; i++)
        {
            var (a, b) = (i / 8f, (i + 1) / 8f);
            cloth.Quad(At(b, -.34f), At(a, -.34f), At(a, .34f), At(b, .34f), colour * (i % 2 == 0 ? 1 : .9f));
        }
        // The bend grows from 0 at the pole to .24 at the free edge, 1.5 out.
        cloth.Change(0, v => v.With(Vector3.UnitZ + Up(.6f), bend: v.Position.X * .16f, thin: .8f));
        var flag = new SceneObject("Flag", Scenery.Of(Mesh(mesh => mesh.Tube([Up(-.5f), Up(5)], [.05f, .035f], 6, _ => Hex("#F1E4C6")))));
        flag.Add(
            new SceneObject(
                "Cloth",
                new OwnMeshRenderer(cloth.ToGpu(), new Material(Cloth, RenderState.SolidBothSides))
                {
                    Passes = DrawPass.Picture,
                    StaysKnown = true,
                },
                new WindAnimationOffset { AnimationOffset = thing.X + 1 }
            )
        );
        return flag;

        // The cloth narrows along its length: the half height of .34 at the pole shrinks to .22 at
        // the free end.
        static Vector3 At(float along, float up) => new(along * 1.5f, 4.55f + up * (1 - .35f * along), 0);
    }

    /// <summary>White water over rocks, 6 m wide and 7 high, looking along +z.</summary>
    static SceneObject Falls(PlacedThing thing)
    {
        const int across = 10,
            down = 16;
        var mesh = new MeshBuilder();
        for (var i = 0; i < across; i++)
        for (var k = 0; k < down; k++)
        {
            // The two triangles share the diagonal from a to c and wind the same way round.
            var (a, b, c, d) = (Corner(i, k), Corner(i + 1, k), Corner(i + 1, k + 1), Corner(i, k + 1));
            mesh.Add(a, c, b);
            mesh.Add(a, d, c);
        }
        var water = new Material(White, RenderState.Glass).Set("picture", LakeTextures.WhiteWater).Set("pictureOffset", Vector2.Zero);
        return new SceneObject(
            "Falls",
            new OwnMeshRenderer(mesh.ToGpu(), water)
            {
                Queue = DrawQueue.Transparent,
                Passes = DrawPass.Picture | DrawPass.Reflection,
                StaysKnown = true,
            },
            new waterfall { waterSpeed = .42f }
        );

        static Vertex Corner(int i, int k)
        {
            // Here x runs from -1 to 1 across, and t from 0 at the top to 1 at the foot.
            var (x, t) = (i / (float)across * 2 - 1, k / (float)down);
            // The water falls in three steps, and runs out over the lake at the foot.
            var steps = t * 3;
            // Each step drops a third of the 7 m, all of it between .25 and .8 of its part and
            // level elsewhere. At t = 1 whole is 3 and the height 0, which the Max below lifts to
            // .04.
            var (whole, part) = (MathF.Floor(steps), steps - MathF.Floor(steps));
            var height = 7 * (1 - (whole + Maths.SmoothRamp(.25f, .8f, part)) / 3);
            var place = new Vector3(
                x * (2.2f + 1.6f * t) + .4f * MathF.Sin(t * 9),
                MathF.Max(.04f, height),
                -4 + 7.5f * t + .5f * Noise.Smooth(i * .7f, k * .6f, 3)
            );
            // The sixth power keeps the middle dense and fades only near the sides: .98 at x = .5,
            // .74 at .8, 0 at 1. The ramps below do the same for top and foot.
            var edge = 1 - MathF.Pow(MathF.Abs(x), 6);
            return new Vertex(
                place,
                Vector3.Normalize(new Vector3(0, .7f, .7f)),
                new Vector2(x * .9f, t * 1.7f),
                default,
                Rgba.From(Vector3.One, edge * Maths.SmoothRamp(1, .82f, t) * Maths.SmoothRamp(0, .05f, t))
            );
        }
    }
}
