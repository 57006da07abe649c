using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

/// <summary>Lies with something round-ended that is no button and lets it be pressed. Only its hover outline is ever seen.</summary>
public sealed class OutlineButton(Action pressed) : Button("", pressed: pressed)
{
    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
        painter.Ring(area.Shrunk(-6), area.Height / 2 + 6, 5, Palette.Cream.WithAlpha(glow));
}
