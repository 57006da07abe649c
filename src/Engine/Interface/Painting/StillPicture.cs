using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// <summary>
/// Keeps what a stretch of shapes looks like and lays it over the window. Of shapes that change, only the part of the picture
/// around them is painted anew.
/// </summary>
sealed class StillPicture(PaintDevice device) : IDisposable
{
    /// <summary>The picture is laid over the window in squares of so many pixels, and only where there is something on it.</summary>
    const int Cell = 64;

    /// <summary>The share of the painted cells above which a change is drawn straight into the window.</summary>
    const float LargestChange = .5f;

    PaintItem[] known = [];
    int count,
        generation;
    RenderTarget? picture;
    readonly List<PaintItem> parts = [];
    readonly List<PaintItem> around = [];
    bool[] painted = [];
    int paintedCells;

    /// <summary>Draws the shapes into the window, from the picture where that is less work.</summary>
    public void Draw(ReadOnlySpan<PaintItem> shapes)
    {
        var change = FindChange(shapes);
        if (change is { } part)
        {
            FrameLayers.HasMoved = true;
            Remember(shapes);
            FindParts(shapes);
            if ((part.Z - part.X) * (part.W - part.Y) > paintedCells * Cell * Cell * LargestChange)
            {
                Dispose();
                device.Draw(shapes);
                return;
            }
        }
        if (picture == null)
            Paint(shapes, Everything);
        else if (change is { } changed && changed != default)
            Paint(shapes, changed);
        device.Copy(picture!.Colour, CollectionsMarshal.AsSpan(parts));
    }

    static Vector4 Everything => new(0, 0, Window.Width, Window.Height);

    /// <summary>The rectangle around all that is not as it was in the last frame, or null.</summary>
    Vector4? FindChange(ReadOnlySpan<PaintItem> shapes)
    {
        var last = known.AsSpan(0, count);
        if (generation != Atlas.Generation || picture is { } old && (old.Width, old.Height) != (Window.Width, Window.Height))
            return Everything;
        var from = MemoryMarshal.AsBytes(last).CommonPrefixLength(MemoryMarshal.AsBytes(shapes)) / Unsafe.SizeOf<PaintItem>();
        if (from == last.Length && from == shapes.Length)
            return null;
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        // Where as many shapes follow as before, each may have changed by itself. Otherwise some have come between or gone.
        if (last.Length == shapes.Length)
        {
            for (var i = from; i < shapes.Length; i++)
                if (!IsSame(last[i], shapes[i]))
                {
                    Include(last[i]);
                    Include(shapes[i]);
                }
        }
        else
        {
            var behind = 0;
            while (behind < Math.Min(last.Length, shapes.Length) - from && IsSame(last[^(behind + 1)], shapes[^(behind + 1)]))
                behind++;
            foreach (ref readonly var shape in last[from..^behind])
                Include(shape);
            foreach (ref readonly var shape in shapes[from..^behind])
                Include(shape);
        }
        return low.X < high.X && low.Y < high.Y
            ? new Vector4(MathF.Floor(low.X), MathF.Floor(low.Y), MathF.Ceiling(high.X), MathF.Ceiling(high.Y))
            : Vector4.Zero;

        void Include(in PaintItem shape)
        {
            var edges = shape.Edges;
            if (edges.X >= edges.Z || edges.Y >= edges.W)
                return;
            (low, high) = (Vector2.Min(low, new(edges.X, edges.Y)), Vector2.Max(high, new(edges.Z, edges.W)));
        }
    }

    static bool IsSame(in PaintItem one, in PaintItem other) =>
        MemoryMarshal
            .AsBytes(new ReadOnlySpan<PaintItem>(in one))
            .SequenceEqual(MemoryMarshal.AsBytes(new ReadOnlySpan<PaintItem>(in other)));

    void Remember(ReadOnlySpan<PaintItem> shapes)
    {
        if (known.Length < shapes.Length)
            known = new PaintItem[(int)BitOperations.RoundUpToPowerOf2((uint)shapes.Length)];
        shapes.CopyTo(known);
        (count, generation) = (shapes.Length, Atlas.Generation);
    }

    void Paint(ReadOnlySpan<PaintItem> shapes, Vector4 part)
    {
        picture ??= new RenderTarget(Window.Width, Window.Height, depth: false);
        around.Clear();
        foreach (ref readonly var shape in shapes)
            if (shape.Edges is var edges && edges.X < part.Z && edges.Y < part.W && edges.Z > part.X && edges.W > part.Y)
                around.Add(shape);
        Gpu.SetTarget(picture);
        Gpu.SetScissor(part / new Vector4(Window.Width, Window.Height, Window.Width, Window.Height));
        Gpu.Clear(Vector4.Zero, depth: false);
        device.Draw(CollectionsMarshal.AsSpan(around));
        Gpu.SetScissor(null);
        Gpu.SetTarget(null);
    }

    /// <summary>Finds the cells that hold something, and joins those that stand side by side.</summary>
    void FindParts(ReadOnlySpan<PaintItem> shapes)
    {
        var (columns, rows) = ((Window.Width + Cell - 1) / Cell, (Window.Height + Cell - 1) / Cell);
        if (painted.Length != columns * rows)
            painted = new bool[columns * rows];
        Array.Clear(painted);
        foreach (ref readonly var shape in shapes)
        {
            var edges = shape.Edges / Cell;
            for (var row = (int)edges.Y; row < MathF.Min(edges.W, rows); row++)
            for (var column = (int)edges.X; column < MathF.Min(edges.Z, columns); column++)
                painted[row * columns + column] = true;
        }
        parts.Clear();
        paintedCells = 0;
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
        {
            var first = column;
            while (column < columns && painted[row * columns + column])
                column++;
            if (column == first)
                continue;
            paintedCells += column - first;
            parts.Add(PaintItem.Window(new Vector4(first, row, column, row + 1) * Cell));
        }
    }

    public void Dispose()
    {
        picture?.Dispose();
        picture = null;
    }
}
