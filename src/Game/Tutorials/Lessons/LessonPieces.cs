using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>Things that several lessons show.</summary>
static class LessonPieces
{
    /// <summary>Heights above the lower edge of the screen at which signs cover neither the boat nor the ring of the fight.</summary>
    public const float OverBoat = 196,
        UnderRing = 40;
    const float OverLure = 730;

    /// <summary>Seconds for which `MissedBite` is shown.</summary>
    public const float MissedBiteTime = 2.5f;

    /// <summary>Seconds of trying after which a lesson lets go whoever can't do what it asks for.</summary>
    public const float LongestPractice = 45;

    public static SceneObject Hint(Sprite icon, string text, float up = OverBoat) =>
        new Pill(text, icon, Palette.Cream, Palette.Ink, 84) { At = Place.Bottom(up), Shown = false };

    /// <summary>Tells a beginner why the fish is gone. It stands above the lure, which the next fish is looking at already.</summary>
    public static SceneObject MissedBite() => Hint(Icons.ArrowUp, "It let go! Swipe up sooner", OverLure);

    public static SceneObject Banner(string text, Face face, float across = .5f, float up = .76f) =>
        new Ribbon(text, face, 76) { At = Place.On(across, up), Shown = false };

    public static void Add(this SceneObject holder, Component displayer, params SceneObject[] pieces)
    {
        foreach (var piece in pieces)
            holder.Add(piece);
        holder.Add(displayer);
    }
}

/// <summary>Arrows to the left of the lure, to its right and below it. The one that the finger follows lights up.</summary>
public sealed class JiggingArrows : Graphic
{
    const float ArrowSize = 104;

    static readonly (LureSwipeDirection Direction, Vector2 Way, float Degrees)[] Arrows =
    [
        (LureSwipeDirection.Left, new(-200, 0), 270),
        (LureSwipeDirection.Right, new(200, 0), 90),
        (LureSwipeDirection.Down, new(0, -300), 180),
    ];

    readonly TutorialFinger finger;
    LakeController? lake;

    public JiggingArrows(TutorialFinger finger)
    {
        this.finger = finger;
        Name = "JiggingArrows";
        At = Place.Fill();
        Shown = false;
    }

    /// <summary>Whether only the arrow that the finger follows is shown.</summary>
    public bool OnlyLit { get; init; }

    protected override void OnStart() => lake = Object.GetAbove<TutorialsController>()!.Lake;

    /// <summary>Has the finger swipe to the left, to the right and down, until it is hidden or shows something else.</summary>
    public void SwipeLeft() => Swipe(LureSwipeDirection.Left, SwipeRight);

    void SwipeRight() => Swipe(LureSwipeDirection.Right, SwipeDown);

    void SwipeDown() => Swipe(LureSwipeDirection.Down, SwipeLeft);

    void Swipe(LureSwipeDirection direction, Action next) => finger.ShowSwipe(4, 4, .25f, 0, .5f, next, TutorialFinger.JigSwipe(direction));

    protected override void Paint(Painter painter, Area area)
    {
        if (lake?.Input.CurrentPhase?.Lure.OrNull() is not { } lure)
            return;
        var seen = Vector2.Clamp(lake.Camera3D.WorldToViewport(lure.Transform.Position).AsVector2(), new(.45f), new(.55f, .65f));
        var center = new Vector2(area.Left + area.Width * seen.X, area.Bottom + area.Height * seen.Y);
        var beat = 1 + .05f * MathF.Sin(Clock.UnscaledTime * 6);
        foreach (var (direction, way, degrees) in Arrows)
        {
            var isLit = finger.Direction == direction;
            if (OnlyLit && !isLit)
                continue;
            var arrow = Area.Around(center + way * beat, new Vector2(isLit ? ArrowSize * 1.2f : ArrowSize));
            painter.DrawTurned(Icons.ArrowUp, arrow.Moved(0, -5).Shrunk(-3), Palette.Night.WithAlpha(.4f), degrees);
            painter.DrawTurned(Icons.ArrowUp, arrow, isLit ? Face.Orange.Colours : Palette.Cream, degrees);
        }
    }
}

/// <summary>An arrow that bobs over the active hotspot, whose edge it marks on the water.</summary>
public sealed class HotspotPointer : Graphic
{
    public const string PointerName = "HotspotPointer";
    const int RimParts = 40;

    readonly Particles sparks = new(Icons.Star)
    {
        Colours = [Palette.Gold, Palette.Cream],
        Direction = (20, 160),
        Speed = (250, 620),
        Gravity = new(0, -900),
        Spin = (-300, 300),
    };
    LakeController? lake;

    public HotspotPointer()
    {
        (Name, At, Shown) = (PointerName, Place.Fill(), false);
        Children.Add(sparks);
    }

    LakeCastArea Water => lake!.LakeCastArea;

    /// <summary>The point that the arrow points at, in 0..1 of the window.</summary>
    public Vector2 Viewport => See(Water.GetAreaCenter(Water.ActiveHotspot));

    Vector2 See(Vector3 point) => lake!.Camera3D.WorldToViewport(point).AsVector2();

    protected override void OnEnable() => lake = Object.GetAbove<TutorialsController>()!.Lake;

    public void Celebrate()
    {
        sparks.At = Place.On(Viewport.X, Viewport.Y);
        sparks.Emit(26);
    }

    protected override void Paint(Painter painter, Area area)
    {
        var (center, radius) = (Water.GetAreaCenter(Water.ActiveHotspot), Water.GetHotSpotRadius(Water.ActiveHotspot));
        for (var i = 0; i < RimParts; i++)
            painter.Line(Rim(i), Rim(i + 1), 7, Palette.Gold);
        var arrow = Area.Around(In(center) + new Vector2(0, 84 + 22 * MathF.Abs(MathF.Sin(Clock.UnscaledTime * 4))), new Vector2(96));
        painter.Draw(Icons.ArrowDown, arrow.Moved(0, -4).Shrunk(-4), Palette.Night.WithAlpha(.45f));
        painter.Draw(Icons.ArrowDown, arrow, Face.Orange.Colours);

        Vector2 Rim(int part) => In(center + Vector3.Transform(Vector3.UnitZ * radius, Maths.Yaw(360f * part / RimParts)));
        Vector2 In(Vector3 point) => new Vector2(area.Left, area.Bottom) + new Vector2(area.Width, area.Height) * See(point);
    }
}

/// <summary>Keeps the lure and its fish where the cast has landed, however long the player practises.</summary>
sealed class LureAnchor
{
    LureBehavior? lure;
    FishPopulationArea? fish;
    Vector3 lureInitialPosition,
        fishAreaInitialPosition;

    /// <summary>Fixes the lure at its place. False when this cast's lure is fixed already.</summary>
    public bool Drop(JiggingPhase phase)
    {
        if (lure == phase.Lure)
            return false;
        (lure, fish) = (phase.Lure, phase.Lake.LakeCastArea.PopulationArea);
        (lureInitialPosition, fishAreaInitialPosition) = (lure!.Transform.Position, fish!.Center);
        return true;
    }

    /// <summary>Moves the lure back to its place, at a speed in metres a second.</summary>
    public void Hold(float speed)
    {
        if (!lure.Exists())
            return;
        var at = lure.Transform.Position;
        lure.TranslateWithoutLooking(Maths.MoveTowards(at, lureInitialPosition with { Y = at.Y }, speed * Clock.DeltaTime) - at);
        fish!.Center = fishAreaInitialPosition;
    }
}
