namespace Halvik.Tools;

/// How well somebody handles a rod. Errors are standard deviations: of a flick in degrees and as a share of its power.
public sealed record Skill(string Name, float AimError, float PowerError, float SwipePause, float WrongSwipes)
{
    static readonly Skill[] All = [new("sensible", 5, .06f, .42f, .03f), new("clumsy", 18, .2f, .65f, .25f)];

    public static Skill Find(string name) =>
        Array.Find(All, skill => skill.Name == name) ?? throw new UsageException($"There is no player \"{name}\": {string.Join(" or ", All.Select(skill => skill.Name))}.");
}
