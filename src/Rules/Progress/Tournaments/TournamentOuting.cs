using Vantor.Saving;

/// <summary>
/// A tournament outing under way. The outing keeps its state here, so every save has it, and a later start can go on with it.
/// </summary>
public sealed class TournamentOuting : ReflectionSerializable
{
    /// <summary>Of the place that was fished last.</summary>
    public string Location = "";

    /// <summary>The outing's day, and when the tournament ends.</summary>
    public DateTime Day,
        Ends;

    /// <summary>Seconds.</summary>
    public float TimeElapsed,
        TimeAdded;
    public int TimeAddedCount,
        RecastCount;
    public long Score;
    public List<SavableFishEntry> Fish = [];

    /// <summary>Ids of those that are paid for.</summary>
    [Optional]
    public List<string> Lines = [];

    /// <summary>By its number among the fish, what each one that counts is ordered by.</summary>
    public Dictionary<int, double> Values = [];
}
