using System.Numerics;

namespace Halvik;

/// <summary>The box of water around a cast that its free fish live in. Places are in world metres.</summary>
public interface IFishWater
{
    bool Contains(Vector3 place);

    /// <summary>Whether a place is as deep as the box, inside it or beside it.</summary>
    bool IsAtDepth(Vector3 place);

    Vector3 RandomPositionInside(Random chance);
}
