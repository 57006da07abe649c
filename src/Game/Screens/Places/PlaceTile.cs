/*
 * Buttons that stand for a lake or for one spot of a lake, with an icon, a title, a lock with the
 * needed level and a mark for new places. Both public Show methods look up the status in the save
 * game and pass it to ShowPlace, which fills the shared parts. SpotTile rearranges those inherited
 * parts into a wide layout and adds a description and some fish. A tile can be shown again with
 * another place, since Show overwrites what it set before.
 */
using Vantor.Config.File;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

/// A place among others, to be pressed.
class PlaceTile : Button
{
    /// <summary>
    /// Read only while painting; ShowPlace sets it.
    /// </summary>
    bool isChosen;

    protected Sticker New { get; } = new("New") { At = Place.On(.82f, .9f) };
    protected Pill Level { get; } = new("", Icons.Lock, "#5A7481", height: 50) { At = Place.On(.5f, .38f) };
    protected Picture Picture { get; } = new() { Size = new(178, 178), At = Place.Top(14) };
    protected Text Title { get; } =
        new("", 36)
        {
            At = Place.FillBottom(new Edges(14, 0, 14, 16)),
            Height = 46,
            ShrinkToFit = true,
            Wrap = false,
        };

    public PlaceTile()
        : base("", Face.Cream)
    {
        Children.Add([Picture, Title, Level, New]);
        New.Object.Add(new LakeSpotShakeController());
    }

    protected void ShowPlace(Item place, LakeData.LocationStatus status, int unlockLevel, bool chosen, Action pressed)
    {
        var name = place.Name ?? "";
        (Object.Name, Title.Value, isChosen, Pressed) = (name, name, chosen, pressed);
        place.LoadIcon(Picture);
        (Level.Shown, New.Shown) = (status == LakeData.LocationStatus.Locked, status == LakeData.LocationStatus.New);
        // Follows from the lock set just above, so that a locked place is always the dimmed one.
        Picture.Opacity = Level.Shown ? .55f : 1;
        Level.Text.Value = $"Level {unlockLevel}";
    }

    /// <summary>
    /// A lake opens with its first location, whose level is shown; the lake must therefore have at
    /// least one.
    /// </summary>
    public void Show(Lake lake, SaveGame saveGame, bool chosen, Action pressed) =>
        ShowPlace(lake, saveGame.Lakes.GetLakeStatus(lake), lake.GetLocations()[0].UnlockLevel, chosen, pressed);

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        lip = MathF.Min(lip, 10);
        // Painted before the face so that only a rim stays visible. With a lip of 10 it starts 18
        // below the area and is 26 taller, which leaves 8 above the top and 8 beyond the lip.
        if (isChosen)
            painter.Fill(new Area(area.Left - 8, area.Bottom - 8 - lip, area.Width + 16, area.Height + 16 + lip), 36, Face.Orange.Colours);
        base.PaintFace(painter, area, face, lip, sunk, glow);
    }
}

/// A spot of a lake with the fish that bite there.
sealed class SpotTile : PlaceTile
{
    readonly Note description = new("", 28)
    {
        At = Place.TopLeft(228, 76),
        Width = 540,
        Align = TextAlign.Left,
    };
    readonly Row fish = new(8) { At = Place.Right(34) };

    public SpotTile()
    {
        Picture.At = Place.Left(24);
        Picture.Size = new(160, 160);
        Level.At = Place.On(0, 0, 104, 38);
        New.At = Place.On(0, 1, 150, -30);
        Title.At = Place.TopLeft(228, 24);
        (Title.Width, Title.Align, Title.FontSize) = (560, TextAlign.Left, 46);
        Children.Add([description, fish]);
    }

    public void Show(LakeLocation spot, SaveGame saveGame, bool chosen, Action pressed)
    {
        ShowPlace(spot, saveGame.Lakes.GetLocationStatus(spot), spot.UnlockLevel, chosen, pressed);
        description.Value = spot.Description;
        // Ids without a fish are dropped before the first four are taken, so an unknown id does
        // not use up a place in the row.
        fish.Fill(
            spot.GetFishInLocation().Select(static id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>().Take(4),
            static () => new Picture { Size = new(104, 70) },
            static (picture, one) => one.LoadIcon(picture)
        );
    }
}
