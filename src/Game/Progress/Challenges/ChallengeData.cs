using Vantor.Saving;

/// An attempt at the challenge of a lake location.
[SerializationInclusionStrategy(InclusionStrategyLevel.None, InclusionStrategyLevel.All)]
public sealed class ChallengeData : ReflectionSerializable
{
    public string ChallengeID = "";

    /// When the first and the latest fish of the attempt were caught, by the device's clock.
    public DateTime StartDate;
    public DateTime UpdatedDate;

    /// Seconds of outing time spent on it.
    public float ElapsedTime;

    /// The outing's time up to which `ElapsedTime` has counted.
    [DoNotSerialize] public float LastGameTime;

    /// Those that count, in the order of the catches.
    public List<SavableFishEntry> FishCaught = [];

    public ChallengeData() { }
    public ChallengeData(Challenge? challenge) => Challenge = challenge;

    /// Null when the catalogue has lost it.
    public Challenge? Challenge
    {
        get => VeveduZoz.Instance.Challenges.Get(ChallengeID);
        set => ChallengeID = value?.ID ?? "";
    }

    public override bool Validate()
    {
        FishCaught ??= [];
        return !string.IsNullOrEmpty(ChallengeID);
    }

    public override bool HasNontrivialData() => !string.IsNullOrEmpty(ChallengeID) || FishCaught.Count > 0;

    public override bool DiffersFrom(ReflectionSerializable? other) =>
        other is not ChallengeData data
        || ChallengeID != data.ChallengeID || StartDate != data.StartDate || UpdatedDate != data.UpdatedDate
        || !FishCaught.SequenceEqual(data.FishCaught);

    public override string ToString() =>
        $"[ChallengeData: Challenge={Challenge}, Fish={{{string.Join(", ", FishCaught)}}}, StartDate={StartDate}, UpdatedDate={UpdatedDate}]";
}
