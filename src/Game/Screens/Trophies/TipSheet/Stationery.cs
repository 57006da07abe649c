/*
 * Paints the paper scraps for the tip sheet's pages: a taped photo, a stamp and a pencilled
 * remark. Each draws its own decoration in Paint, while the photo and the stamp hold their image
 * in a child Picture, exposed for others to fill.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A picture with a white border, taped onto the page a little askew.</summary>
public sealed class Snapshot : Graphic
{
    const float Border = 12;

    /// <summary>
    /// `size` is that of the picture cell without the border: 200 by 150 makes a snapshot of 224 by
    /// 174. `margin` insets the picture further, leaving a rim of the cell's colour around it.
    /// </summary>
    public Snapshot(Vector2 size, float tilt, float margin = 0)
    {
        (Size, Tilt) = (size + new Vector2(Border * 2), tilt);
        Children.Add([
            Picture = new Picture { At = Place.Fill(Border + margin) },
            new Tape
            {
                At = Place.On(.5f, 1),
                Size = new(130, 36),
                Tilt = -3 * tilt,
            },
        ]);
    }

    public Picture Picture { get; }

    protected override void Paint(Painter painter, Area area)
    {
        painter.DropShadow(area, 3, large: false);
        painter.Fill(area, 3, Palette.Paper.Top);
        painter.Fill(area.Shrunk(Border), 0, Palette.PictureCell);
    }

    sealed class Tape : Graphic
    {
        protected override void Paint(Painter painter, Area area) => painter.Fill(area, 2, Palette.Amount.WithAlpha(.62f));
    }
}

/// <summary>A postage stamp with a postmark across its corner.</summary>
public sealed class PostageStamp : Graphic
{
    static readonly Sprite Perforation = "shapes/stamp",
        Postmark = "shapes/postmark";

    public PostageStamp()
    {
        (Size, Tilt) = (new(132, 156), -7);
        var postmark = new Picture(Postmark, 104) { At = Place.On(0, 0, -30, 16), Colour = Palette.Ink.WithAlpha(.5f) };
        Children.Add([Picture, postmark]);
    }

    public Picture Picture { get; } = new() { At = Place.Center(), Size = new(92) };

    protected override void Paint(Painter painter, Area area)
    {
        // The same sprite, darkened and shifted right and down, serves as the shadow, so it must
        // be drawn before the paper.
        painter.Draw(Perforation, area.Moved(1, -3), Face.Wood.Lip.WithAlpha(.35f));
        painter.Draw(Perforation, area, Palette.Paper.Top);
        painter.Fill(area.Shrunk(14), 2, Face.Red.Colours);
    }
}

/// <summary>A remark in pencil, underlined by hand.</summary>
public sealed class PencilNote : Text
{
    static readonly Sprite Stroke = "shapes/pencil-stroke";

    /// <summary>
    /// Kept to one line, as Paint draws a single stroke along the bottom.
    /// </summary>
    public PencilNote(string words, float tilt)
        : base(words, 32, Font.BodyItalic) => (Colour, Tilt, Wrap) = (Palette.InkNote, tilt, false);

    protected override void Paint(Painter painter, Area area)
    {
        base.Paint(painter, area);
        painter.Draw(Stroke, new Area(area.Left - 6, area.Bottom - 14, area.Width + 12, 18), Colour.WithAlpha(.7f));
    }
}
