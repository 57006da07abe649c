/*
 * Builds one row of the species list, looking up the largest catch once, in the constructor, and
 * handing itself to `chosen` when pressed.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A species in the live well's list.</summary>
public sealed class LiveWellRecordDisplayer : ListButton
{
    public LiveWellRecordDisplayer(SaveGame saveGame, Fish fish, Action<LiveWellRecordDisplayer> chosen)
        : base(Face.Blue)
    {
        (Fish, Record) = (fish, saveGame.GameData.Fish.GetLargestFishAcrossAllLakes(fish.ID));
        // Owning the unlock-all item opens a row without a catch, so Record can be null on a row
        // that can be pressed, and readers must check it. Height, opacity and the loaded icon
        // follow from this flag, which is why it is set first.
        Interactable = Record != null || saveGame.Inventory.OwnAny(HalvikInventoryItems.UnlockAllID);
        (Height, Ground, Pressed) = (Interactable ? 84 : 56, Palette.Inset.WithAlpha(.7f), () => chosen(this));

        var picture = new Picture(Icons.FishMissing) { Size = new(116, Interactable ? 68 : 34), Opacity = Interactable ? 1 : .3f };
        if (Interactable)
            fish.LoadIcon(picture);
        var (label, legend) = (MakeLine(30), MakeLine(24));
        (label.Value, label.Opacity, label.Width) = (fish.Name ?? "", Interactable ? 1 : .5f, 216);
        (legend.Value, legend.Colour, legend.Shown) = ("LEGENDARY", Palette.Amount, !string.IsNullOrEmpty(Record?.LegendaryName));
        Children.Add([picture, new Column(-4) { Align = Align.Start, Children = { label, legend } }]);
    }

    public Fish Fish { get; }

    /// <summary>The best catch of the species at any lake.</summary>
    public FishCaughtData.FishCaughtEntry? Record { get; }
}
