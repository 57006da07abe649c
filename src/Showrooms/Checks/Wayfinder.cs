using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// The script step `reach "GOAL" "WAY" …`, for long evenings in which offers and advice may or may not come.
/// Until the goal stands still on the screen, it presses the first of the ways that does; where there is none,
/// it politely puts away what is in front. It goes by what the screen shows and acts through the pointer alone.
/// A way that has to be pressed twice leads nowhere, and fails. In real time it may: a busy machine answers late.
/// Each word is a whole text or name, unless it ends in "…".
/// </summary>
static class Wayfinder
{
    // How long the screen is looked at before each step, and the other times, in seconds.
    const float Glance = .6f,
        BeforePressingAgain = 3,
        Patience = 90;

    /// <summary>The button that leads up from screen to screen, which is the same on all of them.</summary>
    const string Back = "Back";

    /// <summary>The buttons that politely close an offer, in the order in which they are looked for.</summary>
    static readonly string[] Excuses =
    [
        ZAZDialog.DismissLabel,
        "Later",
        "Not now",
        "No",
        "Keep fishing",
        "Resume",
        "Onward!",
        "Into the box",
        "Awesome",
        "OK",
    ];

    public static IEnumerator Step(Script script, string[] arguments)
    {
        if (arguments is not [var goal, ..])
        {
            script.Fail("it takes a goal, and what to press on the way");
            yield break;
        }
        var ways = new HashSet<Component>();
        Sight? before = null,
            pressed = null;
        var pressedAt = 0f;
        for (var end = Clock.UnscaledTime + Patience; Clock.UnscaledTime < end; )
        {
            var sight = arguments.Concat(Excuses).Select(Look).FirstOrDefault(static seen => seen != null);
            if (sight != null && sight.IsSameAs(before))
            {
                if (sight.Caption == goal)
                    yield break;
                if (!sight.IsSameAs(pressed) || Clock.UnscaledTime > pressedAt + BeforePressingAgain)
                {
                    if (
                        Clock.IsStepped
                        && sight.Caption != Back
                        && arguments.Contains(sight.Caption)
                        && ScreenFinder.PressableAt(sight.Place) is { } way
                        && !ways.Add(way)
                    )
                    {
                        script.Fail($"\"{sight.Caption}\" had to be pressed twice");
                        yield break;
                    }
                    (pressed, pressedAt, script.Hand) = (sight, Clock.UnscaledTime, sight.Place);
                    foreach (var isHeld in (bool[])[false, true, true, false])
                    {
                        script.IsHeld = isHeld;
                        yield return null;
                    }
                    sight = null;
                }
            }
            before = sight;
            for (var next = Clock.UnscaledTime + Glance; Clock.UnscaledTime < next; )
                yield return null;
        }
        script.Fail($"there is no way there; the screen says: {string.Join(" · ", ScreenFinder.ReadAll())}");
    }

    static Sight? Look(string caption) =>
        (caption.EndsWith('…') ? ScreenFinder.Find(caption[..^1]) : ScreenFinder.FindWhole(caption)) is { } place
            ? new(caption, place)
            : null;

    sealed record Sight(string Caption, Vector2 Place)
    {
        /// <summary>How far a thing may move and still count as standing still, since some bob or pulse.</summary>
        const float Sway = .015f;

        public bool IsSameAs(Sight? other) => other?.Caption == Caption && Vector2.Distance(other.Place, Place) < Sway;
    }
}
