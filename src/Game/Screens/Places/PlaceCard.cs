using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// The card at the right of a map: a picture of a place, its name on a plank, and what the map has to tell of it below.
/// The place's description stands on the map beside it.
/// </summary>
public class PlaceCard : Card
{
    public const float CardWidth = 500;
    const float PhotoHeight = 176;

    readonly PlacePhoto photo = new(CardWidth - 28) { At = Place.FillTop(14), Height = PhotoHeight };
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
}
