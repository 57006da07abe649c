using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>
/// Finds what a player can see by its text or by the name of its object, for scripts and tests.
/// What can be pressed comes before what cannot, a whole text before a part of one.
/// </summary>
public static class ScreenFinder
{
    const float FaintestVisible = .15f;

    enum Match
    {
        None,
        Part,
        Whole,
    }

    /// <summary>Something that shows, with what is left of the window for it.</summary>
    readonly record struct Shown(SceneObject Thing, Matrix3x2 Place, Vector4 Visible, float Opacity)
    {
        public Vector2? Pixel => PlaceInView(Thing.Box.AreaNow, Place, Visible);
    }

    static ScreenFinder() => FreshStart.Add(static () => Script.Finders.Remove(Find));

    internal static void Install()
    {
        if (!Script.Finders.Contains(Find))
            Script.Finders.Add(Find);
    }

    /// <summary>Where it is, in 0..1 of the window from the bottom left; null when it cannot be seen.</summary>
    public static Vector2? Find(string textOrName) => Find(textOrName, Match.Part);

    /// <summary>A part of a text does not count.</summary>
    public static Vector2? FindWhole(string textOrName) => Find(textOrName, Match.Whole);

    static Vector2? Find(string textOrName, Match least)
    {
        var (bestRank, bestPixel) = (0, Vector2.Zero);
        VisitAll(shown =>
        {
            if (
                Compare(shown, textOrName) is var match
                && match >= least
                && shown.Pixel is { } pixel
                && Rank(shown.Thing, pixel, match) is var rank
                && rank > bestRank
            )
                (bestRank, bestPixel) = (rank, pixel);
        });
        return bestRank > 0 ? bestPixel / new Vector2(Window.Width, Window.Height) : null;
    }

    /// <summary>Every text that can be seen.</summary>
    public static List<string> ReadAll()
    {
        var texts = new List<string>();
        VisitAll(shown =>
        {
            if (Read(shown) is { Length: > 0 } text && shown.Pixel is { } pixel && Rank(shown.Thing, pixel, Match.Whole) > 0)
                texts.Add(text);
        });
        return texts;
    }

    /// <summary>All that a press can reach now, each with its place as `Find` gives it.</summary>
    public static List<(Component Thing, Vector2 Place)> FindPressables()
    {
        var found = new List<(Component, Vector2)>();
        VisitAll(shown =>
        {
            if (
                shown.Thing.Get<IPressable>() is Component { IsRunning: true } pressable and not Control { Interactable: false }
                && shown.Pixel is { } pixel
                && IsWithin(HitTest.FindAt(pixel), shown.Thing)
            )
                found.Add((pressable, pixel / new Vector2(Window.Width, Window.Height)));
        });
        return found;
    }

    /// <summary>What a press there would use; null when nothing reacts.</summary>
    public static Component? PressableAt(Vector2 place) =>
        PointerRouter.Find<IPressable>(HitTest.FindAt(place * new Vector2(Window.Width, Window.Height)));

    /// <summary>Whether a press there would be lost, on something that will soon take one.</summary>
    internal static bool IsDeafAt(Vector2 place) => PointerRouter.IsDeafAt(place * new Vector2(Window.Width, Window.Height));

    static void VisitAll(Action<Shown> visit)
    {
        Canvas.FinishAll();
        foreach (var canvas in Canvas.All)
            Visit(new(canvas.Object, canvas.ToScreen, new(0, 0, Window.Width, Window.Height), canvas.Surroundings.Opacity), visit);
    }

    static void Visit(Shown shown, Action<Shown> visit)
    {
        var (thing, place, visible, opacity) = shown;
        if (thing.Get<Group>() is { IsRunning: true } group)
            opacity *= group.Opacity;
        if (opacity < FaintestVisible)
            return;
        visit(shown with { Opacity = opacity });
        if (thing.Get<Mask>() is { IsRunning: true } mask)
            visible = Painting.Painter.Cut(visible, mask.Cut(thing.Box.AreaNow), place);
        foreach (var child in thing.Children)
            if (child is { Active: true, BoxOrNull.IsLifted: false })
                Visit(new(child, child.Transform.InPlane * place, visible, opacity), visit);
    }

    static string? Read(Shown shown) =>
        shown.Thing.Get<Text>() is { IsRunning: true } text && text.Colour.A * text.Opacity * shown.Opacity >= FaintestVisible
            ? text.Plain.ReplaceLineEndings(" ")
            : null;

    static Match Compare(Shown shown, string wanted) =>
        Read(shown) is { } text && text.Contains(wanted, StringComparison.OrdinalIgnoreCase)
            ? text.Length == wanted.Length
                ? Match.Whole
                : Match.Part
            : shown.Thing.Name == wanted
                ? Match.Whole
                : Match.None;

    /// <summary>0 when something else covers the place.</summary>
    static int Rank(SceneObject thing, Vector2 pixel, Match match)
    {
        var front = HitTest.FindAt(pixel);
        var isPressable = false;
        if (front != null && (IsWithin(front, thing) || IsWithin(thing, front)))
            for (var at = front; at != null && !isPressable; at = at.Parent)
                isPressable = at.ComponentsInOrder.Exists(static component => component is IPressable);
        else if (front != null && IsInFront(front, thing))
            return 0;
        return (match == Match.Whole ? 2 : 1) + (isPressable ? 2 : 0);
    }

    static bool IsWithin(SceneObject? thing, SceneObject whole)
    {
        for (; thing != null; thing = thing.Parent)
            if (thing == whole)
                return true;
        return false;
    }

    /// <summary>Whether a thing is drawn in front of another one, neither of which lies in the other.</summary>
    static bool IsInFront(SceneObject thing, SceneObject other)
    {
        if (thing.Box.FindCanvas() is { } canvas && other.Box.FindCanvas() is { } otherCanvas && canvas != otherCanvas)
            return Canvas.All.ToList().IndexOf(canvas) > Canvas.All.ToList().IndexOf(otherCanvas);
        for (var above = thing; above?.Parent != null; above = above.Parent)
        for (var otherAbove = other; otherAbove?.Parent != null; otherAbove = otherAbove.Parent)
            if (above.Parent == otherAbove.Parent)
                return above.SiblingIndex > otherAbove.SiblingIndex;
        return false;
    }

    static Vector2? PlaceInView(Area area, Matrix3x2 place, Vector4 visible)
    {
        var cut = Painting.Painter.Cut(visible, area, place);
        // A sliver at the edge of a list cannot be read.
        return cut.Z - cut.X < 2 || cut.W - cut.Y < 2 ? null : new Vector2(cut.X + cut.Z, cut.Y + cut.W) / 2;
    }
}
