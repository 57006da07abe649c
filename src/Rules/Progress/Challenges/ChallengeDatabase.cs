/*
 * Builds the catalogue of challenges from item definitions and picks those that may be offered at
 * a lake location. The constructor hands the definitions to Build, and MakeItem chooses the class
 * for one definition by its type. ChallengeManager calls GetValidChallenges and draws one of the
 * results at random, so that list must not be empty.
 */
using Vantor.Config.File;
using Vantor.Engine;

namespace Halvik;

public sealed class ChallengeDatabase : ItemDatabase<Challenge, Challenge>
{
    public const string TutorialChallengeID = "tutorialChallenge";

    /// <summary>The challenge that a new player starts with.</summary>
    public const string FirstChallengeID = "Basic_Any";

    public ChallengeDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    /// <summary>
    /// The challenges that suit the place best and the player's level. The ignored one is among them only when there is no
    /// other.
    /// </summary>
    public List<Challenge> GetValidChallenges(LakeLocation location, SaveGame saveGame, Challenge? ignore)
    {
        // Weighs each challenge once; a weight below zero rules it out.
        var candidates = this.Where(challenge => saveGame.GameData.Player.Level >= challenge.MinLevel)
            .Select(challenge => (Challenge: challenge, Weight: challenge.ChallengeWeight(location, saveGame)))
            .Where(candidate => candidate.Weight >= 0)
            .ToArray();
        // The ignored challenge goes before the maximum is taken, so with weights 5 (ignored), 2
        // and 2 both challenges of weight 2 are returned.
        if (candidates.Length > 1)
            candidates = Array.FindAll(candidates, candidate => candidate.Challenge != ignore);
        // Ties all stay in. Max would throw on an empty array, but the filter does not run when
        // there are no candidates.
        var best = candidates
            .Where(candidate => candidate.Weight == candidates.Max(other => other.Weight))
            .Select(candidate => candidate.Challenge)
            .ToList();
        if (best.Count > 0)
            return best;
        EngineLog.Write(LogLevel.Warning, $"Using default challenge because no challenges are valid for {location}");
        return [Challenge.DefaultChallenge];
    }

    protected override Challenge? MakeItem(int index, string? type, ItemSource source)
    {
        switch (type)
        {
            case "count":
                return new TotalCountChallenge(source, index);
            case "poundage":
                return new TotalWeightChallenge(source, index);
            case "length":
                return new TotalLengthChallenge(source, index);
            case "achievement":
                return new AchievementChallenge(source, index);
            // A missing type ends here too; the definition is logged and yields no challenge.
            default:
                EngineLog.Write(
                    LogLevel.Warning,
                    $"Challenge \"{source.GetText("name", "<No Name>")}\" (ID {source.GetText("id", "<No ID>")}) has unknown type \"{type}\"; skipping"
                );
                return null;
        }
    }
}
