using System.Numerics;
using Vantor.Engine.Interface;

namespace Vantor.Engine;

/// <summary>An animated property: what a clip writes its values to.</summary>
public sealed record Change(Action<SceneObject, float> Write)
{
    public static readonly Change
        // An offset from where the layout, or an anchor, puts the object.
        X = new(static (thing, value) => thing.Box.Position = thing.Box.Position with { X = value }),
        Y = new(static (thing, value) => thing.Box.Position = thing.Box.Position with { Y = value }),
        Scale = new(static (thing, value) => thing.Transform.LocalScale = new Vector3(value)),
        ScaleX = new(static (thing, value) => thing.Transform.LocalScale = thing.Transform.LocalScale with { X = value }),
        ScaleY = new(static (thing, value) => thing.Transform.LocalScale = thing.Transform.LocalScale with { Y = value }),
        // Degrees counter-clockwise in the picture's plane.
        Angle = new(static (thing, value) => thing.Transform.LocalRotation = Maths.Euler(0, 0, value)),
        // Degrees about the upright axis: a card that flips.
        Flip = new(static (thing, value) => thing.Transform.LocalRotation = Maths.Yaw(value)),
        // Of the object and everything in it.
        Opacity = new(static (thing, value) => (thing.Get<Group>() ?? thing.Add(new Group())).Opacity = value),
        Fill = new(static (thing, value) => thing.Require<Picture>().Fill = value),
        // 0 hides the object, anything else shows it.
        Active = new(static (thing, value) => thing.Active = value != 0);
}
