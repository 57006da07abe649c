using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>
/// A version vector: for each computer, when it last added play to a record of the cloud. A sync program may copy the cloud's folder hours
/// late; two computers then go on from one record, each in its own copy, and tell by this.
///
///     TIME@COMPUTER TIME@COMPUTER ...
///
/// Older programs write a number alone, which grows with each record. They take all this for damage, and the file's time for the number.
/// </summary>
readonly partial record struct RecordVersion(string Text)
{
    [GeneratedRegex(@"^([0-9]{1,18}(@\w+)?( [0-9]{1,18}@\w+)*)?$")]
    private static partial Regex Format { get; }

    public static readonly RecordVersion None = new("");

    /// <summary>The version that a text tells; null when it is damaged.</summary>
    public static RecordVersion? Parse(string text) => Format.IsMatch(text) ? new(text) : null;

    /// <summary>The number of an older program has no computer.</summary>
    IEnumerable<(string Computer, long Time)> Parts =>
        from part in Text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        let words = part.Split('@')
        select (words.ElementAtOrDefault(1) ?? "", long.Parse(words[0], CultureInfo.InvariantCulture));

    static long Last(IEnumerable<(string Computer, long Time)> parts) => parts.Select(static part => part.Time).DefaultIfEmpty().Max();

    /// <summary>When anything was last added.</summary>
    public long Latest => Last(Parts);

    /// <summary>Whether an older program wrote the record, which does not tell what it went on from.</summary>
    public bool IsNumber => !Text.Contains('@');

    public long Number => TimeOf("");

    /// <summary>When a computer last added play. An older program went on from whatever was there at its time.</summary>
    long TimeOf(string computer) => Last(Parts.Where(part => part.Computer == computer || part.Computer == ""));

    public bool Includes(RecordVersion other)
    {
        var own = this;
        return other.Parts.All(part => own.TimeOf(part.Computer) >= part.Time);
    }

    public RecordVersion With(RecordVersion other) =>
        new(
            string.Join(
                ' ',
                from part in Parts.Concat(other.Parts)
                group part by part.Computer into parts
                orderby parts.Key
                select $"{Last(parts)}{(parts.Key == "" ? "" : "@")}{parts.Key}"
            )
        );

    /// <summary>The version after more play on a computer.</summary>
    public RecordVersion Next(string computer) => With(new($"{Math.Max(Latest + 1, Clock.MachineNow.Ticks)}@{computer}"));
}
