/*
 * Checks the animator's states, transitions, clip events and clocks on one small state machine
 * that Make builds anew for each test. Tests set booleans or triggers, step the world by whole
 * frames of a sixtieth of a second, and read the outcome from the current state, the height of the
 * child "Lift" and the words that Listener collects. The frame counts are chosen to fall between
 * the events of the clips, so a changed clip time needs new counts.
 */
using Vantor.Engine;

namespace Halvik.Tests;

public class AnimatorTests : CleanTest
{
    sealed class Listener : Component
    {
        public readonly List<string> Heard = [];

        /// <summary>
        /// Called by name from the clips' events, so renaming it means changing the strings in Make
        /// as well.
        /// </summary>
        public void Arrived(string what) => Heard.Add(what);
    }

    static readonly Change Height = new(static (thing, value) => thing.Transform.LocalPosition = new(0, value, 0));

    /// <summary>
    /// "Rising" has no condition on its way to "Up", so it leaves when its one-second clip ends.
    /// "!Visible" asks for the boolean to be false, and "Shaking" can be entered from any state but
    /// loops until "Calm".
    /// </summary>
    static (Animator, Listener, SceneObject) Make()
    {
        var animator = new Animator();
        animator.State("Down");
        animator.State(
            "Rising",
            new Clip(1)
            {
                { "Lift", Height, Curve.Linear(0, 0, 1, 10) },
                { .5f, "Arrived", "half" },
                { 1, "Arrived", "top" },
            }
        );
        animator.State("Up");
        animator.State("Shaking", new Clip(.2f, loops: true) { { .1f, "Arrived", "shake" } });
        animator.Go("Down", "Rising", "Visible");
        animator.Go("Rising", "Up");
        animator.Go("Up", "Down", "!Visible");
        animator.Go(Animator.Anywhere, "Shaking", "Shake");
        animator.Go("Shaking", "Up", "Calm");
        var listener = new Listener();
        var root = Scenes.Persistent.Add(new SceneObject("Root", animator, listener) { new SceneObject("Lift") });
        return (animator, listener, root.Find("Lift")!);
    }

    [Fact]
    public void A_trigger_moves_one_clone_only()
    {
        var (original, _, _) = Make();
        var (one, other) = (Scenes.Persistent.Add(original.Object.Clone()), Scenes.Persistent.Add(original.Object.Clone()));
        other.Require<Animator>().SetTrigger("Shake");
        // Ten frames are .17 seconds: past the shake at .1, but short of the second one at .3.
        World.Step(10);
        Assert.Empty(original.Object.Require<Listener>().Heard);
        Assert.Empty(one.Require<Listener>().Heard);
        Assert.Equal(["shake"], other.Require<Listener>().Heard);
    }

    [Fact]
    public void Booleans_triggers_and_the_end_of_clips_lead_from_state_to_state()
    {
        var (animator, listener, lift) = Make();
        World.Step(10);
        Assert.Equal("Down", animator.Current!.Name);

        var entered = "";
        animator["Up"].Entered = state => entered = state.Name;
        animator.SetBool("Visible", true);
        // 31 frames are .52 seconds, just past the event at .5, with the lift about halfway to 10.
        World.Step(31);
        Assert.InRange(lift.Transform.LocalPosition.Y, 4.5f, 5.5f);
        Assert.Equal(["half"], listener.Heard);
        // 66 frames in all exceed the clip's second. "Up" has no clip, so the lift stays where
        // "Rising" left it.
        World.Step(35);
        Assert.Equal(10, lift.Transform.LocalPosition.Y);
        Assert.Equal(["half", "top"], listener.Heard);
        Assert.Equal("Up", entered);

        animator.SetTrigger("Shake");
        // 25 frames are .42 seconds of a .2-second loop, so shakes come at .1 and .3 but not yet
        // at .5.
        World.Step(25);
        Assert.Equal("Shaking", animator.Current!.Name);
        Assert.Equal(2, listener.Heard.Count(what => what == "shake"));
        animator.SetBool("Calm", true);
        World.Step();
        Assert.Equal("Up", animator.Current!.Name);
    }

    [Fact]
    public void A_great_speed_finishes_at_once_and_a_state_can_be_shown_at_a_fixed_time()
    {
        var (animator, listener, lift) = Make();
        animator.Speed = 1000;
        animator.SetBool("Visible", true);
        // One frame now covers over 16 seconds of clip time, yet both events must be heard in
        // order and the next state reached.
        World.Step();
        Assert.Equal("Up", animator.Current!.Name);
        Assert.Equal(["half", "top"], listener.Heard);

        // At speed 0 only the given start time counts: .3 of the way to 10 is a height of 3, and
        // further frames must not move it.
        animator.Speed = 0;
        animator.Play("Rising", .3f);
        World.Step(5);
        Assert.Equal(3, lift.Transform.LocalPosition.Y, .01);
    }

    [Fact]
    public void Unscaled_animators_run_while_the_game_stands_still()
    {
        var (animator, _, _) = Make();
        Clock.TimeScale = 0;
        animator.SetBool("Visible", true);
        // 70 frames would be enough for the clip. The boolean still leads into "Rising" at time
        // scale 0, but the clip does not advance until unscaled time is on.
        World.Step(70);
        Assert.Equal("Rising", animator.Current!.Name);
        animator.UnscaledTime = true;
        World.Step(70);
        Assert.Equal("Up", animator.Current!.Name);
    }
}
