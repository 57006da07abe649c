using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>`Unknown` is a step that the player has yet to find out.</summary>
public enum JigTileState
{
    ToDo,
    Now,
    Done,
    Shown,
    Unknown,
    Wrong,
}

/// <summary>One step of a jig pattern: an arrow on a tile that says whether it is still to come.</summary>
public class JigTile : Graphic, IReadable
{
    static readonly Colour Faint = "#86B7C2",
        Hollow = "#0A2A3DD9",
        Glow = "#FFAA42";

    public JigTile(LureSwipeDirection direction, JigTileState state = JigTileState.Shown, float size = 100)
    {
        (Direction, State) = (direction, state);
        Size = new Vector2(size);
    }

    public LureSwipeDirection Direction { get; set; }
    public JigTileState State { get; set; }

    string IReadable.Reading => $"jig {Direction} {State}";

    protected override void Paint(Painter painter, Area area)
    {
        var radius = area.Width * .24f;
        if (State is JigTileState.ToDo or JigTileState.Unknown)
        {
            // Reaches 6 further down while the top edge stays, as both the bottom and the height
            // change by 6.
            var hollow = new Area(area.Left, area.Bottom - 6, area.Width, area.Height + 6);
            painter.Fill(hollow, radius, Hollow);
            painter.Ring(hollow.Shrunk(.5f), radius, 3, Palette.Glass.WithAlpha(.4f));
        }
        else
        {
            // Shrinking by -8 widens the area by 8 on each side; the radius grows by as much, so
            // the glow's corners keep an even distance from the tile.
            if (State == JigTileState.Now)
                painter.Shadow(area.Shrunk(-8).Moved(0, -3), radius + 8, 5, Glow.WithAlpha(.55f));
            painter.Slab(
                area,
                radius,
                State switch
                {
                    JigTileState.Now => Face.Orange,
                    JigTileState.Done => Face.Green,
                    JigTileState.Wrong => Face.Red,
                    _ => Face.Blue,
                },
                7,
                largeShadow: false
            );
        }
        if (State == JigTileState.Unknown)
        {
            // Leaves before the arrow is drawn, so the painted tile does not give the direction
            // away.
            painter.Draw(Icons.Question, Area.Around(area.Center, new Vector2(area.Width * .5f)), Faint);
            return;
        }
        // The icon points up at 0 degrees, which also serves any direction not listed.
        var degrees = Direction switch
        {
            LureSwipeDirection.Right => 90,
            LureSwipeDirection.Down => 180,
            LureSwipeDirection.Left => 270,
            _ => 0,
        };
        var arrow = Area.Around(area.Center, new Vector2(area.Width * .62f));
        if (State != JigTileState.ToDo)
            painter.DrawTurned(Icons.ArrowUp, arrow.Moved(0, -3), Palette.Night.WithAlpha(.3f), degrees);
        painter.DrawTurned(Icons.ArrowUp, arrow, State == JigTileState.ToDo ? Faint : Palette.Cream, degrees);
    }
}
