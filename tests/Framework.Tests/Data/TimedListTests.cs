/*
 * Covers TimedList, which holds entries in order of time and answers questions about a window
 * reaching back from a given moment. A moment of -1 measures the window from the newest entry.
 * Ring builds a list whose texts are their own times, so a result shows which entry was picked.
 */
using Vantor.Util;

namespace Halvik.Tests;

public class TimedListTests : CleanTest
{
    static TimedList<string> Ring(params float[] times)
    {
        var list = new TimedList<string>(20, -1, 0.2f);
        foreach (var time in times)
            Assert.True(list.Add($"{time}", time));
        return list;
    }

    [Fact]
    public void TheFlickOfAFinger()
    {
        var list = Ring(1, 1.25f, 1.5f, 1.75f);
        // The newest time is 1.75, so a window of 0.5 starts at 1.25. Measured from 3 it would
        // start at 2.5, where nothing lies, and the newest entry is returned instead.
        Assert.Equal(("1.25", 1.25), (list.GetOldestElement(0.5f, -1, out var time), time));
        Assert.Equal("1.75", list.GetOldestElement(0.5f, 3));
        Assert.Equal("1.75", list.GetMostRecentElement());
        Assert.True(list.Contains("1.5", 0.3f, -1));
        Assert.False(list.Contains("1", 0.3f, -1));
    }

    [Fact]
    public void TimeNeverRunsBackwards()
    {
        var list = Ring(2, 2);
        // Equal times are accepted, earlier ones refused without changing the list.
        Assert.False(list.Add("x", 0) || list.Add("x", 1.9f));
        Assert.Equal(2, list.Count);
    }

    /// <summary>
    /// Without a maximum the capacity stays at 20; with one, the list grows from 2 to 10 before
    /// overwriting. When ten are held, adding 11 makes 2 the oldest.
    /// </summary>
    [Theory]
    [InlineData(20, -1, 20)]
    [InlineData(2, 10, 10)]
    public void TheOldestEntriesAreOverwritten(int capacity, int maxCapacity, int held)
    {
        var list = new TimedList<int>(capacity, maxCapacity, 0.2f);
        for (var i = 1; i <= 33; i++)
        {
            list.Add(i, i);
            Assert.Equal((Math.Min(i, held), Math.Max(1, i - held + 1)), (list.Count, list.GetOldestElement(100, -1)));
        }
    }

    [Fact]
    public void ClearingForgetsEverything()
    {
        var list = Ring(1, 2, 3);
        list.Clear();
        Assert.True(list.Empty);
        Assert.Equal((null, 0), (list.GetOldestElement(9, -1, out var time), time));
        // False means added, not updated: the "2" from before the clearing is gone.
        Assert.False(list.UpdateOrAdd("2", 4, 9));
        Assert.Equal((1, "2"), (list.Count, list.GetOldestElement(9, -1)));
    }

    [Fact]
    public void UpdatedElementsBecomeTheNewest()
    {
        var list = new TimedList<int>(3, -1, 0);
        for (var i = 1; i <= 4; i++)
            list.Add(i, i);
        // The list holds 2, 3 and 4. The window from 5 starts at 1.5, so 2 is found and moved to
        // the end.
        Assert.True(list.UpdateOrAdd(2, 5, 3.5f));
        // The window from 9 starts at 5.5, so the 3 from time 3 is too old. It is added anew and
        // pushes out the old one, leaving 4, 2, 3.
        Assert.False(list.UpdateOrAdd(3, 9, 3.5f));
        Assert.Equal((3, 4, 3), (list.Count, list.GetOldestElement(100, -1), list.GetMostRecentElement()));
        Assert.True(list.Add(7, 10));
        Assert.Equal(2, list.GetOldestElement(100, -1));
    }
}
