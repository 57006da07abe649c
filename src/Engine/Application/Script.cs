using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using Vantor.Engine.Interface;

namespace Vantor.Engine;

/// <summary>
/// A step that is added to the scripts' language. It runs like a routine, one frame for each `yield`, and gets the words after its name.
/// </summary>
public delegate IEnumerator ScriptStep(Script script, string[] arguments);

/// <summary>
/// Plays a text file of steps like a hand on the mouse and an eye on the screen. One step a line:
/// <code>
/// press "Go Fish" · press-again (the second half of a double click) · down X Y · move X Y SECONDS · up · wheel NOTCHES · key Escape · type "text" · wait SECONDS
/// wait-for "text or notification" SECONDS · expect "text" · expect-not "text" · expect-sounds NAME NAME … · shot FILE.png
/// measure SECONDS · quit
/// until "text or notification" SECONDS … again · repeat TIMES … again · resize WIDTH HEIGHT · expect-fit · expect-no-strays
/// allow-error "text"
/// key-down Shift · key-up Shift · set "Label" VALUE (a control of the developer window in front)
/// draw SECONDS (waits, and draws the frames of a stepped run) · no-garbage STEP… (does the step)
/// watch (from here on the real mouse and keys play) · locate "text" (prints its place in pixels from the top left)
/// </code>
/// What stands between `until` and `again` is done over and over until it has come.
/// Positions are 0..1 of the window from its bottom left. The first step that cannot be done ends the run,
/// and so does an error or a failed assertion in the log, unless an `allow-error` anywhere in the file names a part of it, and a `shot` of
/// which more than half is black.
/// `expect-fit` fails on a text that runs out of its box, `expect-no-strays` on an object that has outlived its scene.
/// `expect-sounds` wants these since the last such step, in this order, whatever was heard between them. A part of a name will do.
/// A short sound whose group is silent is not heard.
/// `no-garbage` fails when the game allocates in more frames of the step than its events, such as a sound or a splash, explain.
/// The game and the desktop add steps of their own with `AddStep`.
/// </summary>
public sealed class Script
{
    /// <summary>The largest share of a picture that may be black. Even at night everything has a colour.</summary>
    const float MostBlack = .5f;

    static readonly Dictionary<string, ScriptStep> AddedSteps = [];

    readonly List<(int Line, string[] Words)> steps = [];
    readonly string fileName;
    readonly HashSet<string> heard = [];
    readonly List<string> sounds = [];
    readonly List<string> allowedErrors = [];
    int allocatingFrames;
    readonly List<Key> keys = [];
    readonly HashSet<Key> heldKeys = [];
    int next;
    Vector2 from,
        to;
    bool wantsDrawing;
    TimeSpan processor;
    double stepBegan = -1,
        moveSeconds,
        loopBegan,
        milliseconds,
        longestFrame;
    int phase,
        rounds,
        loop = -1;
    long bytes;
    (int All, int Allocating) watchedFrames;
    string? picture,
        failure;
    IEnumerator? addedStep;

    /// <summary>Ways to find something on the screen by its text or name; the answer is where to press. Interface code adds them.</summary>
    public static List<Func<string, Vector2?>> Finders { get; } = [];

    /// <summary>Ways to find what is there although it should have gone with its scene, beside those of the engine.</summary>
    public static List<Func<IEnumerable<string>>> StrayFinders { get; } = [];

    static IEnumerable<string> FindStrays() =>
        Scenes.FindStrays([.. Graphics.Renderer.All, .. Camera.All]).Concat(StrayFinders.SelectMany(static find => find()));

    /// <summary>The script that is running, for services that tell it what happened.</summary>
    public static Script? Current { get; private set; }

    public Script(string path)
        : this(Path.GetFileName(path), File.ReadAllLines(path)) { }

    public Script(string name, IEnumerable<string> lines)
    {
        fileName = name;
        var number = 0;
        foreach (var line in lines)
        {
            number++;
            var words = Split(line);
            if (words is ["allow-error", var allowed])
                allowedErrors.Add(allowed);
            else if (words.Length > 0)
                steps.Add((number, words));
        }
        Current = this;
        EngineLog.LineLoggedOnAnyThread += FailOnError;
    }

    void FailOnError(LogLine line)
    {
        if (line.Level >= LogLevel.Error && !allowedErrors.Exists(line.Text.Contains))
            Fail($"{line.Level}: {line.Text}");
    }

    public static void AddStep(string name, ScriptStep step) => AddedSteps[name] = step;

    /// <summary>Adds a step that is done within one frame.</summary>
    public static void AddInstantStep(string name, Action<Script, string[]> step) =>
        AddStep(
            name,
            (script, arguments) =>
            {
                step(script, arguments);
                return Array.Empty<object>().GetEnumerator();
            }
        );

    /// <summary>Where the scripted hand has the pointer, in 0..1 of the window.</summary>
    public Vector2 Hand { get; set; } = new(.5f, .5f);

    /// <summary>Whether the scripted hand holds the mouse button down.</summary>
    public bool IsHeld { get; set; }

    /// <summary>What the scripted hand types in this frame, and the notches by which it turns the wheel.</summary>
    public string Typed { get; set; } = "";
    public float Wheel { get; set; }

    public void HoldForAFrame(Key key) => keys.Add(key);

    /// <summary>The real devices play; the script only looks on.</summary>
    public bool IsWatching { get; private set; }

    public bool IsOver => failure != null || next >= steps.Count;

    /// <summary>Where pictures with a relative name go.</summary>
    public string PictureFolder { get; set; } = "";

    /// <summary>Whether this frame must be drawn, also in a stepped run.</summary>
    public bool WantsPicture => picture != null || wantsDrawing;

    /// <summary>Draws this frame and, with a name, saves it as a PNG file.</summary>
    public void Draw(string? file = null) => (wantsDrawing, picture) = (true, file == null ? null : Path.Combine(PictureFolder, file));

    /// <summary>Resizes the window, and has the frame drawn, because only drawing gives the window its new size.</summary>
    public void Resize(int width, int height)
    {
        Window.Resize(width, height);
        Draw();
    }

    /// <summary>Notes a notification that `wait-for` may wait for. Any thread may call it.</summary>
    public void Hear(string notification)
    {
        lock (heard)
            heard.Add(notification);
    }

    bool HasHeard(string notification)
    {
        lock (heard)
            return heard.Remove(notification);
    }

    /// <summary>Notes that a sound begins, for `expect-sounds`.</summary>
    public void HearSound(string name) => sounds.Add(name);

    void ExpectSounds(string[] wanted)
    {
        var next = 0;
        foreach (var name in wanted)
            if ((next = sounds.FindIndex(next, sound => sound.Contains(name)) + 1) == 0)
            {
                Fail($"{name} was not heard, or out of order, in {string.Join(" ", sounds)}");
                return;
            }
        sounds.Clear();
    }

    /// <summary>Fills `Pointer` and `Keys` for this frame.</summary>
    public void Read()
    {
        keys.Clear();
        Typed = "";
        // Steps that take no time share a frame, apart from those that must be seen by the game one by one.
        while (!IsOver && !WantsPicture && Do(steps[next].Words))
        {
            next++;
            phase = 0;
            stepBegan = -1;
            if (IsHeld || Wheel != 0 || Typed.Length > 0 || keys.Count > 0 || Pointer.IsHeld)
                break;
        }
        if (IsWatching)
            return;
        keys.AddRange(heldKeys);
        Keys.Feed(CollectionsMarshal.AsSpan(keys), Typed);
        Pointer.Feed(Hand, IsHeld, Wheel);
        Wheel = 0;
    }

    public void TakePicture()
    {
        wantsDrawing = false;
        if (picture == null)
            return;
        try
        {
            var shown = Window.ReadPicture();
            Window.SavePicture(picture, shown);
            if (shown.BlackShare > MostBlack)
                Fail($"{shown.BlackShare:P0} of {picture} is black");
        }
        catch (IOException e)
        {
            Fail(e.Message);
        }
        picture = null;
    }

    /// <summary>The run's exit code; a failure is told in one line.</summary>
    public int Finish()
    {
        Current = null;
        EngineLog.LineLoggedOnAnyThread -= FailOnError;
        if (failure == null)
            return 0;
        Console.Error.WriteLine(failure);
        return 1;
    }

    /// <summary>Ends the run at the step that is being done.</summary>
    public void Fail(string why) => failure ??= $"{CurrentStep}: {why}";

    /// <summary>The step that is being done, with its line.</summary>
    internal string CurrentStep =>
        next < steps.Count ? $"{fileName}:{steps[next].Line}: {string.Join(' ', steps[next].Words)}" : $"{fileName}:0";

    /// <summary>Does the step, or the part of it that belongs to this frame. True when it is finished.</summary>
    bool Do(string[] words)
    {
        var now = Clock.UnscaledTimePrecise;
        if (stepBegan < 0)
            stepBegan = now;
        switch (words)
        {
            case ["press", var what]:
                return Press(what, now);
            case ["press-again"]:
                return PressAgain(now - stepBegan);
            case ["down", var x, var y]:
                Hand = Place(x, y);
                IsHeld = true;
                return true;
            case ["move", var x, var y, var seconds]:
                return Move(Place(x, y), Number(seconds), now);
            case ["up"]:
                IsHeld = false;
                return true;
            case ["wheel", var notches]:
                Wheel = (float)Number(notches);
                return true;
            case ["key", var name]:
                return PressKey(name);
            case ["key-down" or "key-up", var name]:
                return HoldKey(name, words[0] == "key-down");
            case ["set", var label, var value]:
                if (DeveloperWindow.Top?.Form.Set(label, value) != true)
                    Fail("no control has this label and takes this value");
                return true;
            case ["type", var text]:
                Typed = text;
                return true;
            case ["wait", var seconds]:
                return now - stepBegan >= Number(seconds) - 1e-6;
            case ["wait-for", var what, var seconds]:
                if (HasHeard(what) || Find(what) != null)
                    return true;
                if (now - stepBegan > Number(seconds))
                    Fail("it did not come in time");
                return false;
            case ["until", var what, var seconds]:
                if (loop != next)
                    (loop, loopBegan) = (next, now);
                if (HasHeard(what) || Find(what) != null)
                    LeaveLoop();
                else if (now - loopBegan > Number(seconds))
                    Fail("it did not come in time");
                return true;
            case ["repeat", var times]:
                if (loop != next)
                    (loop, rounds) = (next, 0);
                if (rounds++ >= Number(times))
                    LeaveLoop();
                return true;
            case ["again"]:
                // The picture is taken a frame later: what it shows needs time to arrive.
                if (phase++ == 0)
                    return false;
                next = loop - 1;
                return true;
            case ["expect", var what]:
                if (Find(what) == null)
                    Fail("it is not on the screen");
                return true;
            case ["watch"]:
                IsWatching = true;
                return true;
            case ["locate", var what]:
                if (Find(what) is { } place)
                    Console.WriteLine($"{what} is at {place.X * Window.Width:0} {(1 - place.Y) * Window.Height:0}");
                else
                    Fail("it is not on the screen");
                return true;
            case ["expect-not", var what]:
                if (Find(what) != null)
                    Fail("it is on the screen");
                return true;
            case ["expect-sounds", .. var wanted]:
                ExpectSounds(wanted);
                return true;
            case ["expect-fit"]:
                if (Interface.TextFit.FindOverflows() is [_, ..] overflows)
                    Fail(string.Join("; ", overflows));
                return true;
            case ["expect-no-strays"]:
                if (FindStrays().ToArray() is [_, ..] strays)
                    Fail($"these have outlived their scene: {string.Join(", ", strays)}");
                return true;
            case ["shot", var file]:
                Draw(file);
                return true;
            case ["measure", var seconds]:
                return Measure(now - stepBegan >= Number(seconds));
            case ["draw", var seconds]:
                Draw();
                return now - stepBegan >= Number(seconds);
            case ["no-garbage", _, ..]:
                return WatchGarbage(isOver: Do(words[1..]), hasBegun: now > stepBegan);
            case ["resize", var width, var height]:
                Resize((int)Number(width), (int)Number(height));
                return true;
            case ["quit"]:
                next = steps.Count - 1;
                return true;
            default:
                return DoAddedStep(words);
        }
    }

    void LeaveLoop() => (loop, next) = (-1, Math.Max(next, steps.FindIndex(next, static step => step.Words is ["again"])));

    bool DoAddedStep(string[] words)
    {
        addedStep ??= AddedSteps.GetValueOrDefault(words[0])?.Invoke(this, words[1..]);
        if (addedStep == null)
            Fail("there is no such step");
        else if (!addedStep.MoveNext())
            addedStep = null;
        return addedStep == null;
    }

    /// <summary>
    /// Tells what the game's own code cost in the frames of the step, drawing aside, and what a frame cost altogether.
    /// The frame before counts for the longest: it is the one that answers a press.
    /// </summary>
    bool Measure(bool isOver)
    {
        if (phase++ == 0)
        {
            milliseconds = 0;
            longestFrame = GameLoop.LastFrameMilliseconds;
            bytes = 0;
            allocatingFrames = 0;
            processor = Environment.CpuUsage.TotalTime;
        }
        else
        {
            (milliseconds, bytes) = (milliseconds + GameLoop.LastFrameMilliseconds, bytes + GameLoop.LastFrameAllocations);
            longestFrame = Math.Max(longestFrame, GameLoop.LastFrameMilliseconds);
            allocatingFrames += Math.Sign(GameLoop.LastFrameAllocations);
        }
        if (isOver)
            Console.WriteLine(
                $"{phase - 1} frames: {milliseconds / (phase - 1):0.00} ms and {bytes / (phase - 1):#,0} bytes each, the longest {longestFrame:0.0} ms"
                    + $"; {allocatingFrames} of them allocate"
                    + $"; {(Environment.CpuUsage.TotalTime - processor).TotalMilliseconds / (phase - 1):0.0} ms of processor time each on all cores"
            );
        return isOver;
    }

    bool WatchGarbage(bool isOver, bool hasBegun)
    {
        const float eventfulShare = .25f;
        var (all, allocating) = watchedFrames = hasBegun
            ? (watchedFrames.All + 1, watchedFrames.Allocating + (GameLoop.LastFrameAllocations > 0 ? 1 : 0))
            : (0, 0);
        if (!isOver)
            return false;
        var count = $"{allocating} of {all} frames allocated";
        EngineLog.Write(LogLevel.Info, count);
        if (allocating >= all * eventfulShare)
            Fail(count);
        return true;
    }

    /// <summary>
    /// Moves the pointer to a text or name on the screen, presses, holds for a moment and lets go, each seen by the game in a
    /// frame of its own.
    /// </summary>
    bool Press(string what, double now)
    {
        switch (phase)
        {
            case 0:
                // What is to be pressed may be on a screen that is still sliding in, or takes no press before it can be read.
                var isPatient = now - stepBegan <= 2;
                if (Find(what) is not { } place)
                {
                    if (!isPatient)
                        Fail("it is not on the screen");
                    return false;
                }
                if (isPatient && ScreenFinder.IsDeafAt(place))
                    return false;
                Hand = place;
                phase = 1;
                return false;
            case 1:
                IsHeld = true;
                phase = 2;
                return false;
            case 2 or 3:
                phase++;
                return false;
            default:
                IsHeld = false;
                return true;
        }
    }

    /// <summary>Presses where the pointer is, as soon as the second click of a hand follows the first, whatever has come up there.</summary>
    bool PressAgain(double seconds)
    {
        const double pause = .2,
            hold = .05;
        IsHeld = seconds is >= pause and < pause + hold;
        return seconds >= pause + hold;
    }

    Key KeyNamed(string name)
    {
        if (!Enum.TryParse<Key>(name, out var key) || !Enum.IsDefined(key))
            Fail("there is no such key");
        return failure == null ? key : Key.None;
    }

    /// <summary>Presses or lets go of a key. The game sees the change for a frame before the next step.</summary>
    bool HoldKey(string name, bool down)
    {
        if (down)
            heldKeys.Add(KeyNamed(name));
        else
            heldKeys.Remove(KeyNamed(name));
        return phase++ > 0;
    }

    bool PressKey(string name)
    {
        var key = KeyNamed(name);
        // The same key twice is let go in between.
        if (phase == 0 && Keys.IsHeld(key) && !heldKeys.Contains(key))
            return false;
        if (phase++ < 2)
        {
            keys.Add(key);
            return false;
        }
        return true;
    }

    bool Move(Vector2 target, float seconds, double now)
    {
        if (phase == 0)
        {
            phase = 1;
            (from, to, moveSeconds) = (Hand, target, seconds);
        }
        var t = moveSeconds <= 0 ? 1 : (float)Math.Min(1, (now - stepBegan) / moveSeconds);
        Hand = Vector2.Lerp(from, to, t);
        return t >= 1;
    }

    /// <summary>Where something with this text or name is on the screen.</summary>
    public static Vector2? Find(string what)
    {
        foreach (var finder in Finders)
            if (finder(what) is { } place)
                return place;
        return null;
    }

    Vector2 Place(string x, string y) => new(Number(x), Number(y));

    public float Number(string text)
    {
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value))
            return value;
        Fail($"{text} is not a number");
        return 0;
    }

    static string[] Split(string line)
    {
        var words = new List<string>();
        for (var i = 0; i < line.Length; )
        {
            if (char.IsWhiteSpace(line[i]))
            {
                i++;
            }
            else if (line[i] == '#')
            {
                break;
            }
            else if (line[i] == '"')
            {
                var end = line.IndexOf('"', i + 1);
                if (end < 0)
                    end = line.Length;
                words.Add(line[(i + 1)..end]);
                i = end + 1;
            }
            else
            {
                var end = i;
                while (end < line.Length && !char.IsWhiteSpace(line[end]))
                    end++;
                words.Add(line[i..end]);
                i = end;
            }
        }
        return [.. words];
    }
}
