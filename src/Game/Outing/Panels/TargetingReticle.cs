using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// Where the player aims: light on the water, as wide as what counts as on target, and below it the handle that moves it.
/// </summary>
public sealed class TargetingReticle : Component
{
    /// <summary>
    /// The greatest radius of the light for each metre from the eye, because close to the boat it would fill the picture.
    /// </summary>
    const float GreatestSize = .11f;

    readonly LakeController lake;
    readonly WaterMark mark = new(WaterMark.Sign.Target) { Radius = 0 };

    /// <summary>How far below the light the handle lies, as a share of the picture's height.</summary>
    readonly float touchOffset;

    TargetingReticle(LakeController lake, float touchOffset) => (this.lake, this.touchOffset) = (lake, touchOffset);

    /// <summary>The radius around the target that counts as on target, in metres.</summary>
    public float Radius { get; set; } = 2;

    /// <summary>The handle that the player drags.</summary>
    public ReticleHandle ViewportPointer { get; } = new() { Shown = false };

    public static TargetingReticle Build(LakeController lake, float touchOffset)
    {
        var reticle = new TargetingReticle(lake, touchOffset);
        lake.AboveWaterContainer.Add(new SceneObject("TargetingReticle", reticle, reticle.mark));
        lake.OverWater.Children.Add(reticle.ViewportPointer);
        return reticle;
    }

    protected override void OnDisable() => ViewportPointer.Shown = false;

    protected override void OnDestroy() => ViewportPointer.Object.Destroy();

    protected override void OnLateUpdate()
    {
        Transform.Position = lake.LakeCastArea.CastTarget;
        var eye = lake.Camera3D;
        mark.Radius = MathF.Min(Radius, Vector3.Distance(eye.Transform.Position, Transform.Position) * GreatestSize);
        var seen = eye.WorldToViewport(Transform.Position);
        // Light and handle are first seen here, where they have their place: the frame that brings them is drawn before this runs.
        (ViewportPointer.At, ViewportPointer.Shown) = (Place.On(seen.X, seen.Y - touchOffset), true);
    }
}

/// <summary>The handle below the aim, which the player drags.</summary>
public sealed class ReticleHandle : Graphic
{
    public const string HandleName = "AimHandle";
    const float Radius = 27;

    /// <summary>Whether the mouse is over the handle, or drags it.</summary>
    public bool IsHeld { get; set; }

    public ReticleHandle()
    {
        (Name, Size) = (HandleName, new(2 * Radius, 2 * Radius));
        Components.Add(new AutoTilt2D { moveTilt = .04f, tiltCap = 25 });
    }

    protected override void Paint(Painter painter, Area area)
    {
        painter.Disc(area.Center, Radius, IsHeld ? Face.Orange : Face.Cream, lip: 4);
        painter.Draw(Icons.Move, area.Shrunk(10), IsHeld ? Palette.Cream : Palette.Ink);
    }
}
