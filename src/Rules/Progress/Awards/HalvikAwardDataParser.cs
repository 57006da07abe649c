/*
 * Extends the common award parser with the game's own kinds, in two separate ways. The static
 * constructor registers a function that picks the class for a saved entry by its HalvikType.
 * ConstructFromDictionary reads the short keys that the entries write in AddToDictionary, after
 * the base class has built the bundle.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Reads awards with the game's own kinds, besides those that every game has.</summary>
public sealed class HalvikAwardDataParser : AwardDataParser
{
    /// <summary>
    /// Runs once, before the first parser is created. The function returns null for an entry
    /// without the HalvikType key, which leaves it unclaimed by the game's kinds.
    /// </summary>
    static HalvikAwardDataParser() =>
        AwardEntry.AddSavedKinds(saved =>
            !saved.ContainsKey(nameof(AwardEntryPrestor.HalvikType))
                ? null
                : saved.Get(nameof(AwardEntryPrestor.HalvikType), HalvikAwardType.Prestor) switch
                {
                    HalvikAwardType.Prestor => new AwardEntryPrestor(1),
                    HalvikAwardType.TournamentPoints => new AwardEntryTournamentPoints(1),
                    HalvikAwardType.Durability => new AwardEntryDurability("", 1),
                    HalvikAwardType.LakeLocation => new AwardEntryLakeLocation(""),
                    _ => null,
                }
        );

    public override AwardData? ConstructFromDictionary(ObjectDictionary? awardsObj, EvaluatorVariables? context)
    {
        if (base.ConstructFromDictionary(awardsObj, context) is not { } award)
            return null;
        // A key that is absent gives 0, and the extension methods add nothing for that. They
        // change the bundle in place, so their results are not needed.
        award.AddPrestor(ParseAmount(awardsObj!, "prs", context, 0));
        award.AddTournamentPoints(ParseAmount(awardsObj!, "pts", context, 0));
        award.AddBasicCurrencyPercent(ParseAmount(awardsObj!, "bpc", context, 0));
        foreach (var (id, amount) in ReadItems(awardsObj.Get("dur", (List<object?>?)null), context))
            award.AddDurability(id, amount);
        // A null in the list becomes an empty id, which AddLakeLocation leaves out.
        foreach (var location in awardsObj.Get("loc", (List<object?>?)null) ?? [])
            award.AddLakeLocation(location?.ToString() ?? "");
        return award;
    }
}
