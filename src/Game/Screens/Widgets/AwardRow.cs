using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

/// What an award holds, side by side: money and reputation as pictures with amounts, other things by their names.
public sealed class AwardRow(float fontSize = 44) : Row(fontSize * .8f)
{
    /// For a button, on whose face the pearls' own ink could not be read.
    public bool TakesSurfaceInk { get; init; }

    public void Show(AwardData? award, bool includeNothing = false)
    {
        var parts = award?.OrderBy(static entry => entry.DisplayOrder).Select(Describe).OfType<Widget>() ?? [];
        this.Fill(includeNothing && award is not { Count: > 0 } ? [new Text("Nothing", fontSize)] : parts, static part => part);
    }

    Widget? Describe(AwardEntry entry) =>
        entry switch
        {
            AwardEntryCurrency and not AwardEntryBasicCurrencyPercent and var money => money.Type == CurrencyType.Premium
                ? new Price(Icons.Pearls, Amount(money), fontSize, TakesSurfaceInk ? (Colour?)null : Palette.PearlInk)
                : new Price(Icons.Silver, Amount(money), fontSize),
            AwardEntryPrestor reputation => new Price(Icons.Reputation, Amount(reputation), fontSize),
            AwardEntryTournamentPoints points => new Price(Icons.TournamentPoints, Amount(points), fontSize),
            _ => entry.GetDisplayString(includeQuantity: true) is { } words ? new Text(words, fontSize) : null,
        };

    static string Amount(AwardEntry entry) => ((int)entry.Amount).ToString("N0");
}
