using System.Numerics;

namespace Halvik;

/// <summary>Shows leaping fish from the side: head-on, a far fish would be a dot.</summary>
public static class JumpingFishRotation
{
    /// <summary>A leap that goes more away from the boat than across its view is turned to go across.</summary>
    public static Vector3 SideOn(Vector3 velocity) =>
        MathF.Abs(velocity.X) < MathF.Abs(velocity.Z) ? new Vector3(velocity.Z, velocity.Y, velocity.X) : velocity;
}
