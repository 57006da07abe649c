using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>Slowly turning rays behind a fish that is ready.</summary>
public sealed class Radiance : Graphic
{
    const int Rays = 10,
        Layers = 24;

    float turn;

    public Radiance(Colour colour) => Colour = colour;

    protected override void Paint(Painter painter, Area area)
    {
        turn = (turn + painter.Seconds * .025f) % 1;
        // Ever shorter rays on top of each other make them fade towards their tips.
        for (var layer = 1; layer <= Layers; layer++)
        for (var ray = 0; ray < Rays; ray++)
            painter.Pie(area.Center, area.Width / 2 * layer / Layers, turn + (float)ray / Rays, .5f / Rays, Colour.Faded(.05f));
    }
}
