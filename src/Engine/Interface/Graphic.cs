using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// A widget that can be seen.
public abstract class Graphic : Widget
{
    ISurface? surface;
    SceneObject? surfaceOf;

    /// Tints what is drawn; its opacity fades it.
    public virtual Colour Colour { get; set; } = Colour.White;

    /// Fades the graphic alone, whatever its colour; a `Group` fades everything in it.
    public float Opacity { get; set; } = 1;

    /// What the graphic stands on: the nearest card, panel or button around it.
    private protected ISurface Surface
    {
        get
        {
            if (surface == null || surfaceOf != Object.Parent)
                (surface, surfaceOf) = (Object.Parent?.GetAbove<ISurface>() ?? OpenScenery.Instance, Object.Parent);
            return surface;
        }
    }

    private protected bool IsOnPaper => Surface.Ink == Palette.Ink;

    /// Stops presses from reaching what lies behind. Pictures and texts let them through unless told otherwise.
    public bool TakesPointer { get; set; }

    /// Draws into the area, counted from the pivot, y upwards.
    protected abstract void Paint(Painter painter, Area area);

    internal void RunPaint(Painter painter, Area area) => Paint(painter, area);

    /// Whether a press at that point, counted from the pivot, is on the graphic.
    internal virtual bool IsHitAt(Vector2 point, Area area) => area.Contains(point);
}

/// Says how texts and icons on it look unless they are told otherwise.
public interface ISurface
{
    Colour Ink { get; }

    /// For less important texts.
    Colour NoteInk { get; }

    /// The hard shadow of letters; clear for none.
    Colour InkShadow { get; }
}

sealed class OpenScenery : ISurface
{
    public static readonly OpenScenery Instance = new();
    public Colour Ink => Palette.Cream;
    public Colour NoteInk => Palette.Note;
    public Colour InkShadow => Colour.Clear;
}
