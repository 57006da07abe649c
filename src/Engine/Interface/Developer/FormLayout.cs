/*
 * Turns a form's rows into rectangles that a view can fill with widgets. Arrange starts afresh on
 * each call and walks the rows once, with Height as the cursor where the next line begins; in the
 * end it is the height of the content, one Gap after the last line included. Helpers that put
 * several rows on a line return the last one they placed, and the loop goes on behind it. Only
 * measured text heights outlive a call.
 */
namespace Vantor.Engine.Interface;

/// <summary>A row's place, or that of one option of a choice, counted from the form's upper left corner.</summary>
readonly record struct FormCell(int Row, int Option, RowKind Kind, float X, float Y, float Width, float Height)
{
    /// <summary>
    /// Options count from 0, so -1 cannot be mistaken for one; it marks the cell of a whole row.
    /// </summary>
    public const int NoOption = -1;
}

/// <summary>Places the rows of a form from top to bottom. Short buttons that follow each other share a line.</summary>
sealed class FormLayout
{
    public const float FontSize = 30,
        LabelShare = .32f,
        Gap = 10;
    const float ControlHeight = 56,
        TextGap = 2,
        InsetStep = 44,
        ButtonWidth = 420,
        OptionWidth = 230;

    /// <summary>
    /// Past this count all heights are dropped at once, which bounds what changing texts and widths
    /// take up.
    /// </summary>
    const int MostHeights = 20_000;

    /// <summary>An estimate that saves measuring every title.</summary>
    const float UsualLetterWidth = FontSize * .48f;

    static readonly Edges FieldMargins = (24, 12);

    readonly Text ruler = new("", FontSize, Font.Body) { Align = TextAlign.Left };
    /// <summary>
    /// The last measurement by row index, asked first because it spares hashing a long text while
    /// its row stays the same.
    /// </summary>
    readonly Dictionary<int, (string Text, float Width, float Height)> measured = [];

    /// <summary>The heights of texts, kept because texts move to other rows, as all those of a full log do with each new line.</summary>
    readonly Dictionary<(string Text, float Width), float> heights = [];

    public List<FormCell> Cells { get; } = [];
    public float Height { get; private set; }

    /// <summary>Where the control begins that stands beside a label.</summary>
    public static float Indent(in FormRow row, float width) => row.Label == "" ? 0 : width * LabelShare;

    public void Arrange(IReadOnlyList<FormRow> rows, float width)
    {
        Cells.Clear();
        Height = 0;
        var columns = Math.Max(1, (int)(width / ButtonWidth));
        for (var i = 0; i < rows.Count; i++)
        {
            var row = rows[i];
            if (row.Share > 0)
                i = AddSharedLine(rows, i, width);
            else if (row.Kind == RowKind.Picture)
                AddLine(i, row.Kind, width, row.Value);
            else if (row.Kind == RowKind.Text)
            {
                AddLine(i, row.Kind, width, HeightOf(i, row.Text, width - Indent(row, width)));
                // Taking back 8 of the gap's 10 units leaves 2 between texts that follow each
                // other.
                Height -= i + 1 < rows.Count && rows[i + 1].Kind == RowKind.Text ? Gap - TextGap : 0;
            }
            else if (row.Kind == RowKind.SelectableText)
                AddLine(
                    i,
                    row.Kind,
                    width,
                    HeightOf(i, Text.AsWritten(row.Text), width - Indent(row, width) - FieldMargins.Across) + FieldMargins.Along
                );
            else if (row.Kind == RowKind.Button)
                i = AddButtons(rows, i, width, columns);
            else if (row.Kind == RowKind.Choice)
                AddChoice(i, row, width);
            else
                AddLine(i, row.Kind, width, ControlHeight);
        }
    }

    void AddLine(int row, RowKind kind, float width, float height)
    {
        Cells.Add(new(row, FormCell.NoOption, kind, 0, Height, width, height));
        Height += height + Gap;
    }

    /// <summary>Answers the last row of the line.</summary>
    int AddSharedLine(IReadOnlyList<FormRow> rows, int row, float width)
    {
        // A step holds the gap too, so shares that add up to 1 pass the width and end the line:
        // two halves of 1000 step 505 each, are 495 wide and leave x at 1010.
        for (var x = 0f; row < rows.Count && rows[row] is { Share: > 0 } next && x < width; row++)
        {
            var step = next.Share * (width + Gap);
            // At a step of 120, a depth of 3 asks for 132 and gets 60, which leaves 50 for the
            // control.
            var inset = Math.Min(next.Inset * InsetStep, step / 2);
            Cells.Add(new(row, FormCell.NoOption, next.Kind, x + inset, Height, step - Gap - inset, ControlHeight));
            x += step;
        }
        Height += ControlHeight + Gap;
        return row - 1;
    }

    /// <summary>Answers the last row of the line. A long title takes more columns.</summary>
    int AddButtons(IReadOnlyList<FormRow> rows, int row, float width, int columns)
    {
        var step = (width + Gap) / columns;
        for (var column = 0; row < rows.Count && rows[row] is { Kind: RowKind.Button, Share: 0 }; row++)
        {
            // The clamp lets the longest title fit an empty line, so the first button is always
            // placed and the caller moves on. At a width of 1000 with two columns, 40 letters come
            // to 576 against a step of 505 and take both.
            var span = Math.Clamp((int)MathF.Ceiling(rows[row].Name.Length * UsualLetterWidth / step), 1, columns);
            if (column + span > columns)
                break;
            Cells.Add(new(row, FormCell.NoOption, RowKind.Button, column * step, Height, span * step - Gap, ControlHeight));
            column += span;
        }
        Height += ControlHeight + Gap;
        return row - 1;
    }

    void AddChoice(int index, in FormRow row, float width)
    {
        var indent = Indent(row, width);
        // At least 1 even without options, as the next line divides by it. A labelled row 1000
        // wide leaves 680, so 2 options fit.
        var columns = Math.Max(1, row.Columns > 0 ? row.Columns : Math.Min(row.Options.Count, (int)((width - indent) / OptionWidth)));
        var step = (width - indent + Gap) / columns;
        Cells.Add(new(index, FormCell.NoOption, RowKind.Text, 0, Height, width, ControlHeight));
        for (var i = 0; i < row.Options.Count; i++)
        {
            // With 2 columns, option 2 opens the second line; option 0 stays level with the label.
            Height += i > 0 && i % columns == 0 ? ControlHeight + Gap : 0;
            Cells.Add(new(index, i, RowKind.Choice, indent + i % columns * step, Height, step - Gap, ControlHeight));
        }
        Height += ControlHeight + Gap;
    }

    float HeightOf(int row, string text, float width)
    {
        // Another text may have moved to this index, so text and width must match as well.
        if (measured.TryGetValue(row, out var known) && known.Text == text && known.Width == width)
            return known.Height;
        if (heights.Count > MostHeights)
            heights.Clear();
        if (!heights.TryGetValue((text, width), out var height))
        {
            ruler.Value = text;
            heights[(text, width)] = height = ((IContent)ruler).Measure(width).Y;
        }
        measured[row] = (text, width, height);
        return height;
    }
}
