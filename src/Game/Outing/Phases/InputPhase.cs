using System.Numerics;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>A phase that the player controls with strokes on the water.</summary>
public abstract class InputPhase : GenericPhase
{
    /// <summary>The height of the window in the units that strokes are measured in.</summary>
    public const float ScreenHeight = 20;

    /// <summary>The width and height of the window in the units that strokes are measured in.</summary>
    public static Vector2 ScreenSize => new(ScreenHeight * Window.Aspect, ScreenHeight);

    /// <summary>The number of pointer positions that are kept, enough for a fast mouse during a flick.</summary>
    const int HistoryCount = 128;

    /// <summary>The time in seconds before the pointer is let go whose way counts as a flick.</summary>
    protected const float FlickDuration = .2f;

    readonly TimedList<Vector2> history = new(HistoryCount, HistoryCount, FlickDuration);
    bool isFollowing;

    /// <summary>Whether the player's strokes are ignored, as tutorials want it while the guide speaks.</summary>
    public bool InputDisabled { get; set; }
    public Vector2 StartPosition { get; protected set; }
    public Vector2 PreviousPosition { get; private set; }
    public Vector2 CurrentPosition { get; private set; }

    /// <summary>Whether positions are measured in 0..1 of the window instead of units.</summary>
    protected virtual bool UseViewportCoordinates => false;

    /// <summary>
    /// Whether the player is making a stroke, maybe since an earlier phase. A stroke that began on a widget belongs to that widget.
    /// </summary>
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
        var time = Now;
        foreach (var sample in Pointer.Trail)
            Follow(CurrentPosition = ToStrokeUnits(sample.Position), time = sample.Time);
        // The hand came here with its last move, which may be a slow frame ago.
        Follow(CurrentPosition = ToStrokeUnits(Pointer.Position), time);
    }

    /// <summary>Takes in where the hand was at a time, in seconds on the player's clock.</summary>
    protected virtual void Follow(Vector2 position, double time) => history.Add(position, time);

    protected static double Now => Pointer.Time ?? Clock.UnscaledTimePrecise;

    Vector2 ToStrokeUnits(Vector2 inWindow) => UseViewportCoordinates ? inWindow : (inWindow - new Vector2(.5f)) * ScreenSize;

    /// <summary>Begins a new stroke at the pointer's position.</summary>
    protected void ResetStartPosition()
    {
        history.Clear();
        StartPosition = PreviousPosition = CurrentPosition;
    }

    /// <summary>The way of the hand in the last seconds of its stroke.</summary>
    protected Vector2 Way(float seconds) => history.Empty ? default : history.GetMostRecentElement() - history.GetOldestElement(seconds, 0);

    /// <summary>The way that may be a flick.</summary>
    protected Vector2 RecentStroke => Way(FlickDuration);

    /// <summary>Whether the pointer has made a flick.</summary>
    protected bool CheckFlicked(float minDistance) =>
        (InputActive || InputEnded) && RecentStroke is var stroke && MathF.Max(MathF.Abs(stroke.X), MathF.Abs(stroke.Y)) >= minDistance;

    protected float GetCurrentAngle() => AngleOf(RecentStroke);

    /// <summary>The angle of a stroke in degrees from straight up, -180 to 180, positive to the right.</summary>
    protected static float AngleOf(Vector2 stroke) => MathF.Atan2(stroke.X, stroke.Y) * Maths.ToDegrees;
}
