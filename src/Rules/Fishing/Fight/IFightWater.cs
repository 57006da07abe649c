using System.Numerics;

namespace Halvik;

/// <summary>The water that a hooked fish fights in: a fan in front of the boat. Places are in world metres.</summary>
public interface IFightWater
{
    /// <summary>The tip of the fan, from which its distances count.</summary>
    Vector3 Origin { get; }

    /// <summary>The level direction of the fan's middle, one metre long.</summary>
    Vector3 Ahead { get; }
    float MaxDistance { get; }

    /// <summary>The share of `MaxDistance` beyond which a fish turns back.</summary>
    float DangerZoneDistance { get; }

    /// <summary>The share of `MaxDistance` to which a fresh fish first swims out.</summary>
    float FightStartDistance { get; }

    /// <summary>The share of `MaxDistance` within which fish leap.</summary>
    float MaxJumpDistance { get; }

    Vector3 GetMaxLeftEdge();
    Vector3 GetMaxRightEdge();

    /// <summary>Metres of water over the highest ground within a fish's length of that point; negative by the shore.</summary>
    float RoomAt(Vector3 point);

    /// <summary>The room in metres that a fish needs between the ground and the surface.</summary>
    float FishRoom { get; }

    /// <summary>Lifts a fish that would touch the ground, and lowers one that lies in the air.</summary>
    Vector3 KeepFishInWater(Vector3 point);

    /// <summary>
    /// Metres by which a point is above the middle of the depths that such fish keep to, and 0 while it need not turn back.
    /// </summary>
    float StraysFromDepth(Vector3 point, FishDepth depth);
}
