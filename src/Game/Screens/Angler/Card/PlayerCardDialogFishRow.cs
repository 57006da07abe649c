/*
 * Draws one caught fish as a row, with the icon and names on the left and weight and length on the
 * right. SetFish is the way in: it looks up the species, settles Style and fills the texts, and
 * Paint reads Style to pick the ground. A fish without a species hides the row, and a later call
 * with a known one shows it again.
 */
using System.Globalization;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>One of an angler's best fish. Legends lie on gold and monsters on green.</summary>
public sealed class PlayerCardDialogFishRow : Row
{
    public enum Kind
    {
        Normal,
        Monster,
        Legendary,
    }

    const float NameWidth = 286;

    public PlayerCardDialogFishRow()
        : base(12)
    {
        (Height, Padding) = (84, new Edges(12, 0, 18, 0));
        Children.Add([
            FishIcon,
            new Column(-5) { Width = NameWidth, Children = { FishName, LegendaryName } },
            new Column(-5)
            {
                Grow = 1,
                Align = Align.End,
                Children = { Weight, Length },
            },
        ]);
    }

    public Kind Style { get; private set; }
    public Picture FishIcon { get; } = new() { Size = new(140, 76) };
    public Text FishName { get; } = NameLine(34, Font.Heavy);
    public Text LegendaryName { get; } = NameLine(26, Font.Bold);
    public Text Weight { get; } = new("", 32) { Wrap = false, ShrinkToFit = true };
    public Text Length { get; } = new Note("", 26) { Wrap = false };

    public void SetFish(FishCaughtData.FishCaughtEntry entry)
    {
        var fish = entry.Fish.ToFishEntry();
        Shown = fish.ReferenceFish != null;
        // Shown is already false here, so the texts and Style of an earlier call can stay as they
        // were.
        if (fish.ReferenceFish is not { } species)
            return;
        // The name is tested first, so a fish with a legendary name is Legendary whatever its
        // size. Without a name, a level above Large gives Monster, while Large itself is still
        // Normal.
        Style =
            !string.IsNullOrEmpty(entry.LegendaryName) ? Kind.Legendary
            : fish.Size.FishLevel > FishSize.Level.Large ? Kind.Monster
            : Kind.Normal;
        species.LoadIcon(FishIcon);
        FishName.Value = species.Name ?? "";
        // The catalogue can supply its own wording, with {0} for the name. With the default, the
        // name Bob becomes "Legendary- Bob".
        var format = VeveduZoz.Instance.GetStringValue("PlayerCard.LegendaryNameFormat", null, "Legendary- {0}")!;
        (LegendaryName.Value, LegendaryName.Colour) = Style switch
        {
            Kind.Legendary => (string.Format(CultureInfo.CurrentCulture, format, entry.LegendaryName), Palette.CoinInk),
            Kind.Monster => ("Monster", Palette.GreenInk),
            _ => ("", Palette.InkNote),
        };
        LegendaryName.Shown = Style != Kind.Normal;
        // Weight and length are looked up in the species by the size of the fish, not read from
        // the entry itself.
        Weight.Value = Units.GetWeightString(species.Weight[fish.Size], 2, 2, includeUnit: true);
        Length.Value = Units.GetLengthString(species.Length[fish.Size], 1, 0, includeUnit: true);
    }

    protected override void Paint(Painter painter, Area area)
    {
        painter.Fill(
            area,
            16,
            Style switch
            {
                Kind.Legendary => Face.Gold.Colours.Faded(.7f),
                Kind.Monster => (Gradient)Palette.PictureCell,
                _ => (Gradient)Palette.PaperCell.WithAlpha(.75f),
            }
        );
        if (Style == Kind.Legendary)
            painter.Ring(area, 16, 3, Face.Gold.Lip.WithAlpha(.5f));
    }

    static Text NameLine(float fontSize, Font font) =>
        new("", fontSize, font)
        {
            Width = NameWidth,
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };
}
