using System.Numerics;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// A phase that the player steers with strokes on the water.
public abstract class InputPhase : GenericPhase
{
    /// Height of the picture in the units that strokes are measured in.
    public const float ScreenHeight = 20;

    /// Width and height.
    public static Vector2 ScreenSize => new(ScreenHeight * Window.Aspect, ScreenHeight);

    /// Enough for the trail of a fast mouse during a flick.
    const int HistoryCount = 128;

    /// A flick is what the pointer did in this time.
    const float FlickDuration = .2f;

    readonly TimedList<Vector2> history = new(HistoryCount, HistoryCount, FlickDuration);
    bool isFollowing;

    /// Tutorials switch it off while they talk.
    public bool InputDisabled { get; set; }
    public Vector2 StartPosition { get; private set; }
    public Vector2 PreviousPosition { get; private set; }
    public Vector2 CurrentPosition { get; private set; }

    /// Positions are 0..1 of the picture instead of units.
    protected virtual bool UseViewportCoordinates => false;

    /// The button is held, maybe since an earlier phase. A stroke that began on a widget belongs to that widget.
    protected virtual bool InputActive =>
        Pointer.IsHeld && !InputDisabled && !DesignConsoleToggler.DesignConsoleDisplaying && !PointerRouter.HasPointer;
    protected bool InputBegan => Pointer.WentDown && InputActive;
    protected bool InputEnded => Pointer.WentUp && isFollowing;

    public bool IsInputEnded() => InputEnded;

    protected virtual void OnBeginInput() { }

    protected virtual void OnEndInput() { }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!InputActive)
        {
            if (InputEnded)
                OnEndInput();
            // `InputEnded` holds for the rest of this frame.
            isFollowing &= Pointer.WentUp;
            return;
        }
        UpdatePosition();
        if (InputBegan || !isFollowing)
            ResetStartPosition();
        isFollowing = true;
        if (InputBegan)
            OnBeginInput();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StartPosition = default;
        isFollowing = false;
    }

    void UpdatePosition()
    {
        PreviousPosition = CurrentPosition;
        CurrentPosition = ToStrokeUnits(Pointer.Position);
        foreach (var sample in Pointer.Trail)
            history.Add(ToStrokeUnits(sample.Position), sample.Time);
        history.Add(CurrentPosition, Pointer.Time ?? Clock.UnscaledTime);
    }

    Vector2 ToStrokeUnits(Vector2 inWindow) => UseViewportCoordinates ? inWindow : (inWindow - new Vector2(.5f)) * ScreenSize;

    /// What the pointer did up to now no longer counts.
    protected void ResetStartPosition()
    {
        history.Clear();
        StartPosition = PreviousPosition = CurrentPosition;
    }

    Vector2 RecentStroke => history.Empty ? default : CurrentPosition - history.GetOldestElement(FlickDuration, Pointer.Time ?? 0);

    /// `percent` is the length of the stroke as a share of `maxDistance`.
    protected bool CheckFlicked(float minDistance, float maxDistance, out float percent)
    {
        percent = 0;
        if (!InputActive && !InputEnded || history.Empty)
            return false;
        var stroke = RecentStroke;
        if (MathF.Abs(stroke.X) < minDistance && MathF.Abs(stroke.Y) < minDistance)
            return false;
        percent = Maths.Clamp01(stroke.Length() / maxDistance);
        return true;
    }

    protected bool CheckFlicked(float minDistance) => CheckFlicked(minDistance, float.PositiveInfinity, out _);

    /// Degrees from straight up, -180 to 180, positive to the right.
    protected float GetCurrentAngle() =>
        RecentStroke is var stroke && stroke == default ? 0 : MathF.Atan2(stroke.X, stroke.Y) * Maths.ToDegrees;
}
