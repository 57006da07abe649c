using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>The one place that decides who gets a press, a drag, the wheel and Escape.</summary>
public static class PointerRouter
{
    /// <summary>Seconds without a press after which a hand no longer clicks on for what it meant before.</summary>
    const float TimeToRest = .75f;

    /// <summary>Seconds in which a hand can turn to what comes up unasked.</summary>
    const float TimeToSee = .5f;

    /// <summary>How far, in units of the interface, a hand may stray that stays where it is.</summary>
    const float Reach = 80;

    /// <summary>For how many seconds what comes up is taken for the answer to a click.</summary>
    const float AnswerTime = 1;

    /// <summary>Seconds after which whoever still presses a thing has read it.</summary>
    const float TimeToRead = 2;
    const float LongAgo = float.NegativeInfinity;

    /// <summary>A `DragThreshold` that no hand reaches. The wheel moves nothing then either.</summary>
    public const int NoScrolling = 10000;

    static readonly List<Control> Newcomers = [];
    static readonly PointerAction Action = new();
    static SceneObject? over;
    static Component? pressed,
        hovered;
    static SceneObject? dragStart;
    static IDraggable? dragging;

    /// <summary>Where the hand lies and since when, and whether it has moved there since its last press.</summary>
    static (Vector2 Place, float Since, bool HasMoved) hand = (default, LongAgo, true);

    /// <summary>What can be pressed under the hand, and since when it lies there if it was not the hand that moved.</summary>
    static (Component? Thing, float Since) under = (null, LongAgo);

    /// <summary>The control that was used last, where and when.</summary>
    static (Control? Thing, Vector2 Place, float Time) used = (null, default, LongAgo);

    static PointerRouter() => FreshStart.Add(Reset);

    /// <summary>The whole interface reacts to the player. Nothing is pressed while it is false.</summary>
    public static bool IsEnabled { get; set; } = true;

    /// <summary>Pixels that the pointer must move before a press becomes a drag.</summary>
    public static int DragThreshold { get; set; } = 10;

    /// <summary>The interface has the pointer: the world behind must not react to it.</summary>
    public static bool HasPointer { get; private set; }

    /// <summary>The control that the keyboard belongs to.</summary>
    public static Component? Selected { get; private set; }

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

        if (!Pointer.IsHeld || Pointer.WentDown)
            hand = HandAt(at);
        over = Reacts ? HitTest.FindAt(pixel) : null;
        if (!Pointer.IsHeld || Pointer.WentDown)
            HasPointer = over != null;
        if (Find<IPressable>(over) is var there && there != under.Thing)
            under = (there, Action.Moved == default ? Now : LongAgo);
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

    internal static Vector2 ToPixel(Vector2 fromMiddle) => fromMiddle * Canvas.PixelsPerUnit + new Vector2(Window.Width, Window.Height) / 2;

    /// <summary>Whether a press there would be lost, on something that will soon take one.</summary>
    internal static bool IsDeafAt(Vector2 pixel) =>
        HitTest.FindAt(pixel) is { } front
        && (!IsInUse(front) || Find<IPressable>(front) is Control there && IsUnseen(there, HandAt(FromMiddle(pixel))));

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
        pressed = Find<IPressable>(over) is var found && found is Control next && IsUnseen(next, hand) ? null : found;
        dragStart = over;
        if (Selected != pressed)
            Select(null);
        (pressed as IPressable)?.PressChanged(true, Action);
    }

    static (Vector2 Place, float Since, bool HasMoved) HandAt(Vector2 at) =>
        Vector2.Distance(at, hand.Place) > Reach ? (at, Now, true) : hand;

    /// <summary>
    /// Whether a press may still be meant for what was there before. People double-click everything, click until something happens, and
    /// play on while a question comes up.
    /// </summary>
    static bool IsUnseen(Control next, (Vector2 Place, float Since, bool HasMoved) hand)
    {
        var since = next.SeenSince;
        if (next == used.Thing && since < used.Time || next.IsPressedInARow && used.Thing is { IsPressedInARow: true })
            return false;
        // A list that runs on brings things under the hand that it has not aimed at.
        if (next == under.Thing && HasSlidIn)
            return true;
        var rest = Now - MathF.Max(hand.Since, since);
        var isKnown = Now - since > TimeToRead;
        // What the player knows or has asked for is meant, unless it lies where the click was that uncovered it or brought it up.
        if (isKnown || IsAnswer(next))
            return (isKnown ? Now - used.Time : rest) < TimeToRest
                && Vector2.Distance(hand.Place, used.Place) < Reach
                && LiesAt(next, used.Place);
        // The rest must be noticed first, which takes longer when it has come up under the hand.
        return hand.HasMoved && hand.Since > since ? IsNew(next) : rest < 2 * TimeToSee;
    }

    static bool HasSlidIn => Now - under.Since < TimeToSee / 2;

    static bool LiesAt(Control control, Vector2 place) =>
        Matrix3x2.Invert(control.Box.ToScreen, out var back) && control.Box.AreaNow.Contains(Vector2.Transform(ToPixel(place), back));

    static bool IsAnswer(Control next) => next.SeenSince >= used.Time && next.SeenSince < used.Time + AnswerTime;

    internal static bool IsNew(Control next) => Now - next.SeenSince < (IsAnswer(next) ? TimeToSee / 2 : TimeToSee);

    /// <summary>Whether the control would not take a press now, although the pointer is on it.</summary>
    internal static bool IsWaiting(Control control) => control.IsHovered && pressed == null && !HasSlidIn && IsUnseen(control, hand);

    /// <summary>Called for a control that comes up. It can be seen in the frame after, or as soon as it fades in.</summary>
    internal static void CameUp(Control control)
    {
        control.SeenSince = float.PositiveInfinity;
        Newcomers.Add(control);
    }

    static bool IsSeenNow(Control control)
    {
        for (var at = control.Object; at != null; at = at.Parent)
            if (at.Get<Group>() is { Opacity: < .5f })
                return false;
        control.SeenSince = Now;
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
        // Whoever has gone for a thing and pressed too early can soon press it again.
        if (pressed != null || !hand.HasMoved || Find<IPressable>(over) is not Control missed || hand.Since < missed.SeenSince)
            hand = (Action.Position, Now, false);
        (pressed, dragging, dragStart) = (null, null, null);
        if (dragged != null && (dragged as Component).Exists())
            dragged.DragEnded(Action);
        if (released is not IPressable pressable)
            return;
        pressable.PressChanged(false, Action);
        if (dragged != null || !Reacts || !IsInside(over, released) || !CanReact(released))
            return;
        if (released is Control control)
            used = (control, Action.Position, Now);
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
            {
                used = (null, new(float.NaN), Now);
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
        (over, pressed, hovered, dragStart, dragging, Selected) = (null, null, null, null, null, null);
        (hand, under, used) = ((default, LongAgo, true), (null, LongAgo), (null, default, LongAgo));
        Newcomers.Clear();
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
