/*
 * Exercises interface widgets and two text utilities by building small scenes and comparing their
 * state with exact expected values. The widget tests put a canvas into the persistent scene; those
 * that depend on time or motion then advance it by stepping the world. Countdown tests build their
 * timers through one helper, which records finish events in a list they share. The utility tests
 * call static methods directly and need no scene.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik.Tests;

public class ScreenWidgetTests : CleanTest
{
    readonly List<string> told = [];

    /// <summary>
    /// The handler is attached before the target date is set, so a timer that is already past its
    /// date still has its finish recorded.
    /// </summary>
    CountdownTimer Make(TimeSpan left, string expired = "")
    {
        var timer = new CountdownTimer { ExpiredMessage = expired };
        timer.OnCountdownFinished += () => told.Add("finished");
        timer.ToDate = GameTime.Now + left;
        Scenes.Persistent.Add(new Canvas { new Text("", 40) { Components = { timer } } });
        return timer;
    }

    /// <summary>Waits until just after the game clock's next whole second.</summary>
    static void WaitForSecond()
    {
        // Only the change of second ends the loop, so game time must advance with each step; the
        // two extra steps let timers react to the new second.
        var second = GameTime.Now.Second;
        while (GameTime.Now.Second == second)
            World.Step();
        World.Step(2);
    }

    [Fact]
    public void A_widget_takes_the_place_of_one_under_another_parent()
    {
        var (model, copy) = (new Panel(0) { At = Place.TopLeft(30, 20), Size = new(200, 80) }, new Panel(0) { At = Place.Fill() });
        Scenes.Persistent.Add(
            new Canvas
            {
                model,
                new Panel(0)
                {
                    At = Place.BottomRight(50, 50),
                    Size = new(600, 400),
                    Children = { copy },
                },
            }
        );
        // The parents differ in size and corner, so equal local offsets would not be enough; the
        // centres are compared in window space.
        copy.Box.CopyRectTransform(model.Box);
        Assert.Equal(model.Size, copy.Size);
        Assert.Equal(0, (model.Box.CenterInWindow - copy.Box.CenterInWindow).Length(), 1e-4f);
    }

    [Fact]
    public void Countdowns_tick_together_and_end_once()
    {
        var (day, soon, past) = (Make(new TimeSpan(1, 1, 1, 1)), Make(TimeSpan.Zero, "Ready"), Make(TimeSpan.FromSeconds(-5), "Over"));
        // Days fold into hours: 1 day and 1 hour give 25. A countdown at exactly zero still shows
        // its time, while one five seconds past has already ended.
        Assert.Equal(["25:01:01", "0:00:00", "Over"], new[] { day, soon, past }.Select(timer => timer.Timer!.Value));
        Assert.Equal(["finished"], told);
        // Countdowns follow GameTime, which keeps running at a time scale of zero.
        Clock.TimeScale = 0;
        WaitForSecond();
        Assert.Equal(["25:01:00", "Ready", "Over"], new[] { day, soon, past }.Select(timer => timer.Timer!.Value));
        Assert.Equal(["finished", "finished"], told);

        day.Enabled = false;
        WaitForSecond();
        Assert.Equal("25:01:00", day.Timer!.Value);
        day.Enabled = true;
        // Enabling refreshes the text at once, without a world step.
        Assert.Equal("25:00:59", day.Timer.Value);
        // The unclosed brace makes this an invalid composite format, so the text is shown as it
        // stands.
        day.Format = "{0} hours {";
        WaitForSecond();
        Assert.Equal("{0} hours {", day.Timer.Value);
    }

    [Fact]
    public void A_countdown_that_begins_anew_when_it_ends_goes_on()
    {
        var timer = Make(TimeSpan.Zero);
        timer.OnCountdownFinished += () => timer.ToDate = GameTime.Now + TimeSpan.FromSeconds(10);
        WaitForSecond();
        WaitForSecond();
        Assert.Equal("0:00:09", timer.Timer!.Value);
    }

    [Theory]
    [InlineData(-1, "-1 B")]
    [InlineData(1023, "1,023 B")]
    [InlineData(1536, "1.5 KB")]
    [InlineData(1L << 40, "1.0 TB")]
    [InlineData(long.MaxValue, "8.0 EB")]
    public void Data_sizes_have_the_largest_unit_that_fits(long bytes, string text) =>
        Assert.Equal(text, DataSizeUtil.FormatDataSize(bytes));

    [Fact]
    public void Names_with_bad_words_are_refused_and_fish_are_not()
    {
        GameFeatures.Register();
        // Assert.All passes on an empty collection, so the list must be shown to have entries
        // first.
        Assert.NotEmpty(SwearFilter.BadWords);
        Assert.All(SwearFilter.BadWords, word => Assert.False(SwearFilter.CheckIfAllowed($"Old{word.ToUpper()}y")));
        Assert.All(FishBodies.All.Values, fish => Assert.True(SwearFilter.CheckIfAllowed(fish.Name), fish.Name));
    }

    [Fact]
    public void A_quick_swipe_turns_one_page_and_never_beyond_the_first()
    {
        var snap = new HorizontalScrollSnap();
        var view = new ScrollView(new Row(0), sideways: true) { Size = new(400, 100), Components = { snap } };
        for (var i = 0; i < 3; i++)
            view.Children.Add(new Column { Size = new(400, 100) });
        Scenes.Persistent.Add(new Canvas { view });
        World.Step();

        Assert.Equal(1, PageAfter(-900));
        Assert.Equal(1, PageAfter(10));
        Assert.Equal(0, PageAfter(900));
        Assert.Equal(0, PageAfter(900));

        // Calls build on the page left by the previous one. Three 400-wide pages in a 400-wide
        // view leave 800 to scroll, so page 1 is position 0.5, doubled to 1.
        float PageAfter(float swipe)
        {
            view.Velocity = new(swipe, 0);
            snap.OnEndDrag();
            World.Step(120);
            return MathF.Round(view.Position.X * 2, 2);
        }
    }

    [Fact]
    public void Long_lists_make_rows_as_they_are_needed()
    {
        var rows = new LazyScrollViewContentGenerator();
        var list = new ScrollView { Size = new(400, 100), Components = { rows } };
        Scenes.Persistent.Add(new Canvas { list });
        rows.Initialize(
            new ListBasedContentProvider<SceneObject>(Enumerable.Range(0, 12).Select<int, Func<SceneObject>>(_ => () => new Text("Row")))
        );
        Assert.Equal(7, list.Children.Count());
        rows.ScrollViewScrolled(.5f);
        Assert.Equal(7, list.Children.Count());
        rows.ScrollViewScrolled(0);
        // Reaching position 0 adds up to three rows: 7 become 10, then the last two make 12.
        Assert.Equal(10, list.Children.Count());
        rows.ScrollViewScrolled(0);
        Assert.Equal(12, list.Children.Count());
        Assert.False(rows.AddContent());
    }
}
