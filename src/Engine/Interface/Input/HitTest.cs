/*
 * Searches the canvases from last to first and each one's objects depth first, later children
 * before earlier ones and children before their parent. The answer is the object hit, which need
 * not react to presses; PointerRouter climbs from it to a component that does.
 */
using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>Finds what lies frontmost under a point of the window.</summary>
static class HitTest
{
    public static SceneObject? FindAt(Vector2 pixel)
    {
        for (var i = Canvas.All.Count - 1; i >= 0; i--)
            if (
                Canvas.All[i] is { TakesInput: true, Surroundings.TakesPointer: true } canvas
                && Find(canvas.Object, canvas.Box, canvas.ToScreen, pixel) is { } found
            )
                return found;
        return null;
    }

    static SceneObject? Find(SceneObject thing, Box box, in Matrix3x2 place, Vector2 pixel)
    {
        // A place squashed flat, as by a scale of 0, has no inverse and cannot be hit.
        if (!Matrix3x2.Invert(place, out var back))
            return null;
        var point = Vector2.Transform(pixel, back);
        var area = box.AreaNow;
        var isHit = false;
        var components = thing.ComponentsInOrder;
        // A group that lets presses through, or a mask missed by the point, rules out the children
        // too, so this runs before they are searched.
        for (var i = 0; i < components.Count; i++)
            switch (components[i])
            {
                case { IsRunning: false }:
                    break;
                case Group { TakesPointer: false }:
                case Mask when !area.Contains(point):
                    return null;
                case Graphic { TakesPointer: true } graphic:
                    isHit |= graphic.IsHitAt(point, area);
                    break;
            }
        var children = thing.Children;
        for (var i = children.Count - 1; i >= 0; i--)
            if (
                children[i] is { Active: true, BoxOrNull: { IsLifted: false } child } next
                && Find(next, child, next.Transform.InPlane * place, pixel) is { } found
            )
                return found;
        return isHit ? thing : null;
    }
}
