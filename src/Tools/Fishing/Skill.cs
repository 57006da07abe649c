namespace Halvik.Tools;

/// How well somebody handles a rod. Aim and power errors are standard deviations, of a flick in degrees and as a share of its
/// power; times in seconds; hand speed in units of strokes a second.
public sealed record Skill(string Name)
{
    public float AimError { get; init; } = 5;
    public float PowerError { get; init; } = .06f;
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

    static readonly Skill[] All =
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
    ];

    public static Skill Find(string name) =>
        Array.Find(All, skill => skill.Name == name)
        ?? throw new UsageException($"There is no player \"{name}\": {string.Join(" or ", All.Select(skill => skill.Name))}.");
}
