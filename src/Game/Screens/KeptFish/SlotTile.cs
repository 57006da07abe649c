/*
 * Builds the small slot of the catch screen, in which the whole frame is the button instead of a
 * part of it. The frame with a fish redeems this index, the empty one passes the index to `keep`,
 * and the locked one is a plain inset whose purchase button takes the press. A displayer switches
 * the first frame between countdown and "Ready!".
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A slot on the catch screen. A press on an empty one keeps the catch there, one on a fish redeems it.</summary>
public sealed class SlotTile : ClaimDialogTidehaulCell
{
    static readonly Colour Line = Palette.Glass.WithAlpha(.4f);

    public SlotTile(int index, Action<int> keep)
        : base(index, buttonHeight: 44)
    {
        Size = new(108, 132);
        var time = new Text("", 24) { Wrap = false };
        var meter = new Meter(face: Face.Gold, height: 10) { Width = 86, IsSmooth = false };
        var waiting = new Column(6) { At = Place.Bottom(12), Children = { meter, time } };
        var ready = new Text("Ready!", 28) { At = Place.Bottom(14), Colour = Palette.Amount };
        var radiance = new Radiance(Palette.Amount) { At = Place.Center(0, 12), Size = new(104) };
        // No award rows are given, so the displayer drives only the meter, the countdown and the
        // change to "Ready!".
        Components.Add(Displayer = new(waiting, ready, meter, time, radiance));
        (FishIcon.At, FishIcon.Size) = (Place.Top(8), new(96, 66));
        (LockIcon.At, LockIcon.Size, LockIcon.Colour) = (Place.Top(18), new(44), Palette.Note);
        (PurchaseButton.At, PurchaseButton.Width, PurchaseButton.LabelSize) = (Place.Bottom(16), 88, 8);
        // The redeem action reads `Redeemer` at the press, so it may be set after construction.
        Children.Add([
            ActiveState = new Frame(this, () => Redeemer.RedeemFish(index)) { radiance, FishIcon, waiting, ready },
            EmptyState = new Frame(this, () => keep(index))
            {
                new Picture(Icons.Plus, 44) { At = Place.Center(), Colour = Palette.Glass.WithAlpha(.7f) },
            },
            LockedState = new Inset
            {
                At = Place.Fill(),
                Radius = 18,
                Children = { LockIcon, PurchaseButton },
            },
        ]);
    }

    sealed class Frame : Button
    {
        readonly SlotTile tile;

        public Frame(SlotTile tile, Action pressed)
        {
            this.tile = tile;
            Pressed = pressed;
            At = Place.Fill();
            Shown = false;
            IsFinal = true;
        }

        protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
        {
            // Asked at each painting, so the rim follows the fish now displayed. A `glow` of 0
            // gives the plain rim colour, 1 gives cream, and .5 lies halfway.
            var isFull = tile.DisplayedFish != null;
            painter.Fill(area, 18, Palette.Inset.WithAlpha(.8f));
            painter.Ring(area, 18, 3, Colour.Lerp(isFull ? tile.BorderColor : Line, Palette.Cream, glow));
        }
    }
}
