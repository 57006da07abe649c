using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>
/// Finds texts on the screen that run out of their own box, over the edge of the card or button that they stand on, or out of the window.
/// </summary>
public static class TextFit
{
    const float FaintestVisible = .5f;

    /// <summary>One sentence for each. Ask when the screen is at rest: what slides in crosses edges.</summary>
    /// <param name="andBlanks">Also finds the places of texts, pictures and models that have nothing to show.</param>
    public static List<string> FindOverflows(bool andBlanks = false)
    {
        Canvas.FinishAll();
        var found = new List<string>();
        var window = new Frame("the window", new Area(0, 0, Window.Width, Window.Height));
        foreach (var canvas in Canvas.All)
            Search(canvas.Object, canvas.ToScreen, canvas.Surroundings.Opacity, window, null, found, andBlanks);
        return found;
    }

    /// <summary>What a text has to stay inside, in window pixels.</summary>
    sealed record Frame(string Name, Area Area);

    static void Search(SceneObject thing, Matrix3x2 place, float opacity, Frame? window, Frame? surface, List<string> found, bool andBlanks)
    {
        if (thing.Get<Group>() is { IsRunning: true } group)
            opacity *= group.Opacity;
        if (opacity < FaintestVisible)
            return;
        var area = thing.Box.AreaNow;
        if (thing.Get<Text>() is { IsRunning: true, Value.Length: > 0 } text && text.Colour.A * text.Opacity >= FaintestVisible)
            if (FindCrossed(text, area, place, window, surface) is { } crossed)
                found.Add($"\"{text.Plain.ReplaceLineEndings(" ")}\" runs out of {crossed}");
        if (andBlanks && thing.Get<Picture>() is { IsRunning: true, IsEmpty: true } && area is { Width: > 0, Height: > 0 })
            found.Add($"{PathTo(thing)} shows no picture");
        if (andBlanks && thing.Get<ModelView>() is { IsRunning: true, Model: null })
            found.Add($"{PathTo(thing)} shows no model");
        if (andBlanks && thing.Get<Text>() is { IsRunning: true, Value.Length: 0 } && surface != null)
            found.Add($"{PathTo(thing)} shows no text");
        if (thing.Get<ISurface>() is { } own)
            surface = new Frame($"its {own.GetType().Name}", InPixels(area, place));
        // What scrolls is cut off on purpose.
        if (thing.Get<Mask>() is { IsRunning: true })
            (window, surface) = (null, null);
        foreach (var child in thing.Children)
            if (child is { Active: true, BoxOrNull.IsLifted: false })
                Search(child, child.Transform.InPlane * place, opacity, window, surface, found, andBlanks);
    }

    static string PathTo(SceneObject thing)
    {
        var path = thing.Name;
        for (var above = thing.Parent; above != null; above = above.Parent)
            path = $"{above.Name}/{path}";
        return path;
    }

    static string? FindCrossed(Text text, Area box, Matrix3x2 place, Frame? window, Frame? surface)
    {
        // Only the letters must fit; a line is higher than they are.
        var letters = text.Covered(box).Shrunk((2f, text.FontSize * .3f));
        if (letters.Width > box.Width || letters.Height > box.Height)
            return "its box";
        var pixels = InPixels(letters, place);
        return Crosses(pixels, surface) ? surface!.Name
            : Crosses(pixels, window) ? window!.Name
            : null;
    }

    /// <summary>Partly inside and partly outside. A text that is wholly outside is a caption, or parked.</summary>
    static bool Crosses(Area text, Frame? frame) =>
        frame?.Area is { } edge
        && text.Right > edge.Left
        && text.Left < edge.Right
        && text.Top > edge.Bottom
        && text.Bottom < edge.Top
        && (text.Left < edge.Left || text.Right > edge.Right || text.Bottom < edge.Bottom || text.Top > edge.Top);

    /// <summary>The area in window pixels, without its turn: a tilted sticker tilts its text too.</summary>
    static Area InPixels(Area area, Matrix3x2 place)
    {
        var scale = new Vector2(new Vector2(place.M11, place.M12).Length(), new Vector2(place.M21, place.M22).Length());
        return Area.Around(Vector2.Transform(area.Center, place), area.Size * scale);
    }
}
