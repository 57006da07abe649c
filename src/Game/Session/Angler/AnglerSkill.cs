/// How well somebody handles a rod. Aim and power errors are standard deviations, of a flick in degrees and as a share of its
/// power; times in seconds; hand speed in units of strokes a second.
public sealed record AnglerSkill(string Name)
{
    public float AimError { get; init; } = 5;
    public float PowerError { get; init; } = .06f;

    /// From one swipe to the next. People keep that beat, whether a pattern is over or not.
    public float SwipePause { get; init; } = .42f;
    public float WrongSwipes { get; init; } = .03f;
    public float Reaction { get; init; } = .38f;

    /// Sometimes they are quicker, sometimes slower by this part of it.
    public float ReactionSpread { get; init; } = .45f;
    public float HandSpeed { get; init; } = 24;

    /// Shares of the greatest tension.
    public float LetsGoAt { get; init; } = .8f;
    public float PullsAgainAt { get; init; } = .45f;

    /// Pulls against the fish's run.
    public bool Steers { get; init; } = true;

    /// Holds and lets go in a fixed rhythm, and looks at neither tension nor darts.
    public bool IsBlind { get; init; }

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
            HandSpeed = 12,
            LetsGoAt = .97f,
            PullsAgainAt = .6f,
            Steers = false,
        },
        // A newcomer who cannot wait.
        new("eager")
        {
            AimError = 12,
            PowerError = .15f,
            SwipePause = .3f,
            WrongSwipes = .15f,
            Reaction = .5f,
            HandSpeed = 18,
            LetsGoAt = .9f,
            Steers = false,
        },
        new("average")
        {
            AimError = 9,
            PowerError = .1f,
            SwipePause = .5f,
            WrongSwipes = .1f,
            Reaction = .5f,
            HandSpeed = 18,
            LetsGoAt = .8f,
            Steers = false,
        },
        new("blind") { IsBlind = true },
    ];

    public static AnglerSkill? Find(string name) => All.FirstOrDefault(skill => skill.Name == name);

    /// How far one flick is off: degrees from straight up, and the share of its power that is too much.
    public (float Angle, float Power) DrawFlickError(Random chance) => (Normal(chance) * AimError, Normal(chance) * PowerError);

    /// Degrees from straight up of a swipe that is meant to go that way.
    public float DrawSwipeAngle(LureSwipeDirection meant, Random chance) =>
        meant switch
        {
            LureSwipeDirection.Up => 0,
            LureSwipeDirection.Down => 180,
            LureSwipeDirection.Left => -90,
            _ => 90,
        } + (chance.NextSingle() < WrongSwipes ? 60 : 0);

    /// Seconds until they answer one surprise.
    public float DrawReaction(Random chance) => Reaction * (1 + ReactionSpread * (chance.NextSingle() * 2 - 1));

    static float Normal(Random chance) =>
        MathF.Sqrt(-2 * MathF.Log(MathF.Max(1e-6f, chance.NextSingle()))) * MathF.Cos(MathF.Tau * chance.NextSingle());
}
