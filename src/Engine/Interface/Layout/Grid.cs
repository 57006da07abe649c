/*
 * Lays out an object's active children that are not free in rows of equal cells, from the top
 * left. The private Measure finds the cell size and the number of children; IContent.Measure turns
 * them into the size the grid asks for, and IArranger.Arrange places the children in the size that
 * the box got.
 */
using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>Children in equal cells, row by row. Cells are as large as the largest child unless `CellSize` says more.</summary>
public class Grid(int columns, float gap = 18) : Graphic, IContent, IArranger
{
    public int Columns
    {
        get;
        set
        {
            // At least 1, since the layout divides by it. The initialiser repeats the bound
            // because it sets the field without running this setter.
            field = Math.Max(1, value);
            Relayout();
        }
    } = Math.Max(1, columns);
    public Vector2 Gap
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    } = new(gap);
    public Vector2 CellSize
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    }
    public Edges Padding
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    }

    /// <summary>A last row that is not full stands in the middle instead of at the left.</summary>
    public bool CentersLastRow { get; set; }

    protected override void Paint(Painting.Painter painter, Area area) { }

    (Vector2 Cell, int Count) Measure(float inner)
    {
        var cell = CellSize;
        var count = 0;
        var widest = (inner - Gap.X * (Columns - 1)) / Columns;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is { Active: true, BoxOrNull: { IsFree: false } child })
            {
                count++;
                // When both sides are fixed, no child needs measuring.
                if (CellSize.X <= 0 || CellSize.Y <= 0)
                    cell = Vector2.Max(cell, child.Measure(CellSize.X > 0 ? CellSize.X : widest));
            }
        return (new Vector2(CellSize.X > 0 ? CellSize.X : cell.X, CellSize.Y > 0 ? CellSize.Y : cell.Y), count);
    }

    Vector2 IContent.Measure(float maxWidth)
    {
        var (cell, count) = Measure(maxWidth - Padding.Across);
        // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows.
        var rows = (count + Columns - 1) / Columns;
        var columns = Math.Min(Columns, count);
        return new Vector2(columns * cell.X + Math.Max(0, columns - 1) * Gap.X, rows * cell.Y + Math.Max(0, rows - 1) * Gap.Y)
            + Padding.Size;
    }

    void IArranger.Arrange(Box box)
    {
        var inner = new Area(0, 0, box.SizeNow.X, box.SizeNow.Y).Shrunk(Padding);
        var (cell, count) = Measure(inner.Width);
        // Without a fixed width, cells share the whole inner width, but only if the first row is
        // full.
        if (CellSize.X <= 0 && count >= Columns)
            cell.X = (inner.Width - Gap.X * (Columns - 1)) / Columns;
        var at = 0;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i] is not { Active: true, BoxOrNull: { IsFree: false } child })
                continue;
            var (column, row) = (at % Columns, at / Columns);
            // Only a partly filled row has the number count / Columns: 7 children in 3 columns
            // indent row 2 by (3 - 1) / 2 = 1 cell, while 6 end at row 1.
            var indent = CentersLastRow && row > 0 && row == count / Columns ? (Columns - count % Columns) / 2f : 0;
            at++;
            child.PlaceCorner(
                box,
                new Vector2(inner.Left + (indent + column) * (cell.X + Gap.X), inner.Top - row * (cell.Y + Gap.Y) - cell.Y),
                cell
            );
        }
    }
}
