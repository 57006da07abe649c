using Vantor.Saving;

namespace Halvik;

/// <summary>A fish without its species, for the save. Greater means bigger for its kind: the species does not matter.</summary>
public sealed class SavableFishEntry : IComparable<SavableFishEntry>, IEquatable<SavableFishEntry>
{
    public string FishID = "";
    public FishSize.Level Level;
    public float Scale;

    /// <summary>How long the fish takes to be worth its reward, when it is kept.</summary>
    [Optional]
    public float RewardMultiplierTime = 1;

    public SavableFishEntry() { }

    public SavableFishEntry(FishEntry fish)
    {
        (FishID, Level, Scale) = (fish.ReferenceFish?.ID ?? "", fish.Size.FishLevel, fish.Size.FishScale);
        RewardMultiplierTime = fish.ReferenceFish?.RewardMultiplierTime[fish] ?? 1;
    }

    /// <summary>The fish with its species, which is null when the catalogue no longer has it.</summary>
    public FishEntry ToFishEntry() => new(VeveduZoz.Instance.Fish.Get(FishID), new(Level, Scale));

    public int CompareTo(SavableFishEntry? other) => other == null ? 1 : (Level, Scale).CompareTo((other.Level, other.Scale));

    public static bool operator >(SavableFishEntry a, SavableFishEntry b) => a.CompareTo(b) > 0;

    public static bool operator <(SavableFishEntry a, SavableFishEntry b) => a.CompareTo(b) < 0;

    public bool Equals(SavableFishEntry? other) => other != null && (FishID, Level, Scale).Equals((other.FishID, other.Level, other.Scale));

    public override bool Equals(object? obj) => Equals(obj as SavableFishEntry);

    public override int GetHashCode() => HashCode.Combine(FishID, Level, Scale);

    public override string ToString() =>
        $"[SavableFishEntry: FishID={FishID}, Level={Level}, Scale={Scale}, RewardMultiplierTime={RewardMultiplierTime}]";
}
