using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests.Fishing;

/// <summary>Strokes as people make them: with a mouse that sets out and arrives gently, at any frame rate.</summary>
public class StrokeTests : LakeTest
{
    /// <summary>A part of the hand's way, with the button held or not.</summary>
    public readonly record struct Leg(bool Held, float X, float Y, float Seconds);

    /// <summary>Seconds between two reports of the mouse.</summary>
    const double Report = .008;

    readonly InputQueue mouse = new();
    double time = 1,
        nextFrame;
    Vector2 hand;
    bool isHeld;
    int swipes;

    void StartCasting()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(JiggingTutorial.Level);
        Game.Tutorials.SetHasSeenTutorial(Tutorial.Jigging, true);
        OpenLake();
        Play("wait-for \"Go fishing\" 5", "press \"Go fishing\"", "wait .5");
    }

    void Move(int framesPerSecond, params Leg[] way)
    {
        foreach (var leg in way)
        {
            if (leg.Held != isHeld)
                mouse.SetButton(isHeld = leg.Held, time);
            var (from, to) = (hand, new Vector2(leg.X, leg.Y));
            for (var end = time + leg.Seconds; time < end; time += Report)
            {
                var left = (float)((end - time) / leg.Seconds);
                mouse.Move(hand = Vector2.Lerp(to, from, left * left * (3 - 2 * left)), time);
                if (time < nextFrame)
                    continue;
                nextFrame = time + 1.0 / framesPerSecond;
                mouse.FeedFrame(time);
                World.Step(1f / framesPerSecond);
            }
            mouse.Move(hand = to, time);
        }
    }

    void CountSwipe(Notification _) => swipes++;

    public static TheoryData<string, int, Leg[]> Swipes =>
        new()
        {
            { "a quick one", 1, [new(true, .4f, .5f, .1f), new(true, .4f, .5f, .2f)] },
            { "a calm one", 1, [new(true, .3f, .5f, .5f)] },
            { "a slow and long one", 1, [new(true, .2f, .5f, 1)] },
            { "a pattern of slow ones", 2, [new(true, .2f, .5f, 1.2f), new(true, .6f, .5f, 1.2f)] },
            { "a bent one", 1, [new(true, .45f, .46f, .2f), new(true, .3f, .45f, .3f), new(true, .2f, .5f, .3f)] },
            { "a rest between two", 2, [new(true, .5f, .5f, .3f), new(true, .5f, .5f, .2f), new(true, .3f, .5f, .3f)] },
            { "a quick way back", 2, [new(true, .4f, .5f, .15f), new(true, .6f, .5f, .1f), new(true, .4f, .5f, .15f)] },
            { "the hand lifts", 2, [new(true, .4f, .5f, .15f), new(false, .6f, .5f, .15f), new(true, .4f, .5f, .15f)] },
            { "a corner", 2, [new(true, .4f, .6f, .4f), new(true, .4f, .3f, .4f)] },
        };

    [Theory, MemberData(nameof(Swipes))]
    public void A_swipe_counts_once_however_calm_it_is(string kind, int count, Leg[] way)
    {
        StartCasting();
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for WaterTransition 5", "wait 1");
        // A bite would end the swipes.
        lake.Input.Get<CastLinePhase>()!.DepopulateLake();
        string[] names =
        [
            JiggingPhase.JigPatternStepCompletedNotification,
            JiggingPhase.JigPatternFinishedNotification,
            JiggingPhase.JigPatternFailedNotification,
        ];
        foreach (var framesPerSecond in (int[])[60, 15])
        {
            // An attempt at the pattern that is given up counts as failed.
            Move(framesPerSecond, new Leg(false, .6f, way[0].Y, 1.2f));
            foreach (var name in names)
                NotificationCenter.DefaultCenter.AddObserver(CountSwipe, name);
            swipes = 0;
            Move(framesPerSecond, [.. way, new(false, way[^1].X, way[^1].Y, .1f)]);
            Assert.True(count == swipes, $"{kind}: {swipes} swipes at {framesPerSecond} frames a second");
            NotificationCenter.DefaultCenter.RemoveObserver(this);
        }
    }

    [Fact]
    public void A_throw_holds_while_the_hand_stops_and_is_as_strong_at_any_frame_rate()
    {
        StartCasting();
        foreach (var seconds in (float[])[.1f, .3f, .8f])
        {
            var full = Cast(60, new Leg(true, .8f, .6f, seconds));
            foreach (var framesPerSecond in (int[])[60, 20, 7])
            {
                // Or the hand would count as slow.
                Cast(60, new Leg(true, .8f, .6f, .1f));
                Assert.Equal(
                    full!.Value,
                    Cast(framesPerSecond, new(true, .8f, .6f, seconds), new(true, .8f, .59f, .15f))!.Value,
                    .04f * full.Value
                );
                Assert.Null(Cast(framesPerSecond, new(true, .8f, .6f, seconds), new(true, .8f, .6f, .6f)));
                Assert.Null(Cast(framesPerSecond, new(true, .8f, .6f, seconds), new(true, .8f, .45f, .1f)));
            }
        }
    }

    [Fact]
    public void A_hand_whose_strokes_are_all_slow_casts_with_the_third_and_from_then_on()
    {
        StartCasting();
        Leg slow = new(true, .8f, .35f, .5f),
            quick = new(true, .8f, .6f, .2f),
            sideways = new(true, .5f, .35f, .8f);
        Leg[] aim = [new(false, .415f, .5f, .5f), new(true, .42f, .53f, .5f)];
        Assert.False(Casts(slow) || Casts(slow));
        Assert.True(Casts(quick));
        Assert.False(Casts(slow) || Casts(aim) || Casts(sideways) || Casts(slow) || Casts(aim));
        Assert.True(Cast(60, slow) < Cast(60, slow with { Y = .6f, Seconds = 1.6f }));
        Assert.Equal(Cast(60, slow)!.Value, Cast(7, slow)!.Value, .1f);

        bool Casts(params Leg[] way) => Cast(60, way) != null;
    }

    [Fact]
    public void A_hand_that_keeps_falling_short_since_it_is_slow_casts_by_the_length_of_its_strokes()
    {
        StartCasting();
        Leg calm = new(true, .8f, .6f, .6f),
            quick = calm with { Seconds = .1f };
        var full = Cast(60, quick);
        lake.LakeCastArea.AimStraightAhead(.2f);
        Assert.Equal([false, false, false, false], Reach(calm, calm, calm, calm));
        lake.LakeCastArea.ResetCastTarget();
        Assert.Equal([false, false, true, false, false, true, true], Reach(calm, calm, quick, calm, calm, calm, calm));
        Assert.Equal([true, true, true, false], Reach(quick, quick, quick, calm));

        // Short casts that hit a hotspot before the aim are meant. The smart zone there is not seen, and hit by chance.
        lake.LakeCastArea.SetActiveHotspot(2, force: true);
        lake.LakeCastArea.AimStraightAhead(.7f);
        var far = calm with { Y = .82f };
        var hit = far with { Seconds = .35f };
        Cast(60, quick);
        Assert.All([hit, hit, hit], stroke => Assert.True(Cast(60, stroke) < full + 4));
        Assert.Equal([false, false, true], Reach(far, far, far));

        IEnumerable<bool> Reach(params Leg[] strokes) => strokes.Select(stroke => Cast(60, stroke) > full - 1);
    }

    /// <summary>How far a stroke casts; null when it casts nothing.</summary>
    float? Cast(int framesPerSecond, params Leg[] way)
    {
        Move(framesPerSecond, [new(false, .8f, .2f, .5f), .. way, new(false, .8f, way[^1].Y, .4f)]);
        if (Phase is CastLinePhase)
            return null;
        Play("wait-for Recast 2");
        var distance = lake.Game.LastCastResult!.Distance;
        Play("press Recast", "wait 1");
        Assert.IsType<CastLinePhase>(Phase);
        return distance;
    }
}
