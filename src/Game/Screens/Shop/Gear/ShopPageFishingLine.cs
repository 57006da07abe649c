/*
 * Lists the fishing lines on offer, grouped into a card for each family. Refresh picks one bundle
 * for each line, groups these by family and hands them to FamilyRow, which makes the entries and
 * derives its title through TitleOf. Open refreshes first and then scrolls to the family of the
 * selected line. The entries hold no state that outlasts a refresh, so a change in stock needs
 * another Refresh.
 */
using Vantor.Config;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A row of spools for each family of lines.</summary>
public sealed class ShopPageFishingLine : ShopPage
{
    const float AdviceHeight = 44;

    readonly Column rows = new(26) { Pack = Align.Start, Padding = new Edges(0, 16, 0, 36) };
    readonly Note advice = new(
        "Every outing takes a line off the spool, and a fish that gets away takes more. A refill costs the same, whatever is left on the spool.",
        28
    )
    {
        At = Place.FillTop(),
        Height = AdviceHeight,
        ShrinkToFit = true,
        Wrap = false,
    };
    readonly ScrollView scroll;

    public ShopPageFishingLine() =>
        Children.Add([advice, scroll = new ScrollView(rows) { At = Place.Fill(new Edges(0, AdviceHeight, 0, 0)) }]);

    protected override void Open(IStoreItem? selectedItem)
    {
        Refresh();
        // The entries exist only after Refresh has filled the rows. The search is by line, but it
        // scrolls to the whole family row above the match.
        var entries = rows.Object.GetAllBelow<ShopDisplayItemFishingLine>(includeInactive: false);
        ScrollTo(
            scroll,
            entries.FirstOrDefault(entry => entry.Line.ID == selectedItem?.PrimaryInventoryItem)?.Object.GetAbove<FamilyRow>()
        );
    }

    /// <summary>Refreshes the page. Of several bundles with the same line the first that the player may buy is shown.</summary>
    public override void Refresh()
    {
        // If no seller of a line is available, the one with the lowest unlock level stands in, so
        // the line still appears with the earliest level that opens it.
        var spools = Items
            .Where(item => Visit.Offers(item.Family) && GearLadder.GearOf(item) is FishingLine)
            .GroupBy(static item => item.PrimaryInventoryItem)
            .Select(sellers =>
                sellers.FirstOrDefault(seller => seller.IsAvailable(Visit.SaveGame)) ?? sellers.MinBy(static seller => seller.UnlockLevel)!
            );
        // Groups are never empty, which lets FamilyRow read the first spool and line without a
        // check.
        rows.Fill(
            spools.GroupBy(static spool => spool.Family),
            static () => new FamilyRow(),
            (row, family) => row.Show(Visit, [.. family])
        );
    }

    /// <summary>The name of a family: what the names of its first two lines begin with, up to their strengths.</summary>
    public static string TitleOf(IReadOnlyList<string> names)
    {
        // With one name, or when one name begins with the other, there is no differing end to cut
        // off, so the first name is used whole. The list must not be empty.
        if (
            names is not [var first, var second, ..]
            || first.StartsWith(second, StringComparison.Ordinal)
            || second.StartsWith(first, StringComparison.Ordinal)
        )
            return names[0];
        // The shared beginning can include the first digits of a strength: "Trout 10lb" and "Trout
        // 15lb" share "Trout 1", which is trimmed to "Trout". Names with nothing in common fall
        // back to the first.
        var common = first[..first.AsSpan().CommonPrefixLength(second)].TrimEnd("0123456789.,".ToCharArray()).Trim();
        return common == "" ? first : common;
    }

    sealed class FamilyRow : Card
    {
        readonly Heading title = new("", 44) { Wrap = false };
        readonly Note description = new("", 28)
        {
            Grow = 1,
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };
        readonly Pill saltwaterOnly = new("Saltwater only", Icons.Waves, Palette.Blue);
        readonly Grid entries = new(6, 12);

        public FamilyRow()
            : base(10)
        {
            Padding = new Edges(22, 14, 22, 22);
            Radius = 32;
            IsFlat = true;
            Width = PageWidth;
            Align = Align.Stretch;
            Children.Add([new Row(24) { title, description, saltwaterOnly }, entries]);
        }

        public void Show(ShopVisit visit, HalvikStoreItemBundle[] spools)
        {
            var lines = spools.Select(static spool => GearLadder.GearOf(spool)!).ToArray();
            title.Value = TitleOf([.. lines.Select(static line => line.Name ?? "")]);
            description.Value = GearFacts.GetDescriptionWithCorrectUnit(lines[0].Description);
            // The note appears only outside a game.
            saltwaterOnly.Shown = spools[0].Family == TackleBox.Saltwater && visit.CurrentGame == null;
            entries.Fill(spools, static () => new ShopDisplayItemFishingLine(), (entry, spool) => entry.Initialize(visit, spool));
        }
    }
}
