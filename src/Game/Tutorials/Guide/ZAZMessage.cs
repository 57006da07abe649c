using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Util;

/// How the guide says a line. Bits 4 to 6 hold the number of her pose.
[Flags]
public enum ZAZFlags
{
    None = 0,
    BottomRight = 1,

    /// The game behind her can be played.
    ExplicitNonModal = 2,

    /// Wins over `ExplicitNonModal`.
    ExplicitModal = 4,
    SkipAnimateIn = 8,
    CharacterWelcome = 16,
    CharacterSerious = 32,
    CharacterHappy = 48,
    CharacterPointing = 64,
    CharacterPointing2 = 80,
    CharacterRemember = 96,
    CharacterFonz = 112,

    /// Every text of the game can hold icons, so this only tells lines apart.
    IconText = 128,

    /// The bubble is as wide as its text.
    VariableWidth = 256,

    /// Nothing behind her grows dark.
    NoBackground = 512,

    /// In the right corner her bubble hangs over her head, and leaves the lower edge free.
    SpeaksAbove = 1024,
}

/// One line of the guide. With `Dismiss` it has a button that puts it away; without, whoever made her say it takes it away.
public sealed partial record ZAZMessage(
    string Message,
    bool Dismiss = false,
    ZAZFlags Character = ZAZFlags.None,
    bool VariableWidth = false,
    bool IconText = false,
    bool NoBackground = false
)
{
    /// Null for an entry without a text.
    public static ZAZMessage? Parse(ObjectDictionary? entry) =>
        entry?.GetValueOrDefault("str") is not string text
            ? null
            : new(
                text,
                entry.Get("dismiss", false),
                ParsePose(entry.GetValueOrDefault("character") as string),
                entry.Get("VariableWidth", false),
                entry.Get("IconText", false),
                entry.Get("NoBackground", false)
            );

    static ZAZFlags ParsePose(string? name) =>
        Enum.TryParse("Character" + name, ignoreCase: true, out ZAZFlags pose) ? pose & ZAZDialog.CharacterMask : ZAZFlags.None;

    /// Fills in {0}, {1} and so on. A placeholder without a value stays as it is.
    public ZAZMessage Format(params object?[] values) =>
        this with
        {
            Message = Placeholder.Replace(
                Message,
                match =>
                    int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture) is var i && i < values.Length
                        ? $"{values[i]}"
                        : match.Value
            ),
        };

    [GeneratedRegex(@"\{([0-9])\}")]
    private static partial Regex Placeholder { get; }
}
