/*
 * Lays out a strip of fixed size with a level ring at its left end and two lines of text beside
 * it; callers change the contents later through the exposed ring and texts.
 */
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>Who plays: level, name and a line below it, on a dark strip.</summary>
public class PlayerPlate : Row
{
    public PlayerPlate(string name, string line, int level = 1, float progress = 0)
        : base(0)
    {
        (Width, Height) = (330, 72);
        (Pack, Padding) = (Align.Start, new Edges(78, 0, 26, 0));
        Children.Add(Ring = new LevelRing(level, progress) { At = Place.On(0, .5f, 8) });
        // The left padding of 78 keeps the texts clear of the ring, which has its own anchor. They
        // get 330 - 78 - 26 = 226 units and shrink instead of wrapping when longer.
        Children.Add(
            new Column(-7)
            {
                Align = Align.Start,
                Grow = 1,
                Children =
                {
                    (PlayerName = new Text(name, 34) { Wrap = false, ShrinkToFit = true }),
                    (
                        Line = new Text(line, 22, Font.Body)
                        {
                            Wrap = false,
                            ShrinkToFit = true,
                            IsNote = true,
                        }
                    ),
                },
            }
        );
    }

    public LevelRing Ring { get; }
    public Text PlayerName { get; }
    public Text Line { get; }

    protected override void Paint(Painter painter, Area area) => painter.Bar(area);
}
