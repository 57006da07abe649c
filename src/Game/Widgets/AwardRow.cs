using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik;

/// <summary>What an award holds, side by side: money and reputation as pictures with amounts, other things by their names.</summary>
public sealed class AwardRow(float fontSize = 44) : Row(fontSize * .8f)
{
    const float PictureEms = 1.4f,
        DigitEms = .53f;

    /// <summary>Whether pearls are written in the ink of what the row lies on, since their own could not be read on a button.</summary>
    public bool TakesSurfaceInk { get; init; }

    /// <summary>The width that an award of many parts should not exceed, for which it is written smaller.</summary>
    public float MostWidth { get; init; } = float.PositiveInfinity;

    /// <summary>The number of parts up to which the row is filled with dashes in front.</summary>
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
