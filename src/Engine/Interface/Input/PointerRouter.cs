using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>The one place that decides who gets a press, a drag, the wheel and Escape.</summary>
public static class PointerRouter
{
    /// <summary>Seconds in which a hand notices what has come up under it.</summary>
    const float TimeToSee = .25f;

    /// <summary>The longest pause in a double click, in seconds.</summary>
    const float DoubleClickTime = .43f;

    /// <summary>The longest pause of somebody who clicks until something happens, in seconds.</summary>
    const float ClickingTime = 1;

    /// <summary>Seconds after which whoever still clicks on a thing has read it.</summary>
    const float TimeToRead = 2;
    const double LongAgo = double.NegativeInfinity;

    /// <summary>A `DragThreshold` that no hand reaches. The wheel moves nothing then either.</summary>
    public const int NoScrolling = 10000;

    static readonly (Component?, double) NoClicks = (null, LongAgo);
    static readonly List<Control> Newcomers = [];
    static readonly PointerAction Action = new();
    static SceneObject? over;
    static Component? pressed,
        hovered;
    static SceneObject? dragStart;
    static IDraggable? dragging;

    /// <summary>What can be pressed under the hand.</summary>
    static Component? under;

    /// <summary>What the hand clicks for, and when it last did. Without a pause it still means that, whatever has come up there.</summary>
    static (Component? For, double Last) clicks = NoClicks;

    static PointerRouter() => FreshStart.Add(Reset);

    /// <summary>The whole interface reacts to the player. Nothing is pressed while it is false.</summary>
    public static bool IsEnabled { get; set; } = true;

    /// <summary>Pixels that the pointer must move before a press becomes a drag.</summary>
    public static int DragThreshold { get; set; } = 10;

    /// <summary>The interface has the pointer: the world behind must not react to it.</summary>
    public static bool HasPointer { get; private set; }

    /// <summary>The control that the keyboard belongs to.</summary>
    public static Component? Selected { get; private set; }

    static double Now => Pointer.Time ?? Clock.UnscaledTimePrecise;

    /// <summary>Since when the player sees the last picture.</summary>
    static double pictureTime;

    /// <summary>Whether this is the first frame since then. What has come up in one that was not drawn cannot be seen yet.</summary>
    static bool isPictureNew;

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
        var last = Pointer.PictureTime ?? Clock.UnscaledTimePrecise;
        (isPictureNew, pictureTime) = (last != pictureTime, last);
        if (isPictureNew)
            Newcomers.RemoveAll(static control => !control.IsRunning || IsSeenNow(control));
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
        {
            HasPointer = over != null;
            LookUnderHand();
        }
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

    /// <summary>Tells a thing that has slid to the hand, or was uncovered there, from one that the hand has gone for.</summary>
    static void LookUnderHand()
    {
        var there = Find<IPressable>(over);
        if (there == under)
            return;
        under = there;
        if (there is not Control control)
            return;
        var hasCome = Find<IPressable>(HitTest.FindAt(ToPixel(Action.Position - Action.Moved))) == there;
        if (!hasCome)
        {
            clicks = NoClicks;
            return;
        }
        control.SeenSince = Math.Max(control.SeenSince, pictureTime);
        if (!isPictureNew)
            Newcomers.Add(control);
    }

    static Vector2 FromMiddle(Vector2 pixel) => (pixel - new Vector2(Window.Width, Window.Height) / 2) / Canvas.PixelsPerUnit;

    internal static Vector2 ToPixel(Vector2 fromMiddle) => fromMiddle * Canvas.PixelsPerUnit + new Vector2(Window.Width, Window.Height) / 2;

    /// <summary>Whether a press there would be lost, on something that will soon take one.</summary>
    internal static bool IsDeafAt(Vector2 pixel) =>
        HitTest.FindAt(pixel) is { } front
        && (!IsInUse(front) || Find<IPressable>(front) is Control there && (there == under ? !IsMeant(there) : IsNew(there)));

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
        var found = Find<IPressable>(over);
        pressed = IsMeant(found) ? found : null;
        if (!IsClickingOn(found))
            clicks.For = found;
        dragStart = over;
        if (pressed != null && pressed != Selected && !IsCovered(Selected))
            Select(null);
        (pressed as IPressable)?.PressChanged(true, Action);
    }

    /// <summary>Whether something lies over the control, as a message does that comes up while the player types.</summary>
    internal static bool IsCovered(Component? control) =>
        control.OrNull() is { Object.BoxOrNull: { } box } typing
        && HitTest.FindAt(Vector2.Transform(box.Area.Center, box.ToScreen)) is { } front
        && !IsInside(front, typing);

    /// <summary>
    /// Whether a press is for what lies there now: the player has had time to see it, and is not still clicking for something else. People
    /// double-click everything, click until something happens, and play on while a question comes up.
    /// </summary>
    static bool IsMeant(Component? next) =>
        next is not Control control
        || control.IsPressedInARow && clicks.For is Control { IsPressedInARow: true }
        || !IsNew(control) && !IsClickingOn(control);

    internal static bool IsNew(Control control) => Now - control.SeenSince < TimeToSee;

    /// <summary>Whether the hand still clicks for something else, which was there before.</summary>
    static bool IsClickingOn(Component? next) =>
        next is Control control
        && control != clicks.For
        && Now - clicks.Last < (control.IsFinal ? ClickingTime : DoubleClickTime)
        && Now - control.SeenSince < TimeToRead;

    /// <summary>Whether the control under the pointer has refused a press and would not take another one yet.</summary>
    internal static bool IsWaiting(Control control) => control.IsHovered && control.SeenSince <= clicks.Last && !IsMeant(control);

    /// <summary>Called for a control that comes up. It can be seen in the frame after, or as soon as it fades in.</summary>
    internal static void CameUp(Control control)
    {
        control.SeenSince = float.PositiveInfinity;
        if (control == clicks.For && !control.IsPressedInARow)
            clicks.For = null;
        Newcomers.Add(control);
    }

    static bool IsSeenNow(Control control)
    {
        for (var at = control.Object; at != null; at = at.Parent)
            if (at.Get<Group>() is { Opacity: < .5f })
                return false;
        control.SeenSince = pictureTime;
        return true;
    }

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
            // A hand that sets out askew takes hold of a list once it has turned.
            if (found == null || way <= found.Threshold)
                return;
            (dragging, dragStart) = (found, null);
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
        // A double click on something final counts only if its first half does, as the second has seen no more.
        if (released == null && clicks.For is Control { IsFinal: true } refused && refused.SeenSince > clicks.Last)
            refused.SeenSince = Math.Max(refused.SeenSince, Now);
        if (dragged == null)
            clicks.Last = Now;
        (pressed, dragging, dragStart) = (null, null, null);
        if (dragged != null && (dragged as Component).Exists())
            dragged.DragEnded(Action);
        if (released is not IPressable pressable)
            return;
        pressable.PressChanged(false, Action);
        if (dragged != null || !Reacts || !IsInside(over, released) || !CanReact(released))
            return;
        using (FrameCosts.Measure(pressable, "(pressed)"))
            pressable.Clicked(Action);
    }

    internal static void LetGo(Control control)
    {
        if (control == pressed)
            LetGo();
    }

    static void LetGo()
    {
        if (pressed.OrNull() is IPressable held)
            held.PressChanged(false, Action);
        pressed = null;
    }

    static void TurnWheel()
    {
        // Whoever turns it has done with clicking.
        clicks = NoClicks;
        if (DragThreshold == NoScrolling)
            return;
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
                return true;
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
        over = null;
        under = null;
        pressed = null;
        hovered = null;
        dragStart = null;
        dragging = null;
        Selected = null;
        clicks = NoClicks;
        Newcomers.Clear();
        IsEnabled = true;
        DragThreshold = 10;
        HasPointer = false;
        pictureTime = 0;
        World.HandOutInput = null;
    }
}

/// <summary>Gets the keyboard while it is selected.</summary>
interface IKeyboardTaker
{
    void ReadKeys();
    void KeyboardLost();
}
