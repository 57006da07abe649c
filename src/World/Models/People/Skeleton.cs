using System.Numerics;

namespace Halvik;

public enum Bone
{
    Hips,
    Chest,
    Head,
    Hat,
    RightArm,
    RightForearm,
    RightHand,
    LeftArm,
    LeftForearm,
    LeftHand,
    RightThigh,
    RightShin,
    RightFoot,
    LeftThigh,
    LeftShin,
    LeftFoot,
    Hem,
    Net,
    Tail,
}

/// <summary>
/// Where the joints are in the mesh as it was built: upright, arms held out to the sides, in metres for a height of 1.75.
/// </summary>
public static class Skeleton
{
    public const int Bones = (int)Bone.Tail + 1;
    public const float UpperArm = .285f,
        Forearm = .265f,
        Thigh = .41f,
        Shin = .40f;

    /// <summary>The joint that each bone turns around.</summary>
    public static readonly Vector3[] Joints = new Vector3[Bones];

    static Skeleton()
    {
        Set(Bone.Hips, 0, .94f, 0);
        Set(Bone.Chest, 0, 1.04f, 0);
        Set(Bone.Hem, 0, 1.04f, 0);
        Set(Bone.Head, 0, 1.475f, .005f);
        Set(Bone.Hat, 0, 1.655f, .01f);
        Set(Bone.Net, -.155f, .99f, -.150f);
        Set(Bone.Tail, 0, 1.60f, -.10f);
        foreach (var (side, arm, thigh) in new[] { (1, Bone.RightArm, Bone.RightThigh), (-1, Bone.LeftArm, Bone.LeftThigh) })
        {
            Set(arm, side * .174f, 1.364f, 0);
            Set(arm + 1, side * (.174f + UpperArm), 1.364f, 0);
            Set(arm + 2, side * (.174f + UpperArm + Forearm), 1.364f, 0);
            Set(thigh, side * .095f, .905f, 0);
            Set(thigh + 1, side * .095f, .905f - Thigh, 0);
            Set(thigh + 2, side * .095f, .905f - Thigh - Shin, 0);
        }

        static void Set(Bone bone, float x, float y, float z) => Joints[(int)bone] = new Vector3(x, y, z);
    }
}
