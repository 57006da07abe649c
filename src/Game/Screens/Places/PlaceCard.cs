using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

/// The card at the right of a map: a picture of a place, its name on a plank, and what the map has to tell of it below.
/// The place's description stands on the map beside it.
public class PlaceCard : Card
{
    public const float CardWidth = 500;
    const float PhotoHeight = 176;

    readonly Photo photo = new() { At = Place.FillTop(14), Height = PhotoHeight };
    readonly Plank plank = new("", 50)
    {
        At = Place.Top(PhotoHeight - 26),
        Size = new(CardWidth - 64, 76),
        Padding = (50, 0),
    };
    readonly Sentence description = new("", 29);

    public PlaceCard()
        : base(gap: 12)
    {
        (At, Size, Radius) = (Place.Right(44, -25), new(CardWidth, 838), 32);
        (Pack, Align, Padding) = (Align.Start, Align.Stretch, new Edges(30, PhotoHeight + 72, 30, 34));
        (plank.Title.Wrap, plank.Title.ShrinkToFit) = (false, true);
        var caption = new Panel
        {
            At = Place.BottomRight(CardWidth + 150, -6),
            Width = 1090,
            Padding = (30, 10),
            Radius = 24,
            TakesPointer = false,
            Opacity = .85f,
        };
        caption.Add(description);
        Children.Add([photo, plank, caption]);
    }

    public void Show(Vantor.Config.File.Item place, LakeLocation pictured) =>
        (plank.Title.Value, description.Value, photo.Sprite) = (
            place.Name ?? "",
            place.Description,
            PlacePictures.Find(pictured.LocationScene)
        );

    /// The middle band of a picture, in a frame that rounds its corners.
    sealed class Photo : Graphic
    {
        readonly Picture picture = new() { At = Place.Center(0, -22), Width = CardWidth - 28 };

        public Photo() =>
            Children.Add([
                new Column
                {
                    At = Place.Fill(),
                    Components = { new Mask() },
                    Children = { picture },
                },
                new Frame { At = Place.Fill() },
            ]);

        public Sprite? Sprite
        {
            set => picture.Sprite = value;
        }

        protected override void Paint(Painter painter, Area area) => painter.Fill(area, 0, Palette.PictureCell);
    }

    sealed class Frame : Graphic
    {
        protected override void Paint(Painter painter, Area area)
        {
            painter.Ring(area.Shrunk(-9), 29, 10, Palette.Paper.Top);
            painter.Ring(area, 20, 3, Palette.CreamEdge);
        }
    }
}
