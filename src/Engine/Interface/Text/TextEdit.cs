namespace Vantor.Engine.Interface;

/// <summary>The edit buffer of a text field: the caret, and what is selected between it and the anchor.</summary>
sealed class TextEdit : IPartOfComponent
{
    public string Value { get; private set; } = "";
    public int Caret { get; private set; }
    int anchor;

    public int Start => Math.Min(Caret, anchor);
    public int End => Math.Max(Caret, anchor);
    public bool HasSelection => Caret != anchor;
    public string Selected => Value[Start..End];

    /// <summary>Replaces the text from outside of the field. The caret stays at its place as far as the new text reaches.</summary>
    public void Set(string value)
    {
        Value = value;
        (Caret, anchor) = (Math.Min(Caret, value.Length), Math.Min(anchor, value.Length));
    }

    public void MoveTo(int place, bool select = false)
    {
        Caret = Math.Clamp(place, 0, Value.Length);
        if (!select)
            anchor = Caret;
    }

    /// <summary>Moves the caret by a character or word to the left (-1) or right (1). From a selection it goes to that end of it.</summary>
    public void Step(int way, bool byWord, bool select)
    {
        if (HasSelection && !select && !byWord)
            MoveTo(way < 0 ? Start : End);
        else
            MoveTo(byWord ? WordEnd(Caret, way) : Caret + way, select);
    }

    public void SelectAll() => (anchor, Caret) = (0, Value.Length);

    public void SelectWordAt(int place)
    {
        (anchor, Caret) = (place, place);
        while (anchor > 0 && char.IsLetterOrDigit(Value[anchor - 1]))
            anchor--;
        while (Caret < Value.Length && char.IsLetterOrDigit(Value[Caret]))
            Caret++;
    }

    /// <summary>Types a text in place of what is selected, as much of it as the limit allows.</summary>
    public void Insert(string text, int limit)
    {
        var start = Start;
        // Some keyboards type an accent after its letter. Joined, they are the letter that others type at once.
        if (start > 0 && char.IsLetter(Value[start - 1]))
            text = Value[--start] + text;
        text = text.Normalize();
        var room = limit > 0 ? Math.Max(0, limit - (Value.Length - (End - start))) : int.MaxValue;
        if (text.Length > room)
            text = text[..room];
        Value = Value[..start] + text + Value[End..];
        MoveTo(start + text.Length);
    }

    /// <summary>Deletes what is selected, or else the character or word on that side of the caret.</summary>
    public void Erase(int way, bool byWord)
    {
        if (!HasSelection)
            Step(way, byWord, select: true);
        Insert("", 0);
    }

    /// <summary>Where the word beside a place ends, with the gap before it.</summary>
    int WordEnd(int place, int way)
    {
        char Next() => Value[way < 0 ? place - 1 : place];
        bool IsWithin() => way < 0 ? place > 0 : place < Value.Length;
        while (IsWithin() && !char.IsLetterOrDigit(Next()))
            place += way;
        while (IsWithin() && char.IsLetterOrDigit(Next()))
            place += way;
        return place;
    }
}
