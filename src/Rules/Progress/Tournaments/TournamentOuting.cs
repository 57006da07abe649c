using Vantor.Saving;

namespace Halvik;

/// <summary>
/// A tournament outing under way. The outing keeps its state here, so every save has it, and a later start can go on with it.
/// </summary>
public sealed class TournamentOuting : ReflectionSerializable
{
    /// <summary>The id of the location that was fished last.</summary>
    public string Location = "";

    /// <summary>The outing's day, and when the tournament ends.</summary>
    public DateTime Day,
        Ends;

    /// <summary>The time that has passed, and other times, in seconds.</summary>
    public float TimeElapsed,
        TimeAdded;
    public int TimeAddedCount,
        RecastCount;
    public long Score;
    public List<SavableFishEntry> Fish = [];

    /// <summary>The ids of the lines that are paid for.</summary>
    [Optional]
    public List<string> Lines = [];

    /// <summary>The value by which each fish that counts is ordered, by its number among the fish.</summary>
    public Dictionary<int, double> Values = [];
}
