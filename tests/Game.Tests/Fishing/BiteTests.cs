/*
 * Lets fish and one shared lure act on a clock of the tests' own. Fish makes a seeded fish and
 * adds it to the shoal, and WaitFor steps the lure and then the shoal until a condition holds. The
 * tests read most of their results from the seconds it returns. Positions are in metres with the
 * lure at the origin unless a test moves it.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests.Fishing;

/// <summary>Free fish and a lure without a scene.</summary>
public class BiteTests : CleanTest
{
    const float Frame = 1 / 60f;

    /// <summary>A box of 10 × 5 × 10 m, around the lure or farther out.</summary>
    sealed class Box(float ahead = 0) : IFishWater
    {
        /// <summary>
        /// The edges count as inside. The box is shifted along Z alone, so X and depth stay centred
        /// on the origin.
        /// </summary>
        public bool Contains(Vector3 place) => MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Z - ahead)) <= 5 && IsAtDepth(place);

        public bool IsAtDepth(Vector3 place) => MathF.Abs(place.Y) <= 2.5f;

        public Vector3 RandomPositionInside(Random chance) =>
            new(chance.Between(-5, 5), chance.Between(-2.5f, 2.5f), ahead + chance.Between(-5, 5));
    }

    /// <summary>
    /// The fixed radius makes the lure attract fish while it lies still; tests that set it to null
    /// get the radius that follows from its movement.
    /// </summary>
    readonly LureInWater lure = new()
    {
        CurrentGame = new SoloGame(null, Lake.DefaultLake, LakeLocation.DefaultLocation, new DateTime(2026, 6, 1)),
        OriginalLure = LureFor("defaultFish", 1),
        FixedAttractionRadius = 4,
    };
    readonly List<FreeFish> shoal = [];

    /// <summary>
    /// Makes a lure with a stated attraction for a single kind of fish, which sets how far that
    /// fish will come.
    /// </summary>
    public static Lure LureFor(string fish, float attraction) =>
        new(
            new ObjectDictionary
            {
                ["id"] = "lure",
                ["gameResources"] = "x",
                ["pattern"] = "lu",
                ["fishAttraction"] = new ObjectDictionary { [fish] = attraction },
            },
            0
        );

    /// <summary>
    /// The default x of 2 lies inside both the box and the lure's radius of 4. The fish must join
    /// the shoal, or WaitFor would not move it.
    /// </summary>
    FreeFish Fish(int seed, float x = 2, Func<Vector3, bool>? isInView = null)
    {
        var fish = new FreeFish(new(Halvik.Fish.DefaultFish, new FishSize(FishSize.Level.Medium, 0)), seed)
        {
            Water = new Box(),
            IsInView = isInView ?? (static _ => true),
            Lure = lure,
            Position = new(x, 0, 0),
        };
        shoal.Add(fish);
        return fish;
    }

    /// <summary>Lets time pass until a condition holds, and tells the seconds; infinite when it never does.</summary>
    float WaitFor(Func<bool> condition)
    {
        for (var time = 0f; time < 120; time += Frame)
        {
            // Checked before the step, so a condition that already holds gives 0. It runs outside
            // the loop over the shoal and may therefore remove fish from it.
            if (condition())
                return time;
            // The lure goes first, so that the fish react to its state in this same frame.
            lure.Step(Frame);
            foreach (var fish in shoal)
                fish.Step(Frame);
        }
        return float.PositiveInfinity;
    }

    [Fact]
    public void A_fish_holds_the_lure_as_long_as_the_outing_says_and_then_minds_none_for_three_seconds()
    {
        var fish = Fish(seed: 1);
        fish.WaitAtLureTimeModifier = 3;
        Assert.InRange(WaitFor(() => fish.IsBiting), 3, 60);
        Assert.Equal(1, WaitFor(() => !fish.IsBiting), .05f);
        // The result is dropped on purpose: this only moves on to the moment interest ends, from
        // which the next wait is measured.
        WaitFor(() => fish.CurrentAttraction == AttractionType.None);
        Assert.InRange(WaitFor(() => fish.CurrentAttraction != AttractionType.None), 2.9f, 60);
    }

    [Fact]
    public void A_fish_that_looks_elsewhere_comes_to_the_lure_before_it_bites()
    {
        var fish = Fish(seed: 1, x: 4);
        (fish.Rotation, fish.IsRavenous) = (Maths.Yaw(90), true);
        WaitFor(() => fish.IsBiting);
        // The lure lies at the origin, so the length of the position is the distance to it.
        Assert.InRange(fish.Position.Length(), 0, .2f);
    }

    [Fact]
    public void Only_one_fish_at_a_time_goes_for_the_lure()
    {
        for (var seed = 0; seed < 8; seed++)
            Fish(seed);
        var (bites, most) = (0, 0);
        // Serves as the main loop: the condition counts bites and the largest number of fish
        // striking in one frame. Should it time out, fewer than eight bites fail the assertion.
        WaitFor(() =>
        {
            var striking = shoal.Where(static fish => fish.CurrentAttraction == AttractionType.Strike).ToList();
            most = Math.Max(most, striking.Count);
            if (striking.Find(static fish => fish.IsBiting) is { } biting)
            {
                // The one that has bitten is taken out of the water, and the next may come.
                biting.Lure = null;
                shoal.Remove(biting);
                bites++;
            }
            return shoal.Count == 0;
        });
        Assert.Equal((8, 1), (bites, most));
    }

    [Fact]
    public void Interest_lasts_for_five_seconds_after_the_lure_has_gone_quiet_or_until_the_fish_has_left_its_water()
    {
        var (patient, strayed) = (Fish(seed: 1), Fish(seed: 2));
        foreach (var fish in new[] { patient, strayed })
        {
            lure.FixedAttractionRadius = 4;
            WaitFor(() => fish.CurrentAttraction == AttractionType.Interest);
            (lure.FixedAttractionRadius, lure.Position) = (0, new(0, 0, 50));
            // One metre past the box's edge at 5, so this fish drops its interest on the next
            // step, while the patient one keeps it for five seconds.
            if (fish == strayed)
                fish.Position = new(6, 0, 0);
            Assert.Equal(fish == strayed ? Frame : 5, WaitFor(() => fish.CurrentAttraction == AttractionType.None), .05f);
            lure.Position = default;
        }
        // A fish that never returned would give infinity and fail here as well.
        Assert.True(WaitFor(() => strayed.Water.Contains(strayed.Position)) < 10);
    }

    [Theory]
    [InlineData(1, 4, true)]
    [InlineData(1, 30, false)]
    [InlineData(.1f, 4, false)]
    public void A_fish_comes_only_as_far_as_its_taste_for_the_lure_goes(float taste, float away, bool comes)
    {
        (lure.OriginalLure, lure.FixedAttractionRadius) = (LureFor("defaultFish", taste), null);
        lure.Position = lure.Center = new(0, 0, away);
        var fish = Fish(seed: 1, x: 0);
        var seconds = WaitFor(() =>
        {
            // Jigging in each frame keeps the lure attractive for the whole wait, so the outcome
            // depends on taste and distance alone.
            lure.Jigged(1);
            return fish.IsBiting;
        });
        // Infinity means that the fish had not bitten within the 120 seconds.
        Assert.Equal(comes, float.IsFinite(seconds));
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void A_fish_that_has_strayed_comes_back_to_where_the_player_looks(float side)
    {
        for (var seed = 0; seed < 5; seed++)
        {
            // Only places on one side count as in view, and the water begins at Z = 15, well ahead
            // of the fish at the origin. Where it enters therefore shows whether it headed for the
            // visible half.
            var fish = Fish(seed, x: 0, place => place.X * side > 0);
            (fish.Lure, fish.Water, fish.Position) = (null, new Box(ahead: 20), default);
            fish.Rotation = Quaternion.Identity;
            Assert.InRange(WaitFor(() => fish.Water.Contains(fish.Position)), 1, 60);
            Assert.InRange(fish.Position.X * side, .01f, 5);
        }
    }

    [Fact]
    public void Fish_notice_a_jerk_when_the_lure_rests_and_the_end_of_a_pattern_at_once()
    {
        lure.FixedAttractionRadius = null;
        var retrieve = new Retrieve(lure, new(0, 0, -20));
        var place = Vector3.Zero;
        Assert.NotNull(retrieve.Jig(place, -90, 0).Jerk);
        Assert.False(retrieve.CanJig(.2f));
        // While the jerk lasts the lure attracts nothing; its radius appears once it has come to
        // rest.
        while (retrieve.MidJig)
        {
            Assert.Equal(0, lure.AttractionRadius);
            place = retrieve.Step(place, reels: false, Frame);
        }
        Assert.InRange(lure.AttractionRadius, .1f, 1);
        Assert.Null(retrieve.Jig(place, 0, .5f).Jerk);
        // This jig gives no jerk and the base radius holds straight away, with no step in between.
        Assert.Equal(GameplayConfigurationConstants.Instance.LureBaseAttractionRadius, lure.AttractionRadius);
        var seconds = 0f;
        // Each step returns the new place, which must be passed back in. Reeling in the lure has
        // to take 60 to 90 simulated seconds.
        for (; !retrieve.IsReeledIn(place); seconds += Frame)
            place = retrieve.Step(place, reels: true, Frame);
        Assert.InRange(seconds, 60, 90);
    }
}
