using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// How an angler stands at one moment: what an animator would set by hand; the limbs follow. Degrees and metres,
/// x to the right, y up, z ahead. Yaw turns to the right, lean forward, roll to the left.
/// </summary>
public record struct AnglerStance
{
    public float HipYaw,
        HipX,
        HipY,
        HipZ,
        Yaw,
        Lean,
        Roll;

    /// <summary>Where the right hand is.</summary>
    public Vector3 Hand;

    /// <summary>The rod's angles in degrees: upwards, where 90 is straight up and more than that backwards, and to the side.</summary>
    public float RodUp,
        RodSide;

    /// <summary>How far the left hand has let go of the rod, and where it is then.</summary>
    public float LeftFree;
    public Vector3 Left;

    /// <summary>Whether the hands are open under a catch, palms up, and how far they have turned from there to waving, 0 to 1.</summary>
    public bool PalmsUp;
    public float Wave;
    public float HeadYaw,
        HeadPitch;

    /// <summary>How far the left hand holds the brim of the hat, and how high it lifts it, in metres.</summary>
    public float AtHat,
        HatLift;

    public static AnglerStance Mix(in AnglerStance a, in AnglerStance b, float t) =>
        new()
        {
            HipYaw = float.Lerp(a.HipYaw, b.HipYaw, t),
            HipX = float.Lerp(a.HipX, b.HipX, t),
            HipY = float.Lerp(a.HipY, b.HipY, t),
            HipZ = float.Lerp(a.HipZ, b.HipZ, t),
            Yaw = float.Lerp(a.Yaw, b.Yaw, t),
            Lean = float.Lerp(a.Lean, b.Lean, t),
            Roll = float.Lerp(a.Roll, b.Roll, t),
            Hand = Vector3.Lerp(a.Hand, b.Hand, t),
            RodUp = float.Lerp(a.RodUp, b.RodUp, t),
            RodSide = float.Lerp(a.RodSide, b.RodSide, t),
            LeftFree = float.Lerp(a.LeftFree, b.LeftFree, t),
            Left = Vector3.Lerp(a.Left, b.Left, t),
            HeadYaw = float.Lerp(a.HeadYaw, b.HeadYaw, t),
            HeadPitch = float.Lerp(a.HeadPitch, b.HeadPitch, t),
            AtHat = float.Lerp(a.AtHat, b.AtHat, t),
            HatLift = float.Lerp(a.HatLift, b.HatLift, t),
        };

    public readonly Vector3 RodWay
    {
        get
        {
            var (sin, cos) = MathF.SinCos(RodUp * Maths.ToRadians);
            return Vector3.Normalize(new Vector3(RodSide, sin, cos));
        }
    }
}

/// <summary>One cast, from the first lift of the rod to the line in the water.</summary>
public static class CastMotion
{
    /// <summary>Seconds: the rod is fully back, the lure leaves, the angler stands still again.</summary>
    public const float Back = .56f,
        Release = .855f,
        End = 2.9f;

    static readonly float[] Times = [0, .22f, Back, .66f, .80f, .92f, 1.10f, 1.50f, 2.20f, End];

    static readonly Curve HipYaw = Line(0, 6, 17, 10, -10, -14, -12, -7, -2, 0),
        HipX = Line(0, .02f, .04f, .03f, -.02f, -.04f, -.04f, -.02f, 0, 0),
        HipY = Line(0, -.01f, -.045f, -.05f, -.01f, -.005f, -.035f, -.025f, 0, 0),
        HipZ = Line(0, -.03f, -.09f, -.05f, .06f, .10f, .10f, .06f, .01f, 0),
        Yaw = Line(24, 27, 34, 30, -6, -22, -24, -8, 16, 24),
        Lean = Line(3, -1, -12, -11, 7, 17, 21, 12, 5, 3),
        Roll = Line(0, -2, -7, -6, 2, 5, 5, 2, 0, 0),
        HandX = Line(.21f, .27f, .41f, .42f, .33f, .23f, .18f, .19f, .20f, .21f),
        HandY = Line(1.18f, 1.28f, 1.56f, 1.63f, 1.69f, 1.56f, 1.34f, 1.25f, 1.20f, 1.18f),
        HandZ = Line(.44f, .38f, -.02f, 0, .28f, .50f, .58f, .52f, .46f, .44f),
        RodUp = Line(46, 66, 138, 148, 128, 60, 22, 26, 40, 46),
        // With the rod over the shoulder the left arm would have to reach through the chest: it lets go.
        LeftFree = Line(0, .9f, 1, 1, 1, 1, .8f, .15f, 0, 0),
        RodSide = Line(.10f, .14f, .34f, .36f, .20f, .10f, .06f, .08f, .10f, .10f);

    public static AnglerStance At(float time) =>
        new()
        {
            HipYaw = HipYaw.Evaluate(time),
            HipX = HipX.Evaluate(time),
            HipY = HipY.Evaluate(time),
            HipZ = HipZ.Evaluate(time),
            Yaw = Yaw.Evaluate(time),
            Lean = Lean.Evaluate(time),
            Roll = Roll.Evaluate(time),
            Hand = new Vector3(HandX.Evaluate(time), HandY.Evaluate(time), HandZ.Evaluate(time)),
            RodUp = RodUp.Evaluate(time),
            RodSide = RodSide.Evaluate(time),
            LeftFree = LeftFree.Evaluate(time),
            Left = new Vector3(-.24f, 1.14f, .30f + HipZ.Evaluate(time)),
        };

    /// <summary>A line through the values that never overshoots them.</summary>
    static Curve Line(params float[] values)
    {
        var keys = new CurveKey[Times.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var tangent = 0f;
            if (i > 0 && i < keys.Length - 1)
            {
                var (before, after) = (Rise(i - 1), Rise(i));
                tangent = before * after <= 0 ? 0 : 2 * before * after / (before + after);
            }
            keys[i] = new CurveKey(Times[i], values[i], tangent, tangent);
        }
        return new Curve(keys);

        float Rise(int i) => (values[i + 1] - values[i]) / (Times[i + 1] - Times[i]);
    }
}
