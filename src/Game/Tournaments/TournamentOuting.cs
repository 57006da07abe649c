using Vantor.Saving;

/// A tournament outing under way. The outing keeps its state here, so every save has it, and a later start can go on with it.
public sealed class TournamentOuting : ReflectionSerializable
{
    /// Of the place that was fished last.
    public string Location = "";

    /// The outing's day, and when the tournament ends.
    public DateTime Day,
        Ends;

    /// Seconds.
    public float TimeElapsed,
        TimeAdded;
    public int TimeAddedCount,
        RecastCount;
    public long Score;
    public List<SavableFishEntry> Fish = [];

    /// Ids of those that are paid for.
    [Optional]
    public List<string> Lines = [];

    /// By its number among the fish, what each one that counts is ordered by.
    public Dictionary<int, double> Values = [];
}
