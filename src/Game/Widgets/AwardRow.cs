using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

/// <summary>What an award holds, side by side: money and reputation as pictures with amounts, other things by their names.</summary>
public sealed class AwardRow(float fontSize = 44) : Row(fontSize * .8f)
{
    const float PictureEms = 1.4f,
        DigitEms = .53f;

    /// <summary>For a button, on whose face the pearls' own ink could not be read.</summary>
    public bool TakesSurfaceInk { get; init; }

    /// <summary>An award of many parts is written smaller, to stay about this wide.</summary>
    public float MostWidth { get; init; } = float.PositiveInfinity;

    /// <summary>Dashes in front fill it up to so many parts.</summary>
    public int LeastParts { get; init; }

    public void Show(AwardData? award, bool includeNothing = false)
    {
        AwardEntry[] entries = [.. award?.OrderBy(static entry => entry.DisplayOrder).AsEnumerable() ?? []];
        var ems = entries.Sum(static entry => PictureEms + DigitEms * Amount(entry).Length);
        var size = MathF.Min(fontSize, MathF.Floor((MostWidth - Gap * (entries.Length - 1)) / ems));
        var parts = entries.Select(entry => Describe(entry, size)).OfType<Widget>().ToList();
        while (parts.Count < LeastParts)
            parts.Insert(0, new Note("-", size));
        this.Fill(includeNothing && entries is [] ? [new Text("Nothing", fontSize)] : parts, static part => part);
    }

    Widget? Describe(AwardEntry entry, float size) =>
        entry switch
        {
            AwardEntryCurrency and not AwardEntryBasicCurrencyPercent and var money => money.Type == CurrencyType.Premium
                ? new Price(Icons.Pearls, Amount(money), size, TakesSurfaceInk ? (Colour?)null : Palette.PearlInk)
                : new Price(Icons.Silver, Amount(money), size),
            AwardEntryPrestor reputation => new Price(Icons.Reputation, Amount(reputation), size),
            AwardEntryTournamentPoints points => new Price(Icons.TournamentPoints, Amount(points), size),
            _ => entry.GetDisplayString(includeQuantity: true) is { } words ? new Text(words, size) : null,
        };

    static string Amount(AwardEntry entry) => ((int)entry.Amount).ToString("N0");
}
