using System.Numerics;
using Vantor.Engine.Interface;

namespace Vantor.Engine;

/// <summary>An animated property: what a clip writes its values to.</summary>
public sealed record Change(Action<SceneObject, float> Write)
{
    public static readonly Change
        // The object's offset from where the layout, or an anchor, puts the object.
        X = new(static (thing, value) => thing.Box.Position = thing.Box.Position with { X = value }),
        Y = new(static (thing, value) => thing.Box.Position = thing.Box.Position with { Y = value }),
        Scale = new(static (thing, value) => thing.Transform.LocalScale = new Vector3(value)),
        ScaleX = new(static (thing, value) => thing.Transform.LocalScale = thing.Transform.LocalScale with { X = value }),
        ScaleY = new(static (thing, value) => thing.Transform.LocalScale = thing.Transform.LocalScale with { Y = value }),
        // A turn in the plane of the screen, in degrees counter-clockwise.
        Angle = new(static (thing, value) => thing.Transform.LocalRotation = Maths.Euler(0, 0, value)),
        // A turn about the upright axis in degrees, as a card flips.
        Flip = new(static (thing, value) => thing.Transform.LocalRotation = Maths.Yaw(value)),
        // The opacity of the object and everything in it.
        Opacity = new(static (thing, value) => (thing.Get<Group>() ?? thing.Add(new Group())).Opacity = value),
        Fill = new(static (thing, value) => thing.Require<Picture>().Fill = value),
        // 0 hides the object, anything else shows it.
        Active = new(static (thing, value) => thing.Active = value != 0);
}
