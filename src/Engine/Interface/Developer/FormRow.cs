namespace Vantor.Engine.Interface;

public enum RowKind
{
    Text,
    SelectableText,
    Button,
    Toggle,
    Slider,
    Field,
    Choice,
    Picture,
}

/// One control of a `Form`, as the last pass described it.
public readonly record struct FormRow(RowKind Kind, string Label)
{
    /// The words of a text or a field, or the number beside a slider.
    public string Text { get; init; } = "";

    /// A slider's value, the index of a choice, 1 for a toggle that is on.
    public float Value { get; init; }
    public float Min { get; init; }
    public float Max { get; init; }
    public IReadOnlyList<string> Options { get; init; } = [];

    /// Options in a line; 0 for as many as fit.
    public int Columns { get; init; }

    /// Most characters of a field; 0 for any number.
    public int Limit { get; init; }

    /// A field shows other texts in red.
    public Predicate<string>? IsValid { get; init; }

    /// What a picture shows; `Value` is its height.
    public Sprite? Sprite { get; init; }

    /// Its part of a line that it shares with its neighbours; 0 for a row that is placed as its kind is.
    public float Share { get; init; }

    /// Its depth in a tree.
    public int Inset { get; init; }

    /// The label without its tags.
    public string Name => RichText.Plain(Label);

    /// All that can be read in the row.
    public override string ToString() => RichText.Plain(Label == "" || Text == "" ? Label + Text : $"{Label} {Text}");
}
