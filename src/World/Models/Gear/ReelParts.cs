/*
 * Builds the mesh of a reel out of drums, tubes, wires and boxes, spread over three builders so
 * that its parts can be placed apart from each other. What goes into `still` has its place in the
 * reel's own space, while `handle` and `driven` are modelled around their own origins. A public
 * method therefore adds one reel and returns the points where those two origins belong. `Drum`
 * makes the round parts, and `Crank` the handle of the spinning and barrel reels. A builder's
 * `Extra` stays as it was last set, so it has to be set before each change of material.
 */
using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Shapes of the four kinds of reels. Lengths are in spool radii; x is the angler's right, z the way to the rod's tip.</summary>
sealed class ReelParts(MeshBuilder still, MeshBuilder handle, MeshBuilder driven, ReelBody reel)
{
    static readonly Vector3 Dark = new(.13f, .13f, .15f),
        Polished = new(.80f, .82f, .84f);

    readonly Vector3 body = reel.Family.Body,
        spool = reel.Family.Spool,
        knob = reel.Family.Knob,
        accent = reel.Trim.Accent;

    /// <summary>A drum along an axis, from rings of place and radius.</summary>
    static void Drum(MeshBuilder mesh, Vector3 from, Vector3 axis, ReadOnlySpan<float> placeAndRadius, Vector3 colour, int sides = 28)
    {
        // Marks where this drum begins, so that the final transform moves only its own vertices
        // and not the parts added before.
        var start = mesh.Mark;
        var rings = new Vector3[placeAndRadius.Length / 2][];
        for (var i = 0; i < rings.Length; i++)
            rings[i] = MeshBuilder.Ring(
                new Vector3(0, placeAndRadius[2 * i], 0),
                placeAndRadius[2 * i + 1],
                placeAndRadius[2 * i + 1],
                sides
            );
        // Each pair of neighbouring rings is its own band, which keeps the edges between steps
        // sharp. Only the first and last bands ask for caps; with two rings, one band is both.
        for (var i = 0; i + 1 < rings.Length; i++)
        {
            var band = mesh.Mark;
            mesh.Loft([rings[i], rings[i + 1]], (_, _) => colour, caps: i == 0 || i + 2 == rings.Length, smooth: false);
            RoundNormals(mesh, band);
        }
        // Must come last: the rings and `RoundNormals` both count on the drum standing on the Y
        // axis at the origin. It is turned first and moved second, so `from` is where place 0 ends
        // up.
        mesh.Transform(start, Matrix4x4.CreateFromQuaternion(MeshBuilder.FromTo(Vector3.UnitY, axis)) * Matrix4x4.CreateTranslation(from));
    }

    /// <summary>Soft around the drum, sharp between its steps.</summary>
    static void RoundNormals(MeshBuilder mesh, int from) =>
        mesh.Change(
            from,
            static v =>
            {
                // Normals that point almost straight along the axis belong to the flat ends and
                // must stay flat.
                if (MathF.Abs(v.Normal.Y) > .9995f)
                    return v;
                // The tiny offset keeps a vertex on the axis itself from normalizing a zero vector
                // into NaN. The slope along Y is kept and the rest points outward: a normal with Y
                // of .6 gets .8 of the radial direction.
                var round = Vector3.Normalize(new Vector3(v.Position.X, 0, v.Position.Z) + new Vector3(1e-6f, 0, 0));
                return v with
                {
                    Normal = Vector3.Normalize(
                        round * MathF.Sqrt(MathF.Max(0, 1 - v.Normal.Y * v.Normal.Y)) + new Vector3(0, v.Normal.Y, 0)
                    ),
                };
            }
        );

    /// <summary>
    /// Models the handle around the origin, with the hub along `axis`. The arms run along Y, so
    /// `axis` has to lie across Y; the callers pass X. `reach` is the distance from the hub to a
    /// knob.
    /// </summary>
    void Crank(Vector3 axis, float reach, float knobLength, bool twoSided)
    {
        handle.Extra = Tackle.Metal;
        Drum(handle, Vector3.Zero, axis, [0, .17f, .16f, .17f, .20f, .12f], accent, 18);
        var arm = Vector3.UnitY;
        foreach (var side in (ReadOnlySpan<int>)(twoSided ? [1, -1] : [1]))
        {
            handle.Extra = Tackle.Metal;
            handle.Tube(
                [axis * .1f, axis * .16f + arm * (side * reach * .5f), axis * .1f + arm * (side * reach)],
                [.10f, .085f, .08f],
                8,
                _ => Polished
            );
            handle.Extra = Tackle.Painted;
            // The places have to rise along the axis, so `knobLength` must be more than about .17
            // for its .6 share to lie beyond the ring at .10.
            Drum(
                handle,
                axis * .1f + arm * (side * reach),
                axis,
                [.02f, .10f, .10f, .17f, knobLength * .6f, .20f, knobLength, .15f],
                knob,
                16
            );
        }
    }

    /// <summary>Open face, hanging under the rod: spool and rotor look along the rod.</summary>
    public (Vector3 Handle, Vector3 Rotor) Spinning()
    {
        still.Extra = new Vector2(.55f, 0);
        still.Box(new Vector3(0, -.10f, .1f), new Vector3(.30f, .12f, 2.1f), body, null, .05f);
        still.Tube([new(0, -.10f, -.15f), new(0, -.9f, -.3f), new(0, -1.5f, -.5f)], [.17f, .15f, .22f], 12, _ => body);
        still.Ball(new Vector3(0, -1.95f, -.62f), new Vector3(.50f, .66f, .66f), 20, 14, t => body * (.9f + .2f * t));
        still.Extra = Tackle.Metal;
        Drum(still, new Vector3(-.50f, -1.95f, -.62f), -Vector3.UnitX, [-.03f, .40f, .06f, .40f, .09f, .30f], accent);
        // The rotor carries the bail around the spool.
        driven.Extra = new Vector2(.6f, 0);
        // From here on the parts lie around z through the origin; the second returned point lifts
        // them into line with the housing.
        Drum(driven, Vector3.Zero, Vector3.UnitZ, [-.62f, .50f, -.50f, .74f, .08f, .80f, .14f, .74f], body);
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            driven.Tube(
                [new(side * .76f, 0, -.1f), new(side * 1.02f, 0, .3f), new(side * 1.04f, 0, .74f)],
                [.17f, .15f, .11f],
                10,
                _ => body
            );
        driven.Extra = Tackle.Metal;
        var bail = new Vector3[15];
        // Half an ellipse from one arm to the other: it starts at (1.06, 0, .74), is at (0, .86,
        // 1.08) for i = 7 and ends at x = -1.06. The arms end at x = ±1.04 and z = .74, so the
        // wire meets them.
        for (var i = 0; i < bail.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / (bail.Length - 1));
            bail[i] = new Vector3(cos * 1.06f, sin * .86f, .74f + sin * .34f);
        }
        driven.Wire(bail, .045f, Polished);
        // Spool, line and front cap follow each other along z, each starting where the last one
        // ends: .16 to .28, .28 to .86, .86 to 1.14.
        Drum(driven, Vector3.Zero, Vector3.UnitZ, [.16f, .80f, .24f, .84f, .28f, .70f], spool);
        driven.Extra = Tackle.Painted;
        Drum(driven, Vector3.Zero, Vector3.UnitZ, [.28f, .72f, .86f, .70f], new Vector3(.86f, .90f, .82f));
        driven.Extra = Tackle.Metal;
        Drum(driven, Vector3.Zero, Vector3.UnitZ, [.86f, .82f, .96f, .84f, 1.0f, .62f, 1.06f, .40f, 1.14f, .38f], accent);
        Crank(Vector3.UnitX, 1.15f, .56f, false);
        // The handle's point is the housing's centre moved .5 to the right, opposite the cover at
        // x = -.50. Moving the housing means changing both points too.
        return (new Vector3(.5f, -1.95f, -.62f), new Vector3(0, -1.95f, .22f));
    }

    /// <summary>Round or low barrels that sit on the rod, the spool across it.</summary>
    public (Vector3 Handle, Vector3 Rotor) Barrel(float wide, float high, bool lever)
    {
        // The axle's height grows with `high`, being 1.02 at .72. The side plates reach 1.20 *
        // `high` and the axle stands at about 1.42 * `high`, so the plates stay above the rod's
        // axis at any size.
        var up = 1.02f * high / .72f;
        still.Extra = new Vector2(.55f, 0);
        still.Box(new Vector3(0, .08f, 0), new Vector3(.34f, .10f, 2.0f), Polished, null, .04f);
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            still.Extra = new Vector2(lever ? .95f : .6f, 0);
            // The axis points outward on either side, so one list of rings serves both plates,
            // mirrored.
            Drum(
                still,
                new Vector3(side * .62f * wide, up, 0),
                Vector3.UnitX * side,
                [0, high * 1.18f, .16f, high * 1.20f, .26f, high * 1.04f, .32f, high * .6f],
                body
            );
            still.Extra = Tackle.Metal;
            // Starts at .31 where the side plate ends at .32, so the cover sinks in a little and
            // leaves no gap.
            Drum(
                still,
                new Vector3(side * (.62f * wide + .31f), up, 0),
                Vector3.UnitX * side,
                [0, high * .58f, .03f, high * .56f, .05f, high * .3f],
                accent
            );
        }
        still.Extra = Tackle.Metal;
        for (var i = 0; i < 5; i++)
        {
            // The five bars are 1.35 apart in angle, from .35 to 5.75, which leaves a wider
            // opening of about .88 between the last and the first. They run to .66 * `wide` and so
            // end inside the plates, which begin at .62.
            var (sin, cos) = MathF.SinCos(.35f + i * 1.35f);
            still.Wire(
                [
                    new(-.66f * wide, up + sin * high * 1.06f, cos * high * 1.06f),
                    new(.66f * wide, up + sin * high * 1.06f, cos * high * 1.06f),
                ],
                .07f,
                Polished
            );
        }
        driven.Extra = Tackle.Metal;
        // Flanges reach out to .50 * `wide` + .08 and the plates begin at .62 * `wide`, so the two
        // stay apart only while `wide` is above about .67.
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            Drum(
                driven,
                new Vector3(side * .50f * wide, 0, 0),
                Vector3.UnitX * side,
                [0, high * .98f, .06f, high * .96f, .08f, high * .5f],
                spool
            );
        driven.Extra = Tackle.Painted;
        // The wound line fills the space between the flanges, from -.5 to +.5 of `wide`, and stays
        // below their rim: .78 against .98 of `high`.
        Drum(driven, new Vector3(-.5f * wide, 0, 0), Vector3.UnitX, [0, high * .78f, wide, high * .78f], new Vector3(.84f, .88f, .80f));
        if (lever)
        {
            still.Extra = Tackle.Metal;
            still.Tube(
                [
                    new(.62f * wide + .36f, up, 0),
                    new(.62f * wide + .42f, up + high * .8f, .35f),
                    new(.62f * wide + .46f, up + high * 1.25f, .55f),
                ],
                [.10f, .07f, .10f],
                8,
                _ => Dark
            );
        }
        else
        {
            // The star that sets the drag.
            still.Extra = Tackle.Metal;
            for (var i = 0; i < 5; i++)
            {
                // Five spokes, 72 degrees apart. They lie between the side cover, which ends at
                // .36 beyond the plate's start, and the handle's origin at .42.
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5 + .3f);
                still.Tube(
                    [new(.62f * wide + .38f, up, 0), new(.62f * wide + .44f, up + sin * .55f, cos * .55f)],
                    [.09f, .07f],
                    8,
                    _ => accent
                );
            }
        }
        // A lever reel gets one long arm, a star reel two shorter ones opposite each other.
        Crank(Vector3.UnitX, lever ? 1.5f : 1.05f, .5f, !lever);
        return (new Vector3(.62f * wide + .42f, up, 0), new Vector3(0, up, 0));
    }

    /// <summary>A big narrow wheel with holes, under the rod.</summary>
    public (Vector3 Handle, Vector3 Rotor) Fly()
    {
        still.Extra = new Vector2(.7f, 0);
        still.Box(new Vector3(0, -.08f, 0), new Vector3(.30f, .10f, 1.7f), Polished, null, .04f);
        // The stem ends at -.55, just past the top of the frame at -1.65 + 1.18 = -.47, so that
        // the two join.
        still.Tube([new(0, -.1f, 0), new(0, -.55f, 0)], [.20f, .16f], 10, _ => body);
        still.Loop(new Vector3(-.30f, -1.65f, 0), 1.18f, .07f, Vector3.UnitX, body, 40);
        still.Loop(new Vector3(.30f, -1.65f, 0), 1.18f, .07f, Vector3.UnitX, body, 40);
        Drum(still, new Vector3(-.34f, -1.65f, 0), Vector3.UnitX, [0, 1.16f, .05f, 1.16f], body, 40);
        // The whole wheel goes into `handle`, since its knob sits on the wheel itself and there is
        // no crank. Nothing is added to `driven`, which is why the rotor's point is returned as
        // zero.
        handle.Extra = Tackle.Metal;
        foreach (var side in (ReadOnlySpan<float>)[-.24f, .24f])
        {
            handle.Loop(new Vector3(side, 0, 0), 1.08f, .05f, Vector3.UnitX, spool, 40);
            handle.Loop(new Vector3(side, 0, 0), .56f, .05f, Vector3.UnitX, spool, 30);
            for (var i = 0; i < 10; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 10);
                handle.Wire([new(side, sin * .3f, cos * .3f), new(side, sin * 1.06f, cos * 1.06f)], .05f, spool);
            }
        }
        handle.Extra = Tackle.Painted;
        // The wound line lies between the two rims at x = ±.24 and ends below them, at .92 against
        // 1.08.
        Drum(handle, new Vector3(-.22f, 0, 0), Vector3.UnitX, [0, .92f, .44f, .92f], new Vector3(.90f, .62f, .22f), 36);
        handle.Extra = Tackle.Metal;
        Drum(handle, new Vector3(.22f, 0, 0), Vector3.UnitX, [0, .34f, .08f, .34f, .14f, .22f], accent);
        handle.Extra = Tackle.Painted;
        // The knob stands off the centre at y = .80, just outside the right rim, so it circles
        // when the wheel turns about x.
        Drum(handle, new Vector3(.26f, .80f, 0), Vector3.UnitX, [0, .10f, .1f, .13f, .34f, .15f, .42f, .10f], knob, 14);
        return (new Vector3(0, -1.65f, 0), Vector3.Zero);
    }
}
