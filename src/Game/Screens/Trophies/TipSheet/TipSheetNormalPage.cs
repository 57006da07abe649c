/*
 * Lays out a lake's weekly tip with pictures of the lure and of the fish that it affects.
 * `Initialize` looks up the lake's bonus for the given time, keeps lure and fish, and shows only
 * the parts that have something to tell. It can run again for another lake, as it sets texts and
 * visibility anew. It gives `CatchesSide` the lake's name and pictures but does not load the
 * catches.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A lake's tip of the week, on the right page. Its `CatchesSide` goes on the left one.</summary>
public sealed class TipSheetNormalPage : Column
{
    readonly Snapshot lure = new(new(236, 160), 3, margin: 8) { At = Place.Bottom(236, -186) },
        fish = new(new(270, 160), -2.5f, margin: 8) { At = Place.Bottom(236, 172) };
    readonly Picture arrow = new("shapes/pencil-arrow", 44) { At = Place.Bottom(306, -14), Colour = Palette.InkNote };
    readonly PencilNote where = new("", 2) { At = Place.Bottom(166) };

    /// <summary>Makes a page. Without `viewLure` it can only be looked at.</summary>
    public TipSheetNormalPage(Action<Lure, Fish?>? viewLure)
    {
        At = Place.Fill();
        // Lure and fish are read at the click, so the button follows the latest `Initialize`. It
        // is hidden without a lure, but the fish may be null.
        ViewLureButton = new Button("View lure", Face.Orange, Icons.Lure, () => viewLure?.Invoke(DisplayedLure!, DisplayedFish))
        {
            At = Place.Bottom(44),
            Size = new(360, 88),
        };
        Children.Add([ProTipTitle, Tip, lure, arrow, fish, where, ViewLureButton]);
    }

    public TipSheetCatches CatchesSide { get; } = new();
    public Heading ProTipTitle { get; } =
        new("", 60)
        {
            At = Place.Top(48),
            Width = 640,
            Colour = Palette.Rust,
            Wrap = false,
            ShrinkToFit = true,
        };
    public Sentence Tip { get; } =
        new("", 44)
        {
            At = Place.Top(136),
            Size = new(620, 250),
            ShrinkToFit = true,
        };
    public Button ViewLureButton { get; }
    public Lure? DisplayedLure { get; private set; }
    public Fish? DisplayedFish { get; private set; }

    public static string Possessive(string name) => name.EndsWith('s') ? name + "'" : name + "'s";

    /// <summary>
    /// The ending goes on first, so it outlives the cut: "Big Moose Lake" becomes "Big Moose
    /// Lake's", then "Big Moose's", and the last word gives "Moose's Pro Tip:".
    /// </summary>
    public static string TipHeading(string lakeName) => Possessive(lakeName).Replace(" Lake", "").Split(' ')[^1] + " Pro Tip:";

    public void Initialize(Lake lake, DateTime now)
    {
        var catalogue = VeveduZoz.Instance;
        // Null when the lake has no bonus: the tip falls back to a stock sentence, and both
        // lookups get a null id.
        var bonus = catalogue.WeeklyLakeBonuses.GetFromLake(lake.ID, now);
        CatchesSide.Show(lake);
        (ProTipTitle.Value, Tip.Value) = (TipHeading(lake.Name ?? ""), bonus?.ReportText ?? "The lake is pretty standard today.");
        (DisplayedLure, DisplayedFish) = (catalogue.Inventory.Get<Lure>(bonus?.LureID), catalogue.Fish.Get(bonus?.AffectedFish));
        DisplayedLure?.LoadIcon(lure.Picture);
        DisplayedFish?.LoadIcon(fish.Picture);
        // An icon from an earlier lake may still be in its picture, so what is missing must be
        // hidden.
        ViewLureButton.Shown = lure.Shown = arrow.Shown = DisplayedLure != null;
        fish.Shown = DisplayedFish != null;

        // Names the first location that holds the fish, even if others do too.
        var spot = lake.GetLocations().FirstOrDefault(location => location.GetFishInLocation().Contains(DisplayedFish?.ID));
        (where.Shown, where.Value) = (spot != null, $"Try {spot?.Name}!");
    }
}
