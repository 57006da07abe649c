/*
 * Checks the order in which components, routines, delayed calls and scenes come to life and end,
 * and a few rules of transforms and cameras. Most tests add objects to the persistent scene,
 * advance frames with `World.Step` and compare the shared list `Told` with the expected sequence.
 * `Witness` writes each of its callbacks there, so a missing, doubled or misplaced call shows as a
 * difference in the list.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;

namespace Halvik.Tests;

public class LifeCycleTests : CleanTest
{
    /// <summary>
    /// Static so that components and routines can write to it without a reference to the test. The
    /// constructor empties it, since xUnit creates a new instance for each test and entries would
    /// otherwise carry over.
    /// </summary>
    static readonly List<string> Told = [];

    sealed class Witness : Component
    {
        public string Label = "";

        protected override void OnCreate() => Told.Add(Label + "created");

        protected override void OnEnable() => Told.Add(Label + "enabled");

        protected override void OnStart() => Told.Add(Label + "started");

        protected override void OnUpdate() => Told.Add(Label + "updated");

        protected override void OnLateUpdate() => Told.Add(Label + "late");

        protected override void OnDisable() => Told.Add(Label + "disabled");

        protected override void OnDestroy() => Told.Add(Label + "destroyed");

        /// <summary>
        /// Reached only by its name through `SendMessage`, so renaming it breaks the test without a
        /// compile error.
        /// </summary>
        void Greet(string name) => Told.Add(Label + "hello " + name);
    }

    [LateOrder(LateStep.Trails)]
    sealed class Last : Component
    {
        protected override void OnLateUpdate() => Told.Add("last");
    }

    public LifeCycleTests() => Told.Clear();

    [Fact]
    public void A_component_lives_in_order()
    {
        // `Last` is put before the witness on purpose: its late update must still come second,
        // which only its `LateOrder` can bring about.
        var thing = new SceneObject("Thing", new Last(), new Witness { Label = "a " });
        Assert.Empty(Told);
        Scenes.Persistent.Add(thing);
        World.Step();
        thing.Get<Witness>()!.Enabled = false;
        World.Step();
        thing.Destroy();
        Assert.True(thing.Exists());
        World.Step();
        Assert.False(thing.Exists());
        // Frame by frame: adding gives created and enabled, and the first step gives started to
        // "last". Disabling tells at once, so the second step adds only "last". `Destroy` waits
        // for the end of the frame, so the third step still runs "last" before "a destroyed".
        Assert.Equal(
            ["a created", "a enabled", "a started", "a updated", "a late", "last", "a disabled", "last", "last", "a destroyed"],
            Told
        );
    }

    sealed class Concealer(params Component[] others) : Component
    {
        protected override void OnStart()
        {
            foreach (var other in others)
                other.Enabled = false;
        }
    }

    [Fact]
    public void A_start_that_disables_others_keeps_none_of_the_rest_from_starting()
    {
        Witness[] others = [new() { Label = "a " }, new() { Label = "b " }, new() { Label = "c " }, new() { Label = "d " }];
        // The order is a, b, concealer, c, d, and the concealer disables a, b and c. By then a and
        // b have started and c has not, so c is held back while d, which comes after the gap, must
        // still get its turn.
        Scenes.Persistent.Add(new SceneObject("Thing", [others[0], others[1], new Concealer(others[..3]), .. others[2..]]));
        World.Step();
        Assert.Equal(["a started", "b started", "d started"], Told.Where(static told => told.EndsWith("started")));
        others[2].Enabled = true;
        World.Step(2);
        // Three components are enabled again or still waiting at most once: c starts late, and two
        // steps must not start it twice.
        Assert.Single(Told, "c started");
    }

    [Fact]
    public void An_inactive_object_sleeps_until_it_is_activated()
    {
        var parent = Scenes.Persistent.Add(new SceneObject("Parent") { Active = false });
        var child = parent.Add(new SceneObject("Child", new Witness()));
        // Sent to a sleeping object, this message is dropped, not kept for later: after activation
        // only the second greeting is heard.
        child.SendMessage("Greet", "you");
        World.Step();
        Assert.Empty(Told);
        parent.Active = true;
        child.SendMessage("Greet", "you");
        Assert.Equal(["created", "enabled", "hello you"], Told);
    }

    [Fact]
    public void Routines_run_their_first_step_at_once_wait_in_game_time_and_end_with_their_component()
    {
        // The owner only has to be a component that can run routines; `Last` writes nothing but
        // "last" in late updates, and it is disabled before the first step.
        var owner = Scenes.Persistent.Add(new SceneObject("Owner", new Last())).Get<Last>()!;
        IEnumerator Inner()
        {
            Told.Add("inner");
            yield return null;
            Told.Add("inner end");
        }
        IEnumerator Steps()
        {
            Told.Add("first");
            yield return Inner();
            yield return Wait.Seconds(1);
            Told.Add("later");
            yield return Wait.EndOfFrame;
            throw new InvalidOperationException("on purpose");
        }
        var routine = owner.StartRoutine(Steps());
        // No step has been taken yet: starting runs the routine up to its first real wait,
        // straight through the nested `Inner`.
        Assert.Equal(["first", "inner"], Told);
        owner.Enabled = false;
        World.Step();
        // At half speed and 60 steps a second, 90 steps are 0.75 s of game time, too little for
        // the wait of one second. The next 60 bring it to 1.25 s. The routine goes on although its
        // owner is disabled.
        Clock.TimeScale = .5f;
        World.Step(90);
        Assert.Equal(["first", "inner", "inner end"], Told);
        World.Step(60);
        Assert.Equal("later", Told[^1]);
        // The exception after the end of the frame ends the routine and does not escape from
        // `World.Step`.
        Assert.True(routine.IsDone);

        var endless = owner.StartRoutine(Forever());
        static IEnumerator Forever()
        {
            while (true)
                yield return null;
        }
        owner.Destroy();
        World.Step();
        Assert.True(endless.IsDone);
    }

    [Fact]
    public void Delayed_calls_repeat_and_can_be_cancelled()
    {
        var owner = Scenes.Persistent.Add(new SceneObject("Owner", new Last())).Get<Last>()!;
        owner.Enabled = false;
        var count = 0;
        owner.InvokeRepeating(() => count++, 1, .5f);
        // With steps of 1/60 s the first call is due after 60 steps, so 59 give none. After 121
        // steps, about 2.02 s, the calls at 1, 1.5 and 2 s have been made. The disabled owner does
        // not hold them up.
        World.Step(59);
        Assert.Equal(0, count);
        World.Step(62);
        Assert.Equal(3, count);
        owner.CancelInvoke();
        World.Step(60);
        Assert.Equal(3, count);
    }

    [Fact]
    public void A_scene_replaces_the_last_one_between_frames_and_keeps_what_is_persistent()
    {
        Scenes.Register(
            "One",
            scene =>
            {
                scene.Add(new SceneObject("A", new Witness()));
                scene.Add(new SceneObject("Kept"));
            }
        );
        Scenes.Register("Two", scene => scene.Add(new SceneObject("B")));
        Scenes.Load("One");
        World.Step();
        Scenes.FindObject("Kept")!.KeepAcrossScenes();
        Scenes.Load("Two");
        // `Load` only asks for the change; the old scene stays whole until the next step.
        Assert.NotNull(Scenes.FindObject("A"));
        World.Step();
        Assert.Null(Scenes.FindObject("A"));
        Assert.NotNull(Scenes.FindObject("B"));
        Assert.NotNull(Scenes.FindObject("Kept"));
        Assert.Equal("destroyed", Told[^1]);
        // An unknown name does not throw here but comes back as an operation that carries an
        // error.
        Assert.NotNull(Scenes.Load("Nowhere").Error);
    }

    [Fact]
    public void What_a_scene_has_asked_for_ends_with_it()
    {
        // Spreads the building over several frames and adds the lake last, so a test can step in
        // while the scene is unfinished. "begun" shows that building was entered at all.
        static IEnumerator BuildSlowly(Scene scene)
        {
            Told.Add("begun");
            for (var frame = 0; frame < 3; frame++)
                yield return null;
            scene.Add(new SceneObject("Lake", new Witness()));
        }
        foreach (var name in (string[])["Menu", "Outing"])
            Scenes.Register(name, scene => scene.Add(new SceneObject(name)));
        Scenes.RegisterGradual("Background", BuildSlowly);
        Scenes.RegisterGradual("Map", BuildSlowly);
        Scenes.Load("Menu");
        World.Step();

        // In the frame in which another scene replaces the menu, and while that is being built.
        Scenes.Load("Outing");
        var late = Scenes.LoadAdditive("Background");
        World.Step();
        // Building the background takes more than one frame, so being done after a single step
        // means that the request ended with the menu.
        Assert.True(late.IsDone);
        Scenes.Load("Map");
        World.Step();
        // Removes the "begun" of the map itself. Were the background built after all, its own
        // "begun" would then stand among the first five entries and fail the last check.
        Told.Clear();
        var tooLate = Scenes.LoadAdditive("Background");
        World.Step(5);
        Assert.True(tooLate.IsDone);
        Assert.Equal(["Map"], Scenes.Loaded.Select(static scene => scene.Name));
        Assert.Equal(["created", "enabled", "started", "updated", "late"], Told.Take(5));
    }

    [Fact]
    public void Yaw_turns_clockwise_seen_from_above_and_world_poses_survive_a_new_parent()
    {
        Assert.True(Vector3.Distance(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, Maths.Euler(0, 90, 0))) < 1e-5);
        var turned = Scenes.Persistent.Add(new SceneObject("Turned"));
        turned.Transform.LocalPosition = new(1, 2, 3);
        turned.Transform.LocalRotation = Maths.Yaw(90);
        var child = Scenes.Persistent.Add(new SceneObject("Child"));
        child.Transform.Position = new(5, 0, 0);
        child.SetParent(turned);
        // A new parent must change the local pose, not the world pose, although this parent is
        // both moved and turned. Only moving the parent afterwards carries the child along.
        Assert.True(Vector3.Distance(new(5, 0, 0), child.Transform.Position) < 1e-4);
        turned.Transform.Position += Vector3.UnitY;
        Assert.True(Vector3.Distance(new(5, 1, 0), child.Transform.Position) < 1e-4);
    }

    [Fact]
    public void Viewport_points_and_world_points_agree()
    {
        var camera = new Camera { FieldOfView = 60, Aspect = 1.5f };
        var holder = Scenes.Persistent.Add(new SceneObject("Camera", camera));
        holder.Transform.Position = new(1, 3, -2);
        holder.Transform.Rotation = Maths.Euler(20, 35, 0);
        var world = camera.ViewportToWorld(new(.2f, .8f, 7));
        // The third component, 7, is the depth and must survive the round trip as well.
        Assert.True(Vector3.Distance(new(.2f, .8f, 7), camera.WorldToViewport(world)) < 1e-4);
        Assert.True(camera.Sees(world));
        holder.Transform.Rotation = Quaternion.Identity;
        // A mirrored axis could cancel out in the round trip above, so this checks one direction
        // alone: the point lies 1 to the right and 7 ahead, hence right of the middle at .5.
        Assert.True(camera.WorldToViewport(new(2, 3, 5)).X > .5f);
    }
}
