using System.Numerics;

namespace Vantor.Engine.Interface;

/// Finds what a player can see by its text or by the name of its object, for scripts and tests.
/// What can be pressed comes before what cannot, a whole text before a part of one.
public static class ScreenFinder
{
    const float FaintestVisible = .15f;

    enum Match
    {
        None,
        Part,
        Whole,
    }

    readonly record struct Found(SceneObject Thing, Vector2 Place, int Rank);

    static ScreenFinder() => FreshStart.Add(static () => Script.Finders.Remove(Find));

    internal static void Install()
    {
        if (!Script.Finders.Contains(Find))
            Script.Finders.Add(Find);
    }

    /// Where it is, in 0..1 of the window from the bottom left; null when it cannot be seen.
    public static Vector2? Find(string textOrName)
    {
        Canvas.FinishAll();
        var best = new Found(null!, default, 0);
        foreach (var canvas in Canvas.All)
            Search(
                canvas.Object,
                canvas.ToScreen,
                new Vector4(0, 0, Window.Width, Window.Height),
                canvas.Surroundings.Opacity,
                textOrName,
                ref best
            );
        return best.Rank > 0 ? best.Place / new Vector2(Window.Width, Window.Height) : null;
    }

    static void Search(SceneObject thing, Matrix3x2 place, Vector4 visible, float opacity, string wanted, ref Found best)
    {
        var box = thing.Box;
        if (thing.Get<Group>() is { IsRunning: true } group)
            opacity *= group.Opacity;
        if (opacity < FaintestVisible)
            return;
        var match = Compare(thing, wanted, opacity);
        if (
            match != Match.None
            && PlaceInView(box.AreaNow, place, visible) is { } pixel
            && Rank(thing, pixel, match) is var rank
            && rank > best.Rank
        )
            best = new Found(thing, pixel, rank);
        if (thing.Get<Mask>() is { IsRunning: true } mask)
            visible = Cut(visible, mask.Cut(box.AreaNow), place);
        foreach (var child in thing.Children)
            if (child is { Active: true, BoxOrNull.IsLifted: false })
                Search(child, child.Transform.InPlane * place, visible, opacity, wanted, ref best);
    }

    static Match Compare(SceneObject thing, string wanted, float opacity)
    {
        foreach (var component in thing.ComponentsInOrder)
            if (component is Text { IsRunning: true } text && text.Colour.A * text.Opacity * opacity >= FaintestVisible)
            {
                var plain = text.Plain.ReplaceLineEndings(" ");
                if (plain.Equals(wanted, StringComparison.OrdinalIgnoreCase))
                    return Match.Whole;
                if (plain.Contains(wanted, StringComparison.OrdinalIgnoreCase))
                    return Match.Part;
            }
        return thing.Name == wanted ? Match.Whole : Match.None;
    }

    /// 0 when something else covers the place.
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

    /// Neither lies in the other.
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
        var cut = Cut(visible, area, place);
        // A sliver at the edge of a list cannot be read.
        return cut.Z - cut.X < 2 || cut.W - cut.Y < 2 ? null : new Vector2(cut.X + cut.Z, cut.Y + cut.W) / 2;
    }

    static Vector4 Cut(Vector4 visible, Area area, Matrix3x2 place)
    {
        var a = Vector2.Transform(new Vector2(area.Left, area.Bottom), place);
        var b = Vector2.Transform(new Vector2(area.Right, area.Top), place);
        return new Vector4(
            MathF.Max(visible.X, MathF.Min(a.X, b.X)),
            MathF.Max(visible.Y, MathF.Min(a.Y, b.Y)),
            MathF.Min(visible.Z, MathF.Max(a.X, b.X)),
            MathF.Min(visible.W, MathF.Max(a.Y, b.Y))
        );
    }
}
