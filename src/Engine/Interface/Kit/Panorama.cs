using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A painted view that fills the screen behind everything else, whatever the screen's shape.</summary>
public class Panorama : Graphic
{
    readonly Sprite sprite;

    public Panorama(Sprite sprite)
    {
        this.sprite = sprite;
        At = Place.Fill();
        TakesPointer = true;
    }

    /// <summary>How much the view is darkened, 0..1, for screens with much to read.</summary>
    public float Dimmed { get; init; }

    protected override void Paint(Painter painter, Area area)
    {
        var scale = MathF.Max(area.Width / sprite.Size.X, area.Height / sprite.Size.Y);
        painter.Draw(sprite, Area.Around(area.Center, sprite.Size * scale), Colour.White);
        if (Dimmed > 0)
            painter.Fill(area, 0, Palette.Night.WithAlpha(Dimmed));
    }
}
