/*
 * Builds the sheet that shows one letter in the inbox, and paints its paper. The Build variants
 * all end in Build(Stamp, ...), which first makes an InboxMessageDisplayer, gives it the text,
 * date and image widgets, and then lays those same widgets out in the sheet. The displayer becomes
 * a component of the sheet, and the button and the bin call back into it. Stamps come from a table
 * by style or, through StampNamed, from a picture's name. Paint draws the paper and its edge,
 * while StampPicture draws the stamp by itself.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik;

/// <summary>A letter as the inbox shows it: a sheet with an airmail edge, a stamp and its date, the text, and the button below.</summary>
public sealed class LetterPaper : Column
{
    /// <summary>
    /// Face gives the stamp its background colours and, through its Ink, the tint of the picture.
    /// </summary>
    public sealed record Stamp(Sprite Picture, Face Face);

    /// <summary>
    /// Stands in wherever no stamp is chosen. StampNamed copies it, so a letter with its own
    /// picture still gets the blue face.
    /// </summary>
    static readonly Stamp Usual = new(Icons.Fish, Face.Blue);

    /// <summary>The stamps by the "style" of a letter.</summary>
    static readonly Dictionary<string, Stamp> Stamps = new()
    {
        ["zaz"] = new(Icons.Hook, Face.Orange),
        ["shop"] = new(Icons.Lure, Face.Green),
        ["postcard"] = new(Icons.Sun, Face.Red),
        ["club"] = new(Icons.Trophy, Face.Gold),
        ["harbor"] = new(Icons.Anchor, Face.Blue),
    };

    /// <summary>
    /// Private, so that a sheet comes only from Build, which adds the displayer along with the
    /// widgets.
    /// </summary>
    LetterPaper()
        : base(18) => (Padding, Align) = (new Edges(44, 44, 36, 28), Align.Stretch);

    public static IEnumerable<string> Styles => Stamps.Keys;

    /// <summary>
    /// Holds builders, not finished letters: a letter is made when its lambda is called. Each read
    /// of the property makes a new array.
    /// </summary>
    public static InboxDisplayer.StyleTemplate[] StyleTemplates =>
        [.. Stamps.Select(static style => new InboxDisplayer.StyleTemplate(style.Key, () => Build(style.Value)))];

    /// <summary>
    /// A null name or one that Art does not know gives the usual stamp, so a wrong name in a bundle
    /// still yields a letter.
    /// </summary>
    public static Stamp StampNamed(string? art) => art != null && Art.Exists(art) ? Usual with { Picture = Art.Get(art) } : Usual;

    public static SceneObject BuildPlain() => Build(Usual, hasButton: false);

    public static SceneObject BuildWithButton() => Build(Usual);

    public static SceneObject BuildLoading() => Build(Usual, hasButton: false, new Spinner());

    public static SceneObject Build(Stamp stamp, bool hasButton = true, Widget? waiting = null)
    {
        // Made before the layout, because the button and the bin below need its methods as their
        // handlers.
        var row = new InboxMessageDisplayer
        {
            TitleBox = new Heading("", 48) { Align = TextAlign.Left }.Configurable("Title"),
            MessageBox = new Sentence("", 33) { Align = TextAlign.Left }.Configurable("Message"),
            DateBox = new Note("", 24) { Wrap = false }.Configurable("Date"),
            Images = [new Picture(null, 240).Configurable("Image")],
        };
        // Without a button both Button and ButtonParent are null, and the row under the text holds
        // only the waiting widget, if there is one.
        row.Button = hasButton ? new Button("Open", Face.Orange, null, row.PerformAction) { Name = "Action", Height = 76 } : null;
        row.ButtonParent = row.Button?.Object;
        var isNew = new Sticker("New", Face.Red, 26) { At = Place.On(0, 1, 62, -4) };
        row.UnreadMark = isNew;
        // The height of the stamp leaves room for the bin below it.
        var postage = new Column(8)
        {
            Size = new(170, 240),
            Pack = Align.Start,
            Children = { new StampPicture(stamp), row.DateBox },
        };
        // The width is set, so that the sheet is measured with the lines as they will break.
        var words = new Column(10)
        {
            Width = 946,
            Align = Align.Stretch,
            Children =
            {
                row.TitleBox,
                row.Images[0],
                row.MessageBox,
                new Row(24)
                {
                    Pack = Align.Start,
                    Padding = (0, 6),
                    Children = { row.Button, waiting },
                },
            },
        };
        var throwAway = new RoundButton(Icons.Trash, Face.Cream, row.DeleteMessage, radius: 28)
        {
            Name = "Throw away",
            At = Place.BottomRight(36, 28),
        };
        // The displayer sits on the sheet's own object, so each letter carries the logic for its
        // own widgets.
        return new LetterPaper
        {
            Components = { row },
            Children =
            {
                new Row(28) { Align = Align.Start, Children = { words, postage } },
                throwAway,
                isNew,
            },
        }.Configurable("Letter");
    }

    protected override void Paint(Painter painter, Area area)
    {
        const float stripe = 56;
        painter.Shadow(new(area.Left, area.Bottom - 6, area.Width, area.Height), 8, 10, Palette.Shade.WithAlpha(.28f));
        painter.Fill(area, 8, Palette.Letter);
        // The cast drops a partial stripe, so only whole ones are drawn. A width of 1232 gives
        // 1208 / 56 = 21.57, so 21 stripes; a width below 80 gives none.
        var count = (int)((area.Width - 24) / stripe);
        for (var i = 0; i < count; i++)
        {
            // Dividing by 2f keeps an odd count centred: 21 stripes start 10.5 * 56 = 588 left of
            // the centre and end 588 right of it. Integer division would shift them by half a
            // stripe.
            var left = area.Center.X + (i - count / 2f) * stripe;
            painter.Fill(
                new(left + 9, area.Bottom + area.Height - 20, stripe - 18, 8),
                4,
                (i % 2 == 0 ? Palette.Red : Palette.Blue).WithAlpha(.75f)
            );
        }
    }

    /// <summary>A stamp: perforated, stuck on a little askew, and cancelled.</summary>
    sealed class StampPicture : Graphic
    {
        /// <summary>
        /// The distance between two holes. The stamp measures 7 by 8 of these, so the holes come
        /// out even on each side.
        /// </summary>
        const float Tooth = 16;

        readonly Face face;

        public StampPicture(Stamp stamp)
        {
            (face, Size, Tilt) = (stamp.Face, new(7 * Tooth, 8 * Tooth), -4);
            Children.Add(new Picture(stamp.Picture) { At = Place.Fill(25), Colour = face.Ink });
        }

        protected override void Paint(Painter painter, Area area)
        {
            painter.Fill(area, 0, Palette.PaperCell);
            painter.Fill(area.Shrunk(12), 3, face.Colours);
            // Starting half a step in puts holes at 8, 24 and so on up to 104 on a width of 112:
            // seven, with the corners left whole.
            for (var x = Tooth / 2; x < area.Width; x += Tooth)
            {
                Punch(x, 0);
                Punch(x, area.Height);
            }
            for (var y = Tooth / 2; y < area.Height; y += Tooth)
            {
                Punch(0, y);
                Punch(area.Width, y);
            }
            painter.Arc(new(area.Left + 4, area.Bottom + 30), 30, 3, 0, 360, Palette.Ink.WithAlpha(.3f));

            // The holes are dots in the colour of the sheet, so they must be painted after the
            // stamp's fills and must change together with the paper's colour.
            void Punch(float x, float y) => painter.Circle(new Vector2(area.Left + x, area.Bottom + y), 4.5f, Palette.Letter);
        }
    }
}
