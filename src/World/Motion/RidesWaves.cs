using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Lets its object float: it goes up and down with the waves and leans with them. It must be a child of an object that stays in
/// place.
/// </summary>
public sealed class RidesWaves : Component
{
    /// <summary>Half the length and half the width of what rests on the water, in metres.</summary>
    public Vector2 Reach { get; init; } = new(1.6f, .7f);

    /// <summary>Metres that somebody aboard can step to the side.</summary>
    public float Gangway { get; init; }

    /// <summary>The height of the sides amidships above the waterline, in metres.</summary>
    public float Rail { get; init; }

    /// <summary>Whether the object lies still, whatever the waves do; it comes to rest within a second.</summary>
    public bool LiesStill { get; set; }

    /// <summary>The turn away from the object's usual heading, in degrees.</summary>
    public float Heading
    {
        get;
        set
        {
            field = value;
            Float();
        }
    }

    /// <summary>Degrees by which the left side is pulled down.</summary>
    public float Heel { get; set; }

    float motion = 1;

    protected override void OnLateUpdate()
    {
        motion = Maths.MoveTowards(motion, LiesStill ? 0 : 1, Clock.DeltaTime);
        Float();
    }

    void Float()
    {
        var (place, heading) = (Object.Parent!.Transform, Maths.Yaw(Heading));
        var (bow, stern) = (HeightAt(0, Reach.X), HeightAt(0, -Reach.X));
        var (left, right) = (HeightAt(-Reach.Y, 0), HeightAt(Reach.Y, 0));
        Transform.LocalPosition = new Vector3(0, (bow + stern + left + right) / 4, 0);
        Transform.LocalRotation =
            heading
            * Maths.Euler(
                -MathF.Atan2(bow - stern, 2 * Reach.X) * .8f * Maths.ToDegrees,
                0,
                MathF.Atan2(right - left, 2 * Reach.Y) * .5f * Maths.ToDegrees + Heel
            );

        float HeightAt(float x, float z)
        {
            var at = place.TransformPoint(Vector3.Transform(new Vector3(x, 0, z), heading));
            return LakeWaves.HeightAt(at.X, at.Z) * motion;
        }
    }
}
