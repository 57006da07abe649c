using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>The one place that decides who gets a press, a drag, the wheel and Escape.</summary>
public static class PointerRouter
{
    /// <summary>How soon, and how near in units of the interface, a press follows a click when a hand means both for one thing.</summary>
    const float DoubleClickTime = .5f,
        DoubleClickReach = 30;

    /// <summary>For how many seconds what comes up is taken for the answer to a click.</summary>
    const float AnswerTime = 1;
    const float LongAgo = float.NegativeInfinity;

    static readonly PointerAction Action = new();
    static SceneObject? over;
    static Component? pressed,
        hovered;
    static SceneObject? dragStart;
    static IDraggable? dragging;

    /// <summary>What the press under way is meant for, also when that has gone meanwhile.</summary>
    static Component? meant;
    static (Component? Thing, Vector2 Place, float Time) lastClick = (null, default, LongAgo);
    static float askedAt = LongAgo;

    static PointerRouter() => FreshStart.Add(Reset);

    /// <summary>The whole interface reacts to the player. Nothing is pressed while it is false.</summary>
    public static bool IsEnabled { get; set; } = true;

    /// <summary>Pixels that the pointer must move before a press becomes a drag.</summary>
    public static int DragThreshold { get; set; } = 10;

    /// <summary>The interface has the pointer: the world behind must not react to it.</summary>
    public static bool HasPointer { get; private set; }

    /// <summary>The control that the keyboard belongs to.</summary>
    public static Component? Selected { get; private set; }

    /// <summary>Whether the player has just used a control or Escape, so that they expect what comes up now.</summary>
    public static bool HasJustAsked => Now - askedAt < AnswerTime;

    static float Now => Pointer.Time ?? Clock.UnscaledTime;

    static bool Reacts
    {
        get
        {
            for (var i = 0; i < Canvas.All.Count && !IsEnabled; i++)
                if (Canvas.All[i].IsAlwaysEnabled)
                    return true;
            return IsEnabled;
        }
    }

    internal static void Install() => World.HandOutInput = HandOut;

    public static void Select(Component? next)
    {
        if (Selected == next)
            return;
        var last = Selected.OrNull();
        Selected = next;
        (last as IKeyboardTaker)?.KeyboardLost();
    }

    static void HandOut()
    {
        Canvas.FinishAll();
        var isForDeveloperWindow = DeveloperWindow.IsOpen;
        Guard(FollowPointer);
        if (Keys.WentUp(Key.Escape))
            Guard(HandOutEscape);
        if (Selected.OrNull() is IKeyboardTaker taker)
            Guard(taker.ReadKeys);
        World.IsInputWithheld |= isForDeveloperWindow;
    }

    /// <summary>Ends the press and the typing that are under way, and hides the rest of this frame's input from the game.</summary>
    internal static void Interrupt()
    {
        LetGo();
        Select(null);
        (dragStart, World.IsInputWithheld) = (null, true);
    }

    /// <summary>Runs what a press sets off. When it fails the frame goes on.</summary>
    static void Guard(Action handOut)
    {
        try
        {
            handOut();
        }
        catch (Exception e)
        {
            World.Report(e, "The answer to the player's input failed");
        }
    }

    static void FollowPointer()
    {
        var pixel = Pointer.PixelPosition;
        var at = FromMiddle(pixel);
        Action.Moved = at - Action.Position;
        Action.Position = at;

        over = Reacts ? HitTest.FindAt(pixel) : null;
        if (!Pointer.IsHeld || Pointer.WentDown)
            HasPointer = over != null;
        Hover(pressed.OrNull() ?? Find<IHoverable>(over));

        if (Pointer.WentDown)
            Begin();
        else if (Pointer.IsHeld)
            Continue();
        if (Pointer.WentUp)
            End();
        if (Pointer.Wheel != 0)
            TurnWheel();
    }

    static Vector2 FromMiddle(Vector2 pixel) => (pixel - new Vector2(Window.Width, Window.Height) / 2) / Canvas.PixelsPerUnit;

    /// <summary>Whether a press there would be lost, on something that will soon take one.</summary>
    internal static bool IsDeafAt(Vector2 pixel) =>
        HitTest.FindAt(pixel) is { } front
        && (!IsInUse(front) || Find<IPressable>(front) is { } there && IsSecondClick(there, FromMiddle(pixel)));

    static void Hover(Component? next)
    {
        // While one is pressed, only that one can be under the pointer.
        if (next == pressed && next != null && !IsInside(over, next))
            next = null;
        if (hovered == next)
            return;
        (hovered.OrNull() as IHoverable)?.HoverChanged(false);
        hovered = next;
        (hovered as IHoverable)?.HoverChanged(true);
    }

    static void Begin()
    {
        Action.Began = Action.Position;
        Action.Velocity = default;
        pressed = meant = Find<IPressable>(over) is { } found && !IsSecondClick(found, Action.Position) ? found : null;
        dragStart = over;
        if (Selected != pressed)
            Select(null);
        (pressed as IPressable)?.PressChanged(true, Action);
    }

    /// <summary>
    /// Whether a press was meant for what was clicked there a moment ago. Many people double-click everything, and the second click
    /// would land on whatever the first has brought up.
    /// </summary>
    static bool IsSecondClick(Component next, Vector2 at) =>
        next != lastClick.Thing
        && next is not IPressable { IsHeldInPlay: true }
        && Now - lastClick.Time < DoubleClickTime
        && Vector2.Distance(at, lastClick.Place) < DoubleClickReach;

    /// <summary>A second click must not do again what the last one did, such as pay.</summary>
    public static void RefuseSecondClick() => lastClick.Thing = null;

    static void Continue()
    {
        if (pressed is { } held && (!held.Exists() || !held.IsRunning || !CanReact(held)))
            LetGo();
        if (dragging != null)
        {
            if (!(dragging as Component).Exists())
            {
                dragging = null;
                return;
            }
            var seconds = MathF.Max(1e-4f, Clock.UnscaledDeltaTime);
            Action.Velocity = Vector2.Lerp(Action.Velocity, Action.Moved / seconds, Maths.Clamp01(seconds * 18));
            dragging.Dragged(Action);
        }
        else if (dragStart.Exists() && (Action.Position - Action.Began).Length() * Canvas.PixelsPerUnit is var way && way > DragThreshold)
        {
            var found = FindDraggable(dragStart, Action.Position - Action.Began);
            if (way <= found?.Threshold)
                return;
            (dragging, dragStart) = (found, null);
            if (dragging == null)
                return;
            if (pressed != dragging as Component)
                LetGo();
            dragging.DragBegan(Action);
            dragging.Dragged(Action);
        }
    }

    static IDraggable? FindDraggable(SceneObject? from, Vector2 direction)
    {
        for (; from != null; from = from.Parent)
            foreach (var component in from.ComponentsInOrder)
                if (component is IDraggable draggable && component.IsRunning && CanReact(component) && draggable.WantsDrag(direction))
                    return draggable;
        return null;
    }

    static void End()
    {
        var (released, dragged) = (pressed.OrNull(), dragging);
        if (meant != null && dragged == null)
            lastClick = (meant, Action.Position, Now);
        (pressed, meant, dragging, dragStart) = (null, null, null, null);
        if (dragged != null && (dragged as Component).Exists())
            dragged.DragEnded(Action);
        if (released is not IPressable pressable)
            return;
        pressable.PressChanged(false, Action);
        if (dragged != null || !Reacts || !IsInside(over, released) || !CanReact(released))
            return;
        if (!pressable.IsHeldInPlay)
            askedAt = Now;
        using (FrameCosts.Measure(pressable, "(pressed)"))
            pressable.Clicked(Action);
    }

    static void LetGo()
    {
        if (pressed.OrNull() is IPressable held)
            held.PressChanged(false, Action);
        pressed = null;
    }

    static void TurnWheel()
    {
        for (var at = over; at != null; at = at.Parent)
            foreach (var component in at.ComponentsInOrder)
                if (component is IWheelTaker taker && component.IsRunning && CanReact(component) && taker.WheelTurned(Pointer.Wheel))
                    return;
    }

    static void HandOutEscape()
    {
        for (var i = Canvas.All.Count - 1; i >= 0; i--)
            if (Canvas.All[i].TakesInput && OfferEscape(Canvas.All[i].Object))
                return;
        for (var i = Scenes.Loaded.Count - 1; i >= 0; i--)
            if (OfferEscape(Scenes.Loaded[i].Roots))
                return;
        OfferEscape(Scenes.Persistent.Roots);
    }

    static bool OfferEscape(IReadOnlyList<SceneObject> things)
    {
        for (var i = things.Count - 1; i >= 0; i--)
            if (things[i].BoxOrNull is not { IsLifted: true } && OfferEscape(things[i]))
                return true;
        return false;
    }

    static bool OfferEscape(SceneObject thing)
    {
        if (!thing.Active)
            return false;
        if (OfferEscape(thing.Children))
            return true;
        foreach (var component in thing.ComponentsInOrder.ToArray())
            if (component is ITakesEscape taker && component.IsRunning && taker.TakeEscape())
            {
                askedAt = Now;
                return true;
            }
        return false;
    }

    /// <summary>The nearest component of that kind, from the object upwards; null when it cannot react.</summary>
    internal static Component? Find<T>(SceneObject? from)
        where T : class
    {
        for (var at = from; at != null; at = at.Parent)
        {
            var components = at.ComponentsInOrder;
            for (var i = 0; i < components.Count; i++)
                if (components[i] is T && components[i].IsRunning)
                    return CanReact(components[i]) ? components[i] : null;
        }
        return null;
    }

    static bool CanReact(Component component) => component is not Control { Interactable: false } && IsInUse(component.Object);

    /// <summary>Whether no group around it is switched off.</summary>
    static bool IsInUse(SceneObject? thing)
    {
        for (; thing != null; thing = thing.Parent)
            if (thing.Get<Group>() is { Interactable: false, Enabled: true })
                return false;
        return true;
    }

    static bool IsInside(SceneObject? thing, Component whole)
    {
        for (var at = thing; at != null; at = at.Parent)
            if (at == whole.Object)
                return true;
        return false;
    }

    static void Reset()
    {
        (over, pressed, hovered, meant, dragStart, dragging, Selected) = (null, null, null, null, null, null, null);
        (lastClick, askedAt) = ((null, default, LongAgo), LongAgo);
        (IsEnabled, DragThreshold, HasPointer) = (true, 10, false);
        World.HandOutInput = null;
    }
}

/// <summary>Gets the keyboard while it is selected.</summary>
interface IKeyboardTaker
{
    void ReadKeys();
    void KeyboardLost();
}
