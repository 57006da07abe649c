/*
 * Drives the lake with a simulated mouse and checks which strokes count as swipes while jigging
 * and how far they throw while casting. Tests describe a stroke as legs; Move turns these into
 * mouse reports and frames, and Cast wraps Move to bring the hand to its start, let go and read
 * the distance. Hand, button and clock carry over from one Move to the next, so the order of
 * strokes matters, the more so as the game adapts to earlier throws. Call StartCasting first.
 */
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

    /// <summary>
    /// Holds reports that come at their own pace until a frame takes them, so that one frame can
    /// see several.
    /// </summary>
    readonly InputQueue mouse = new();
    /// <summary>
    /// The mouse's clock, which runs on through a whole test. As nextFrame begins at 0, the first
    /// report brings a frame at once.
    /// </summary>
    double time = 1,
        nextFrame;
    /// <summary>
    /// Where the last leg ended, and so where the next one sets out.
    /// </summary>
    Vector2 hand;
    bool isHeld;
    int swipes;

    /// <summary>
    /// Reaches the jigging level with its tutorial marked as seen, both before the lake opens, and
    /// ends where a line can be cast.
    /// </summary>
    void StartCasting()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(JiggingTutorial.Level);
        Game.Tutorials.SetHasSeenTutorial(Tutorial.Jigging, true);
        OpenLake();
        Play("wait-for \"Go fishing\" 5", "press \"Go fishing\"", "wait .5");
    }

    /// <summary>
    /// Legs follow each other without a gap. The frame rate decides when the queue is fed and how
    /// far the world steps, never when the mouse reports.
    /// </summary>
    void Move(int framesPerSecond, params Leg[] way)
    {
        foreach (var leg in way)
        {
            // The button changes before the leg's first move, so a press or release happens where
            // the hand already is.
            if (leg.Held != isHeld)
                mouse.SetButton(isHeld = leg.Held, time);
            var (from, to) = (hand, new Vector2(leg.X, leg.Y));
            for (var end = time + leg.Seconds; time < end; time += Report)
            {
                // Runs from 1 down towards 0, and the cubic makes both ends gentle: after a
                // quarter of the time left is .75, the weight of the start .84, and the hand has
                // gone only 16% of the way.
                var left = (float)((end - time) / leg.Seconds);
                mouse.Move(hand = Vector2.Lerp(to, from, left * left * (3 - 2 * left)), time);
                // At 60 frames a second a frame falls on every third report, since two take just
                // .016 s; at 15 it is every ninth.
                if (time < nextFrame)
                    continue;
                nextFrame = time + 1.0 / framesPerSecond;
                mouse.FeedFrame(time);
                World.Step(1f / framesPerSecond);
            }
            // The loop ends short of the goal, so the hand is put exactly there. The next frame to
            // be fed takes this report.
            mouse.Move(hand = to, time);
        }
    }

    void CountSwipe(Notification _) => swipes++;

    /// <summary>
    /// The hand starts at x .6 and at the height of the first leg's end. Count is not the number of
    /// legs: "a quick way back" goes left, right and left, yet its return in .1 s does not count.
    /// </summary>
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
        // A swipe shows as one of these three, whether it carries the pattern on, ends it or
        // spoils it.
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
            // Added after the hand is back at its start, so that what this way sets off is not
            // counted.
            foreach (var name in names)
                NotificationCenter.DefaultCenter.AddObserver(CountSwipe, name);
            swipes = 0;
            // The last leg lets go without moving and lasts .1 s, long enough for a frame to see
            // the release even at 15 a second.
            Move(framesPerSecond, [.. way, new(false, way[^1].X, way[^1].Y, .1f)]);
            Assert.True(count == swipes, $"{kind}: {swipes} swipes at {framesPerSecond} frames a second");
            // The next rate adds the same observers again, so these go first, or a swipe could
            // count twice.
            NotificationCenter.DefaultCenter.RemoveObserver(this);
        }
    }

    [Fact]
    public void A_throw_holds_while_the_hand_stops_and_is_as_strong_at_any_frame_rate_and_after_weeks()
    {
        StartCasting();
        // Nearer than these strokes go, or the hand would count as slow.
        lake.LakeCastArea.AimStraightAhead(.2f);
        foreach (var seconds in (float[])[.6f, .3f, .1f])
        {
            Leg stroke = new(true, .8f, .8f, seconds);
            var full = Cast(60, stroke)!.Value;
            // Two weeks are 1,209,600 s. A float of that size moves in steps of .125 s, longer
            // than these quick strokes differ by, so times must be kept more finely than that.
            time += 14 * 86400;
            foreach (var framesPerSecond in (int[])[60, 20, 7])
            {
                // Sinking back by .01 while the hand stops keeps the throw, within 4% of its
                // strength; going back by .15 in the next line takes it back.
                Assert.Equal(full, Cast(framesPerSecond, stroke, new(true, .8f, .79f, .15f))!.Value, .04f * full);
                Assert.Null(Cast(framesPerSecond, stroke, new(true, .8f, .65f, .1f)));
                // Nor does a player count as slow or late who thinks with the button held.
                Assert.Null(Cast(framesPerSecond, stroke, stroke with { Seconds = 2 }));
            }
        }
    }

    /// <summary>
    /// Cast starts the hand at y .2, so these go .28 in .75 s and .25 in 2 s.
    /// </summary>
    public static TheoryData<string, Leg[]> SlowStrokes =>
        new() { { "calm and short", [new(true, .8f, .48f, .75f)] }, { "so slow that it casts nothing", [new(true, .8f, .45f, 2)] } };

    [Theory, MemberData(nameof(SlowStrokes))]
    public void A_hand_too_slow_for_its_aim_reaches_it_from_the_fourth_stroke_on_though_a_quick_one_takes_turns(string kind, Leg[] stroke)
    {
        StartCasting();
        lake.LakeCastArea.AimStraightAhead(.6f);
        Leg[] quick = [new(true, .8f, .1f, .2f), new(true, .8f, .4f, .12f)];
        var usual = Cast(60, quick)!.Value;
        // Each round throws the slow stroke once and a quick one after it. A cast of nothing is
        // null, and null > 22 is false, so it counts as not reaching.
        foreach (var reaches in (bool[])[false, false, false, true, true])
        {
            Assert.True(Cast(60, stroke) > 22 == reaches, kind);
            Assert.Equal(usual, Cast(7, quick)!.Value, .04f * usual);
        }
        Assert.Equal(Cast(60, stroke)!.Value, Cast(7, stroke)!.Value, 1f);
        // Half as long a stroke goes half as far, and this one does when the hand turns out to have more room.
        var full = Cast(60, stroke)!.Value;
        // Twice the way from the start at .2: a stroke to .48 becomes one to .76. The line below
        // halves it instead, to .34.
        var far = stroke[0] with { Y = 2 * stroke[0].Y - .2f };
        Assert.Equal(full / 2, Cast(60, stroke[0] with { Y = .1f + stroke[0].Y / 2 })!.Value, 3f);
        // A throw that is taken back tells nothing of that, nor does a stroke to the side.
        Assert.Null(Cast(60, far, far with { Seconds = 2 }));
        Assert.Null(Cast(60, new Leg(true, .2f, .4f, 1)));
        Assert.Equal(full, Cast(60, stroke)!.Value, 1f);
        // Let go this time, so it does count: the usual stroke now gets half its former distance.
        Cast(60, far);
        var half = Cast(60, stroke)!.Value;
        Assert.Equal(full / 2, half, 3f);
        // A single one that falls short may be chance, and makes the next no stronger.
        Assert.Equal(half, Cast(60, stroke)!.Value, .5f);
        // Whoever has less room after that soon reaches the aim as well.
        Assert.Contains(Enumerable.Range(0, 8), _ => Cast(60, stroke) > 22);
        Assert.Null(Cast(60, [.. stroke, new(true, .8f, .3f, .3f)]));
        // Half a second of creeping back by .002 has already taken the throw back, and a twitch
        // forward of .012 at the release does not revive it.
        Assert.Null(
            Cast(
                60,
                [
                    .. stroke,
                    stroke[0] with
                    {
                        Y = stroke[0].Y - .002f,
                        Seconds = .5f,
                    },
                    stroke[0] with
                    {
                        Y = stroke[0].Y + .01f,
                        Seconds = .05f,
                    },
                ]
            )
        );
    }

    /// <summary>
    /// The tremor is the small move just before the late release, once backward after a quick
    /// stroke and once forward after a slow one.
    /// </summary>
    [Theory]
    [InlineData(.12f, -.002f)]
    [InlineData(.8f, .002f)]
    public void Who_stops_takes_the_throw_back_but_a_hand_that_always_lets_go_late_casts(float seconds, float tremor)
    {
        StartCasting();
        Leg stroke = new(true, .8f, .6f, seconds);
        Leg[] late = [stroke, stroke with { Seconds = .4f }, stroke with { Y = .6f + tremor, Seconds = .1f }],
            thinking = [stroke, stroke with { Seconds = 2 }];
        CastAll([stroke]);
        // Neither three long pauses nor the first two late releases teach the game to cast.
        TakeBackAll(thinking, thinking, thinking, late, late);
        CastAll([stroke]);
        TakeBackAll(late, late, late);
        // After three late ones in a row the next is cast, and a throw let go in time between them
        // does not undo that. A pause of 2 s, or going back, still takes the throw back.
        CastAll(late, [stroke], late);
        TakeBackAll(thinking);
        Assert.Null(Cast(60, [.. late, new(true, .8f, .45f, .1f)]));

        // Ten that are let go in time tell of somebody else.
        CastAll([.. Enumerable.Repeat<Leg[]>([stroke], 10)]);
        TakeBackAll(late);

        void CastAll(params Leg[][] strokes) => Assert.All(strokes, way => Assert.NotNull(Cast(60, way)));
        // Runs at 7 frames a second where CastAll runs at 60. The strokes must stay in order, as
        // each may change how the next is judged.
        void TakeBackAll(params Leg[][] strokes) => Assert.All(strokes, way => Assert.Null(Cast(7, way)));
    }

    [Fact]
    public void Who_hits_a_hotspot_before_the_aim_means_to()
    {
        StartCasting();
        lake.LakeCastArea.SetActiveHotspot(2, force: true);
        lake.LakeCastArea.AimStraightAhead(.7f);
        var hit = new Leg(true, .8f, .82f, .35f);
        var usual = Cast(60, hit)!.Value;
        // With the first that makes four like strokes, the number after which a slow hand gains
        // strength above. Here the distance must stay within .5.
        Assert.All([hit, hit, hit], stroke => Assert.Equal(usual, Cast(60, stroke)!.Value, .5f));
    }

    /// <summary>How far a stroke casts; null when it casts nothing.</summary>
    float? Cast(int framesPerSecond, params Leg[] way)
    {
        // Needs the casting phase. The hand goes to its start with the button up, and the release
        // after the stroke gets .4 s to take effect.
        Move(framesPerSecond, [new(false, .8f, .2f, .5f), .. way, new(false, .8f, way[^1].Y, .4f)]);
        if (Phase is CastLinePhase)
            return null;
        Play("wait-for Recast 2");
        var distance = lake.Game.LastCastResult!.Distance;
        // Back to the casting phase, so that the next Cast can begin. The distance is read before
        // that.
        Play("press Recast", "wait 1");
        Assert.IsType<CastLinePhase>(Phase);
        return distance;
    }
}
