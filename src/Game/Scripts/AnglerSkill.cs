namespace Halvik;

/// <summary>
/// How well a simulated player handles a rod. Aim and power errors are standard deviations, of a flick in degrees and as a share of its
/// power; times in seconds; hand speed in units of strokes a second.
/// </summary>
public sealed record AnglerSkill(string Name)
{
    public float AimError { get; init; } = 5;
    public float PowerError { get; init; } = .06f;

    /// <summary>Seconds from one swipe to the next. People keep that rhythm, whether a pattern is over or not.</summary>
    public float SwipePause { get; init; } = .42f;
    public float WrongSwipes { get; init; } = .03f;

    /// <summary>Seconds that a swipe takes. Most people are calm, and their swipes last longer than the jerk that these give the lure.</summary>
    public float SwipeTime { get; init; } = .35f;
    public float Reaction { get; init; } = .45f;

    /// <summary>How much quicker or slower a reaction may be, as a share of `Reaction`.</summary>
    public float ReactionSpread { get; init; } = .55f;
    public float HandSpeed { get; init; } = 11;

    /// <summary>The share of the greatest tension at which a player who let go pulls again.</summary>
    public float PullsAgainAt { get; init; } = .45f;

    /// <summary>Whether the player pulls against the fish's run.</summary>
    public bool Steers { get; init; } = true;

    /// <summary>Whether the player holds and lets go in a fixed rhythm, without looking at tension or darts.</summary>
    public bool IsBlind { get; init; }

    /// <summary>Seconds for which the player keeps the button down when the fight is over.</summary>
    public float HoldsOn { get; init; }

    /// <summary>Whether the player scribbles over the water when there is nothing to do, and moves the pointer while holding on.</summary>
    public bool IsRestless { get; init; }

    public static IReadOnlyList<AnglerSkill> All { get; } =
    [
        new("sensible"),
        new("clumsy")
        {
            AimError = 18,
            PowerError = .2f,
            SwipePause = .65f,
            WrongSwipes = .25f,
            Reaction = .75f,
            ReactionSpread = .25f,
            HandSpeed = 7,
            PullsAgainAt = .6f,
            Steers = false,
        },
        // The "eager" player is a beginner who does not wait.
        new("eager")
        {
            AimError = 12,
            PowerError = .15f,
            SwipePause = .3f,
            SwipeTime = .08f,
            WrongSwipes = .15f,
            Reaction = .5f,
            HandSpeed = 18,
            Steers = false,
        },
        new("average")
        {
            AimError = 9,
            PowerError = .1f,
            SwipePause = .5f,
            WrongSwipes = .1f,
            Reaction = .57f,
            ReactionSpread = .3f,
            HandSpeed = 9,
            Steers = false,
        },
        new("blind") { IsBlind = true },
        // These four differ in how they handle the pointer, and catch about as well as the "sensible" player.
        new("quick")
        {
            // A lure takes one jerk in a quarter of a second. A swipe that comes a frame too early does not count.
            SwipePause = .29f,
            SwipeTime = .08f,
            Reaction = .12f,
            HandSpeed = 40,
        },
        new("slow")
        {
            SwipePause = .6f,
            SwipeTime = .5f,
            Reaction = .7f,
            HandSpeed = 14,
        },
        new("hesitant") { Reaction = .5f, HoldsOn = 5 },
        new("wild")
        {
            Reaction = .3f,
            HoldsOn = 1.2f,
            IsRestless = true,
        },
    ];

    public static AnglerSkill? Find(string name) => All.FirstOrDefault(skill => skill.Name == name);

    /// <summary>Draws how far a flick is off: degrees from straight up, and the share of its power that is too much.</summary>
    public (float Angle, float Power) DrawFlickError(Random chance) => (Normal(chance) * AimError, Normal(chance) * PowerError);

    /// <summary>Draws the angle of a swipe in a direction, in degrees from straight up.</summary>
    public float DrawSwipeAngle(LureSwipeDirection meant, Random chance) =>
        meant switch
        {
            LureSwipeDirection.Up => 0,
            LureSwipeDirection.Down => 180,
            LureSwipeDirection.Left => -90,
            _ => 90,
        } + (chance.NextSingle() < WrongSwipes ? 60 : 0);

    /// <summary>Draws the seconds until the player reacts to something.</summary>
    public float DrawReaction(Random chance) => Reaction * (1 + ReactionSpread * (chance.NextSingle() * 2 - 1));

    static float Normal(Random chance) =>
        MathF.Sqrt(-2 * MathF.Log(MathF.Max(1e-6f, chance.NextSingle()))) * MathF.Cos(MathF.Tau * chance.NextSingle());
}
