using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>The deep water behind screens that cover the world.</summary>
public class Backdrop : Graphic
{
    /// <summary>
    /// Steps a second in which the waves drift, each half a pixel or so. Between them the screen is as it was and need not be painted, and a
    /// machine that rests still sees them one by one.
    /// </summary>
    const int Steps = 8;

    public Backdrop()
    {
        At = Place.Fill(-4);
        TakesPointer = true;
    }

    protected override void Paint(Painter painter, Area area)
    {
        painter.Fill(area, 0, Palette.DarkPanel);
        // The background is painted as rows of long, slow waves.
        const float rowHeight = 80,
            length = 120;
        var drift = MathF.Floor(Clock.UnscaledTime * Steps) / Steps * 6 % (length * 2);
        for (var row = 0; row * rowHeight < area.Height; row++)
        {
            var y = area.Top - 40 - row * rowHeight;
            var shift = row % 2 == 0 ? drift : -drift;
            painter.Draw(
                Shapes.Waves,
                new Area(area.Left - length * 2 + shift, y - 10, area.Width + length * 4, 20),
                Palette.Glass.WithAlpha(.07f)
            );
        }
    }
}
