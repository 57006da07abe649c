/*
 * Checks the two halves of jigging: JigSequence, which rates swipes by angle and time against a
 * pattern, and LureMotion, which moves a lure's position frame by frame. Both keep state between
 * calls, so each test case makes its own and feeds it in order.
 */
using System.Numerics;

namespace Halvik.Tests.Fishing;

public class JigTests : CleanTest
{
    static readonly LureSwipeDirection[] DownDownUpUp =
    [
        LureSwipeDirection.Down,
        LureSwipeDirection.Down,
        LureSwipeDirection.Up,
        LureSwipeDirection.Up,
    ];

    /// <summary>
    /// ToList runs the swipes once and in order; a lazy result would swipe the same sequence again
    /// whenever it was enumerated.
    /// </summary>
    static IEnumerable<float> Powers(LureSwipeDirection[] pattern, params (float Angle, float Time)[] swipes)
    {
        var sequence = new JigSequence(pattern);
        return swipes.Select(swipe => sequence.Swipe(swipe.Angle, swipe.Time).Power).ToList();
    }

    /// <summary>
    /// Each right swipe adds 1/32 to a base of 1/8, as in .125 + .03125 = .15625, and completing
    /// the pattern gives 1.
    /// </summary>
    [Fact]
    public void Each_step_of_the_pattern_is_stronger() =>
        Assert.Equal([.15625f, .1875f, .21875f, 1], Powers(DownDownUpUp, (180, 1), (-175, 1.5f), (10, 2), (-10, 2.5f)));

    /// <summary>
    /// 90 is not Down, so it earns the bare .125, and the next Down counts as a first step again.
    /// </summary>
    [Fact]
    public void A_wrong_swipe_begins_anew() =>
        Assert.Equal([.15625f, .125f, .15625f], Powers(DownDownUpUp, (180, 1), (90, 1.5f), (180, 2)));

    /// <summary>
    /// A gap of 1.2 loses the progress, while the gaps of .5 above keep it.
    /// </summary>
    [Fact]
    public void So_does_a_long_pause() => Assert.Equal([.15625f, .15625f], Powers(DownDownUpUp, (180, 1), (180, 2.2f)));

    /// <summary>
    /// A direction reaches less than 40 degrees to either side: -140.1 is 39.9 from 180 and still
    /// Down, 40 is nothing.
    /// </summary>
    [Theory]
    [InlineData(39.9f, LureSwipeDirection.Up)]
    [InlineData(-140.1f, LureSwipeDirection.Down)]
    [InlineData(-90, LureSwipeDirection.Left)]
    [InlineData(40, null)]
    [InlineData(45, null)]
    public void Diagonal_swipes_have_no_direction(float angle, LureSwipeDirection? direction) =>
        Assert.Equal(direction, JigSequence.DirectionOf(angle));

    [Theory]
    [InlineData(1 / 144f)]
    [InlineData(1 / 60f)]
    [InlineData(1 / 20f)]
    public void A_jig_goes_as_far_at_any_frame_rate(float frame)
    {
        var motion = new LureMotion();
        var place = new Vector3(0, -3, 20);
        motion.Jig(-Vector3.UnitZ);
        while (motion.MidJig)
            place = motion.Step(place, 3, null, frame);
        // The jig carries the lure .12 towards -Z, to three decimals, whatever the frame length.
        Assert.Equal(19.88f, place.Z, 3);
    }

    [Fact]
    public void A_lure_that_is_jerked_while_it_sinks_sinks_on()
    {
        var motion = new LureMotion();
        var place = new Vector3(0, -1, 20);
        motion.Jig(-Vector3.UnitZ);
        // The lure is lowered by .1 before each step; if the jig held on to its starting height, y
        // would stay near -1.
        while (motion.MidJig)
            place = motion.Step(place - new Vector3(0, .1f, 0), 3, null, 1 / 60f);
        Assert.InRange(place.Y, -3, -2.4f);
    }

    [Fact]
    public void A_lure_drifts_to_its_depth()
    {
        var motion = new LureMotion();
        var place = new Vector3(0, -1, 20);
        // 1200 steps of 1/60 make 20 seconds to sink from -1 to about -4; the depth is passed as a
        // positive number.
        for (var i = 0; i < 60 * 20; i++)
            place = motion.Step(place, 4, null, 1 / 60f);
        Assert.InRange(place.Y, -4.3f, -3.7f);
    }
}
