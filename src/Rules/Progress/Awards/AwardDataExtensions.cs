/*
 * Adds the game's own kinds of award to a bundle and finds them in it again. The methods that add
 * change the given bundle and return that same object, so calls can be chained or their result
 * ignored, as HalvikAwardDataParser does. The methods that get return the first entry of a kind,
 * or null when there is none.
 */
using Vantor.Saving;

namespace Halvik;

/// <summary>The game's own awards on a bundle. Amounts below 1 add nothing.</summary>
public static class AwardDataExtensions
{
    public static AwardData AddPrestor(this AwardData award, int amount) => award.With(amount, () => new AwardEntryPrestor(amount));

    public static AwardData AddTournamentPoints(this AwardData award, int amount) =>
        award.With(amount, () => new AwardEntryTournamentPoints(amount));

    public static AwardData AddBasicCurrency(this AwardData award, int amount) => award.AddCurrency(CurrencyType.Basic, amount);

    public static AwardData AddPremiumCurrency(this AwardData award, int amount) => award.AddCurrency(CurrencyType.Premium, amount);

    public static AwardData AddBasicCurrencyPercent(this AwardData award, int percentFrom100) =>
        award.With(percentFrom100, () => new AwardEntryBasicCurrencyPercent(percentFrom100));

    public static AwardData AddDurability(this AwardData award, string id, int amount) =>
        award.With(amount, () => new AwardEntryDurability(id, amount));

    /// <summary>
    /// The length of the id serves as the amount, so an empty id adds nothing; the entry itself
    /// always has the amount 1.
    /// </summary>
    public static AwardData AddLakeLocation(this AwardData award, string locID) =>
        award.With(locID.Length, () => new AwardEntryLakeLocation(locID));

    /// <summary>
    /// The entry is made only when the amount is above 0, so no entry is ever built for an amount
    /// of 0 or less.
    /// </summary>
    static AwardData With(this AwardData award, int amount, Func<AwardEntry> entry)
    {
        if (amount > 0)
            award.Add(entry());
        return award;
    }

    public static AwardEntryCurrency? GetBasicCurrency(this AwardData award) => award.GetCurrency(CurrencyType.Basic);

    public static AwardEntryCurrency? GetPremiumCurrency(this AwardData award) => award.GetCurrency(CurrencyType.Premium);

    public static AwardEntryPrestor? GetPrestor(this AwardData award) => award.OfType<AwardEntryPrestor>().FirstOrDefault();

    public static AwardEntryTournamentPoints? GetTournamentPoints(this AwardData award) =>
        award.OfType<AwardEntryTournamentPoints>().FirstOrDefault();

    public static AwardEntryLakeLocation? GetLakeLocation(this AwardData award, string locID) =>
        award.OfType<AwardEntryLakeLocation>().FirstOrDefault(entry => entry.LocationID == locID);
}
