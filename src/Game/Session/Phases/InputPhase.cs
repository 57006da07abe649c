using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// A phase that the player steers with strokes on the water.
public abstract class InputPhase : GenericPhase
{
    /// Height of the picture in the units that strokes are measured in.
    public const float ScreenHeight = 20;

    const int HistoryCount = 20;

    /// A flick is what the pointer did in this time.
    const float FlickDuration = .2f;

    readonly TimedList<Vector2> history = new(HistoryCount, HistoryCount, FlickDuration);
    bool isOurs;

    /// Tutorials switch it off while they talk.
    public bool InputDisabled { get; set; }
    public Vector2 StartPosition { get; private set; }
    public Vector2 CurrentPosition { get; private set; }

    /// Positions are 0..1 of the picture instead of units.
    protected virtual bool UseViewportCoordinates => false;

    /// A press on a button is none of ours, and neither is the rest of that stroke.
    protected virtual bool InputBegan => Pointer.WentDown && !InputDisabled && !PointerRouter.HasPointer;
    protected virtual bool InputEnded => Pointer.WentUp && isOurs;
    protected virtual bool InputActive => Pointer.IsHeld && !InputDisabled && isOurs;

    protected virtual void OnBeginInput() { }

    protected virtual void OnEndInput() { }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (InputBegan)
        {
            isOurs = true;
            UpdatePosition();
            ResetStartPosition();
            OnBeginInput();
        }
        else if (InputEnded)
        {
            OnEndInput();
        }
        else if (InputActive)
        {
            UpdatePosition();
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StartPosition = default;
        isOurs = false;
    }

    void UpdatePosition()
    {
        CurrentPosition = UseViewportCoordinates
            ? Pointer.Position
            : (Pointer.Position - new Vector2(.5f)) * new Vector2(ScreenHeight * Window.Aspect, ScreenHeight);
        history.Add(CurrentPosition, Clock.UnscaledTime);
    }

    /// What the pointer did up to now no longer counts.
    protected void ResetStartPosition()
    {
        history.Clear();
        StartPosition = CurrentPosition;
    }

    Vector2 RecentStroke => history.Empty ? default : CurrentPosition - history.GetOldestElement(FlickDuration, 0);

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
