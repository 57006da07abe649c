/*
 * Shows one cell of a form with widgets that are picked once, at construction, by the kind of its
 * row, so a view can only be reused for cells of that kind. Show places the widgets if the cell
 * has changed, then copies the row's values into them. What the user does goes back through Answer
 * to Form.Use, which runs the form's function again with that input. FlatButton draws both plain
 * buttons and the options of a choice.
 */
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>The widgets that show one cell of a form. They are kept for the next cell of their kind.</summary>
sealed class FormCellView : Widget
{
    const float LabelGap = 20,
        NumberWidth = 130;
    static readonly Colour Warning = Face.Red.Colours.Top;

    readonly Form form;
    readonly Text label = Words(TextAlign.Right),
        words = Words(TextAlign.Left);
    readonly Widget control;
    FormCell cell;
    bool hasLabel,
        isShowing;

    public FormCellView(Form form, RowKind kind)
    {
        this.form = form;
        Kind = kind;
        label.Wrap = false;
        label.ShrinkToFit = true;
        label.IsNote = true;
        words.Wrap = kind == RowKind.Text;
        // The callbacks read `cell` when they run, not now, so a reused view answers for the cell
        // it shows at that moment.
        control = kind switch
        {
            RowKind.Button => new FlatButton(() => Answer(true)),
            RowKind.Choice => new FlatButton(() => Answer(cell.Option)),
            RowKind.Toggle => new Toggle(" ", changed: isOn => Answer(isOn)),
            RowKind.Slider => new Slider(changed: value => Answer(value)),
            RowKind.Field => new TextField { Changed = Answer, FontSize = FormLayout.FontSize },
            RowKind.SelectableText => new TextField { ManyLines = true, FontSize = FormLayout.FontSize },
            RowKind.Picture => new Picture(),
            _ => words,
        };
        Children.Add(control);
        if (kind is RowKind.Text or RowKind.SelectableText or RowKind.Slider or RowKind.Field)
            Children.Add(label);
        if (kind == RowKind.Slider)
            Children.Add(words);
    }

    public RowKind Kind { get; }

    /// <summary>The frame in which it last showed a cell.</summary>
    public int ShownIn { get; set; }

    static Text Words(TextAlign align) => new("", FormLayout.FontSize, Font.Body) { Align = align };

    /// <summary>Pure red is hard to read on the dark panel.</summary>
    static string Readable(string text) => text.Replace("<color=red>", "<color=#FF8463>");

    /// <summary>
    /// Passes the value on under the row index of the current cell. While Show is filling the
    /// widgets nothing is passed on, or a value set by code would count as the user's input and
    /// start another pass.
    /// </summary>
    void Answer(object value)
    {
        if (!isShowing)
            form.Use(cell.Row, value);
    }

    public void Show(in FormCell place, in FormRow row)
    {
        if (place != cell || hasLabel != (row.Label != ""))
            Arrange(place, row);
        isShowing = true;
        var (title, text) = (Readable(row.Label), Readable(row.Text));
        (label.Value, words.Value) = (title, text);
        switch (control)
        {
            case FlatButton button when Kind == RowKind.Choice:
                // The option whose index equals the row's value is orange; the others are hollow.
                button.Show(row.Options[place.Option], place.Option == row.Value ? Face.Orange : null);
                break;
            case FlatButton button:
                // The two differ only if Readable replaced a red tag, so a button with a red title
                // is drawn hollow.
                button.Show(title, title == row.Label ? Face.Blue : null);
                break;
            case Picture picture:
                picture.Sprite = row.Sprite;
                break;
            case Toggle toggle:
                (toggle.Label!.Value, toggle.Label.FontSize, toggle.IsOn) = (title, FormLayout.FontSize, row.Value != 0);
                // A view that is used again must not show its last row's mark fading.
                toggle.Settle();
                break;
            case Slider slider:
                (slider.Min, slider.Max) = (row.Min, row.Max);
                // A value that is not a number puts the slider at its minimum.
                slider.Value = float.IsNaN(row.Value) ? row.Min : row.Value;
                break;
            case TextField field:
                field.Limit = row.Limit;
                // A field with the keyboard keeps what is being typed; selectable text follows the
                // row even then.
                if (!field.HasFocus || Kind == RowKind.SelectableText)
                    field.Value = row.Text;
                // Judges the text in the field, which may be newer than the row's.
                field.Ink = row.IsValid?.Invoke(field.Value) == false ? Warning : default(Colour?);
                break;
        }
        isShowing = false;
    }

    void Arrange(in FormCell place, in FormRow row)
    {
        (cell, hasLabel) = (place, row.Label != "");
        At = Place.TopLeft(place.X, place.Y);
        Size = new(place.Width, place.Height);
        // Kinds that never got the label as a child give their control the full width.
        var indent = label.Object.Parent == null ? 0 : FormLayout.Indent(row, place.Width);
        // The label ends LabelGap before the control: with a width of 800 and an indent of 300 it
        // spans 0 to 280.
        label.At = Place.Fill(new Edges(0, 0, place.Width - indent + LabelGap, 0));
        label.Shown = hasLabel;
        words.At = Place.Fill(new Edges(place.Width - NumberWidth + LabelGap, 0, 0, 0));
        // Must come after `words` is placed: in a text row `words` is the control itself, and this
        // place replaces the narrow one for a slider's number.
        control.At = Place.Fill(new Edges(indent, 0, Kind == RowKind.Slider ? NumberWidth : 0, 0));
    }
}

/// <summary>A button without lip and shadow, for long lists.</summary>
sealed class FlatButton : Button
{
    const float Rounding = 14;
    bool isHollow;

    public FlatButton(Action pressed)
        : base(" ", pressed: pressed) => LabelSize = FormLayout.FontSize;

    /// <summary>Shows a title. Without a face the cell is sunk into the panel.</summary>
    public void Show(string title, Face? face)
    {
        (Label, isHollow) = (title, face == null);
        // A hollow button keeps the blue face, as isHollow alone decides how it is painted.
        if (Face != (face ?? Face.Blue))
            Face = face ?? Face.Blue;
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        if (isHollow)
            painter.Hollow(area, Rounding, onPaper: false);
        else
            painter.Fill(area, Rounding, face.Colours.Lighter(.12f * glow));
        if (glow > 0)
            painter.Ring(area, Rounding, 3, Palette.Cream.Faded(glow));
    }
}
