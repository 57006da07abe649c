using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// The reel that the player pulls about in a fight. Around it the line's tension; beside it, when the fish darts, where the
/// reel must go and how long there is.
/// </summary>
public sealed class FightingRing : Graphic
{
    /// <summary>How many interface units the ring moves for one unit of a stroke.</summary>
    const float StrokeUnit = 1080 / InputPhase.ScreenHeight;
    const float Radius = 124;
    const int Parts = 28;
    const float GaugeShare = .75f;

    /// <summary>The share of the greatest tension at which the gauge turns from green to gold. It is red from the warning on.</summary>
    const float Gold = .45f;

    /// <summary>How many interface units the ring shakes at the greatest tension.</summary>
    const float Shaking = 9;
    const float NewsTime = 2;
    const string EaseOff = "Ease off!",
        LetRun = "Let it run!",
        PullLeft = "Pull left!",
        PullRight = "Pull right!",
        TooLate = $"Too late! {LetRun}",
        WrongSide = $"Wrong side! {LetRun}",
        Fraying = "The line is fraying!";

    /// <summary>The share of the line's strength below which the player hears that another mistake may break it.</summary>
    const float FrayedShare = .55f;

    /// <summary>The share of the line's strength that a mistake must have cost to be worth a word.</summary>
    const float MuchOfLine = .04f;

    /// <summary>How often the handle turns in a second of the fastest reeling.</summary>
    const float HandleSpeed = 2.5f;

    /// <summary>The opacity of a part of the gauge that is not lit.</summary>
    const float Unlit = .45f;

    readonly Text cue = new("", 56)
    {
        At = Place.Top(-80),
        Wrap = false,
        OutlineColour = Palette.Night,
        OutlineWidth = 10,
    };
    LineFight? fight;
    string shownCue = "";
    string news = "";
    string? missed;
    float newsTime,
        cueTime,
        shownLine = 1,
        toldLine = 1;
    float handle,
        flash;

    public FightingRing()
    {
        (At, Size, Shown) = (Place.Bottom(150), new(Radius * 2), false);
        Name = "Ring";
        Children.Add(cue);
    }

    /// <summary>The area in which a press takes hold of the ring. It lies below all panels, so that their buttons come first.</summary>
    public FightingRingButton Input { get; } = new();

    /// <summary>Whether the target of a dart has arrived at its side, so that the player can hit it.</summary>
    public bool QTEShadowRingInPlace => fight is { DartActive: true, Ring.IsTargetInPlace: true };

    public bool LastQTESucceeded { get; private set; }

    /// <summary>The share of the greatest tension that the gauge shows.</summary>
    public float ShownTension { get; private set; }

    /// <summary>Whether the player is told to let go.</summary>
    public bool Warns => shownCue is EaseOff or LetRun or TooLate or WrongSide;

    /// <summary>The side to which the player is told to pull: -1 for the left, 1 for the right, 0 for none.</summary>
    public int DartCue =>
        shownCue switch
        {
            PullLeft => -1,
            PullRight => 1,
            _ => 0,
        };
    public bool IsPulledDown => fight?.Ring.Position.Y <= -LineFight.RadialDeadZone;

    // The place where the ring rests, in 0..1 of the window.
    public Vector2 RestInWindow => Box.CenterInWindow;
    public Vector2 ReelInWindow => InWindow(fight!.Ring.Position);
    public Vector2 DartTargetInWindow => InWindow(fight!.Ring.Target);

    Vector2 InWindow(Vector2 strokes) =>
        RestInWindow + strokes * StrokeUnit * Canvas.PixelsPerUnit / new Vector2(Window.Width, Window.Height);

    public void Show(LineFight next)
    {
        if (fight != next)
        {
            next.DartEnded += won =>
            {
                (flash, LastQTESucceeded) = (1, won);
                missed =
                    won ? null
                    : next.PulledAgainstDart ? WrongSide
                    : TooLate;
            };
            ShownTension = 0;
            shownLine = 1;
            toldLine = 1;
            flash = 0;
            newsTime = 0;
            missed = null;
        }
        fight = next;
        Shown = Input.Shown = true;
    }

    public void Hide() => Shown = Input.Shown = false;

    protected override void OnUpdate()
    {
        if (fight == null)
            return;
        var dt = Clock.UnscaledDeltaTime;
        handle = (handle + fight.ReelingPercent * HandleSpeed * Clock.DeltaTime) % 1;
        ShownTension += (Maths.Clamp01(fight.TensionPercent) - ShownTension) * Maths.Clamp01(dt * 14);
        flash = MathF.Max(0, flash - dt * 2.5f);
        shownLine += (Maths.Clamp01(fight.LinePercent) - shownLine) * Maths.Clamp01(dt * 10);
        GiveCue(dt);
    }

    /// <summary>Shows some news of the fight for a moment, as soon as the ring has no order to give.</summary>
    public void Tell(string what) => (news, newsTime) = (what, NewsTime);

    /// <summary>What the ring tells the player to do now, and its colour.</summary>
    (string Text, Colour Colour) Cue =>
        Pointer.IsHeld && !Input.Touching && !PointerRouter.HasPointer ? ("Grab the reel!", Palette.Amount)
        : fight!.DartActive ? (fight.Ring.DartSide < 0 ? PullLeft : PullRight, Palette.Amount)
        // A lesson that holds the time still has words of its own.
        : Clock.TimeScale == 0 ? ("", Colour.Clear)
        : fight.IsTight ? (missed ?? (fight.Fish is { TakingOff: true, Panicky: false } ? LetRun : EaseOff), "#FF8463")
        : newsTime > 0 ? (news, Palette.Amount)
        : fight.Fish.Resting ? ("Reel it in!", "#A8E06A")
        : ("", Colour.Clear);

    /// <summary>Says that the line is fraying, and again after each mistake that has cost more of it.</summary>
    void WatchLine(float left)
    {
        if (left < toldLine - MuchOfLine && left < FrayedShare)
            Tell(Fraying);
        if (left < toldLine - MuchOfLine || left > toldLine)
            toldLine = left;
    }

    void GiveCue(float dt)
    {
        if (shownCue == news)
            newsTime -= dt;
        if (!fight!.IsTight && !fight.DartActive)
        {
            missed = null;
            if (newsTime <= 0)
                WatchLine(fight.LinePercent);
        }
        var (text, colour) = Cue;
        cueTime += dt;
        if (text != shownCue)
        {
            (shownCue, cueTime) = (text, 0);
            if (text != "")
                (cue.Value, cue.Colour) = (text, colour);
        }
        cue.Opacity = text == "" ? Maths.Clamp01(1 - cueTime * 6) : 1;
        cue.Scale = text == "" ? 1 : 1 + .3f * MathF.Max(0, 1 - cueTime * 6);
    }

    protected override void Paint(Painter painter, Area area)
    {
        if (fight == null)
            return;
        var rest = area.Center;
        var center = rest + fight.Ring.Position * StrokeUnit;
        if (Maths.InverseLerp(LineFight.WarningShare, 1, ShownTension) is > 0 and var danger)
            center += new Vector2(MathF.Sin(Clock.UnscaledTime * 71), MathF.Sin(Clock.UnscaledTime * 83)) * (Shaking * danger);
        if (fight.DartActive)
            PaintDart(painter, rest);
        PaintBand(painter, rest, center);
        PaintReel(painter, center);
        PaintGauge(painter, center);
        if (flash > 0)
            painter.Arc(center, Radius + 30 + 50 * (1 - flash), 10, 0, 1, (LastQTESucceeded ? Face.Green : Face.Red).Colours.Faded(flash));
    }

    void PaintBand(Painter painter, Vector2 rest, Vector2 center)
    {
        var length = Vector2.Distance(rest, center);
        var colour = Colour.Lerp(Palette.Green, ShownTension < LineFight.WarningShare ? Palette.Gold : Palette.Red, ShownTension);
        for (var i = 0; i < length / 9; i++)
            painter.Circle(Vector2.Lerp(rest, center, i * 9 / length), 9, colour.WithAlpha(.7f * Maths.Clamp01(length / 60)));
    }

    void PaintReel(Painter painter, Vector2 center)
    {
        painter.DropShadow(Area.Around(center, new Vector2(Radius * 2)), Radius, large: true);
        painter.Circle(center, Radius, Palette.Night);
        painter.Circle(center, Radius - 42, Face.Blue.Colours);
        painter.Circle(center, 34, Face.Cream.Colours);
        var (sin, cos) = MathF.SinCos(handle * MathF.Tau);
        var knob = center + new Vector2(sin, cos) * 48;
        for (var i = 0; i <= 8; i++)
            painter.Circle(Vector2.Lerp(center, knob, i / 8f), 7, Palette.Ink);
        painter.Circle(knob, 17, Face.Orange.Colours);
        painter.Circle(center, 11, Palette.Gold);
    }

    void PaintGauge(Painter painter, Vector2 center)
    {
        for (var i = 0; i < Parts; i++)
        {
            var share = (i + .5f) / Parts;
            var face =
                share < Gold ? Face.Green
                : share < LineFight.WarningShare ? Face.Gold
                : Face.Red;
            var from = (1 - GaugeShare) / 2 + .5f + GaugeShare * i / Parts;
            painter.Arc(
                center,
                Radius - 7,
                28,
                from % 1,
                GaugeShare / Parts * .76f,
                share <= ShownTension ? face.Colours : face.Colours.Faded(Unlit)
            );
        }
        var (sin, cos) = MathF.SinCos(((1 - GaugeShare) / 2 + .5f + GaugeShare * ShownTension) * MathF.Tau);
        painter.Circle(center + new Vector2(sin, cos) * (Radius - 21), 17, Palette.Cream);
        // What is left of the line is only shown once it has lost hit points.
        if (shownLine > .99f)
            return;
        painter.Arc(center, Radius + 16, 11, 0, 1, Palette.Night.WithAlpha(.7f));
        painter.Arc(center, Radius + 14, 7, 0, shownLine, shownLine < .4f ? Face.Red.Colours : Face.Cream.Colours, roundEnds: true);
    }

    void PaintDart(Painter painter, Vector2 rest)
    {
        var ring = fight!.Ring;
        var target = rest + ring.Target * StrokeUnit;
        var pulse = 1 + .06f * MathF.Sin(Clock.UnscaledTime * 16);
        var face = fight.DartShareLeft < LineFight.DartWarningShare ? Face.Red : Face.Orange;
        painter.Shadow(Area.Around(target, new Vector2((Radius + 22) * 2 * pulse)), Radius + 22, 16, Palette.Gold.WithAlpha(.8f));
        painter.Circle(target, Radius * pulse, Palette.Cream.WithAlpha(.6f));
        painter.Arc(target, (Radius + 16) * pulse, 12, 0, fight.DartShareLeft, face.Colours, roundEnds: true);
        var arrow = Area.Around(
            rest + new Vector2(ring.DartSide * (FightRing.TargetDistance * StrokeUnit + Radius + 96), ring.Target.Y * StrokeUnit),
            new Vector2(110 * pulse)
        );
        painter.Draw(ring.DartSide < 0 ? Icons.ArrowLeft : Icons.ArrowRight, arrow, face.Colours);
    }
}
