/*
 * Plays the game with random input to find screens that cannot be left. Play and FindMenu both run
 * Repeat, which picks one act after another, either by whim or with the menu as its goal, and
 * watches for waits that do not end and for the game quitting. Acts are lazy sequences that yield
 * once a frame and work through the script's pointer, keys, wheel and text. Because they are lazy,
 * an act does nothing until Repeat walks through it. The press counts are shared by all acts and
 * steer later choices towards what was pressed least.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Script steps that look for dead ends, by the run's `--seed`:
/// <code>
/// monkey SECONDS · find-menu SECONDS
/// </code>
/// The monkey clicks, drags, types, presses Escape, resizes the window and looks away at random. It likes best what it has pressed
/// least, and on the water it sometimes fishes properly for a while, so that it gets everywhere. `find-menu` makes for the main
/// menu with pointer and Escape. Both fail on a wait dialog that stays. The log tells all that they do.
/// </summary>
public sealed class Monkey
{
    sealed record Target(Component Thing, Vector2 Place)
    {
        public string Caption => Thing is Button { Label: not "" } button ? button.Label : Thing.Object.Name;
        /// <summary>
        /// The key for counting presses. The same caption in two scenes counts as two things, but
        /// equal captions within a scene share one count.
        /// </summary>
        public string Kind => $"{Scenes.Active?.Name}/{Caption}";
    }

    /// <summary>
    /// Counted in steps, not seconds. As the upper bound is exclusive, a trip has 0 to 19 steps.
    /// </summary>
    const int LongestTrip = 20;

    // The longest that the monkey waits, and its other times, in seconds.
    const float LongestWait = 90,
        LongestFishing = 60;

    static readonly (int Width, int Height)[] Windows = [(640, 360), (640, 480), (840, 360), (640, 720), (1200, 360)];
    static readonly Key[] OtherKeys = [Key.Enter, Key.Tab, Key.Space, Key.Backspace, Key.Delete, Key.Left, Key.Right, Key.Home, Key.End];
    static readonly string[] Codes = ["WELCOME", "OLDZAZ", "THANKYOU", "BOB", "DACHSHUND", "UMBRELLA", "ICEOUT", "NONSENSE"];
    /// <summary>
    /// Input that text handling may stumble over: blanks, a negative number, format placeholders,
    /// markup, quotes and slashes, letters outside ASCII, and a very long word.
    /// </summary>
    static readonly string[] Words =
    [
        "Robin",
        "WELCOME",
        "robin@example.com",
        " ",
        "-1",
        "{0} {x} %s",
        "<b><color=red>",
        "'\"\\/..",
        "Åsa Ölç 魚 🐟",
        new('W', 300),
    ];

    /// <summary>Captions that lead towards the menu, the surest first.</summary>
    static readonly string[] WaysOut = ["Yes", "Leave", "Release", "OK", ZAZDialog.DismissLabel, "Awesome", "Continue", "Back"];

    readonly Script script;
    readonly Random chance = new(GlobalRandom.Range(0, int.MaxValue));
    readonly Dictionary<string, int> presses = [];
    readonly SortedSet<string> seen = [];
    /// <summary>
    /// Weights are relative and need no particular sum. They add up to 206 now, so PressSomething
    /// is chosen directly in 110 of 206 draws. Each entry is a function, so that places, keys and
    /// times are drawn afresh at every turn.
    /// </summary>
    readonly (int Weight, Func<IEnumerable> Act)[] whims;
    /// <summary>
    /// The last time at which Repeat saw no wait; the length of a wait is measured from here.
    /// </summary>
    double waitBegan;

    Monkey(Script script)
    {
        this.script = script;
        whims =
        [
            (110, PressSomething),
            (20, () => Click(Anywhere(), "anywhere")),
            (25, Drag),
            (9, () => Press(Key.Escape)),
            (6, () => Press(Pick(OtherKeys))),
            (4, Type),
            (6, TurnWheel),
            (
                20,
                () =>
                    IsOnTheWater ? Fish()
                    : chance.Next(3) == 0 ? HeadForWater()
                    : PressSomething()
            ),
            (2, () => Pause(Between(2, 15))),
            (1, Resize),
            (3, LeaveAndReturn),
        ];
    }

    public static void Register()
    {
        // Both steps share one monkey, made by whichever runs first, so press counts and seen
        // screens carry over from step to step.
        Monkey? monkey = null;
        Script.AddStep("monkey", (script, arguments) => (monkey ??= new(script)).Play(script.Number(arguments[0])));
        Script.AddStep("find-menu", (script, arguments) => (monkey ??= new(script)).FindMenu(script.Number(arguments[0])));
    }

    static double Now => Clock.UnscaledTimePrecise;

    /// <summary>Whether the player must wait. While a question lies over the wait dialog, it is the game that waits.</summary>
    static bool IsWaiting =>
        Scenes.FindObject(nameof(SceneLoadSpinner)) != null
        || (Scenes.FindAll<WaitDialog>().Any() || MessageQueueManager.Instance.CurrentMessage?.Message is DelayedDialogMessage)
            && Reachable().Count <= 1;
    static bool IsAskedToQuit => Scenes.FindAll<Dialog>().Any(static dialog => dialog.TitleText == MainMenuController.QuitTitle);
    static bool IsOnTheWater => Scenes.Active?.Name == LakeController.SceneName;
    static bool CanFish =>
        IsOnTheWater && Overlay.ActiveOverlay?.Owner is not OverlaySceneController && !StaticDialog.ActiveStaticDialog.Exists();
    static bool IsInLesson => Scenes.FindAll<LakeController>().Any(static lake => lake.SaveGame.Tutorials.ActiveTutorial.Exists());
    /// <summary>
    /// The scene alone is not enough: Play must also be among the things that can be pressed.
    /// </summary>
    static bool IsAtMenu => Scenes.Active?.Name == MainMenuController.SceneName && Reachable().Exists(static it => it.Caption == "Play");

    IEnumerator Play(float seconds)
    {
        var end = Now + seconds;
        foreach (var frame in Repeat(FollowWhim, until: () => Now >= end))
            yield return frame;
        Tell($"has seen {string.Join(", ", seen)}");
        Console.WriteLine(
            $"{Now:0} s: {presses.Values.Sum()} presses on {presses.Count} things, in {seen.Count} kinds of screens and dialogs"
        );
    }

    IEnumerator FindMenu(float seconds)
    {
        var end = Now + seconds;
        foreach (var frame in Repeat(HeadForMenu, until: () => IsAtMenu || Now >= end))
            yield return frame;
        // Running out of time is no failure in itself; only where the game stands at the end
        // counts.
        if (!IsAtMenu)
            Fail("the menu was not reached");
    }

    /// <summary>Repeats an act until a condition holds. It yields once for each frame, as all acts do.</summary>
    IEnumerable Repeat(Func<IEnumerable> act, Func<bool> until)
    {
        // Only a stepped run keeps links and the clipboard inside the game. On a test device the design console can crash the
        // game on purpose.
        if (!Clock.IsStepped || TestDevice.IsTestDevice())
        {
            script.Fail("it needs --step, and no test device");
            yield break;
        }
        // Quitting counts as a failure only while acts are running, so the handler is removed
        // after the loop.
        App.Quitting += FailOnQuit;
        for (waitBegan = Now; !until(); script.IsHeld = false)
        {
            seen.UnionWith(
                Scenes
                    .FindAll<Component>()
                    .Where(static it => it is AbstractDialog or SceneController)
                    .Select(static it => it.GetType().Name)
            );
            if (!IsWaiting)
                waitBegan = Now;
            else if (Now - waitBegan > LongestWait)
                Fail("the wait does not end");
            // The question whether to quit is always answered with Escape instead of an act, since
            // agreeing would end the game and so fail the run.
            foreach (var frame in IsAskedToQuit ? Press(Key.Escape) : act())
                yield return frame;
            // Lets go of whatever the act still held, so that the pause does not turn into a long
            // press.
            script.IsHeld = false;
            // Many presses come faster than a screen can slide in.
            foreach (var frame in Pause(chance.Next(3) == 0 ? Between(.02f, .1f) : Between(.2f, 1)))
                yield return frame;
        }
        App.Quitting -= FailOnQuit;
    }

    void FailOnQuit() => Fail("the game has ended");

    void Fail(string why) =>
        script.Fail($"{why}; in {Scenes.Active?.Name} can be pressed: {string.Join(", ", Reachable().Select(static it => it.Caption))}");

    IEnumerable FollowWhim()
    {
        // Only every other wait is cancelled, or one that never ends would not be found.
        if (IsWaiting && chance.Next(2) == 0)
            return SitOutWait();
        // Typing has a weight of only 4 among the whims, so a selected field gets this extra
        // chance of one in two.
        if (PointerRouter.Selected is TextField && chance.Next(2) == 0)
            return Type();
        return Pick(whims, static whim => whim.Weight).Act();
    }

    IEnumerable HeadForMenu()
    {
        if (IsInLesson && chance.Next(3) == 0)
            return Fish();
        var reachable = Reachable();
        // WaysOut is the outer sequence, so its order decides and not that of the screen: with
        // Back and Yes both there, Yes comes first.
        var ways = WaysOut.SelectMany(way => reachable.Where(it => it.Caption.Equals(way, StringComparison.OrdinalIgnoreCase)));
        // One time in four the best way is passed over, so that a caption which leads nowhere
        // cannot hold the monkey forever.
        if (ways.FirstOrDefault() is { } best && chance.Next(4) > 0)
            return Click(best);
        return chance.Next(10) switch
        {
            < 6 => Press(Key.Escape),
            < 9 => PressSomething(),
            _ => PointerRouter.Selected is TextField ? Type() : Click(Anywhere(), "anywhere"),
        };
    }

    /// <summary>Goes to the water, alone or in a tournament. It may be distracted on the way.</summary>
    IEnumerable HeadForWater()
    {
        for (var steps = chance.Next(LongestTrip); steps > 0 && !IsOnTheWater && !IsWaiting; steps--)
        {
            // Looked up anew at each step, as the last click may have changed the screen. Things
            // without promise are left out, and if none remain Escape is pressed.
            var ways = Reachable().FindAll(static it => PromiseOfWater(it) > 0);
            foreach (var frame in ways is [] ? Press(Key.Escape) : Click(Pick(ways, PromiseOfWater)))
                yield return frame;
            foreach (var frame in Pause(Between(.3f, 1.5f)))
                yield return frame;
        }
    }

    /// <summary>
    /// Weights for Pick, where the first matching case wins. With Play and OK both on the screen,
    /// Play is taken 10 times in 11.
    /// </summary>
    static double PromiseOfWater(Target target) =>
        target switch
        {
            { Thing: EntryButton } or { Caption: "Go Fish" or "Play" or "Tournaments" } => 10,
            { Thing: TournamentInformationRow } => 4,
            { Thing: LakeIconIdentifier or SpotButton } or { Caption: "OK" } => 1,
            _ => 0,
        };

    static List<Target> Reachable() => ScreenFinder.FindPressables().ConvertAll(static it => new Target(it.Thing, it.Place));

    IEnumerable PressSomething()
    {
        if (Reachable() is not [_, ..] reachable)
            return Drag();
        // Something never pressed weighs 1, something pressed three times 1/4, so of these two the
        // new one is taken four times in five.
        var target = Pick(reachable, it => 1.0 / (1 + presses.GetValueOrDefault(it.Kind)));
        presses[target.Kind] = presses.GetValueOrDefault(target.Kind) + 1;
        // The second click goes to the same place even if the first has changed what lies there.
        return chance.Next(8) == 0 ? Click(target).Concat(Click(target.Place, "it again")) : Click(target);
    }

    /// <summary>
    /// The clicks return a typed sequence, unlike most other acts, because Concat needs one.
    /// </summary>
    IEnumerable<object?> Click(Target target) => Click(target.Place, target.Caption);

    IEnumerable<object?> Click(Vector2 place, string what) => Stroke(place, place, .03f, $"presses {what}");

    IEnumerable Drag() => Stroke(Anywhere(), Anywhere(), Between(.05f, .8f), "drags");

    IEnumerable<object?> Stroke(Vector2 from, Vector2 to, float seconds, string what)
    {
        Tell($"{what} at {from.X:0.00} {from.Y:0.00}");
        script.Hand = from;
        yield return null;
        // The question to quit may have come up during the frame before. Then the pointer only
        // moves and presses nothing.
        script.IsHeld = !IsAskedToQuit;
        // The hand moves after each frame, and the clamp makes it end exactly at the goal. For a
        // click both ends are equal, so it rests.
        for (var began = Now; Now - began < seconds; script.Hand = Vector2.Lerp(from, to, Maths.Clamp01((float)(Now - began) / seconds)))
            yield return null;
        // A second finger.
        if (from != to && chance.Next(10) == 0)
            foreach (var frame in Press(Key.Escape))
                yield return frame;
        // Gives the game a frame with the pointer held at the goal before it is released, and
        // another after the release.
        yield return null;
        script.IsHeld = false;
        yield return null;
    }

    IEnumerable Press(Key key)
    {
        Tell($"presses the key {key}");
        script.HoldForAFrame(key);
        yield return null;
        yield return null;
    }

    IEnumerable Type()
    {
        Tell($"types {script.Typed = Pick(Words)}");
        yield return null;
    }

    /// <summary>
    /// The amount runs from -12 to 8, as the upper bound is exclusive; it can be zero.
    /// </summary>
    IEnumerable TurnWheel()
    {
        (script.Hand, script.Wheel) = (Anywhere(), chance.Next(-12, 9));
        Tell($"turns the wheel by {script.Wheel}");
        yield return null;
    }

    IEnumerable Resize()
    {
        var (width, height) = Pick(Windows);
        Tell($"resizes to {width} x {height}");
        // The new size need not hold at once, so this goes on frame by frame until the window
        // reports it.
        for (script.Resize(width, height); (Window.Width, Window.Height) != (width, height); script.Draw())
            yield return null;
    }

    IEnumerable LeaveAndReturn()
    {
        Tell("leaves and returns");
        App.SetFocus(false);
        // Half the time focus is lost without a pause. Pause ends before focus returns, the
        // reverse of how they began.
        App.SetPaused(chance.Next(2) == 0);
        App.SetPaused(false);
        App.SetFocus(true);
        if (chance.Next(4) == 0)
        {
            var code = Pick(Codes);
            Tell($"brings a link with the code {code}");
            Zereze.Instance.SimulateHandleURL($"mvhalvik://codes?{code}");
        }
        yield return null;
    }

    /// <summary>Fishes properly, but breaks off at any moment of a cast or a fight.</summary>
    IEnumerable Fish()
    {
        Tell("fishes");
        // The angler is given 120 seconds, twice the longest time spent here, so that the monkey's
        // own limit comes first.
        var angler = ScriptedAngler.Step(script, ["sensible", $"{2 * LongestFishing}"]);
        // MoveNext stands last, so that the angler takes no further step once time is up or a
        // dialog or overlay is in the way.
        for (var end = Now + Between(2, LongestFishing); Now < end && CanFish && angler.MoveNext(); )
            yield return null;
    }

    IEnumerable SitOutWait()
    {
        // Gives up just after the longest wait, so that control returns to Repeat, which then
        // reports the failure.
        while (IsWaiting && Now - waitBegan <= LongestWait)
            yield return null;
    }

    static IEnumerable Pause(float seconds) => ScriptedAngler.Pause(seconds);

    static void Tell(string what) => EngineLog.Write(LogLevel.Info, $"At {Now:0.00} s in {Scenes.Active?.Name} the monkey {what}");

    float Between(float least, float most) => least + chance.NextSingle() * (most - least);

    Vector2 Anywhere() => new(chance.NextSingle(), chance.NextSingle());

    T Pick<T>(T[] choices) => choices[chance.Next(choices.Length)];

    /// <summary>
    /// Draws a number below the sum of weights and takes weights off until it falls below zero.
    /// With weights 10 and 1, a draw of 10.4 leaves .4, then -.6, and so takes the second. The last
    /// choice stands in if rounding leaves a remainder. The list must not be empty.
    /// </summary>
    T Pick<T>(IReadOnlyList<T> choices, Func<T, double> weight)
    {
        var left = chance.NextDouble() * choices.Sum(weight);
        return choices.FirstOrDefault(choice => (left -= weight(choice)) < 0, choices[^1]);
    }
}
