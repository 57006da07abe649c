namespace Vantor.Util;

/// <summary>A clock that can be handed to code which is to be tested at any time of day.</summary>
public interface ITimeSource
{
    DateTime Now { get; }
    bool UsingDeviceTime { get; }
    DateTime BestGuessCurrentDateTime { get; }

    /// <summary>Milliseconds in the foreground since the last start or resume, and over all launches.</summary>
    long AppCurrentSessionTime { get; }
    long AppTotalSessionTime { get; }
}

public sealed class FakeTimeSource : ITimeSource
{
    public DateTime Now { get; set; }
    public bool UsingDeviceTime { get; set; }
    public DateTime BestGuessCurrentDateTime { get; set; }
    public long AppCurrentSessionTime { get; set; }
    public long AppTotalSessionTime { get; set; }
}
