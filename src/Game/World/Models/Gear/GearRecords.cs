using Vantor.Engine;

/// The records of all tackle.
public static class GearRecords
{
    static SortedDictionary<string, LureBody>? lures;

    static GearRecords() => FreshStart.Add(static () => lures = null);

    public static IReadOnlyDictionary<string, LureBody> Lures => lures ??= ModelRecords.Read<LureBody>("gear/lures");
}
