/*
 * Builds the card for one chest slot out of three frames, for a kept fish, an empty slot and a
 * locked one, which fill the same area. The constructor hands them to the base class's state
 * properties along with the name, size and price widgets. The frame with the fish has two footers
 * in one place, and the displayer shows the waiting one or the ready one. Both redeem buttons lead
 * to the same call with this slot's index, while a press on the picture passes the card itself to
 * `lookAt`.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A slot in the chest. The fish's picture leads to its own screen, the button below redeems it.</summary>
public sealed class SlotCard : ClaimDialogTidehaulCell
{
    /// <summary>
    /// The height goes to the base class and, less 4, to the redeem buttons, which are thus 64
    /// high. The radius serves both the fill and the rim of a frame, so the two keep the same
    /// corners.
    /// </summary>
    const float ButtonHeight = 68,
        Radius = 30;

    public SlotCard(int index, Action<ClaimDialogTidehaulCell> lookAt)
        : base(index, ButtonHeight)
    {
        // Each footer's button carries its own row. The displayer renews the partial one as the
        // wait goes on, but fills the total only when a fish is set.
        var (partial, total) = (MakeAward(), MakeAward());
        var time = new Text("", 30, Font.Bold) { Wrap = false };
        var meter = new Meter(face: Face.Gold) { Grow = 1, IsSmooth = false };
        var radiance = new Radiance(Colour.White) { At = Place.Center(), Size = new(430) };
        var waiting = Footer(new Row(10) { meter, new Picture(Icons.Clock, 26), time }, RedeemButton("Now", Face.Blue, partial));
        var ready = Footer(
            new Text("Worth its full price!", 28, Font.Bold) { Colour = Palette.GreenInk },
            RedeemButton("Collect", Face.Green, total)
        );
        // `LaterMaxReward` stays null here, which the displayer allows. The full price thus
        // appears only on the ready footer.
        Components.Add(Displayer = new(waiting, ready, meter, time, radiance) { CurrentPartialReward = partial, TotalReward = total });

        (FishIcon.At, FishIcon.Size) = (Place.Center(0, -4), new(300, 140));
        // Slots count from 0 but are named from 1, so index 0 gives "Look at slot 1". The button
        // starts at 14 and is 158 high, so it ends at 172, just above the fish's name at 174.
        var picture = new PictureButton
        {
            Name = $"Look at slot {index + 1}",
            At = Place.FillTop(new Edges(14, 14, 14, 0)),
            Height = 158,
            Pressed = () => lookAt(this),
            Children =
            {
                new Mask { At = Place.Fill(3), Children = { radiance } },
                FishIcon,
                new Picture(Icons.Search, 30) { At = Place.TopRight(12, 12), Colour = Palette.InkNote.WithAlpha(.7f) },
            },
        };
        ActiveState = new Frame(this)
        {
            picture,
            (
                FishName = new Text("", 34)
                {
                    At = Place.Top(174),
                    Width = 360,
                    Wrap = false,
                    ShrinkToFit = true,
                }
            ),
            waiting,
            ready,
            (SizeTitle = new Sticker("", Face.Blue, 26) { At = Place.TopLeft(2, 4) }),
        };
        EmptyState = new Frame(this)
        {
            new Picture(Icons.Fish, 150) { Colour = Palette.CreamEdge.WithAlpha(.6f) },
            new Note("Keep a catch to fill this slot"),
        };
        (LockIcon.At, LockIcon.Size, LockIcon.Colour) = (Place.Center(0, 62), new(120), Palette.Gold);
        (PurchaseButton.At, PurchaseButton.Width) = (Place.Bottom(26), 220);
        LockedState = new Frame(this)
        {
            LockIcon,
            new Text("One more slot", 32) { At = Place.Bottom(108), Colour = Palette.InkNote },
            PurchaseButton,
            (UnlockLevel = new Text("", 30) { At = Place.Bottom(42) }),
        };
        Children.Add([ActiveState, EmptyState, LockedState]);
    }

    /// <summary>
    /// Called once per footer, since each button needs a row of its own.
    /// </summary>
    static AwardRow MakeAward() =>
        new(30)
        {
            Gap = 10,
            MostWidth = 220,
            TakesSurfaceInk = true,
        };

    /// <summary>
    /// `Redeemer` is read when the button is pressed, so it may be set after the card is built. The
    /// name is put together at once and needs `CellIndex` from the base constructor.
    /// </summary>
    Button RedeemButton(string label, Face face, AwardRow award) =>
        new(label, face, pressed: () => Redeemer.RedeemFish(CellIndex))
        {
            Name = $"Redeem slot {CellIndex + 1}",
            Height = ButtonHeight - 4,
            LabelSize = 30,
            Children = { award },
        };

    /// <summary>
    /// Packing towards the end keeps the button at the bottom, whatever the height of the line
    /// above it. It therefore stays put when the displayer swaps the footers.
    /// </summary>
    static Column Footer(Widget state, Button button) =>
        new(4)
        {
            At = Place.FillBottom(new Edges(18, 0, 18, 22)),
            Height = 108,
            Align = Align.Stretch,
            Pack = Align.End,
            Children = { state, button },
        };

    sealed class Frame : Column
    {
        readonly SlotCard card;

        /// <summary>
        /// Starts hidden, so a frame appears only once its state is chosen.
        /// </summary>
        public Frame(SlotCard card)
            : base(4) => (this.card, At, Shown) = (card, Place.Fill(), false);

        protected override void Paint(Painter painter, Area area)
        {
            // The status is read at each painting. A kept fish gets a rim of 6 in its own border
            // colour, an empty slot a faint one of 3, and every other status falls through to
            // grey.
            var (fill, border, width) = card.Status switch
            {
                TidehaulManager.SlotStatus.Full => (Colour.White.WithAlpha(.7f), card.BorderColor, 6),
                TidehaulManager.SlotStatus.Available => (Palette.PaperCell.WithAlpha(.35f), Palette.CreamEdge.WithAlpha(.6f), 3),
                _ => (Face.Grey.Lip.WithAlpha(.2f), Face.Grey.Lip.WithAlpha(.25f), 3),
            };
            painter.Fill(area, Radius, fill);
            painter.Ring(area, Radius, width, border);
        }
    }

    sealed class PictureButton : Button
    {
        /// <summary>
        /// Replaces the usual face with a flat cell, so `face`, `lip` and `sunk` have no effect.
        /// Only `glow` shows, as the opacity of the orange ring: at 0 the ring cannot be seen.
        /// </summary>
        protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
        {
            painter.Fill(area, 18, Palette.PictureCell);
            painter.Ring(area, 18, 4, Palette.Orange.WithAlpha(glow));
        }
    }
}
