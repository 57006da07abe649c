using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>
/// A window onto something larger, moved by dragging, throwing and the wheel.
/// <code>new ScrollView(new Grid(4)) { Width = 1000, Height = 800, Children = { … } }</code>
/// </summary>
public class ScrollView : Graphic, IContent, IArranger, IDraggable, IWheelTaker
{
    const float Deceleration = .135f,
        Elasticity = .1f,
        WheelStep = 120,
        Still = 4,
        Margin = 16;
    bool isDragged;
    float barShown;
    Vector2 pull;

    public ScrollView(Widget? content = null, bool sideways = false)
    {
        TakesPointer = true;
        (Horizontal, Vertical) = (sideways, !sideways);
        Content = content ?? (sideways ? new Row(18) : new Column(18));
        base.Children.Add(Content);
        Components.Add(new Mask { Reach = sideways ? new Edges(0, Margin, 0, Margin) : new Edges(Margin, 0, Margin, 0) });
    }

    public Widget Content { get; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; }
    public Action<Vector2>? Moved { get; set; }

    /// <summary>Called when a drag begins, and when it ends with `Velocity`.</summary>
    public Action? Grabbed { get; set; }
    public Action? LetGo { get; set; }

    /// <summary>How fast the content moves, in units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>The children of the content, so that what is added to the view scrolls.</summary>
    public override WidgetList Children => Content.Children;

    /// <summary>How far the content is larger than the view.</summary>
    public Vector2 Room => Vector2.Max(Vector2.Zero, Content.Size - Size);

    /// <summary>How far the content is moved: x to the left below 0, y upwards above 0.</summary>
    public Vector2 Offset
    {
        get => Content.Box.Position;
        set
        {
            if (Content.Box.Position == value)
                return;
            Content.Box.Position = value;
            Moved?.Invoke(Position);
        }
    }

    /// <summary>How far the content is scrolled, 0..1: x from the left end to the right, y from the lower end to the upper.</summary>
    public Vector2 Position
    {
        get
        {
            var room = Room;
            return new Vector2(room.X <= 0 ? 0 : -Offset.X / room.X, room.Y <= 0 ? 1 : 1 - Offset.Y / room.Y);
        }
        set => Offset = new Vector2(Horizontal ? -value.X * Room.X : 0, Vertical ? (1 - value.Y) * Room.Y : 0);
    }

    /// <summary>Brings something in the content into view, as near to the beginning as it goes, with `margin` free above it.</summary>
    public void ScrollTo(SceneObject thing, float margin = 0)
    {
        var corner = new Vector2(thing.Box.Area.Left, thing.Box.Area.Top);
        var at = thing;
        for (; at != null && at != Content.Object; at = at.Parent)
            corner += new Vector2(at.Transform.LocalPosition.X, at.Transform.LocalPosition.Y);
        if (at == null || at == thing)
            return;
        var area = Content.Box.Area;
        Velocity = default;
        Offset = Held(new Vector2(Horizontal ? area.Left - corner.X : 0, Vertical ? area.Top - corner.Y - margin : 0));
    }

    Vector2 Held(Vector2 offset)
    {
        var room = Room;
        return new Vector2(Math.Clamp(offset.X, -room.X, 0), Math.Clamp(offset.Y, 0, room.Y));
    }

    Vector2 IContent.Measure(float maxWidth) => Content.Box.Measure(Horizontal ? float.PositiveInfinity : maxWidth);

    void IArranger.Arrange(Box box)
    {
        var view = box.SizeNow;
        var liked = Content.Box.Measure(Horizontal ? float.PositiveInfinity : view.X, !Horizontal);
        var size = new Vector2(Horizontal ? MathF.Max(liked.X, view.X) : view.X, Vertical ? MathF.Max(liked.Y, view.Y) : view.Y);
        Content.Box.PlaceCorner(box, new Vector2(0, view.Y - size.Y), size);
    }

    bool IDraggable.WantsDrag(Vector2 direction) =>
        (Horizontal && Vertical)
        || (Horizontal ? MathF.Abs(direction.X) >= MathF.Abs(direction.Y) : MathF.Abs(direction.Y) >= MathF.Abs(direction.X));

    void IDraggable.DragBegan(PointerAction pointer)
    {
        (isDragged, pull) = (true, Offset);
        Grabbed?.Invoke();
    }

    void IDraggable.Dragged(PointerAction pointer)
    {
        pull += new Vector2(Horizontal ? pointer.Moved.X : 0, Vertical ? pointer.Moved.Y : 0);
        var held = Held(pull);
        // Beyond its end the content follows the hand ever less.
        var beyond = pull - held;
        Offset = held + new Vector2(Rubber(beyond.X, Size.X), Rubber(beyond.Y, Size.Y));
        static float Rubber(float beyond, float size) =>
            size <= 0 ? 0 : MathF.Sign(beyond) * (1 - 1 / (MathF.Abs(beyond) * .55f / size + 1)) * size;
    }

    void IDraggable.DragEnded(PointerAction pointer)
    {
        isDragged = false;
        Velocity = new Vector2(Horizontal ? pointer.Velocity.X : 0, Vertical ? pointer.Velocity.Y : 0);
        LetGo?.Invoke();
    }

    bool IWheelTaker.WheelTurned(float notches)
    {
        var room = Room;
        if (Vertical ? room.Y <= 0 : room.X <= 0)
            return false;
        Velocity = default;
        Offset = Held(Offset - (Vertical ? new Vector2(0, notches) : new Vector2(-notches, 0)) * WheelStep);
        barShown = 1;
        return true;
    }

    protected override void OnUpdate()
    {
        var seconds = Clock.UnscaledDeltaTime;
        barShown = isDragged || Velocity != default ? 1 : MathF.Max(0, barShown - seconds);
        if (isDragged)
            return;
        var offset = Offset;
        var held = Held(offset);
        if (Velocity == default && offset == held)
            return;
        var velocity = Velocity;
        var next = new Vector2(Glide(offset.X, held.X, ref velocity.X, seconds), Glide(offset.Y, held.Y, ref velocity.Y, seconds));
        Velocity = velocity;
        Offset = next;
    }

    static float Glide(float now, float held, ref float velocity, float seconds)
    {
        if (now != held)
        {
            now = Maths.SmoothDamp(now, held, ref velocity, Elasticity, seconds);
            if (MathF.Abs(now - held) < .3f)
                (now, velocity) = (held, 0);
            return now;
        }
        velocity *= MathF.Pow(Deceleration, seconds);
        if (MathF.Abs(velocity) < Still)
            velocity = 0;
        return now + velocity * seconds;
    }

    protected override void Paint(Painter painter, Area area)
    {
        var room = Room;
        if (!Vertical || room.Y <= 0)
            return;
        var length = MathF.Max(60, area.Height * area.Height / (area.Height + room.Y));
        var top = area.Top - (area.Height - length) * Maths.Clamp01(1 - Position.Y);
        painter.Fill(new Area(area.Right + 5, top - length, 8, length), 4, Surface.NoteInk.WithAlpha(.25f + .35f * barShown));
    }
}
