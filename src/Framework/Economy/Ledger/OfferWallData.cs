using Vantor.Util;

namespace Vantor.Saving;

/// <summary>What an offer wall has credited on one device. It tells running totals that do not begin at zero.</summary>
public abstract class OfferWallData : ReflectionSerializable
{
    /// <summary>The last total that the offer wall told.</summary>
    public SecureValue ZeroValue = 0;
    public SecureValue Earned = 0;

    /// <summary>Takes a new total and returns by how much it grew.</summary>
    internal int SetTotal(int total)
    {
        var credited = Math.Max(0, total - ZeroValue);
        Earned = Counter.Add(Earned, credited);
        ZeroValue = Math.Max(ZeroValue, total);
        return credited;
    }

    internal void Merge(OfferWallData other) =>
        (Earned, ZeroValue) = (Math.Max(Earned, other.Earned), Math.Max(ZeroValue, other.ZeroValue));

    public override bool Equals(object? obj) =>
        obj is OfferWallData other && other.GetType() == GetType() && ZeroValue.Equals(other.ZeroValue) && Earned.Equals(other.Earned);

    public override int GetHashCode() => ZeroValue.GetHashCode() ^ Earned.GetHashCode();

    public override string ToString() => $"[{GetType().Name}: ZeroValue={ZeroValue}, Earned={Earned}]";
}
