using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// An invisible button that lies over something with round ends, and lets it be pressed. Only its outline is seen, under the
/// pointer.
/// </summary>
public sealed class OutlineButton(Action pressed) : Button("", pressed: pressed)
{
    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
        painter.Ring(area.Shrunk(-6), area.Height / 2 + 6, 5, Palette.Cream.WithAlpha(glow));
}
