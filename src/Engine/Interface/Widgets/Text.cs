using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

public enum LetterCase
{
    AsWritten,
    Capitals,
    SmallCapitals,
}

/// <summary>
/// Words on the screen, with the tags b, i, color, size, icon and br. As wide as they need, or wrapped to the width they are given.
/// </summary>
public class Text : Graphic, IContent
{
    readonly List<StyledCharacter> characters = [];
    readonly TextLayout natural = new(),
        wrapped = new();
    float wrappedFor = float.NaN,
        shrunk;
    Vector2 shrunkFor = new(float.NaN);
    bool isRead,
        isPlain;

    /// <summary>The text as a string; null while it lies in `written` instead.</summary>
    string? words = "";
    List<char>? written;

    public Text() { }

    public Text(string value, float fontSize = 38, Font font = Font.Heavy) => (Value, FontSize, Font) = (value, fontSize, font);

    public string Value
    {
        get => words ??= Words.ToString();
        set
        {
            value ??= "";
            if (Words.SequenceEqual(value))
                return;
            words = value;
            Changed();
        }
    }

    ReadOnlySpan<char> Words => words == null ? CollectionsMarshal.AsSpan(written) : words.AsSpan();

    /// <summary>Sets `Value` without making a string: for a number that keeps changing.</summary>
    public void Write(ReadOnlySpan<char> value)
    {
        if (Words.SequenceEqual(value))
            return;
        written ??= [];
        written.Clear();
        written.AddRange(value);
        words = null;
        Changed();
    }

    public float FontSize
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Changed();
            }
        }
    } = 38;
    public Font Font
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Font.Heavy;
    Colour? ownColour,
        ownShadow;

    /// <summary>The ink of what the text stands on, unless it is set.</summary>
    public override Colour Colour
    {
        get => ownColour ?? (IsNote ? Surface.NoteInk : Surface.Ink);
        set => ownColour = value;
    }

    /// <summary>Whether the text is written in the fainter ink, for less important words.</summary>
    public bool IsNote { get; set; }

    public TextAlign Align
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = TextAlign.Center;
    public LetterCase Case
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Small capitals are this much smaller.</summary>
    public float SmallCapitalsSize
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = .8f;

    /// <summary>Small capitals stand above the baseline by this share of a line's height.</summary>
    public float SmallCapitalsBaselineOffset
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }
    public float LineSpacing
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = 1;
    public float LetterSpacing
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }
    public bool Wrap
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = true;

    /// <summary>Written smaller where it would not fit into its box.</summary>
    public bool ShrinkToFit
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>A hard copy below the letters, as on coloured faces; clear for none.</summary>
    public Colour ShadowColour
    {
        get => ownShadow ?? Surface.InkShadow;
        set => ownShadow = value;
    }
    public float ShadowDepth { get; set; } = 3;

    /// <summary>How far the shadow lies to the right.</summary>
    public float ShadowAside { get; set; }

    /// <summary>The shadow takes on the opacity of the letters.</summary>
    public bool ShadowFades { get; set; } = true;

    /// <summary>Where the lines stand in a higher box: 0 at its bottom, 1 at its top.</summary>
    public float Rise { get; set; } = .5f;

    /// <summary>The colours of letters and shadow that were set on this text; null where the surface decides.</summary>
    public (Colour? Ink, Colour? Shadow) OwnColours
    {
        get => (ownColour, ownShadow);
        set => (ownColour, ownShadow) = value;
    }

    public Colour OutlineColour { get; set; } = Colour.Clear;
    public float OutlineWidth { get; set; }

    /// <summary>
    /// Words from outside, such as other players' names, for use in a text with tags: what looks like a tag in them is shown as it stands.
    /// </summary>
    public static string AsWritten(string words) => words.Replace("<", "<" + RichText.Joiner);

    /// <summary>The text as the player reads it, without marks.</summary>
    public string Plain => RichText.Plain(Case == LetterCase.Capitals ? Value.ToUpper() : Value);

    /// <summary>The width without any wrapping.</summary>
    public float PreferredWidth
    {
        get
        {
            Read();
            return natural.Size.X;
        }
    }

    /// <summary>Shows a text as it stands, whatever looks like a tag in it.</summary>
    internal void SetPlain(string value)
    {
        isPlain = true;
        Value = value;
    }

    /// <summary>The font has the character.</summary>
    internal bool CanShow(char character) =>
        char.GetUnicodeCategory(character) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.Surrogate)
        && FontFile.Get(Font).Find(character).Glyph != 0;

    /// <summary>Where the caret stands before that character: the lower end, counted from the pivot.</summary>
    internal Vector2 CaretAt(int character)
    {
        var area = Box.Area;
        var layout = LayoutFor(area.Width);
        var (x, y) = layout.CaretAt(character, FontSize);
        return new Vector2(area.Left + x, area.Top - (area.Height - layout.Size.Y) / 2 - y);
    }

    internal int CharacterAt(Vector2 point)
    {
        var (best, distance) = (0, float.MaxValue);
        for (var i = 0; i <= characters.Count; i++)
        {
            var way = CaretAt(i) + new Vector2(0, FontSize / 2) - point;
            // A click picks the nearest line first, and then the nearest character in it.
            var length = MathF.Abs(way.X) + MathF.Abs(way.Y) * 100;
            if (length < distance)
                (best, distance) = (i, length);
        }
        return best;
    }

    void Changed()
    {
        isRead = false;
        shrunkFor = new(float.NaN);
        Relayout();
    }

    void Read()
    {
        if (isRead)
            return;
        isRead = true;
        if (isPlain)
            RichText.ReadPlain(Words, Font, FontSize, characters);
        else
            RichText.Read(Words, Font, FontSize, characters);
        if (Case != LetterCase.AsWritten)
            Capitalise();
        natural.Arrange(characters, float.PositiveInfinity, Align, LineSpacing, LetterSpacing, FontSize);
        wrappedFor = float.NaN;
        drawn.Forget();
    }

    void Capitalise()
    {
        for (var i = 0; i < characters.Count; i++)
        {
            var character = characters[i];
            if (character.Character > 0xFFFF || !char.IsLower((char)character.Character))
                continue;
            characters[i] = character with { Character = char.ToUpper((char)character.Character) };
            if (Case == LetterCase.SmallCapitals)
                characters[i] = characters[i] with
                {
                    Size = character.Size * SmallCapitalsSize,
                    Rise = character.Size * TextLayout.LineHeight * SmallCapitalsBaselineOffset,
                };
        }
    }

    TextLayout LayoutFor(float width)
    {
        Read();
        if (!Wrap || natural.Size.X <= width + .01f)
            return natural;
        if (wrappedFor != width)
        {
            wrappedFor = width;
            wrapped.Arrange(characters, width, Align, LineSpacing, LetterSpacing, FontSize);
            if (Align == TextAlign.Center)
                BalanceLines(width);
            drawn.Forget();
        }
        return wrapped;
    }

    /// <summary>Centered lines are made about equally long, so that no single word is left for the last one.</summary>
    void BalanceLines(float width)
    {
        const int mostLines = 6;
        const float fineness = 8;
        var lines = wrapped.LineCount;
        if (lines > mostLines)
            return;
        // Lines never get narrower than the longest word, so that none is broken.
        var (tooNarrow, wideEnough) = (MathF.Max(width / lines * .8f, TextLayout.WidestWord(characters, LetterSpacing)), width);
        while (wideEnough - tooNarrow > fineness)
        {
            var between = (tooNarrow + wideEnough) / 2;
            wrapped.Arrange(characters, between, Align, LineSpacing, LetterSpacing, FontSize);
            (tooNarrow, wideEnough) = wrapped.LineCount > lines ? (between, wideEnough) : (tooNarrow, between);
        }
        wrapped.Arrange(characters, wideEnough, Align, LineSpacing, LetterSpacing, FontSize);
    }

    Vector2 IContent.Measure(float maxWidth) => LayoutFor(maxWidth).Size;

    bool IContent.CanShrink => ShrinkToFit;

    readonly DrawnText drawn = new();

    protected override void Paint(Painter painter, Area area)
    {
        var shrink = ShrinkToFit ? ShrinkFor(area.Size) : 1;
        var layout = LayoutFor(area.Width / shrink);
        var covered = Covered(area);
        var corner = new Vector2(covered.Left, covered.Top);
        if (OutlineWidth > 0)
            drawn.Paint(painter, layout, corner, shrink, OutlineColour, OutlineWidth);
        if (ShadowColour is { A: > 0 } shadow)
            drawn.Paint(
                painter,
                layout,
                corner - new Vector2(-ShadowAside, ShadowDepth) * shrink,
                shrink,
                shadow.Faded(ShadowFades ? Colour.A : 1),
                plain: true
            );
        drawn.Paint(painter, layout, corner, shrink, Colour);
    }

    /// <summary>The rectangle that the lines take when they are painted into the area.</summary>
    public Area Covered(Area area)
    {
        var shrink = ShrinkToFit ? ShrinkFor(area.Size) : 1;
        var size = LayoutFor(area.Width / shrink).Size * shrink;
        var left = Align switch
        {
            TextAlign.Center => area.Left + (area.Width - size.X) / 2,
            TextAlign.Right => area.Right - size.X,
            _ => area.Left,
        };
        return new Area(left, area.Bottom + (area.Height - size.Y) * Rise, size.X, size.Y);
    }

    /// <summary>
    /// The largest size at which the text fits, with new line breaks at each. A word is broken only if it would be too small to read
    /// otherwise.
    /// </summary>
    float ShrinkFor(Vector2 space)
    {
        const float smallest = .3f;
        if (shrunkFor == space)
            return shrunk;
        shrunkFor = space;
        Read();
        var wholeWords = Wrap ? space.X / TextLayout.WidestWord(characters, LetterSpacing) : 1;
        for (shrunk = wholeWords < smallest ? 1 : MathF.Min(1, wholeWords); shrunk > smallest; shrunk -= .05f)
        {
            var size = LayoutFor(space.X / shrunk).Size * shrunk;
            if (size.X <= space.X + .5f && size.Y <= space.Y + .5f)
                return shrunk;
        }
        return shrunk = smallest;
    }
}

/// <summary>A title on a screen, card or panel.</summary>
public class Heading(string value, float fontSize = 54) : Text(value, fontSize);

/// <summary>Running text.</summary>
public class Sentence(string value, float fontSize = 38) : Text(value, fontSize, Font.Body);

/// <summary>A small remark.</summary>
public class Note : Text
{
    public Note(string value, float fontSize = 28)
        : base(value, fontSize, Font.Body) => IsNote = true;
}
