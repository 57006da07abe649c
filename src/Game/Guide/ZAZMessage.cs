using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Util;

namespace Halvik;

/// <summary>How the guide says a line. Bits 4 to 6 hold the number of her pose.</summary>
[Flags]
public enum ZAZFlags
{
    None = 0,
    BottomRight = 1,

    /// <summary>The game behind the guide can be played.</summary>
    ExplicitNonModal = 2,

    /// <summary>The game behind the guide waits, whatever `ExplicitNonModal` says.</summary>
    ExplicitModal = 4,
    SkipAnimateIn = 8,
    CharacterWelcome = 16,
    CharacterSerious = 32,
    CharacterHappy = 48,
    CharacterPointing = 64,
    CharacterPointing2 = 80,
    CharacterRemember = 96,
    CharacterFonz = 112,

    /// <summary>The line has icons. Every text can have them, so this flag only tells lines apart.</summary>
    IconText = 128,

    /// <summary>The bubble is as wide as its text.</summary>
    VariableWidth = 256,

    /// <summary>Nothing behind the guide grows dark.</summary>
    NoBackground = 512,

    /// <summary>In the right corner her bubble hangs over her head, and leaves the lower edge free.</summary>
    SpeaksAbove = 1024,
}

/// <summary>
/// One line of the guide. With `Dismiss` it has a button that puts it away; otherwise that is done by the code that made her say it.
/// </summary>
public sealed partial record ZAZMessage(
    string Message,
    bool Dismiss = false,
    ZAZFlags Character = ZAZFlags.None,
    bool VariableWidth = false,
    bool IconText = false,
    bool NoBackground = false
)
{
    /// <summary>Reads a line; null for an entry without a text.</summary>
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

    /// <summary>Fills in {0}, {1} and so on. A placeholder without a value stays as it is.</summary>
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
