using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A widget that can be seen.</summary>
public abstract class Graphic : Widget
{
    ISurface? surface;
    SceneObject? surfaceOf;

    /// <summary>Tints what is drawn; its opacity fades it.</summary>
    public virtual Colour Colour { get; set; } = Colour.White;

    /// <summary>Fades the graphic alone, whatever its colour; a `Group` fades everything in it.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>What the graphic stands on: the nearest card, panel or button around it.</summary>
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

    /// <summary>Stops presses from reaching what lies behind. Pictures and texts let them through unless told otherwise.</summary>
    public bool TakesPointer { get; set; }

    /// <summary>Draws into the area, counted from the pivot, y upwards.</summary>
    protected abstract void Paint(Painter painter, Area area);

    internal void RunPaint(Painter painter, Area area) => Paint(painter, area);

    /// <summary>Whether a press at that point, counted from the pivot, is on the graphic.</summary>
    internal virtual bool IsHitAt(Vector2 point, Area area) => area.Contains(point);
}

/// <summary>Says how texts and icons on it look unless they are told otherwise.</summary>
public interface ISurface
{
    Colour Ink { get; }

    /// <summary>The colour of less important texts.</summary>
    Colour NoteInk { get; }

    /// <summary>The hard shadow of letters; clear for none.</summary>
    Colour InkShadow { get; }
}

sealed class OpenScenery : ISurface
{
    public static readonly OpenScenery Instance = new();
    public Colour Ink => Palette.Cream;
    public Colour NoteInk => Palette.Note;
    public Colour InkShadow => Colour.Clear;
}
