/*
 * Compares the platform's files and the house anglers with the catalogue. Achievements and
 * Products each collect two sets of ids and leave the comparison to Unmatched, which reports what
 * either side lacks. HouseAnglers tests each angler against the leaderboards, the allowed looks
 * and the other names.
 */
using Halvik.Desktop;
using Vantor;

namespace Halvik.Tools;

/// <summary>Whether what the stand-ins read in content/platform fits the catalogue.</summary>
static class PlatformChecks
{
    public static readonly ContentCheck[] All =
    [
        new("platform: every achievement has points and a text for afterwards", static () => Achievements(SourceCatalogue.Load())),
        new("platform: the store has the products that the shop sells", static () => Products(SourceCatalogue.Load())),
        new("platform: the house anglers caught what lives at their lakes", static () => HouseAnglers(SourceCatalogue.Load())),
    ];

    static IEnumerable<string> Achievements(VeveduZoz catalogue) =>
        Unmatched(
            "achievements.json",
            LocalGamePlatform.AchievementTexts.ReadAll().Keys,
            catalogue.AllActions.GetItems<EvaluatedAchievement>().Select(static achievement => achievement.AchievementID)
        );

    /// <summary>
    /// Items without a product give null, which OfType drops, so the file need not list them.
    /// </summary>
    static IEnumerable<string> Products(VeveduZoz catalogue) =>
        Unmatched(
            "products.json",
            LocalStore.Offer.ReadAll().Select(static offer => offer.ID),
            catalogue.Store.Select(static item => item.Product?.ProductID).OfType<string>()
        );

    static IEnumerable<string> HouseAnglers(VeveduZoz catalogue)
    {
        foreach (var angler in HouseAngler.All)
        {
            var boards = catalogue.AllActions.GetItems<EvaluatedLeaderboard>();
            // One board must have both the fish and the lake; the same fish on another lake's
            // board does not count.
            if (!boards.Any(board => board.Fish == angler.BestFish && board.Location == angler.FavouriteLake))
                yield return $"{angler.Name} cannot have caught \"{angler.BestFish}\" at \"{angler.FavouriteLake}\".";
            // Both bounds of the size are excluded, so an angler with exactly GreatestSize is
            // reported.
            if (angler is not { BestSize: > 0 and < HouseAngler.GreatestSize, Character: 1 or 2, Skin: >= 0 and <= 3 })
                yield return $"{angler.Name} has a size or a look that does not exist.";
            if (HouseAngler.All.Count(other => other.Name == angler.Name) > 1)
                yield return $"Two house anglers are called {angler.Name}.";
        }
    }

    /// <summary>
    /// Looks both ways: with a and b written, and b and c in the catalogue, it reports that c is
    /// lacking and a is not used. Except also drops doubles, so an id is named once.
    /// </summary>
    static IEnumerable<string> Unmatched(string file, IEnumerable<string> written, IEnumerable<string> inCatalogue) =>
        [
            .. inCatalogue.Except(written).Select(id => $"{file} lacks \"{id}\"."),
            .. written.Except(inCatalogue).Select(id => $"{file} has \"{id}\", which the catalogue does not use."),
        ];
}
