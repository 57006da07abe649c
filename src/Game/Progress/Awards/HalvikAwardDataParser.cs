/*
 * Builds an award from a dictionary: the base reads the common keys, then the game's own are
 * added, with 0 for a missing amount.
 */
using Vantor.Saving;
using Vantor.Util;

/// Knows the game's keys besides those of every award.
public sealed class HalvikAwardDataParser : AwardDataParser
{
    public override AwardData? ConstructFromDictionary(ObjectDictionary? awardsObj, EvaluatorVariables? context)
    {
        // The `!` below relies on the base giving null for a null dictionary.
        if (base.ConstructFromDictionary(awardsObj, context) is not { } award)
            return null;
        award.AddPrestor(ParseAmount(awardsObj!, "prs", context, 0));
        award.AddTournamentPoints(ParseAmount(awardsObj!, "pts", context, 0));
        award.AddBasicCurrencyPercent(ParseAmount(awardsObj!, "bpc", context, 0));
        foreach (var (id, amount) in ReadItems(awardsObj.Get("dur", (List<object?>?)null), context))
            award.AddDurability(id, amount);
        // A missing list adds no location; a null element becomes an empty ID.
        foreach (var location in awardsObj.Get("loc", (List<object?>?)null) ?? [])
            award.AddLakeLocation(location?.ToString() ?? "");
        return award;
    }
}
