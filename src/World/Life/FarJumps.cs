using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Fish that jump far off. They keep out of the water that is cast into, where a leap marks a hotspot.</summary>
public static class FarJumps
{
    /// <summary>The fish's length in metres, larger than life so that it can be seen from the boat.</summary>
    const float Length = 1.15f;

    /// <summary>How far away, in metres, and how far to the side, in degrees, a jump is still in the picture.</summary>
    const float Farthest = 62,
        Widest = 38;

    public static SceneObject Make(LakePlace place, LakeGround ground, FishModel species)
    {
        var spots = FindSpots(place.Cast, ground);
        var jumps = new SceneObject("FarJumps");
        if (spots.Length > 0)
            jumps.Add(
                new LeapingFish
                {
                    Fish = new SceneObject(
                        "Jumper",
                        new FishRenderer(species) { Passes = DrawPass.Picture | DrawPass.Reflection },
                        new FishAnimator()
                    ),
                    Spots = spots,
                    Rest = (place.Life.Jumps.X, place.Life.Jumps.Y),
                    Size = Length / species.Body.Length,
                    SplashSize = 3.6f,
                }
            );
        return jumps;
    }

    /// <summary>Open water beside the fan of casts and beyond it.</summary>
    public static Vector3[] FindSpots(CastFan fan, LakeGround ground)
    {
        var spots = new List<Vector3>();
        for (var bearing = -Widest; bearing <= Widest + 8; bearing += 3)
        for (var distance = 18f; distance < Farthest; distance += 4)
        {
            var spot = Vector3.Transform(Vector3.UnitZ * distance, Maths.Yaw(bearing));
            var isOutside = MathF.Abs(bearing) > fan.Spread / 2 + 4 || distance > fan.MaxDistance + 1;
            if (isOutside && ground.ToShore(spot.X, spot.Z) < -4)
                spots.Add(spot);
        }
        return [.. spots];
    }
}
