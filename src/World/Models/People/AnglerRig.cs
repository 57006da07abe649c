using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Puts an angler's bones where a stance wants them: feet stay where they are, hands reach the rod, cloth follows late.</summary>
public sealed class AnglerRig
{
    /// <summary>How much larger than life the head is, so that the face can be seen.</summary>
    const float HeadSize = 1.15f;

    /// <summary>From the neck to above the hat, in metres; the head stays upright when the body leans.</summary>
    const float HeadHeight = .48f;

    /// <summary>Where the left hand takes the hat by its brim, seen from the hat's joint.</summary>
    static readonly Vector3 Brim = new(-.200f, -.045f, .070f);

    /// <summary>Degrees that a lifted hat leans back for each metre.</summary>
    const float LeanOfHat = 150;

    readonly Matrix4x4[] bones = new Matrix4x4[Skeleton.Bones];
    AnglerStance late;
    float hatTilt,
        netSwing,
        lastLean,
        lastYaw;
    bool isFirst = true;

    /// <summary>For each bone the transform from the mesh as it was built to where the bone is now.</summary>
    public ReadOnlySpan<Matrix4x4> Bones => bones;

    /// <summary>The rod's grip: where it is, and how it is held.</summary>
    public Vector3 Grip { get; private set; }
    public Quaternion GripRotation { get; private set; }
    public Vector3 LeftGrip { get; private set; }

    static Vector3 Joint(Bone bone) => Skeleton.Joints[(int)bone];

    static Matrix4x4 TurnX(float degrees) => Matrix4x4.CreateRotationX(degrees * Maths.ToRadians);

    static Matrix4x4 TurnY(float degrees) => Matrix4x4.CreateRotationY(degrees * Maths.ToRadians);

    static Matrix4x4 TurnZ(float degrees) => Matrix4x4.CreateRotationZ(degrees * Maths.ToRadians);

    /// <summary>Moves a bone by a turn about its joint, which then lies at `place`.</summary>
    void Set(Bone bone, in Matrix4x4 turn, Vector3 place) =>
        bones[(int)bone] = Matrix4x4.CreateTranslation(-Joint(bone)) * turn * Matrix4x4.CreateTranslation(place);

    /// <summary>Where the waist is in a stance.</summary>
    static Vector3 Waist(in AnglerStance stance) => new(stance.HipX, Joint(Bone.Chest).Y + stance.HipY, stance.HipZ);

    /// <summary>Where a shoulder is in a stance: 1 is the right one, -1 the left one.</summary>
    public static Vector3 Shoulder(in AnglerStance stance, int side) => OnChest(stance, Joint(side > 0 ? Bone.RightArm : Bone.LeftArm));

    /// <summary>The point above the hat in a stance.</summary>
    public static Vector3 Crown(in AnglerStance stance) => OnChest(stance, Joint(Bone.Head)) + new Vector3(0, HeadHeight, 0);

    static Vector3 OnChest(in AnglerStance stance, Vector3 point) =>
        Vector3.Transform(point - Joint(Bone.Chest), Upper(stance)) + Waist(stance);

    static Matrix4x4 Upper(in AnglerStance stance) => TurnX(stance.Lean) * TurnZ(stance.Roll) * TurnY(stance.Yaw);

    public void Solve(in AnglerStance stance, float breath, float seconds)
    {
        if (isFirst)
        {
            late = stance;
            lastLean = stance.Lean;
            lastYaw = stance.Yaw;
            isFirst = false;
        }
        late = AnglerStance.Mix(late, stance, 1 - MathF.Exp(-seconds / .07f));
        var upper = Upper(stance);
        var waist = Waist(stance) + new Vector3(0, breath * .004f, 0);
        Set(Bone.Hips, TurnY(stance.HipYaw), new Vector3(stance.HipX, Joint(Bone.Hips).Y + stance.HipY, stance.HipZ));
        Set(Bone.Chest, upper, waist);
        Set(Bone.Hem, Upper(late), waist);
        SolveHead(stance, seconds);

        var way = stance.RodWay;
        var grip = stance.PalmsUp ? OpenHand(1, stance.Wave) : AlongRod(way);
        var hand = SolveLimb(Bone.RightArm, 1, stance.Hand, new Vector3(.75f, -.75f, -.15f));
        Set(Bone.RightHand, grip, hand);
        (Grip, GripRotation) = (hand, Quaternion.CreateFromRotationMatrix(grip));

        var onRod = hand - way * .235f;
        // Reaching across to the rod, the elbow goes round the chest.
        var elbow = Vector3.Lerp(new(-.7f, -.5f, .6f), new(-.7f, -.8f, -.1f), stance.LeftFree);
        var free = Vector3.Lerp(stance.Left, Vector3.Transform(Joint(Bone.Hat) + Brim, bones[(int)Bone.Hat]), stance.AtHat);
        var left = SolveLimb(Bone.LeftArm, -1, Vector3.Lerp(onRod, free, stance.LeftFree), elbow);
        Set(
            Bone.LeftHand,
            stance.AtHat > .5f ? TurnY(-30)
                : stance.PalmsUp ? OpenHand(-1, stance.Wave)
                : grip,
            left
        );
        LeftGrip = left;
        SolveLeg(Bone.RightThigh, 1);
        SolveLeg(Bone.LeftThigh, -1);
    }

    static Matrix4x4 AlongRod(Vector3 way)
    {
        var right = Vector3.Normalize(Vector3.UnitX - way * way.X);
        var up = Vector3.Cross(way, right);
        return new(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, way.X, way.Y, way.Z, 0, 0, 0, 0, 1);
    }

    /// <summary>Turns a hand so that the fingers point ahead and the palm up; while it waves, the fingers up and the palm ahead.</summary>
    static Matrix4x4 OpenHand(int side, float wave) =>
        TurnY(-90 * side) * Matrix4x4.CreateFromAxisAngle(Vector3.Normalize(new Vector3(0, 1, 1)), side * wave * MathF.PI);

    void SolveHead(in AnglerStance stance, float seconds)
    {
        var chest = bones[(int)Bone.Chest];
        // Eyes stay on the water while the body turns.
        var head = TurnX(stance.HeadPitch - stance.Lean * .75f) * TurnY(stance.HeadYaw - stance.Yaw * .8f);
        bones[(int)Bone.Head] = About(Bone.Head, Matrix4x4.CreateScale(HeadSize) * head) * chest;
        if (seconds > 0)
        {
            hatTilt += (Math.Clamp((stance.Lean - lastLean) / seconds * .05f, -14, 14) - hatTilt) * (1 - MathF.Exp(-seconds * 12));
            netSwing += (Math.Clamp((stance.Yaw - lastYaw) / seconds * .09f, -34, 34) - netSwing) * (1 - MathF.Exp(-seconds * 7));
        }
        (lastLean, lastYaw) = (stance.Lean, stance.Yaw);
        bones[(int)Bone.Hat] =
            About(Bone.Hat, TurnX(-6 - hatTilt - LeanOfHat * stance.HatLift) * TurnZ(-3))
            * Matrix4x4.CreateTranslation(0, stance.HatLift, 0)
            * bones[(int)Bone.Head];
        bones[(int)Bone.Tail] = About(Bone.Tail, TurnX(hatTilt * 1.5f + stance.Lean * .5f) * TurnZ(netSwing * .8f)) * bones[(int)Bone.Head];
        bones[(int)Bone.Net] = About(Bone.Net, TurnX(3 + MathF.Abs(netSwing) * .3f) * TurnZ(-6 + netSwing)) * bones[(int)Bone.Hips];
    }

    static Matrix4x4 About(Bone bone, in Matrix4x4 turn) =>
        Matrix4x4.CreateTranslation(-Joint(bone)) * turn * Matrix4x4.CreateTranslation(Joint(bone));

    /// <summary>Shoulder, elbow and hand; the elbow points to the pole. Answers where the hand really got to.</summary>
    Vector3 SolveLimb(Bone arm, int side, Vector3 target, Vector3 pole)
    {
        var shoulder = Vector3.Transform(Joint(arm), bones[(int)Bone.Chest]);
        var elbow = Bend(shoulder, ref target, Skeleton.UpperArm, Skeleton.Forearm, pole, out var hinge);
        var restingHinge = new Vector3(0, -side, 0);
        var along = new Vector3(side, 0, 0);
        Set(arm, FromBasis(along, restingHinge, elbow - shoulder, hinge), shoulder);
        Set(arm + 1, FromBasis(along, restingHinge, target - elbow, hinge), elbow);
        return target;
    }

    void SolveLeg(Bone thigh, int side)
    {
        var hip = Vector3.Transform(Joint(thigh), bones[(int)Bone.Hips]);
        var ankle = new Vector3(.155f * side, Joint(thigh + 2).Y, -side * .05f + .01f);
        var knee = Bend(hip, ref ankle, Skeleton.Thigh, Skeleton.Shin, new Vector3(.15f * side, 0, 1), out var hinge);
        Set(thigh, FromBasis(-Vector3.UnitY, Vector3.UnitX, knee - hip, hinge), hip);
        Set(thigh + 1, FromBasis(-Vector3.UnitY, Vector3.UnitX, ankle - knee, hinge), knee);
        Set(thigh + 2, TurnY(14 * side), ankle);
    }

    /// <summary>The middle joint of two bones that reach from a to b; b comes nearer when it is out of reach.</summary>
    static Vector3 Bend(Vector3 a, ref Vector3 b, float first, float second, Vector3 pole, out Vector3 hinge)
    {
        var way = b - a;
        var length = MathF.Max(way.Length(), 1e-4f);
        way /= length;
        var most = (first + second) * .997f;
        if (length > most)
        {
            length = most;
            b = a + way * most;
        }
        length = MathF.Max(length, MathF.Abs(first - second) + .02f);
        var along = (first * first - second * second + length * length) / (2 * length);
        var aside = MathF.Sqrt(MathF.Max(0, first * first - along * along));
        var towards = Vector3.Normalize(pole - way * Vector3.Dot(pole, way));
        hinge = -Vector3.Cross(way, towards);
        return a + way * along + towards * aside;
    }

    /// <summary>The turn that brings one direction and hinge to another.</summary>
    static Matrix4x4 FromBasis(Vector3 along, Vector3 hinge, Vector3 newAlong, Vector3 newHinge)
    {
        newAlong = Vector3.Normalize(newAlong);
        newHinge = Vector3.Normalize(newHinge - newAlong * Vector3.Dot(newHinge, newAlong));
        return Matrix4x4.Transpose(Rows(along, hinge)) * Rows(newAlong, newHinge);

        static Matrix4x4 Rows(Vector3 a, Vector3 b)
        {
            var c = Vector3.Cross(a, b);
            return new Matrix4x4(a.X, a.Y, a.Z, 0, b.X, b.Y, b.Z, 0, c.X, c.Y, c.Z, 0, 0, 0, 0, 1);
        }
    }
}
