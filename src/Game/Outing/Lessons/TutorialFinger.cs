using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// The hand that shows a gesture; a new gesture ends the last. Points are 0..1 of the window from its bottom left. It goes by
/// the player's clock, since lessons hold time still.
/// </summary>
public sealed class TutorialFinger : Graphic
{
    public static readonly Sprite NotTouching = "guide/finger",
        Touching = "guide/finger-down";

    const float HandHeight = 230,
        WaitingOpacity = .8f;
    const float PressTime = .09f,
        RippleTime = .45f;
    const float FadeSpeed = 4;

    /// <summary>The speed of a drag to a target, in heights of the window a second, and the seconds between two drags.</summary>
    const float CustomAnimationSpeed = .3f,
        CustomAnimationRepeatDelay = .75f;

    /// <summary>The place of the fingertip in the sprites, from their bottom left.</summary>
    static readonly Vector2 Tip = new(.31f, .955f);
    static readonly Vector2[] UpwardSwipe = [new(.5f, .2f), new(.5f, .7f)];

    /// <summary>The same beside the fish and the words that tell of its bite.</summary>
    static readonly Vector2[] SwipeBesideBite = [new(.7f, .25f), new(.7f, .75f)];

    IEnumerator? gesture;
    float presence,
        pressed,
        sincePress;

    public TutorialFinger() => (Name, At, Shown) = ("Finger", Place.Fill(), false);

    public Vector2 Position { get; private set; }
    public bool IsTouching { get; private set; }

    /// <summary>The way of the gesture that is being shown. It stays on the screen between two showings.</summary>
    public (Vector2 From, Vector2 To)? Stroke { get; private set; }

    public LureSwipeDirection? Direction =>
        Stroke is not var (from, to) ? null
        : MathF.Abs(to.X - from.X) > MathF.Abs(to.Y - from.Y) ? (to.X < from.X ? LureSwipeDirection.Left : LureSwipeDirection.Right)
        : to.Y < from.Y ? LureSwipeDirection.Down
        : LureSwipeDirection.Up;

    /// <summary>The start and the end of a swipe that moves the lure. An upward swipe does not move it, and is not shown.</summary>
    public static Vector2[] JigSwipe(LureSwipeDirection direction) =>
        direction switch
        {
            LureSwipeDirection.Left => [new(.66f, .4f), new(.33f, .4f)],
            LureSwipeDirection.Right => [new(.33f, .4f), new(.66f, .4f)],
            LureSwipeDirection.Down => [new(.5f, .5f), new(.5f, .3f)],
            _ => [],
        };

    public void Hide()
    {
        gesture = null;
        presence = 0;
        IsTouching = false;
        Stroke = null;
        Shown = false;
    }

    void Begin(IEnumerable<object?> next)
    {
        gesture = next.GetEnumerator();
        presence = 0;
        IsTouching = false;
        Stroke = null;
        Shown = true;
    }

    /// <summary>Shows swipes. The points are taken in pairs, each the start and the end of one.</summary>
    public void ShowSwipe(
        float fadeInSpeed,
        float fadeOutSpeed,
        float swipeDuration,
        float waitBetweenSwipes,
        float waitAtEnd,
        Action? onFinish,
        params Vector2[] viewportPoints
    )
    {
        Begin(Swipes());

        IEnumerable<object?> Swipes()
        {
            for (var i = 0; i + 1 < viewportPoints.Length; i += 2)
            {
                var (from, to) = (viewportPoints[i], viewportPoints[i + 1]);
                Stroke = (from, to);
                var approach = i == 0 ? Appear(from, fadeInSpeed) : Drag(from, waitBetweenSwipes);
                foreach (var frame in approach.Concat(Press()).Concat(Drag(to, swipeDuration, isFlick: to.Y > from.Y)))
                    yield return frame;
                IsTouching = false;
            }
            foreach (var frame in Fade(0, fadeOutSpeed).Concat(Rest(waitAtEnd)))
                yield return frame;
            Stroke = null;
            onFinish?.Invoke();
        }
    }

    public void SwipeUpFast() => ShowSwipe(32, FadeSpeed, .3f, 0, .7f, null, SwipeBesideBite);

    public void SwipeUpSlowRepeat() => ShowSwipe(FadeSpeed, FadeSpeed, .5f, 0, .8f, SwipeUpSlowRepeat, UpwardSwipe);

    /// <summary>Hides the finger, and calls `then` after some seconds.</summary>
    public void After(float seconds, Action then)
    {
        Begin(Wait());

        IEnumerable<object?> Wait()
        {
            foreach (var frame in Rest(seconds))
                yield return frame;
            then();
        }
    }

    public void ShowPress(Vector2 viewportPoint) => Begin(Appear(viewportPoint, FadeSpeed).Concat(Press()));

    /// <summary>Shows a drag from the source to the target over and over.</summary>
    public void ShowDragToTarget(Func<Vector2> source, Func<Vector2> target)
    {
        Begin(Drags());

        IEnumerable<object?> Drags()
        {
            while (true)
            {
                var (from, to) = (source(), target());
                foreach (
                    var frame in Demonstrate(from, to, .3f + Vector2.Distance(from, to) / CustomAnimationSpeed, CustomAnimationRepeatDelay)
                )
                    yield return frame;
            }
        }
    }

    enum FightAdvice
    {
        Press,
        PullDown,
        PullAside,

        /// <summary>Nothing is shown, because the player does what was advised.</summary>
        None,
    }

    /// <summary>Shows what the fight asks for now, over and over until the player does it.</summary>
    public void StartFighting(LakeController lake)
    {
        var ring = lake.Ring;
        Begin(Follow());

        FightAdvice Advice() =>
            ring.QTEShadowRingInPlace ? FightAdvice.PullAside
            : !ring.Input.Touching ? FightAdvice.Press
            : ring.IsPulledDown ? FightAdvice.None
            : FightAdvice.PullDown;

        IEnumerable<object?> Follow()
        {
            while (true)
            {
                var (advice, rest) = (Advice(), ring.RestInWindow);
                (Stroke, IsTouching) = (null, false);
                var showing = advice switch
                {
                    FightAdvice.Press => Appear(rest, FadeSpeed).Concat(Rest(.25f)).Concat(Press()).Concat(Rest(1.2f)),
                    FightAdvice.PullDown => Demonstrate(ring.ReelInWindow, rest with { Y = .1f }, .75f, .1f),
                    FightAdvice.PullAside => Demonstrate(ring.ReelInWindow, ring.DartTargetInWindow, .25f, .1f),
                    _ => Fade(0, FadeSpeed),
                };
                foreach (var frame in showing.TakeWhile(_ => Advice() == advice))
                    yield return frame;
                do yield return null;
                while (advice == FightAdvice.None && Advice() == advice);
            }
        }
    }

    /// <summary>Shows a drag: the finger presses, moves, holds for a moment and goes.</summary>
    IEnumerable<object?> Demonstrate(Vector2 from, Vector2 to, float duration, float waitAtEnd)
    {
        (Stroke, IsTouching) = ((from, to), false);
        return Appear(from, FadeSpeed)
            .Concat(Press())
            .Concat(Drag(to, duration))
            .Concat(Rest(.5f))
            .Concat(Fade(0, FadeSpeed))
            .Concat(Rest(waitAtEnd));
    }

    IEnumerable<object?> Appear(Vector2 at, float speed)
    {
        Position = at;
        return Fade(1, speed);
    }

    IEnumerable<object?> Fade(float to, float speed)
    {
        for (; presence != to; presence = Maths.MoveTowards(presence, to, speed * Clock.UnscaledDeltaTime))
            yield return null;
    }

    IEnumerable<object?> Press()
    {
        (IsTouching, sincePress) = (true, 0);
        yield return null;
    }

    /// <summary>
    /// Moves the finger. A flick is fastest at its end, because a hand that comes to rest before it lets go casts nothing.
    /// </summary>
    IEnumerable<object?> Drag(Vector2 to, float duration, bool isFlick = false)
    {
        var from = Position;
        for (var time = 0f; time < duration; time += Clock.UnscaledDeltaTime)
        {
            var share = time / duration;
            Position = Vector2.Lerp(from, to, isFlick ? share * share : Maths.SmoothStep(0, 1, share));
            yield return null;
        }
        Position = to;
    }

    static IEnumerable<object?> Rest(float seconds)
    {
        for (var time = 0f; time < seconds; time += Clock.UnscaledDeltaTime)
            yield return null;
    }

    protected override void OnUpdate()
    {
        sincePress += Clock.UnscaledDeltaTime;
        pressed = Maths.MoveTowards(pressed, IsTouching ? 1 : 0, Clock.UnscaledDeltaTime / PressTime);
        gesture?.MoveNext();
    }

    protected override void Paint(Painter painter, Area area)
    {
        var tip = In(Position);
        if (Stroke is var (from, to))
        {
            PaintWay(painter, In(from), In(to), tip);
            // Between two showings a faint hand waits where the next one begins.
            PaintHand(painter, In(from), raised: 1, WaitingOpacity * (1 - presence));
        }
        if (presence <= 0)
            return;
        painter.Circle(tip, 36 * pressed, Palette.Gold.WithAlpha(.75f * presence));
        if (IsTouching && sincePress / RippleTime is < 1 and var spread)
            painter.Arc(tip, 40 + 60 * spread, 9, 0, 1, Palette.Cream.WithAlpha((1 - spread) * presence));
        PaintHand(painter, tip, 1 - pressed, presence);

        Vector2 In(Vector2 viewport) => new(area.Left + area.Width * viewport.X, area.Bottom + area.Height * viewport.Y);
    }

    /// <summary>Paints the hand. A raised hand is larger, and farther from its shadow.</summary>
    public static void PaintHand(Painter painter, Vector2 tip, float raised, float opacity)
    {
        var sprite = raised < .5f ? Touching : NotTouching;
        var size = sprite.Size * (HandHeight * (1 + .1f * raised) / sprite.Size.Y);
        var hand = Area.Around(tip + new Vector2(8, 16) * raised + size * (new Vector2(.5f) - Tip), size);
        painter.Draw(sprite, hand.Moved(6 + 12 * raised, -8 - 20 * raised), Colour.Black.WithAlpha(.28f * opacity));
        painter.Draw(sprite, hand, Colour.White.WithAlpha(opacity));
    }

    /// <summary>Paints the way of a gesture as dots with an arrow's head, and over them the trail as far as the finger has come.</summary>
    void PaintWay(Painter painter, Vector2 from, Vector2 to, Vector2 tip)
    {
        const float dotGap = 34,
            headSize = 76;
        var length = Vector2.Distance(from, to);
        if (length < dotGap)
            return;
        var way = (to - from) / length;
        for (var along = 0f; along < length - headSize / 2; along += dotGap)
        {
            painter.Circle(from + way * along - new Vector2(0, 2), 10, Palette.Night.WithAlpha(.45f));
            painter.Circle(from + way * along, 8, Palette.Cream);
        }
        var (head, degrees) = (Area.Around(to, new Vector2(headSize)), MathF.Atan2(way.X, way.Y) * Maths.ToDegrees);
        painter.DrawTurned(Icons.ArrowUp, head.Moved(0, -4).Shrunk(-3), Palette.Night.WithAlpha(.45f), degrees);
        painter.DrawTurned(Icons.ArrowUp, head, Palette.Cream, degrees);
        var come = Vector2.Dot(tip - from, way);
        for (var along = 0f; along < come && Vector2.Distance(from + way * come, tip) < 1; along += 6)
            painter.Circle(from + way * along, 8 + 16 * along / come, Palette.Gold.WithAlpha(.4f * presence * along / come));
    }
}
