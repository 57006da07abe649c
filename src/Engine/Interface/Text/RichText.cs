using System.Globalization;
using System.Text;

namespace Vantor.Engine.Interface;

/// <summary>One character to show, with the style that the tags around it gave it.</summary>
readonly record struct StyledCharacter(int Character, Font Font, float Size, Colour? Colour, Sprite? Icon)
{
    /// <summary>How far it stands above the baseline.</summary>
    public float Rise { get; init; }
}

/// <summary>Reads texts with tags: b, i, color, size, icon, br. What is no such tag is shown as it stands.</summary>
static class RichText
{
    /// <summary>
    /// A character (zero width joiner) that is never drawn. After a bracket it keeps what follows from being read as a tag.
    /// </summary>
    public const char Joiner = '\u200D';

    /// <summary>Allocates nothing for a text without tags.</summary>
    public static void Read(ReadOnlySpan<char> text, Font font, float size, List<StyledCharacter> into)
    {
        into.Clear();
        Tags? tags = null;
        var now = (Tag: "", Font: font, Size: size, Colour: (Colour?)null);
        for (var i = 0; i < text.Length; i++)
        {
            if (
                text[i] == '<'
                && text[i..].IndexOf('>') is var length and > 0
                && (tags ??= new(font, size, into)).Read(text.Slice(i + 1, length - 1).ToString())
            )
            {
                now = tags.Now;
                i += length;
                continue;
            }
            if (text[i] == '\r')
                continue;
            var character =
                i + 1 < text.Length && char.IsSurrogatePair(text[i], text[i + 1]) ? char.ConvertToUtf32(text[i], text[++i]) : text[i];
            // Chooses between the text and the picture form of the sign before it.
            if (character is 0xFE0F or 0xFE0E or Joiner)
                continue;
            // Formatted dates hold narrow spaces, which the fonts lack.
            character = character == 0x202F ? 0xA0 : character;
            into.Add(new StyledCharacter(character, now.Font, now.Size, now.Colour, TextIcons.Find(character)));
        }
    }

    /// <summary>The tags that are open at a place in a text, and the style that they give.</summary>
    sealed class Tags(Font font, float size, List<StyledCharacter> into)
    {
        readonly Stack<(string Tag, Font Font, float Size, Colour? Colour)> open = new();
        public (string Tag, Font Font, float Size, Colour? Colour) Now = ("", font, size, null);

        /// <summary>Takes in a tag, given without its brackets. False when it is none.</summary>
        public bool Read(string tag)
        {
            if (tag.StartsWith('/'))
            {
                if (open.Count == 0 || !open.Any(style => style.Tag.Equals(tag[1..].Trim(), StringComparison.OrdinalIgnoreCase)))
                    return IsKnown(tag[1..].Trim());
                var name = tag[1..].Trim();
                (string Tag, Font Font, float Size, Colour? Colour) closed;
                do closed = open.Pop();
                while (!closed.Tag.Equals(name, StringComparison.OrdinalIgnoreCase));
                Now = closed;
                return true;
            }
            var (key, value) = tag.Split('=', 2) is [var left, var right] ? (left.Trim(), right.Trim().Trim('"', '\'')) : (tag.Trim(), "");
            var before = Now with { Tag = key };
            switch (key.ToLowerInvariant())
            {
                case "b":
                    Now.Font =
                        Now.Font == Font.Body ? Font.BodyBold
                        : Now.Font == Font.Bold ? Font.Heavy
                        : Now.Font;
                    break;
                case "i":
                    Now.Font = Now.Font switch
                    {
                        Font.Body or Font.BodyBold => Font.BodyItalic,
                        Font.Bold => Font.BoldItalic,
                        _ => Font.HeavyItalic,
                    };
                    break;
                case "color" or "colour" when Colour.TryParse(value, out var colour):
                    Now.Colour = colour;
                    break;
                case "size"
                    when float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && number > 0:
                    Now.Size = value.EndsWith('%') ? size * number / 100 : number;
                    break;
                case "icon" when TextIcons.ByName(value) is { } icon:
                    into.Add(new StyledCharacter(0xFFFC, Now.Font, Now.Size, Now.Colour, icon));
                    return true;
                case "br":
                    into.Add(new StyledCharacter('\n', Now.Font, Now.Size, Now.Colour, null));
                    return true;
                default:
                    return false;
            }
            open.Push(before);
            return true;
        }
    }

    /// <summary>Takes the text as it stands: one styled character for each of its own.</summary>
    public static void ReadPlain(ReadOnlySpan<char> text, Font font, float size, List<StyledCharacter> into)
    {
        into.Clear();
        foreach (var character in text)
            into.Add(new StyledCharacter(character, font, size, null, null));
    }

    static bool IsKnown(string name) => name.ToLowerInvariant() is "b" or "i" or "color" or "colour" or "size";

    /// <summary>The text as the player reads it, without tags.</summary>
    public static string Plain(string text)
    {
        if (!text.Contains('<'))
            return text;
        var characters = new List<StyledCharacter>();
        Read(text, Font.Body, 1, characters);
        var plain = new StringBuilder();
        foreach (var character in characters)
            if (character.Character != 0xFFFC)
                plain.Append(char.ConvertFromUtf32(character.Character));
        return plain.ToString();
    }
}
