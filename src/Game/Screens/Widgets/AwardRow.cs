using Vantor.Engine.Interface;
using Vantor.Saving;

/// What an award holds, side by side: money and reputation as pictures with amounts, other things by their names.
public sealed class AwardRow(float fontSize = 44) : Row(fontSize * .8f)
{
    public void Show(AwardData? award) =>
        this.Fill(award?.OrderBy(static entry => entry.DisplayOrder).Select(Describe).OfType<Widget>() ?? [], static part => part);

    Widget? Describe(AwardEntry entry) =>
        entry switch
        {
            AwardEntryCurrency and not AwardEntryBasicCurrencyPercent and var money => money.Type == CurrencyType.Premium
                ? new Price(Icons.Pearls, Amount(money), fontSize, Palette.PearlInk)
                : new Price(Icons.Silver, Amount(money), fontSize),
            AwardEntryPrestor reputation => new Price(Icons.Reputation, Amount(reputation), fontSize),
            _ => entry.GetDisplayString(includeQuantity: true) is { } words ? new Text(words, fontSize) : null,
        };

    static string Amount(AwardEntry entry) => ((int)entry.Amount).ToString("N0");
}
