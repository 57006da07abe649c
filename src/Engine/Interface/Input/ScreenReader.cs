using System.Globalization;

namespace Vantor.Engine.Interface;

/// <summary>A widget that tells what it shows, because it paints more than its kind says.</summary>
public interface IReadable
{
    /// <summary>Null where chance chooses the words.</summary>
    string? Reading { get; }
}

/// <summary>
/// Tells in words what the screen shows, in reading order and without places and colours: a line for each button and for what stands
/// together in a row. Texts stand in quotes, pictures and models by their names, a control's parts in brackets.
/// <code>
/// "Silver" · icons/silver · "250"
/// [icons/bag · "Buy"] off
/// </code>
/// </summary>
public static class ScreenReader
{
    const float FaintestVisible = .5f;
    const string Between = " · ";

    /// <summary>Of a longer list the beginning is told, since its rows are alike, and the number of the others.</summary>
    const int LongestList = 12;
    const int LongestRow = 6;

    /// <summary>The name and the lines of each canvas that shows something, back to front. Ask when the screen is at rest.</summary>
    public static List<(string Canvas, List<string> Lines)> ReadCanvases()
    {
        Canvas.FinishAll();
        var canvases = new List<(string, List<string>)>();
        foreach (var canvas in Canvas.All)
        {
            var lines = new Lines();
            Read(canvas.Object, canvas.Surroundings.Opacity, lines);
            if (lines.All.Count > 0)
                canvases.Add((canvas.Name, lines.All));
        }
        return canvases;
    }

    sealed class Lines
    {
        SceneObject? row;

        public List<string> All { get; } = [];

        /// <summary>Things that follow one another in the same short row share a line.</summary>
        public void Add(SceneObject thing, string text)
        {
            if (row is { Children.Count: <= LongestRow } && row == thing.Parent)
                All[^1] += Between + text;
            else
                All.Add(text);
            row = thing.Parent;
        }
    }

    static void Read(SceneObject thing, float opacity, Lines lines)
    {
        if (thing.Get<Group>() is { IsRunning: true } group)
            opacity *= group.Opacity;
        if (opacity < FaintestVisible)
            return;
        if (thing.Get<Control>() is { IsRunning: true } control)
        {
            var parts = new Lines();
            ReadChildren(thing, opacity, parts);
            lines.Add(thing, $"[{(parts.All.Count > 0 ? string.Join(Between, parts.All) : control.GetType().Name)}]{StateOf(control)}");
            return;
        }
        foreach (var component in thing.Components)
            if (component is Graphic { IsRunning: true } graphic && graphic.Colour.A * graphic.Opacity * opacity >= FaintestVisible)
                if (Describe(graphic) is { } text)
                    lines.Add(thing, text);
        ReadChildren(thing, opacity, lines);
    }

    static void ReadChildren(SceneObject thing, float opacity, Lines lines)
    {
        var shown = 0;
        foreach (var child in thing.Children)
            if (child is { Active: true, BoxOrNull.IsLifted: false } && ++shown <= LongestList)
                Read(child, opacity, lines);
        if (shown > LongestList)
            lines.All.Add($"and {shown - LongestList} more");
    }

    static string StateOf(Control control) =>
        control switch
        {
            Toggle { IsOn: true } => " on",
            Slider slider => $" at {Number(slider.Value)}",
            _ => "",
        } + (control.Interactable ? "" : " off");

    static string? Describe(Graphic graphic) =>
        graphic switch
        {
            IReadable readable => readable.Reading,
            Text { Value: "" } or Picture { IsEmpty: true } => null,
            Text text => $"\"{text.Plain.ReplaceLineEndings(" ")}\"",
            Picture picture => picture.Current!.Name,
            ModelView view => $"model of {view.Model?.Name}",
            Meter meter => $"meter at {Number(meter.Value)}",
            Stars stars => $"{stars.Value} of {stars.Most} stars",
            LevelRing ring => $"ring at {Number(ring.Progress)}",
            // What only arranges or frames others is told by them.
            Line or Grid or ScrollView => null,
            _ => graphic.GetType().Name,
        };

    static string Number(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);
}
