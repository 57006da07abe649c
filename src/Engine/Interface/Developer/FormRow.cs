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

/// <summary>One control of a `Form`, as the last pass described it.</summary>
public readonly record struct FormRow(RowKind Kind, string Label)
{
    /// <summary>The words of a text or a field, or the number beside a slider.</summary>
    public string Text { get; init; } = "";

    /// <summary>A slider's value, the index of a choice, 1 for a toggle that is on.</summary>
    public float Value { get; init; }
    public float Min { get; init; }
    public float Max { get; init; }
    public IReadOnlyList<string> Options { get; init; } = [];

    /// <summary>Options in a line; 0 for as many as fit.</summary>
    public int Columns { get; init; }

    /// <summary>Most characters of a field; 0 for any number.</summary>
    public int Limit { get; init; }

    /// <summary>A field shows other texts in red.</summary>
    public Predicate<string>? IsValid { get; init; }

    /// <summary>The sprite of a picture, whose height is `Value`.</summary>
    public Sprite? Sprite { get; init; }

    /// <summary>The share of the line that the row takes beside its neighbours; 0 for a row that is placed as its kind is.</summary>
    public float Share { get; init; }

    /// <summary>The row's depth in a tree.</summary>
    public int Inset { get; init; }

    /// <summary>The label without its tags.</summary>
    public string Name => RichText.Plain(Label);

    /// <summary>All that can be read in the row.</summary>
    public override string ToString() => RichText.Plain(Label == "" || Text == "" ? Label + Text : $"{Label} {Text}");
}
