/*
 * Models four animals by adding simple shapes to a `MeshBuilder` that the caller passes in and may
 * already have filled. Bodies are tubes given by a path with a radius at each point; heads, ears
 * and eyes are mostly balls pushed into them, so the parts overlap and are not joined. Paired
 * parts come from loops over a mirrored x. Where a last step changes finished corners, a mark
 * taken beforehand keeps it off what the mesh held earlier.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Beasts that one sees from the boat, looking along +z.</summary>
static class Animals
{
    /// <summary>A brown bear that stands in the shallows and waits.</summary>
    public static void Bear(MeshBuilder mesh)
    {
        Vector3 fur = Hex("#7A4E2C"),
            light = Hex("#A87744"),
            dark = Hex("#4A2E1C");
        // Taken before the first part, so that the shading at the end covers the whole bear and
        // nothing added earlier.
        var from = mesh.Mark;
        // Runs from the rump to the neck. Path and radii go together by index, so a new point
        // needs a radius too, and the colours picked by index move along.
        mesh.Tube(
            [
                new Vector3(0, .95f, -.95f),
                new Vector3(0, 1.05f, -.6f),
                new Vector3(0, 1.08f, 0),
                new Vector3(0, 1.22f, .45f),
                new Vector3(0, 1.12f, .8f),
                new Vector3(0, 1, 1.05f),
            ],
            [.12f, .42f, .48f, .50f, .36f, .22f],
            11,
            i => i is 2 or 3 ? light : fur
        );
        // The feet start at -.3, below the waterline, and are dark. The upper ends at height 1 lie
        // deep in the body, which hides the joint; `x * .9f` leans the legs inwards a little.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-.27f, -.62f), (.27f, -.62f), (-.27f, .55f), (.27f, .55f)])
            mesh.Tube(
                [new Vector3(x, -.3f, z + .05f), new Vector3(x, .35f, z), new Vector3(x * .9f, 1, z)],
                [.15f, .15f, .24f],
                7,
                i => i == 0 ? dark : fur
            );
        mesh.Ball(new Vector3(0, 1, 1.22f), new Vector3(.25f, .23f, .26f), 9, 6, _ => fur);
        // Starts at z 1.35 inside the head, whose ball reaches to 1.48, and ends in a dark nose.
        mesh.Tube([new Vector3(0, .94f, 1.35f), new Vector3(0, .90f, 1.58f)], [.13f, .085f], 7, i => i == 0 ? light : dark);
        // One x serves two parts: the ears sit at .18 and the eyes at .55 of that, about .1 from
        // the middle.
        foreach (var x in (ReadOnlySpan<float>)[-.18f, .18f])
        {
            mesh.Ball(new Vector3(x, 1.22f, 1.13f), new Vector3(.07f, .08f, .04f), 6, 4, _ => dark);
            mesh.Ball(new Vector3(x * .55f, 1.04f, 1.44f), new Vector3(.025f), 5, 3, _ => Hex("#141414"));
        }
        // `open` goes from .7 at a height of -.2 and below to 1 at .9 and above, so it is lowest
        // at the feet and belly.
        mesh.Change(from, v => v.With(open: .7f + .3f * Maths.SmoothRamp(-.2f, .9f, v.Position.Y)));
    }

    /// <summary>The parts of a hippo that stand out of the water.</summary>
    public static void Hippo(MeshBuilder mesh)
    {
        Vector3 skin = Hex("#7E6A70"),
            light = Hex("#B08C8C"),
            dark = Hex("#4E4048");
        // Centred just below the water: the back reaches up to .29, while the rest of the ball
        // stays under.
        mesh.Ball(new Vector3(0, -.05f, -1), new Vector3(.62f, .34f, .95f), 12, 6, t => Mix(light, skin, t));
        // The radius dips to .24 and swells again to .30, which sets the broad muzzle off from the
        // skull. The last two points are the light ones.
        mesh.Tube(
            [
                new Vector3(0, .02f, -.15f),
                new Vector3(0, .12f, .12f),
                new Vector3(0, .10f, .42f),
                new Vector3(0, .06f, .72f),
                new Vector3(0, .04f, .90f),
            ],
            [.26f, .30f, .24f, .30f, .18f],
            11,
            i => i > 2 ? light : skin
        );
        foreach (var x in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Ball(new Vector3(x * .17f, .36f, .22f), new Vector3(.085f, .09f, .09f), 7, 5, _ => skin);
            // The eye's centre is about .08 from that of the bump before it, close to the bump's
            // radius, so roughly half of it shows. Moving one means moving the other.
            mesh.Ball(new Vector3(x * .22f, .38f, .28f), new Vector3(.035f), 5, 3, _ => Hex("#1C1416"));
            mesh.Ball(new Vector3(x * .22f, .42f, .02f), new Vector3(.06f, .10f, .04f), 6, 4, _ => light);
            mesh.Ball(new Vector3(x * .13f, .33f, .74f), new Vector3(.07f, .05f, .07f), 6, 4, _ => dark);
        }
    }

    /// <summary>An alligator on its way, as much of it as floats.</summary>
    public static void Alligator(MeshBuilder mesh)
    {
        Vector3 back = Hex("#4E5A38"),
            dark = Hex("#333C28"),
            pale = Hex("#8A8E5E");
        // From the tip of the tail to the neck. Odd and even points take turns in colour, which
        // gives the bands.
        mesh.Tube(
            [
                new Vector3(0, -.04f, -2),
                new Vector3(0, 0, -1.2f),
                new Vector3(0, .02f, -.3f),
                new Vector3(0, .02f, .5f),
                new Vector3(0, .03f, .95f),
            ],
            [.03f, .14f, .30f, .28f, .17f],
            10,
            i => i % 2 == 0 ? back : dark
        );
        // The snout begins at z .9, before the body ends at .95, and is slightly wider there, so
        // no gap opens at the neck.
        mesh.Tube(
            [new Vector3(0, .05f, .9f), new Vector3(0, .07f, 1.2f), new Vector3(0, .03f, 1.55f), new Vector3(0, .04f, 1.86f)],
            [.18f, .17f, .11f, .10f],
            9,
            i => i > 1 ? pale : back
        );
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Ball(new Vector3(side * .10f, .23f, 1.14f), new Vector3(.055f, .06f, .07f), 7, 5, _ => back);
            mesh.Ball(new Vector3(side * .14f, .24f, 1.17f), new Vector3(.025f), 5, 3, _ => Hex("#F2C14A"));
            mesh.Ball(new Vector3(side * .045f, .13f, 1.84f), new Vector3(.03f), 5, 3, _ => dark);
            // A row of eleven spikes on each side of the back, .22 apart from z -1.5 to .7. They
            // are tallest at i = 7, where they go from .15 to .32; at i = 0 they go from .066 to
            // .166, following the body as it thins towards the tail. The upper ring is .03 further
            // back, so they lean towards the tail.
            for (var i = 0; i < 11; i++)
                mesh.Loft(
                    [
                        MeshBuilder.Ring(new Vector3(side * .09f, .15f - .012f * MathF.Abs(i - 7), -1.5f + i * .22f), .045f, .07f, 4),
                        MeshBuilder.Ring(new Vector3(side * .09f, .32f - .022f * MathF.Abs(i - 7), -1.53f + i * .22f), .006f, .01f, 4),
                    ],
                    (_, _) => dark,
                    smooth: false
                );
        }
    }

    /// <summary>The flukes of a diving whale, and the end of its back.</summary>
    public static void Whale(MeshBuilder mesh)
    {
        Vector3 dark = Hex("#2C3E4C"),
            pale = Hex("#C8D6DA");
        // Rises from 1.2 below the water to 2.6 above it and thins from a radius of 1 to .2, where
        // the flukes sit.
        mesh.Tube(
            [new Vector3(0, -1.2f, -2.4f), new Vector3(0, .2f, -1.5f), new Vector3(0, 1.5f, -.8f), new Vector3(0, 2.6f, -.35f)],
            [1.0f, .62f, .34f, .20f],
            10,
            _ => dark
        );
        // Taken after the back, so that the change of normals below applies to the flukes alone.
        var from = mesh.Mark;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // `root` and `notch` have an x of 0 and are shared by both halves, so these meet in
            // the middle without a gap. The root lies inside the end of the back.
            Vector3 root = new(0, 2.5f, -.35f),
                notch = new(0, 3, -.15f),
                tip = new(side * 2.3f, 3.35f, .2f),
                front = new(side * 1.1f, 2.65f, -.35f),
                back = new(side * 1.1f, 3.3f, 0);
            var (a, b) = side > 0 ? (front, back) : (back, front);
            foreach (var (p, q, r) in new[] { (root, a, b), (root, b, notch), (a, tip, b) })
            {
                // The flukes have no thickness. The same triangle is added again with its corners
                // in reverse order, so that it has a face to either side, one dark and one pale.
                mesh.Triangle(p, q, r, side > 0 ? dark : pale);
                mesh.Triangle(p, r, q, side > 0 ? pale : dark);
            }
        }
        // Leans the normals upwards, so that the two faces of a sheet no longer point in exactly
        // opposite directions.
        mesh.Change(from, v => v.With(v.Normal + Up(.4f)));
    }
}
