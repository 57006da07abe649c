using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Turns a fish or a lure on show with a drag and lets it coast to a stop. The wheel brings it nearer.</summary>
public sealed class RotateFishOnDrag : Component
{
    /// <summary>Pixels by which two fingers would part for one notch of the wheel.</summary>
    const float PinchOfNotch = 24;

    Vector3 lastPosition,
        velocity,
        velocityVelocity;
    bool dragging;

    /// <summary>The part of the screen on which a drag must begin.</summary>
    public required Graphic Glass { get; init; }

    /// <summary>The camera whose field of view the wheel changes; null for the main camera.</summary>
    public Camera? ZoomCamera { get; set; }

    /// <summary>
    /// Degrees for a drag across the whole window: sideways about its own upright axis, up and down about the world's x axis.
    /// </summary>
    public float RotationMultiplier { get; init; } = -360;
    public float SpinMultiplier { get; init; } = 540;
    public bool FlipYAxis { get; init; }

    /// <summary>Seconds.</summary>
    public float SlowDownSmoothTime { get; init; } = .2f;

    /// <summary>The field of view in degrees while the model is not brought nearer.</summary>
    public float MinZoomFOV { get; init; } = 45;

    /// <summary>The field of view in degrees while the model is as near as it comes.</summary>
    public float MaxZoomFOV { get; init; } = 20;
    public float ZoomSpeed { get; init; } = .125f;

    Vector3 PointerPosition => new(Pointer.Position.X, FlipYAxis ? -Pointer.Position.Y : Pointer.Position.Y, 0);

    /// <summary>Lets the player turn whatever a model view shows, and bring it nearer than it fits the view.</summary>
    public static RotateFishOnDrag AddTo(ModelView view) =>
        view.Pivot.Add(
            new RotateFishOnDrag
            {
                Glass = view,
                ZoomCamera = view.RenderCamera,
                MinZoomFOV = view.RenderCamera.FieldOfView,
            }
        );

    public void StopRotation() => (velocity, velocityVelocity) = (default, default);

    protected override void OnStart()
    {
        ZoomCamera ??= Camera.Main;
        Glass.TakesPointer = true;
        Glass.Object.Add(new Grip(this));
    }

    protected override void OnDisable() => dragging = false;

    protected override void OnUpdate()
    {
        if (dragging)
            (velocity, lastPosition) = (PointerPosition - lastPosition, PointerPosition);
        else if (Clock.DeltaTime > 0)
            velocity = Maths.SmoothDamp(velocity, Vector3.Zero, ref velocityVelocity, SlowDownSmoothTime, Clock.DeltaTime);
        // While game time stands still nothing would slow the model down, so it stops at once.
        else
            StopRotation();
        var turned = Transform.Rotation * Maths.Yaw(velocity.X * RotationMultiplier);
        Transform.Rotation = Quaternion.Normalize(Maths.Euler(velocity.Y * SpinMultiplier, 0, 0) * turned);
    }

    void Hold(bool held)
    {
        (dragging, lastPosition) = (held, PointerPosition);
        if (held)
            StopRotation();
    }

    bool Zoom(float notches)
    {
        if (!IsRunning || !ZoomCamera.Exists())
            return false;
        ZoomCamera.FieldOfView = Math.Clamp(ZoomCamera.FieldOfView - notches * PinchOfNotch * ZoomSpeed, MaxZoomFOV, MinZoomFOV);
        return true;
    }

    /// <summary>Takes the pointer on the glass. It claims the drag, so that a list around it doesn't scroll.</summary>
    sealed class Grip(RotateFishOnDrag model) : Component, IPressable, IDraggable, IWheelTaker
    {
        public void PressChanged(bool held, PointerAction pointer) => model.Hold(held);

        public bool WheelTurned(float notches) => model.Zoom(notches);

        public void Clicked(PointerAction pointer) { }

        public void DragBegan(PointerAction pointer) { }

        public void Dragged(PointerAction pointer) { }

        public void DragEnded(PointerAction pointer) { }
    }
}
