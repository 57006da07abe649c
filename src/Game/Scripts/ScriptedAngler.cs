using System.Collections;
using System.Globalization;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The script step `angler sensible|clumsy|eager|quick|slow|hesitant|wild SECONDS`: fishes until a catch is shown, and fails the script when that
/// takes longer.
/// With `cast` as a third word it stops as soon as a lure flies, with `hook` when a fish is hooked, with `net` when it is beaten; with `outing` it releases
/// every catch and goes on until the time of a tournament is up.
/// It goes by what the screen shows and acts through the pointer alone. After a lost fish it casts again.
/// In a lesson it puts the guide's lines away, and follows finger, pointer and hints.
/// </summary>
public sealed class ScriptedAngler
{
    /// <summary>The length of a swipe and others, as shares of the window's height.</summary>
    const float SwipeLength = .12f,
        LowestCastStart = .14f;

    // Seconds.
    const float PressTime = .08f,
        CastTime = .12f,
        RestAfterCast = .1f,
        LongestAim = 1.5f,
        LongestOutOfSight = 2;

    /// <summary>How fast a restless hand moves that holds on, in widths of the window a second.</summary>
    const float HoldingSpeed = 1.6f;

    /// <summary>The buttons that lead back to the water, in the order in which they are looked for.</summary>
    static readonly string[] WaysOn = [ZAZDialog.DismissLabel, "Later", "OK", "No", "Fish!", "Keep fishing", "Resume"],
        WaysOnFromACatch = [ZAZDialog.DismissLabel, "Yes", "Awesome", "OK", "Into the box", "Keep fishing", "Release"];
    static readonly Vector2 SwipeStart = new(.5f, .45f);

    /// <summary>The part of the window in which a restless hand scribbles: there are no buttons.</summary>
    static readonly (Vector2 Low, Vector2 High) OverWater = (new(.3f, .35f), new(.7f, .7f));

    readonly Script script;
    readonly AnglerSkill skill;
    readonly Random chance = new(GlobalRandom.NewSeed("angler"));
    readonly Dictionary<string, PatternGuess> guesses = [];
    LakeController? lake;
    GenericPhase? watched;
    float lastSeen;

    ScriptedAngler(Script script, AnglerSkill skill) => (this.script, this.skill) = (script, skill);

    public static IEnumerator Step(Script script, string[] arguments)
    {
        if (
            arguments is not [var name, var limit, .. ([] or ["cast" or "hook" or "net" or "outing"]) and var rest]
            || AnglerSkill.Find(name) is not { } skill
            || !float.TryParse(limit, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds)
        )
        {
            script.Fail("it takes sensible, clumsy or eager, and a number of seconds");
            yield break;
        }
        var end = Clock.UnscaledTime + seconds;
        foreach (var _ in new ScriptedAngler(script, skill).Fish(until: rest.FirstOrDefault()))
        {
            if (Clock.UnscaledTime > end)
                script.Fail($"no fish was landed in time; the buttons are {string.Join(", ", Buttons.Select(CaptionOf))}");
            yield return null;
        }
        script.IsHeld = false;
    }

    GenericPhase? Phase => lake.OrNull()?.Input.CurrentPhase is { Enabled: true } phase ? phase : null;
    static bool HasMessage =>
        MessageQueueManager.Instance.ActiveQueue != null
        || ZAZDialog.ActiveZAZDialog.OrNull() is { Dismissed: false, Buttons: [{ Shown: true }] };

    bool HasReached(string? goal) =>
        goal == "outing"
            ? Phase is TournamentProgressPhase && !lake!.TournamentProgress!.CanKeepFishing
            : Phase is FishCaughtPhase || (goal, Phase) is ("cast", BeforeJiggingPhase) or ("hook", FightingPhase) or ("net", NetPhase);

    /// <summary>Fishes. It yields once for each frame, as all that it calls do.</summary>
    IEnumerable Fish(string? until)
    {
        while (!HasReached(until))
        {
            lake = lake.OrNull() ?? Scenes.FindAll<LakeController>().FirstOrDefault();
            var phase = Phase;
            var hadMessage = HasMessage;
            if (phase != watched || hadMessage)
                (watched, lastSeen) = (phase, Clock.UnscaledTime);
            var doing = hadMessage
                ? FindWayOn()
                : phase switch
                {
                    CastLinePhase => Aim().Concat(Cast()),
                    JiggingPhase jigging => Jig(jigging),
                    HookPhase => Pause(skill.DrawReaction(chance) / 2).Concat(Swipe(0)),
                    FightingPhase fighting => Fight(fighting),
                    ChooseEquipmentPhase or FishCaughtPhase or TournamentProgressPhase => FindWayOn(),
                    _ => skill.IsRestless ? Scribble() : Pause(0),
                };
            foreach (var frame in doing)
            {
                yield return frame;
                if (Phase != phase || HasMessage != hadMessage)
                    break;
            }
            if (phase is FightingPhase)
                foreach (var frame in HoldOn())
                    yield return frame;
            script.IsHeld = false;
            yield return null;
        }
    }

    IEnumerable<object?> HoldOn()
    {
        var speed = skill.IsRestless ? HoldingSpeed * (chance.NextSingle() - .5f) : 0;
        foreach (var frame in Pause(skill.HoldsOn))
        {
            script.Hand = Vector2.Clamp(script.Hand + new Vector2(speed * Clock.UnscaledDeltaTime, 0), OverWater.Low, OverWater.High);
            yield return frame;
        }
    }

    IEnumerable<object?> Scribble()
    {
        return Stroke(Anywhere(), Anywhere(), .1f + .5f * chance.NextSingle());

        Vector2 Anywhere() => OverWater.Low + (OverWater.High - OverWater.Low) * new Vector2(chance.NextSingle(), chance.NextSingle());
    }

    IEnumerable<object?> FindWayOn()
    {
        foreach (var frame in Pause(skill.Reaction))
            yield return frame;
        if (
            (Phase is FishCaughtPhase ? WaysOnFromACatch : WaysOn).Select(FindButton).FirstOrDefault(place => place != null)
            is not { } button
        )
            yield break;
        foreach (var frame in Stroke(button, button, 0))
            yield return frame;
    }

    static IEnumerable<Button> Buttons => Scenes.FindAll<Button>().Where(static button => button.IsRunning);

    static string CaptionOf(Button button) => button.Label is "" ? button.Name : button.Label;

    /// <summary>Finds a button by its whole caption, since "No" is a part of many texts.</summary>
    static Vector2? FindButton(string caption) =>
        Buttons.FirstOrDefault(button => string.Equals(CaptionOf(button), caption, StringComparison.OrdinalIgnoreCase))?.Box.CenterInWindow;

    /// <summary>Drags the reticle to where fish jump, as far as the rod reaches.</summary>
    IEnumerable<object?> Aim()
    {
        foreach (var frame in Pause(2 * skill.Reaction))
            yield return frame;
        FailOn(new WaterSights(lake!).FaultInPlace());
        var isAsked = Script.Find(HotspotPointer.PointerName) != null;
        if (
            !skill.Steers && !isAsked
            || lake!.Hotspots.ActiveHotspotMarker is not { } hotspot
            || Script.Find(ReticleHandle.HandleName) is not { } handle
        )
            yield break;
        (script.Hand, script.IsHeld) = (handle, true);
        yield return null;
        foreach (var frame in Pause(LongestAim))
        {
            var water = lake.LakeCastArea;
            var way = Seen(hotspot.Transform.Position) - Seen(water.CastTarget);
            if (way.Length() < .002f)
            {
                var (spot, radius) = (water.GetAreaCenter(water.ActiveHotspot), water.GetHotSpotRadius(water.ActiveHotspot));
                if (!LakeCastArea.InHotspot(water.CastTarget, spot, radius, 1))
                    script.Fail("the marker is not where the fish gather");
                if (hotspot.GetBelow<LeapingFish>() == null)
                    script.Fail("no fish jump at the marker");
                break;
            }
            script.Hand = Vector2.Clamp(script.Hand + way * .3f, Vector2.Zero, Vector2.One);
            yield return frame;
        }
        script.IsHeld = false;
        yield return null;
    }

    Vector2 Seen(Vector3 point) => lake!.Camera3D.WorldToViewport(point).AsVector2();

    IEnumerable<object?> Cast()
    {
        var (angle, error) = skill.DrawFlickError(chance);
        var power = lake!.Findicator.Distance / (lake.Game.Player.SelectedRod ?? Rod.DefaultRod).MaxDistance;
        // The press is beside the reticle, which it would take hold of otherwise.
        var from = new Vector2(Seen(lake.LakeCastArea.CastTarget).X < .5f ? .68f : .32f, LowestCastStart);
        var length = Maths.Clamp01(power * (1 + error)) * CastLinePhase.FlickMaxDistance;
        foreach (var frame in Stroke(from, from + Towards(angle) * length, CastTime, RestAfterCast))
            yield return frame;
    }

    /// <summary>Makes one attempt at the pattern: the one that the tiles show, or else a guess, judged by the lure's rings.</summary>
    IEnumerable<object?> Jig(JiggingPhase jigging)
    {
        var id = jigging.Lure!.ReferenceLure.ID;
        if (!guesses.TryGetValue(id, out var guess))
            guesses[id] = guess = new();
        var (sights, goesOn) = (new WaterSights(lake!), true);
        for (var step = 0; goesOn; step++)
        {
            var shown = lake!.JigDisplayer.KnownPattern;
            var demonstrated = lake.Tutorials.Object.GetBelow<TutorialFinger>()?.Direction;
            var meant = shown?[step] ?? demonstrated ?? guess.Step(step);
            var angle = skill.DrawSwipeAngle(meant, chance);
            foreach (var frame in Swipe(angle).Concat(Pause(skill.SwipePause - skill.SwipeTime - PressTime)))
                yield return frame;
            var wasRight = jigging.CorrectSwipeCount == step + 1;
            // In real time a frame can be too slow for the pattern.
            if (Clock.IsStepped && shown != null && JigSequence.DirectionOf(angle) == meant && !wasRight)
                script.Fail("a right swipe does not count, or counts more than once");
            // A new ring needs a moment to appear, and old ones to go.
            if (jigging.Lure!.Rings < jigging.CorrectSwipeCount - .9f)
                script.Fail("the lure's rings do not count the right swipes");
            if (!sights.LineEndsAt(jigging.Lure.Transform.Position))
                script.Fail("the line does not end at the lure");
            Watch(jigging.Lure.Transform.Position);
            if (shown == null && JigSequence.DirectionOf(angle) == meant)
                guess.Learn(step, wasRight);
            goesOn = wasRight && step + 1 < jigging.Lure.ReferenceLure.Pattern.Length;
        }
        if (!WaterSights.IsQuietUnderWater())
            script.Fail("it is as loud under water as above");
    }

    IEnumerable<object?> Fight(FightingPhase fighting)
    {
        var (tactics, sights) = (new FightTactics(skill, chance), new WaterSights(lake!));
        FailOn(sights.FaultInAngler());
        while (true)
        {
            var standsStill = Clock.TimeScale == 0;
            if (standsStill && Script.Find(LineTensionTutorial.Advice) != null)
            {
                script.IsHeld = false;
                foreach (var frame in Pause(skill.Reaction))
                    yield return frame;
            }
            if (fighting.Fight.DartActive && lake!.Ring.DartCue is not 0 and var side && side != fighting.Fight.Ring.DartSide)
                script.Fail("the ring names the wrong side");
            if (!sights.RodBends())
                script.Fail("the rod does not bend");
            if (fighting.HookedFish is { Swimming.Body: { } fish })
            {
                Watch(fish.Center);
                if (!sights.LineEndsAt(fish.Mouth, fish.Length / 2))
                    script.Fail("the line does not end at the fish");
            }
            var input = tactics.Decide(fighting.Fight, lake!.Ring.Warns, Clock.UnscaledDeltaTime);
            var grip = lake!.Ring.Box.CenterInWindow + new Vector2(0, .1f);
            // The drag counts from where the button went down.
            script.Hand = script.IsHeld ? grip - input.Drag / InputPhase.ScreenSize : grip;
            script.IsHeld = input.Held;
            yield return null;
        }
    }

    void FailOn(string? fault)
    {
        if (fault != null)
            script.Fail(fault);
    }

    /// <summary>What the player is busy with may leave the picture for a moment only.</summary>
    void Watch(Vector3 thing)
    {
        if (lake!.Camera3D.Sees(thing))
            lastSeen = Clock.UnscaledTime;
        else if (Clock.UnscaledTime - lastSeen > LongestOutOfSight)
            script.Fail("the camera does not follow");
    }

    IEnumerable<object?> Swipe(float angle) =>
        Stroke(SwipeStart, SwipeStart + Towards(angle) * new Vector2(1 / Window.Aspect, 1) * SwipeLength, skill.SwipeTime);

    static Vector2 Towards(float degrees) => new(MathF.Sin(degrees * Maths.ToRadians), MathF.Cos(degrees * Maths.ToRadians));

    /// <summary>Presses, moves and lets go. The hand sets out and arrives gently, and may rest before it lets go.</summary>
    IEnumerable<object?> Stroke(Vector2 from, Vector2 to, float seconds, float rest = 0)
    {
        (script.Hand, script.IsHeld) = (from, true);
        // A phase keeps no sample of the frame in which the button goes down.
        yield return null;
        yield return null;
        for (var time = 0f; time < seconds; )
        {
            time += Clock.UnscaledDeltaTime;
            script.Hand = Vector2.Lerp(from, to, Maths.SmoothStep(time / seconds));
            yield return null;
        }
        foreach (var frame in Pause(rest))
            yield return frame;
        script.IsHeld = false;
        yield return null;
    }

    public static IEnumerable<object?> Pause(float seconds)
    {
        for (var end = Clock.UnscaledTime + seconds; Clock.UnscaledTime < end; )
            yield return null;
    }
}
