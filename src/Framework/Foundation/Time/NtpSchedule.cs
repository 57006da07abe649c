namespace Vantor.Util;

/// <summary>Decides how long to wait until a time server is asked again: longer after failures, and when good answers agree.</summary>
public sealed class NtpSchedule
{
    const float AgreeWithin = 0.2f;
    static readonly float[] Intervals = [60, 120, 180, 360, 720, 1440, 2880];

    readonly float[] recentOffsets = new float[4];
    int nextOffset,
        goodAnswers;

    /// <summary>The seconds until the next query. Asks for another server when it has waited often enough for this one.</summary>
    public float NextDelay(QueryServerCompletedEventArgs result)
    {
        var stable = false;
        if (result is { Succeeded: true, Data: { } answer })
        {
            recentOffsets[nextOffset] = (float)answer.LocalClockOffset;
            nextOffset = (nextOffset + 1) % recentOffsets.Length;
            if (goodAnswers < recentOffsets.Length)
                goodAnswers++;
            else
                stable = recentOffsets.Max() - recentOffsets.Min() <= AgreeWithin;
        }
        else
        {
            nextOffset = goodAnswers = 0;
        }
        var trust = (result.Data?.Stratum, stable) switch
        {
            (null, _) => 0,
            (1, false) => 3,
            (1, true) => 4,
            (2, false) => 2,
            (2, true) => 3,
            (_, false) => 0,
            (_, true) => 2,
        };
        var index = trust + result.FailureCount;
        if (index >= Intervals.Length)
        {
            result.SkipServer = true;
            index = 0;
        }
        return Intervals[index];
    }
}
