using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using static Vantor.Ui.BezierAction;

namespace Vantor.Ui;

/// <summary>
/// Fades and colours a whole object: every mesh and every part of the interface on it and below it, hidden ones too.
/// What comes to the object after the call is not in it.
/// </summary>
public static class FadeExtensions
{
    public static CompositeAction FadeTo(this SceneObject thing, float duration, float opacity) =>
        ForAll(thing, part => Tween.Opacity(part, duration, [0, opacity], OffsetType.FirstPointUnknown));

    public static CompositeAction Fade(this SceneObject thing, float duration, float startOpacity, float endOpacity) =>
        ForAll(thing, part => Tween.Opacity(part, duration, [startOpacity, endOpacity]));

    /// <summary>
    /// Shows the object and fades each part from nothing to the opacity that it had. Play it on another object's runner:
    /// that of a hidden object stands still.
    /// </summary>
    public static SequenceAction FadeIn(this SceneObject thing, float duration)
    {
        var parts = ForAll(thing, part => Tween.Opacity(part, duration, [0, 0], OffsetType.LastPointUnknown));
        return new SequenceAction(new RunnableAction(() => thing.Active = true), parts);
    }

    /// <summary>Fades the object away and hides it. Then its parts get their opacity back, for a later `FadeIn`.</summary>
    public static SequenceAction FadeOut(this SceneObject thing, float duration)
    {
        var parts = Parts(thing).ToArray();
        var restore = new CompositeAction();
        return new SequenceAction(
            new RunnableAction(() =>
            {
                foreach (var part in parts)
                    restore.And(Tween.Opacity(part, 0, [Tween.GetOpacity(part)]));
            }),
            thing.FadeTo(duration, 0),
            new RunnableAction(() => thing.Active = false),
            restore
        );
    }

    public static CompositeAction FadeColorTo(this SceneObject thing, float duration, Colour colour) =>
        ForAll(thing, part => Tween.Tint(part, duration, [default, colour], OffsetType.FirstPointUnknown));

    public static CompositeAction FadeColor(this SceneObject thing, float duration, Colour startColour, Colour endColour) =>
        ForAll(thing, part => Tween.Tint(part, duration, [startColour, endColour]));

    static CompositeAction ForAll(SceneObject thing, Func<Component, IAction> make) => new(Parts(thing).Select(make));

    static IEnumerable<Component> Parts(SceneObject thing) =>
        thing.GetAllBelow<MeshRenderer>().Concat<Component>(thing.GetAllBelow<Graphic>());
}
