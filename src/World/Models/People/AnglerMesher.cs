/*
 * Builds an angler's mesh from a body's proportions, together with the bones that move its corners
 * and a second set of corners with open hands. Build runs the Add methods on one MeshBuilder: a
 * part notes the mark where it starts, picks a patch of the clothes picture, adds its shapes and
 * then hangs everything since the mark on one or two bones. Those bones travel packed in the
 * corners' Extra field until Separate turns them into SkinWeight records. The fists have to come
 * last, because Separate finds them at the end of the index list to work out the open-handed
 * corners.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What a corner of the mesh hangs on: two bones, and the second one's share.</summary>
public readonly record struct SkinWeight(byte First, byte Second, float Share);

/// <summary>
/// An angler's mesh as it was built, with the bones that move it, and the same corners with open hands. Shared by all who look alike.
/// </summary>
public sealed record AnglerMesh(MeshData Mesh, SkinWeight[] Weights, Vertex[] OpenHanded);

/// <summary>Builds a person, upright with the arms held out, looking along +z.</summary>
public sealed class AnglerMesher
{
    /// <summary>
    /// Hang writes this into Extra.Y beside the packed bones in Extra.X, and Separate leaves it
    /// there when it clears X.
    /// </summary>
    const float Gloss = .04f;

    readonly MeshBuilder mesh = new() { Extra = default };
    readonly AnglerBody body;

    AnglerMesher(AnglerBody body) => this.body = body;

    /// <summary>
    /// The fists and the open hands must be added in the same order, left before right, as Separate
    /// pairs their corners by position alone. The open hands get a builder of their own, so that
    /// they add no triangles to the mesh. A new body part belongs before the fists.
    /// </summary>
    public static AnglerMesh Build(AnglerBody body)
    {
        var mesher = new AnglerMesher(body);
        mesher.AddTorso();
        mesher.AddHead();
        mesher.AddHat();
        mesher.AddArm(1, Bone.RightArm);
        mesher.AddArm(-1, Bone.LeftArm);
        mesher.AddLeg(Bone.RightThigh);
        mesher.AddLeg(Bone.LeftThigh);
        mesher.AddNet();
        mesher.AddFist(-1, Bone.LeftHand);
        mesher.AddFist(1, Bone.RightHand);
        var open = new AnglerMesher(body);
        open.AddOpenHand(-1, Bone.LeftHand);
        open.AddOpenHand(1, Bone.RightHand);
        return Separate(mesher.mesh.Build(), open.mesh.Build());
    }

    /// <summary>The bones travel through the builder in the part of a corner that the shader does not read.</summary>
    static AnglerMesh Separate(MeshData mesh, MeshData openHands)
    {
        // The vertices are changed in place through the ref; a plain local would be a copy, and
        // the packed bones would stay in the mesh.
        var weights = new SkinWeight[mesh.Vertices.Length];
        for (var i = 0; i < weights.Length; i++)
        {
            ref var vertex = ref mesh.Vertices[i];
            // Undoes Code: the cast drops the fraction, the low five bits are the first bone, the
            // bits above them the second, and the fraction is the share. For example 163.25 gives
            // code 163, so first 163 & 31 = 3, second 163 >> 5 = 5 and share .25.
            var code = (int)vertex.Extra.X;
            weights[i] = new SkinWeight((byte)(code & 31), (byte)(code >> 5), vertex.Extra.X - code);
            vertex.Extra = vertex.Extra with { X = 0 };
        }
        // The fists were added last, and have the same triangles as the open hands.
        Vertex[] open = [.. mesh.Vertices];
        // The same place in both index lists names the same corner, so each fist vertex can be
        // overwritten with its open counterpart in the copy. This holds as long as both hands have
        // equal numbers of sections, path points and sides; otherwise corners would be paired
        // wrongly or the lookup would run out of range.
        var fists = mesh.Indices.AsSpan()[^openHands.Indices.Length..];
        for (var i = 0; i < fists.Length; i++)
            open[fists[i]] = openHands.Vertices[openHands.Indices[i]];
        return new AnglerMesh(mesh, weights, open);
    }

    /// <summary>
    /// Packs two bones and a share into one float: bones 3 and 5 with share .25 give 3 + 160 + .25
    /// = 163.25. The share stops at .996, since a full 1 would carry into the first bone's number.
    /// The first bone must stay below 32, or it would spill into the second.
    /// </summary>
    static float Code(Bone first, Bone second, float share) => (int)first + 32 * (int)second + Math.Clamp(share, 0, .996f);

    /// <summary>
    /// Hangs everything from the mark to the end of what has been built so far, replacing earlier
    /// bones. Call it after the part is complete and before the next part begins. Naming the same
    /// bone twice makes the share irrelevant.
    /// </summary>
    void Hang(int from, Bone bone) => mesh.Change(from, v => v with { Extra = new Vector2(Code(bone, bone, 0), Gloss) });

    /// <summary>Hands over from one bone to the next around a joint.</summary>
    void Hang(int from, Bone first, Bone second, Func<Vector3, float> share) =>
        mesh.Change(from, v => v with { Extra = new Vector2(Code(first, second, share(v.Position)), Gloss) });

    static Vector3 White(int ring, int corner) => Vector3.One;

    /// <summary>
    /// A level section of the body at height y, with half width x and half depth z, moved forward
    /// by `ahead`. Using 24 corners throughout lets rings of one loft be joined corner to corner.
    /// </summary>
    static Vector3[] Ring(float y, float x, float z, float ahead = 0) => MeshBuilder.Ring(new Vector3(0, y, ahead), x, z, 24, 2.3f);

    void AddTorso()
    {
        // The build factors scale widths, while depths stay the same but for the bust. Shoulders
        // of .9 give a bust of .1 * .16 = .016, which at height 1.22 moves the ring .0112 forward
        // and deepens it by .0096; shoulders of 1 or more give none.
        var (s, w, h) = (body.Shoulders, body.Waist, body.Hips);
        // A woman's chest stands out a little.
        var bust = MathF.Max(0, 1 - s) * .16f;
        var from = mesh.Mark;
        // Towards the neck the shoulder factor is halved, then dropped, so that the collar fits a
        // neck and head that do not vary with the shoulders. The open ends are covered by the
        // trousers below and the neck above, which both overlap them.
        mesh.Loft(
            [
                Ring(.885f, .172f * h, .130f),
                Ring(.94f, .176f * h, .134f),
                Ring(1.03f, .158f * w, .120f),
                Ring(1.13f, .166f * (s + w) / 2, .126f, .002f),
                Ring(1.22f, .182f * s, .132f + bust * .6f, bust * .7f),
                Ring(1.30f, .190f * s, .130f + bust * .5f, bust * .5f),
                Ring(1.365f, .186f * (1 + s) / 2, .116f),
                Ring(1.41f, .150f * (1 + s) / 2, .098f),
                Ring(1.445f, .092f, .080f, .002f),
                Ring(1.468f, .066f, .066f, .004f),
                Ring(1.485f, .069f, .070f, .004f),
            ],
            White,
            caps: false
        );
        WrapTorso(from);
        // Below .96 the corners follow the hips, above 1.10 the chest, and the waist between them
        // bends smoothly.
        Hang(from, Bone.Hips, Bone.Chest, p => Maths.SmoothRamp(.96f, 1.10f, p.Y));
        mesh.Change(from, v => v with { Colour = Rgba.From(Vector3.One, .72f + .28f * Maths.SmoothRamp(.86f, 1.0f, v.Position.Y)) });

        // The vest hangs free below the waist and swings after the body.
        from = mesh.Mark;
        // These rings are wider than the torso at the same heights, for instance .200 against .172
        // near the hips, so the cloth can swing without sinking into the body at once.
        mesh.Loft(
            [Ring(.915f, .200f * h, .152f), Ring(.93f, .203f * h, .155f), Ring(1.03f, .176f * w, .134f), Ring(1.10f, .174f * w, .131f)],
            White,
            caps: false
        );
        WrapTorso(from);
        // The rig turns the hem by a delayed stance. Handing over to the chest by 1.10 keeps the
        // vest's upper edge in place on the torso while its lower edge trails.
        Hang(from, Bone.Hem, Bone.Chest, p => Maths.SmoothRamp(1.0f, 1.10f, p.Y));

        // The vest's pockets.
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            // The upper pockets move forward with the bust, or a fuller chest would swallow them.
            // The lower ones lie beneath the rings that the bust changes and follow the waist's
            // width instead. The turn, mirrored by side, lays them along the curve of the body.
            Pocket(new Vector3(side * .098f * s, 1.235f, .126f + bust), new Vector3(.088f, .085f, .030f), side * 24);
            Pocket(new Vector3(side * .112f * w, 1.060f, .110f), new Vector3(.100f, .105f, .036f), side * 32);
        }
        // A patch stays set for whatever is added next, so it has to be chosen anew after the
        // pockets, which leave it on metal.
        mesh.Uv = Wardrobe.Patch(Cloth.Trousers);
        from = mesh.Mark;
        mesh.Loft(
            [Ring(.842f, .05f * h, .055f), Ring(.852f, .105f * h, .090f), Ring(.885f, .160f * h, .120f), Ring(.965f, .164f * h, .126f)],
            White
        );
        Hang(from, Bone.Hips);
        mesh.Uv = Wardrobe.Patch(Cloth.Skin);
        from = mesh.Mark;
        mesh.Tube([new(0, 1.41f, .002f), new(0, 1.46f, .006f), new(0, 1.52f, .008f)], [.060f, .053f, .054f], 14, _ => Vector3.One * .94f);
        Hang(from, Bone.Chest, Bone.Head, p => Maths.SmoothRamp(1.42f, 1.50f, p.Y));
    }

    /// <summary>
    /// A box, a flap and a button, whose offsets are turned with the pocket so that they stay
    /// together. With a depth of .030 the flap's front lies .68 * .030 = .0204 ahead of the middle
    /// and the button's centre at .72 * .030 = .0216, so the button shows.
    /// </summary>
    void Pocket(Vector3 at, Vector3 size, float turn)
    {
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180);
        var from = mesh.Mark;
        mesh.Uv = Wardrobe.Patch(Cloth.Vest);
        mesh.Box(at, size, Vector3.One * .95f, rotation, .012f);
        mesh.Uv = Wardrobe.Patch(Cloth.Trim);
        mesh.Box(
            at + Vector3.Transform(new Vector3(0, size.Y * .36f, size.Z * .18f), rotation),
            new Vector3(size.X * 1.05f, size.Y * .36f, size.Z),
            Vector3.One,
            rotation,
            .010f
        );
        mesh.Uv = Wardrobe.Patch(Cloth.Metal);
        mesh.Ball(
            at + Vector3.Transform(new Vector3(0, size.Y * .26f, size.Z * .72f), rotation),
            new Vector3(.0065f, .0065f, .004f),
            8,
            5,
            _ => Vector3.One
        );
        // The height tells the two rows apart: those at 1.235 go with the chest, those at 1.060
        // with the swinging hem. A single bone keeps each pocket stiff.
        Hang(from, at.Y > 1.15f ? Bone.Chest : Bone.Hem);
    }

    /// <summary>Lays the torso's part of the picture around the body; triangles across the seam at the back are kept whole.</summary>
    void WrapTorso(int from)
    {
        // Corners arrive three to a triangle, and the first one's u is the reference for the other
        // two. If the first has .98 and the next .03, the next becomes 1.03, so the triangle spans
        // .05 of the picture instead of running backwards across nearly all of it. The mark must
        // therefore lie on a triangle's start.
        var corner = 0;
        var first = 0f;
        mesh.Change(
            from,
            v =>
            {
                var uv = Wardrobe.Torso(v.Position);
                if (corner++ % 3 == 0)
                    first = uv.X;
                else if (uv.X - first > .5f)
                    uv.X -= 1;
                else if (first - uv.X > .5f)
                    uv.X += 1;
                return v with { Uv = uv };
            }
        );
    }

    void AddHead()
    {
        var from = mesh.Mark;
        mesh.Uv = Wardrobe.Patch(Cloth.Skin);
        // A ponytail goes with a jaw 5% narrower. The rings from 1.558 up are left alone, so the
        // hat and hair fit either head.
        var narrow = body.HairStyle == HairStyle.Ponytail ? .95f : 1;
        mesh.Loft(
            [
                Ring(1.446f, .022f, .022f, .052f),
                Ring(1.452f, .042f * narrow, .040f, .046f),
                Ring(1.468f, .060f * narrow, .066f, .030f),
                Ring(1.492f, .078f * narrow, .086f, .018f),
                Ring(1.522f, .091f * narrow, .100f, .010f),
                Ring(1.558f, .099f, .109f, .006f),
                Ring(1.595f, .103f, .113f, .002f),
                Ring(1.635f, .100f, .111f),
                Ring(1.668f, .084f, .094f),
                Ring(1.692f, .054f, .062f),
                Ring(1.703f, .014f, .016f),
            ],
            White
        );
        // This must run while the head's loft is the last thing built; the nose, ears and hair
        // added afterwards keep their own patches.
        MapFace(from);
        // The nose and the ears.
        mesh.Uv = Wardrobe.Patch(Cloth.Skin);
        // The nose's path runs close to the face's surface, so the rear half of the tube is
        // buried. At height 1.546 its front reaches .1135 + .0185 = .132, nearly 2 cm beyond the
        // face.
        mesh.Tube(
            [
                new(0, 1.532f, .108f),
                new(0, 1.538f, .112f),
                new(0, 1.546f, .1135f),
                new(0, 1.558f, .111f),
                new(0, 1.574f, .107f),
                new(0, 1.592f, .103f),
            ],
            [.004f, .0150f, .0185f, .0165f, .0120f, .006f],
            14,
            i =>
                Vector3.One
                * (
                    i == 0 ? .86f
                    : i == 1 ? .94f
                    : 1
                )
        );
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            mesh.Ball(new Vector3(side * .105f, 1.562f, .002f), new Vector3(.013f, .030f, .020f), 10, 7, _ => Vector3.One * .96f);
        // The hair takes no mark of its own; the Hang that follows covers it together with the
        // head, nose and ears.
        AddHair();
        Hang(from, Bone.Head);
        if (body.HairStyle != HairStyle.Ponytail)
            return;
        // A fresh mark after the head has been hung lets the ponytail and its band swing on their
        // own bone without changing the head's.
        from = mesh.Mark;
        mesh.Uv = Wardrobe.Patch(Cloth.Hair);
        mesh.Tube(
            [
                new(0, 1.595f, -.098f),
                new(0, 1.610f, -.135f),
                new(0, 1.570f, -.168f),
                new(0, 1.490f, -.180f),
                new(0, 1.410f, -.172f),
                new(0, 1.350f, -.160f),
            ],
            [.020f, .030f, .037f, .034f, .024f, .004f],
            12,
            i => Vector3.One * (i % 2 == 0 ? .94f : 1.05f)
        );
        mesh.Uv = Wardrobe.Patch(Cloth.Band);
        mesh.Loop(new Vector3(0, 1.606f, -.122f), .027f, .007f, new Vector3(0, .35f, -1), Vector3.One, 14);
        Hang(from, Bone.Tail);
    }

    /// <summary>The face lies flat on the front of the head; what looks back is plain skin.</summary>
    void MapFace(int from)
    {
        // Two passes are needed, because Change hands over one corner at a time but the choice
        // depends on all three. A triangle with any corner at or behind z = .012 stays plain skin
        // as a whole; mixing both kinds of coordinates would smear the picture across it.
        var triangle = new Vertex[3];
        var corner = 0;
        var front = new List<bool>();
        mesh.Change(
            from,
            v =>
            {
                triangle[corner % 3] = v;
                if (++corner % 3 == 0)
                    front.Add(triangle.All(c => c.Position.Z > .012f));
                return v;
            }
        );
        corner = 0;
        // Starts counting again from the same mark, so corners 0 to 2 read the first answer, 3 to
        // 5 the second, and so on.
        mesh.Change(from, v => front[corner++ / 3] ? v with { Uv = Wardrobe.Face(v.Position) } : v);
    }

    /// <summary>
    /// The rings are set back so that the hair vanishes into the face and shows behind. At height
    /// 1.58 it reaches from -.122 to .086 in z, while the head there spans roughly -.11 to .115.
    /// </summary>
    void AddHair()
    {
        mesh.Uv = Wardrobe.Patch(Cloth.Hair);
        var low = body.HairStyle == HairStyle.Ponytail ? 1.50f : 1.515f;
        mesh.Loft(
            [
                Ring(low, .080f, .070f, -.034f),
                Ring(low + .025f, .102f, .092f, -.026f),
                Ring(1.58f, .111f, .104f, -.018f),
                Ring(1.63f, .109f, .106f, -.012f),
                Ring(1.68f, .082f, .086f, -.008f),
                Ring(1.712f, .030f, .032f, -.006f),
            ],
            (ring, corner) =>
                Vector3.One
                * (
                    ring == 0 ? .82f
                    : corner % 2 == 0 ? .95f
                    : 1.05f
                )
        );
        // The hair over the forehead, under the hat.
        mesh.Tube(
            [
                new(-.092f, 1.640f, .050f),
                new(-.055f, 1.664f, .084f),
                new(0, 1.672f, .096f),
                new(.055f, 1.664f, .084f),
                new(.092f, 1.640f, .050f),
            ],
            [.012f, .019f, .021f, .019f, .012f],
            8,
            i => Vector3.One * (i % 2 == 0 ? 1.04f : .96f)
        );
        // Strands beside the ears.
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            mesh.Tube(
                [new(side * .099f, 1.650f, .045f), new(side * .104f, 1.600f, .040f), new(side * .100f, 1.545f, .036f)],
                [.014f, .015f, .006f],
                8,
                _ => Vector3.One
            );
    }

    void AddHat()
    {
        var from = mesh.Mark;
        // The hat sits low on the brow.
        var base0 = Skeleton.Joints[(int)Bone.Hat] - new Vector3(0, .020f, 0);
        if (body.Hat == HatStyle.Straw)
        {
            mesh.Uv = Wardrobe.Patch(Cloth.Hat);
            // The hat's outline runs from the head out below the brim, and back above it.
            Crown(
                [
                    (-.006f, .100f, .108f),
                    (-.018f, .150f, .160f),
                    (-.042f, .222f, .235f),
                    (-.031f, .236f, .249f),
                    (-.014f, .200f, .210f),
                    (.006f, .134f, .143f),
                ],
                (ring, corner) => ring < 4 ? .80f : 1 + .03f * (corner % 2)
            );
            // The crown starts at .056 although the brim's loft ended at .006; the band bridges
            // that gap. The last ring, a millimetre in radius, closes the top, as Crown adds no
            // caps.
            Crown(
                [(.056f, .123f, .131f), (.112f, .113f, .120f), (.140f, .088f, .094f), (.136f, .030f, .045f), (.134f, .001f, .001f)],
                (_, corner) => 1 + .03f * (corner % 2)
            );
            mesh.Uv = Wardrobe.Patch(Cloth.Band);
            Crown([(.004f, .134f, .143f), (.010f, .1325f, .1415f), (.050f, .1295f, .1385f), (.058f, .1235f, .1315f)], (_, _) => 1);
            // Curls the brim up at the sides with the square of the distance: x = .12 rises by
            // .005, and x = .236 by about .019. The feather is added afterwards and so is not
            // bent.
            mesh.Change(
                from,
                v => v with { Position = v.Position + new Vector3(0, .020f * MathF.Pow(MathF.Abs(v.Position.X) / .24f, 2), 0) }
            );
            mesh.Uv = Wardrobe.Patch(Cloth.Feather);
            mesh.Tube(
                [
                    base0 + new Vector3(.128f, .035f, -.03f),
                    base0 + new Vector3(.163f, .105f, -.07f),
                    base0 + new Vector3(.172f, .175f, -.13f),
                ],
                [.006f, .017f, .003f],
                6,
                _ => Vector3.One
            );
        }
        else
        {
            mesh.Uv = Wardrobe.Patch(Cloth.Hat);
            Crown(
                [
                    (-.002f, .100f, .108f),
                    (-.014f, .136f, .146f),
                    (-.046f, .186f, .198f),
                    (-.040f, .194f, .206f),
                    (-.005f, .150f, .160f),
                    (.012f, .126f, .136f),
                ],
                (ring, _) => ring < 3 ? .82f : 1
            );
            Crown(
                [(.044f, .121f, .130f), (.098f, .108f, .116f), (.110f, .092f, .100f), (.112f, .020f, .024f), (.112f, .001f, .001f)],
                (_, _) => 1
            );
            mesh.Uv = Wardrobe.Patch(Cloth.Band);
            // Spans the gap between the brim, which ends at .012, and the crown, which begins at
            // .044.
            Crown([(.011f, .1265f, .1365f), (.014f, .1270f, .1370f), (.042f, .1230f, .1320f), (.046f, .1205f, .1295f)], (_, _) => 1);
        }
        // The inside, which is seen when the hat is lifted.
        mesh.Uv = Wardrobe.Patch(Cloth.HatShade);
        // The rings run from the top down, opposite to the crown's, which turns the triangles
        // inwards. They lie below the top of either hat, at .134 and .112, so one lining serves
        // both.
        Crown([(.104f, .001f, .001f), (.102f, .085f, .092f), (.050f, .112f, .120f), (-.012f, .108f, .116f)], (_, _) => .72f);
        Hang(from, Bone.Hat);

        // Heights count from base0, and each ring has 28 corners. A caller that wants a closed end
        // must finish with a tiny ring.
        void Crown((float Y, float X, float Z)[] rings, Func<int, int, float> shade) =>
            mesh.Loft(
                [.. rings.Select(ring => MeshBuilder.Ring(base0 + new Vector3(0, ring.Y, 0), ring.X, ring.Z, 28))],
                (ring, corner) => Vector3.One * shade(ring, corner),
                caps: false
            );
    }

    /// <summary>
    /// Relies on the arm, forearm and hand following one another in Bone. Multiplying by side makes
    /// distances positive on both sides, and At turns them back: a left elbow at x = -.45 is
    /// handled as .45 and placed at -.45 again.
    /// </summary>
    void AddArm(int side, Bone arm)
    {
        var shoulder = Skeleton.Joints[(int)arm];
        var elbow = Skeleton.Joints[(int)arm + 1].X * side;
        var wrist = Skeleton.Joints[(int)arm + 2].X * side;
        var slim = body.Shoulders < 1 ? .88f : 1;
        Vector3 At(float x) => shoulder with { X = side * x };

        var from = mesh.Mark;
        mesh.Uv = Wardrobe.Patch(Cloth.Shirt);
        // Round about the joint, so that the shoulder keeps its shape however the arm is held.
        var start = shoulder.X * side;
        // Before slimming, the first four rings lie 6.2 to 6.4 cm from the joint, for example
        // √(.038² + .052²) = .064, which makes a ball that can turn in place.
        Limb(
            [
                start - .062f,
                start - .056f,
                start - .038f,
                start - .010f,
                start + .03f,
                start + .10f,
                start + .20f,
                elbow - .02f,
                elbow + .02f,
                elbow + .07f,
                elbow + .115f,
            ],
            [.006f, .030f, .052f, .063f, .065f, .062f, .059f, .057f, .057f, .056f, .056f],
            i => i is 5 or 7 or 9 ? .965f : 1
        );
        mesh.Uv = Wardrobe.Patch(Cloth.Cuff);
        // The cuff is wider than the sleeve's end at elbow + .115 and hides it. The bare forearm
        // starts further in, at elbow + .08, so no gap opens between them.
        Limb([elbow + .095f, elbow + .100f, elbow + .128f, elbow + .132f], [.060f, .064f, .063f, .054f], _ => 1);
        mesh.Uv = Wardrobe.Patch(Cloth.Skin);
        Limb([elbow + .08f, elbow + .14f, wrist - .03f, wrist + .015f], [.046f, .045f, .032f, .030f], _ => 1);
        // The sleeve, cuff and skin share one blend, 4.5 cm to either side of the elbow, and so
        // bend together.
        Hang(from, arm, arm + 1, p => Maths.SmoothRamp(elbow - .045f, elbow + .045f, p.X * side));

        // Needs as many radii as places; the radius is looked up by the place's index.
        void Limb(ReadOnlySpan<float> places, ReadOnlySpan<float> radii, Func<int, float> shade)
        {
            Span<Vector3> path = stackalloc Vector3[places.Length];
            Span<float> thick = stackalloc float[places.Length];
            for (var i = 0; i < places.Length; i++)
                (path[i], thick[i]) = (At(places[i]), radii[i] * slim);
            mesh.Tube(path, thick, 14, i => Vector3.One * shade(i));
        }
    }

    /// <summary>A hand closed around a rod that points along +z.</summary>
    void AddFist(int side, Bone hand) =>
        AddHand(
            hand,
            side,
            [
                new(-.006f, .002f, .012f, .015f),
                new(.003f, .002f, .028f, .034f),
                new(.014f, .002f, .035f, .043f),
                new(.026f, .002f, .035f, .043f),
                new(.038f, .002f, .028f, .034f),
                new(.046f, .002f, .008f, .010f),
            ],
            [
                new(.030f, -.012f, 0),
                new(.016f, -.037f, 0),
                new(-.012f, -.036f, 0),
                new(-.028f, -.014f, 0),
                new(-.024f, .002f, 0),
                new(-.020f, .008f, 0),
            ],
            [new(.024f, .020f, -.024f), new(.010f, .034f, .004f), new(-.006f, .031f, .032f), new(-.009f, .030f, .038f)]
        );

    /// <summary>A hand with the palm up, fingers that bend up around what lies on it, and the thumb held off.</summary>
    void AddOpenHand(int side, Bone hand) =>
        AddHand(
            hand,
            side,
            [
                new(-.026f, 0, .020f, .022f),
                new(-.004f, 0, .035f, .036f),
                new(.022f, -.006f, .031f, .039f),
                new(.052f, -.017f, .022f, .048f),
                new(.090f, -.019f, .017f, .048f),
                new(.108f, -.020f, .006f, .042f),
            ],
            [
                new(.072f, -.021f, 0),
                new(.116f, -.021f, 0),
                new(.137f, -.012f, 0),
                new(.1475f, .006f, 0),
                new(.147f, .031f, 0),
                new(.143f, .039f, 0),
            ],
            [new(.014f, -.012f, -.018f), new(.044f, -.012f, -.054f), new(.062f, .003f, -.083f), new(.063f, .013f, -.090f)]
        );

    /// <summary>
    /// A hand on the right side, 1, or the left one, -1. For the palm: how far out and up its sections are, and their half height and
    /// width. The fingers lie side by side along z.
    /// </summary>
    void AddHand(Bone hand, int side, ReadOnlySpan<Vector4> palm, ReadOnlySpan<Vector3> finger, ReadOnlySpan<Vector3> thumb)
    {
        var from = mesh.Mark;
        mesh.Uv = Wardrobe.Patch(Cloth.Skin);
        // Turns the rings' axis from up to sideways, which makes a section's third number its half
        // height and leaves the fourth along z.
        var outwards = MeshBuilder.FromTo(Vector3.UnitY, new(side, 0, 0));
        var sections = new Vector3[palm.Length][];
        for (var i = 0; i < palm.Length; i++)
            sections[i] = MeshBuilder.Ring(At(palm[i].AsVector3() with { Z = 0 }), palm[i].Z, palm[i].W, 16, 2.4f, outwards);
        mesh.Loft(sections, White);
        // The fingers stand .0215 apart, less than twice their radius of about .0125, so they
        // touch without gaps. The slight rise in shade tells them apart.
        ReadOnlySpan<float> lengths = [.95f, 1, .97f, .84f];
        for (var i = 0; i < 4; i++)
            Finger(finger, -.034f + i * .0215f, [.0125f, .0128f, .0125f, .0120f, .0108f, .0055f], lengths[i], 1.0f + .02f * i);
        Finger(thumb, 0, [.0200f, .0160f, .0130f, .0065f], 1, 1);
        Hang(from, hand);

        // Mirrors x alone, so one set of numbers serves both hands, with the thumb towards the
        // same side in z.
        Vector3 At(Vector3 place) => Skeleton.Joints[(int)hand] + place * new Vector3(side, 1, 1);

        void Finger(ReadOnlySpan<Vector3> places, float aside, ReadOnlySpan<float> radii, float length, float shade)
        {
            // A finger is shortened towards its root, keeping its bend. With length .84, an open
            // fingertip at .143 with its root at .072 ends up at .072 + .071 * .84 = .132.
            Span<Vector3> path = stackalloc Vector3[places.Length];
            for (var i = 0; i < places.Length; i++)
                path[i] = At(Vector3.Lerp(places[0], places[i], length) + new Vector3(0, 0, aside));
            mesh.Tube(path, radii, 10, _ => Vector3.One * shade);
        }
    }

    void AddLeg(Bone thigh)
    {
        var hip = Skeleton.Joints[(int)thigh];
        var knee = Skeleton.Joints[(int)thigh + 1].Y;
        var ankle = Skeleton.Joints[(int)thigh + 2];
        var from = mesh.Mark;
        mesh.Uv = Wardrobe.Patch(Cloth.Trousers);
        Leg(
            [hip.Y + .03f, hip.Y - .05f, hip.Y - .20f, knee + .03f, knee - .03f, knee - .14f, knee - .20f],
            [.086f, .096f, .086f, .071f, .069f, .070f, .068f],
            i => i % 2 == 0 ? 1 : .95f
        );
        mesh.Uv = Wardrobe.Patch(Cloth.Boots);
        // The boot's top is wider than the trouser leg, which runs on inside it down to knee -
        // .20, so the leg stays closed when the knee bends.
        Leg(
            [knee - .125f, knee - .13f, knee - .16f, knee - .17f, ankle.Y + .06f, ankle.Y + .01f],
            [.076f, .084f, .083f, .077f, .066f, .063f],
            i => i < 3 ? 1.25f : 1
        );
        // The limits are given from high to low because the shin lies below: the share is 0 at 5
        // cm above the knee and full at 5 cm below it.
        Hang(from, thigh, thigh + 1, p => Maths.SmoothRamp(knee + .05f, knee - .05f, p.Y));

        from = mesh.Mark;
        // Shoe heights count from the ground, not from the ankle.
        var foot = ankle with { Y = 0 };
        mesh.Loft(
            [
                Shoe(.022f, .056f, .125f, .045f),
                Shoe(.060f, .060f, .128f, .043f),
                Shoe(.095f, .056f, .100f, .022f),
                Shoe(.130f, .058f, .066f, 0),
            ],
            (_, _) => Vector3.One
        );
        mesh.Uv = Wardrobe.Patch(Cloth.Soles);
        // The sole reaches up to .024, past the shoe's lower edge at .022, and is a little wider,
        // so that it shows as a rim.
        mesh.Loft([Shoe(0, .058f, .128f, .045f), Shoe(.024f, .062f, .133f, .045f)], (_, _) => Vector3.One);
        Hang(from, thigh + 2);

        Vector3[] Shoe(float y, float x, float z, float ahead) => MeshBuilder.Ring(foot + new Vector3(0, y, ahead), x, z, 16, 2.5f);

        void Leg(ReadOnlySpan<float> places, ReadOnlySpan<float> radii, Func<int, float> shade)
        {
            Span<Vector3> path = stackalloc Vector3[places.Length];
            for (var i = 0; i < places.Length; i++)
                path[i] = hip with { Y = places[i] };
            mesh.Tube(path, radii, 16, i => Vector3.One * shade(i));
        }
    }

    /// <summary>Adds the landing net, which hangs from the belt, as the sponsors' badges need the back.</summary>
    void AddNet()
    {
        var from = mesh.Mark;
        var at = Skeleton.Joints[(int)Bone.Net];
        Vector3 P(float x, float y, float z) => at + new Vector3(x, y, z);
        mesh.Uv = Wardrobe.Patch(Cloth.Wood);
        // The 21st point is a full turn on from the first, which closes the hoop without caps.
        // Point 10 lies at -.31 + .150 = -.16, just where the handle begins.
        var hoop = new Vector3[21];
        for (var i = 0; i < hoop.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 20);
            hoop[i] = P(sin * .112f, -.31f - cos * .150f, 0);
        }
        Span<float> thick = stackalloc float[21];
        thick.Fill(.0105f);
        mesh.Tube(hoop, thick, 7, _ => Vector3.One, caps: false);
        mesh.Tube([P(0, -.16f, 0), P(0, -.08f, 0), P(0, .02f, 0)], [.013f, .018f, .014f], 8, _ => Vector3.One * 1.1f);
        mesh.Uv = Wardrobe.Patch(Cloth.Mesh);
        for (var i = -3; i <= 3; i++)
        {
            // Dividing by 3.6 rather than 3 keeps the outer wires from shrinking to nothing. At i
            // = 3, w is .833 and the root .553, so the upright wire reaches .081 either way
            // instead of .146. The ends stay just inside the hoop's line, within its thickness,
            // and the middle points lie .035 back to form the bag.
            var w = i / 3.6f;
            var (high, wide) = (.146f * MathF.Sqrt(1 - w * w), .108f * MathF.Sqrt(1 - w * w));
            mesh.Wire([P(w * .110f, -.31f - high, 0), P(w * .088f, -.32f, -.035f), P(w * .110f, -.31f + high, 0)], .0026f, Vector3.One, 4);
            mesh.Wire(
                [P(-wide, -.31f + w * .146f, 0), P(0, -.31f + w * .126f, -.035f), P(wide, -.31f + w * .146f, 0)],
                .0026f,
                Vector3.One,
                4
            );
        }
        Hang(from, Bone.Net);
    }
}
