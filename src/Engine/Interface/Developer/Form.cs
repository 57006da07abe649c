using System.Globalization;

namespace Vantor.Engine.Interface;

/// <summary>
/// An immediate-mode interface for tools. A function lists the controls anew in every pass, with the values of that moment:
/// <code>
/// if (form.Button("Cast")) Cast();
/// form.Slider("Strength", ref strength, 0, 1);
/// </code>
/// Using a control runs one more pass, in which that control answers. A `DeveloperWindow` shows the rows;
/// tests and scripts use them by their labels. "Label#2" is the second control with that label.
/// </summary>
public sealed class Form(Action<Form> describe)
{
    readonly List<FormRow> rows = [];
    readonly Queue<float> shares = [];
    int inset;
    (int Row, RowKind Kind, object Value)? input;
    string? loggedTrace,
        failedInput;

    public IReadOnlyList<FormRow> Rows => rows;

    /// <summary>The text that a button's title must contain to be listed, from the point on at which a pass has set it.</summary>
    public string ButtonFilter { get; set; } = "";

    /// <summary>The message of what the last pass, or the last use of a control, threw. It is also the last row, in red.</summary>
    public string? Failure { get; private set; }

    public void Text(string text) => Text("", text);

    public void Text(string label, string text) => Add(new(RowKind.Text, label) { Text = text });

    /// <summary>A text that can be selected and copied. Tags are shown as they stand.</summary>
    public void SelectableText(string label, string text) => Add(new(RowKind.SelectableText, label) { Text = text });

    public void Picture(Sprite sprite, float height) => Add(new(RowKind.Picture, "") { Sprite = sprite, Value = height });

    /// <summary>The next rows stand side by side, each with its part of the width, until a line is full. They are one line high.</summary>
    public void Beside(params ReadOnlySpan<float> parts)
    {
        foreach (var part in parts)
            shares.Enqueue(part);
    }

    /// <summary>The next row, one that shares its line, begins so many steps further right.</summary>
    public void Inset(int steps) => inset = steps;

    /// <summary>Adds a button. True in the pass in which it is pressed.</summary>
    public bool Button(string title) =>
        title.Contains(ButtonFilter, StringComparison.InvariantCultureIgnoreCase) && Add(new(RowKind.Button, title)) != null;

    public bool Toggle(string label, ref bool isOn) => Take(new(RowKind.Toggle, label) { Value = isOn ? 1 : 0 }, ref isOn);

    /// <summary>Adds a slider. Without a format the number beside it has three significant digits.</summary>
    public bool Slider(string label, ref float value, float min, float max, Func<float, string>? format = null) =>
        Take(
            new(RowKind.Slider, label)
            {
                Value = value,
                Min = min,
                Max = max,
                Text = format?.Invoke(value) ?? $"{value:G3}",
            },
            ref value
        );

    /// <summary>Answers with every edit. While it has the keyboard it shows what is typed, afterwards `text` again.</summary>
    public bool Field(string label, ref string text, int limit = 0, Predicate<string>? isValid = null) =>
        Take(
            new(RowKind.Field, label)
            {
                Text = text,
                Limit = limit,
                IsValid = isValid,
            },
            ref text
        );

    public bool Choice(string label, ref int index, IReadOnlyList<string> options, int columns = 0) =>
        Take(
            new(RowKind.Choice, label)
            {
                Value = index,
                Options = options,
                Columns = columns,
            },
            ref index
        );

    object? Add(in FormRow row)
    {
        rows.Add(shares.TryDequeue(out var share) ? row with { Share = share, Inset = inset } : row);
        inset = 0;
        return input is { } given && given.Row == rows.Count - 1 && given.Kind == row.Kind ? given.Value : null;
    }

    bool Take<T>(in FormRow row, ref T value)
    {
        if (Add(row) is not T given || given.Equals(value))
            return false;
        value = given;
        return true;
    }

    /// <summary>Runs a pass without input.</summary>
    public void Refresh()
    {
        Failure = RunPass() ?? failedInput;
        if (Failure != null)
            Text($"<color=red>{Interface.Text.AsWritten(Failure)}</color>");
    }

    /// <summary>A failure that stays at one place is logged once.</summary>
    string? RunPass()
    {
        rows.Clear();
        shares.Clear();
        ButtonFilter = "";
        try
        {
            describe(this);
            return null;
        }
        catch (Exception e)
        {
            if (e.StackTrace != loggedTrace)
                World.Report(e, "A developer window failed");
            loggedTrace = e.StackTrace;
            return e.Message;
        }
    }

    /// <summary>The form shows something else from now on.</summary>
    public void ForgetFailure() => failedInput = null;

    internal void Use(int row, object value)
    {
        if (row >= rows.Count)
            return;
        input = (row, rows[row].Kind, value);
        failedInput = RunPass();
        input = null;
        Refresh();
    }

    /// <summary>Presses a button by its title. False when there is none.</summary>
    public bool Press(string title)
    {
        Refresh();
        var row = IndexOf(title, static kind => kind == RowKind.Button);
        if (row >= 0)
            Use(row, true);
        return row >= 0;
    }

    /// <summary>
    /// Does what a hand can: switches a toggle "on" or "off", moves a slider within its range, picks an option or types a text.
    /// False when there is no such control, or it has no such value.
    /// </summary>
    public bool Set(string label, string value)
    {
        Refresh();
        var row = IndexOf(label, static kind => kind is not (RowKind.Button or RowKind.Text or RowKind.SelectableText));
        if (row < 0 || ReadValue(rows[row], value) is not { } read)
            return false;
        Use(row, read);
        return true;
    }

    static object? ReadValue(FormRow row, string text) =>
        row.Kind switch
        {
            RowKind.Toggle when text is "on" or "off" => text == "on",
            RowKind.Slider when float.TryParse(text, CultureInfo.InvariantCulture, out var number) && !float.IsNaN(number) => Math.Clamp(
                number,
                row.Min,
                row.Max
            ),
            RowKind.Choice when IndexOfOption(row, text) is var option and >= 0 => option,
            RowKind.Field => text,
            _ => null,
        };

    internal static int IndexOfOption(FormRow row, string name) =>
        row.Options.ToList().FindIndex(option => option.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>A whole label comes before a part of a row; -1 when nothing matches.</summary>
    internal int IndexOf(string wanted, Predicate<RowKind> isMeant, bool wholeOnly = false)
    {
        var (label, nth) =
            wanted.Split('#') is [var name, var digits] && int.TryParse(digits, out var number) ? (name, number) : (wanted, 1);
        var meant = Enumerable.Range(0, rows.Count).Where(row => isMeant(rows[row].Kind)).ToList();
        var found = meant.FindAll(row => rows[row].Name.Equals(label, StringComparison.OrdinalIgnoreCase));
        if (found.Count == 0 && !wholeOnly)
            found = meant.FindAll(row => rows[row].ToString().Contains(label, StringComparison.OrdinalIgnoreCase));
        return nth >= 1 && nth <= found.Count ? found[nth - 1] : -1;
    }
}
