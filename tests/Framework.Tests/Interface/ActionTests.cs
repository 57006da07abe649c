/*
 * Tests timed actions, both driven by hand and played by an ActionRunner on a scene object.
 * Actions are combined with + for one after the other, & for side by side and * for repeats; a
 * plain number stands for a pause and a delegate for a callback. Update takes the time passed and
 * returns true once the action is done, Finish jumps to the end, and Rewind starts over. Probe
 * counts the calls that reach a part, and told records callbacks in order. Tests with a runner
 * advance it through World, others call Update directly.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Ui;

namespace Halvik.Tests;

public class ActionTests : CleanTest
{
    readonly List<string> told = [];

    /// <summary>An action that notes how much time it was given.</summary>
    sealed class Probe(float duration) : DurationAction(duration)
    {
        /// <summary>
        /// The counts cover the whole life of the probe, as Rewind is not overridden and does not
        /// reset them.
        /// </summary>
        public int Updates,
            Finishes;

        public override bool Update(float dt)
        {
            Updates++;
            return base.Update(dt);
        }

        public override void Finish()
        {
            Finishes++;
            base.Finish();
        }
    }

    /// <summary>
    /// The text is added when the returned delegate is called, and once more for each further call,
    /// so told shows how often a callback ran.
    /// </summary>
    Action Tell(string what) => () => told.Add(what);

    static ActionRunner MakeRunner() => Scenes.Persistent.Add(new SceneObject("Screen")).Add(new ActionRunner());

    [Fact]
    public void Time_left_over_flows_into_the_next_step_and_callbacks_run_at_once()
    {
        var fade = new Probe(.5f);
        var sequence = 1f + (fade + Tell("faded") + Tell("and more"));
        Assert.Equal(1.5f, sequence.Duration);
        // The first .6 stays within the pause of 1. The second brings the total to 1.2, so .2
        // reaches the fade. The last .3 completes its .5, and both callbacks run in that same
        // update because they take no time.
        Assert.False(sequence.Update(.6f));
        Assert.Equal(0, fade.Updates);
        Assert.False(sequence.Update(.6f));
        Assert.Equal(.2f, fade.Elapsed, 1e-5f);
        Assert.True(sequence.Update(.3f));
        Assert.Equal(["faded", "and more"], told);

        sequence.Rewind();
        Assert.Equal(0, fade.Elapsed);
        sequence.Finish();
        // The second Finish must not call back again: two entries from the first pass and two from
        // the first Finish make four.
        sequence.Finish();
        Assert.Equal(4, told.Count);
        Assert.True(sequence.Update(0));
    }

    [Fact]
    public void Parts_played_together_end_one_by_one()
    {
        Probe quick = new(.5f),
            slow = new(1);
        var both = quick & slow;
        Assert.Equal(1, both.Duration);
        Assert.False(both.Update(.5f));
        both.Update(.25f);
        // quick was done after exactly .5 and gets no further update, while slow is updated both
        // times.
        Assert.Equal((1, 2), (quick.Updates, slow.Updates));
        both.Finish();
        // Finish reaches just the parts still running; quick ended by itself and is left alone.
        Assert.Equal((0, 1), (quick.Finishes, slow.Finishes));
        Assert.True(both.Update(0));
        Assert.Throws<NotSupportedException>(both.Rewind);
    }

    [Fact]
    public void A_group_that_ran_over_its_time_passes_on_what_is_left_of_the_frame_and_no_more()
    {
        var ready = false;
        var wait = new Probe(.1f) & new WaitUntilConditionAction(() => ready);
        var after = new Probe(5);
        var sequence = wait + after;
        // The probe is over after .1, but the condition keeps the group open, 2.9 past its time.
        sequence.Update(3);
        ready = true;
        // When the group ends, the next step gets the .5 of this frame. The 2.9 from before are
        // not added, or after would jump ahead to 3.4.
        sequence.Update(.5f);
        Assert.Equal(.5f, after.Elapsed);
    }

    /// <summary>
    /// Zero repeats are done from the start. Both -1 and int.MaxValue mean without end and report
    /// an infinite duration, yet Finish still ends them. Rewind restores the initial state, in
    /// which zero repeats are done again.
    /// </summary>
    [Theory]
    [InlineData(0, 0f, true)]
    [InlineData(-1, float.PositiveInfinity, false)]
    [InlineData(int.MaxValue, float.PositiveInfinity, false)]
    [InlineData(3, 3f, false)]
    public void Repeats_know_how_long_they_are(int times, float duration, bool isDone)
    {
        var repeat = new Probe(1) * times;
        Assert.Equal(duration, repeat.Duration);
        Assert.Equal(isDone, repeat.Done);
        Assert.Equal(isDone, repeat.Update(.1f));
        repeat.Finish();
        Assert.True(repeat.Update(0));
        repeat.Rewind();
        Assert.Equal(isDone, repeat.Done);
    }

    [Fact]
    public void Repeats_carry_time_over_and_call_back_once_a_round()
    {
        var loop = new Probe(1);
        var repeat = (loop + Tell("round")) * 3;
        // Four frames of .3 make 1.2: the fourth ends round one at 1 and carries .2 into round
        // two.
        for (var frame = 0; frame < 4; frame++)
            repeat.Update(.3f);
        Assert.Equal(.2f, loop.Elapsed, 1e-5f);
        Assert.Equal(1.2f, repeat.Elapsed, 1e-5f);
        // Round one has called back already; finishing makes up for the remaining two, three in
        // total.
        repeat.Finish();
        Assert.Equal(3, told.Count);

        var rounds = 0;
        var conditional = new RunnableAction(() => rounds++, .1f).RepeatWhile(() => rounds < 3);
        // A single update of 1 has room for three rounds of .1, after which the condition is
        // false.
        Assert.True(conditional.Update(1));
        Assert.Equal(3, rounds);
        // A round without a length uses up no time, so even 10 seconds do not get both rounds done
        // in one update.
        Assert.False((new RunnableAction(Tell("frame")) * 2).Update(10));
    }

    [Fact]
    public void A_tap_skips_to_the_next_break_point()
    {
        var runner = MakeRunner();
        // With nothing before it to separate, a break point is not added to the queue.
        runner.AddBreakPoint();
        Assert.Equal(0, runner.Count);
        foreach (var step in new[] { "A", "B", "C" })
        {
            runner.AddAction(new RunnableAction(Tell(step), 5));
            runner.AddBreakPoint();
            // Two in a row must act as one, otherwise the second tap would stop between them and
            // not reach B.
            runner.AddBreakPoint();
        }
        var merged = new Probe(1);
        // The last entry is a break point, so there is no action to combine with and the new one
        // stands alone at the end.
        runner.AddAction(merged, compositeWithLastAction: true);
        Assert.Same(merged, runner.GetActions()[^1]);

        runner.FinishToNextBreakPoint();
        Assert.Equal(["A"], told);
        runner.FinishToNextBreakPoint();
        // While the runner is not finishable the tap is ignored, and C stays in the queue.
        runner.Finishable = false;
        runner.FinishToNextBreakPoint();
        Assert.Equal(["A", "B"], told);
        runner.Finishable = true;
        runner.FinishToNextBreakPoint();
        runner.FinishToNextBreakPoint();
        Assert.Equal(0, runner.Count);
        Assert.False(runner.RemoveAction(merged));
    }

    [Fact]
    public void While_time_stands_still_only_callbacks_run_unless_the_time_is_unscaled()
    {
        var runner = MakeRunner();
        var timed = new Probe(.1f);
        runner.AddAction(Tell("at once"));
        runner.AddAction(timed);
        // A runner without time still plays entries that need none, but must not touch the timed
        // one behind them, not even with an update of 0.
        Clock.TimeScale = 0;
        World.Step(3);
        Assert.Equal(["at once"], told);
        Assert.Equal(0, timed.Updates);
        runner.UnscaledTime = true;
        World.Step(7);
        Assert.Equal(0, runner.Count);
    }

    [Fact]
    public void A_runner_made_on_demand_ends_with_its_work_and_is_never_handed_out_again()
    {
        var screen = Scenes.Persistent.Add(new SceneObject("Screen"));
        var first = screen.GetActionRunner();
        ActionRunner? later = null;
        // The callback asks for a runner while the first one is playing it. It must get that same
        // runner, which then may not end before the added entry has run.
        screen.AddAction(() => screen.GetActionRunner().AddAction(Tell("added meanwhile")));
        Assert.Same(first, screen.GetActionRunner());
        // Calling World.Update without EndFrame stops in the state that matters: the runner is
        // marked as destroyed but not yet cleared away, and a lookup must already pass it over.
        World.Update(1 / 60f);
        World.Update(1 / 60f);
        Assert.Equal(["added meanwhile"], told);
        Assert.True(first.Destroyed);
        later = screen.GetActionRunner();
        Assert.NotSame(first, later);
        World.EndFrame();
        Assert.False(first.Exists());
        Assert.Same(later, screen.GetActionRunner());
    }

    /// <summary>Each case: what the callback of the middle entry does, and who is updated in that frame and the next.</summary>
    [Theory]
    [InlineData("removes itself", "a b c d a c d")]
    [InlineData("removes an earlier one", "a b c d c d")]
    [InlineData("removes itself and an earlier one", "a b c d c d")]
    [InlineData("removes a later one", "a b d a d")]
    [InlineData("clears the queue", "a b")]
    [InlineData("clears and adds", "a b new new")]
    public void Entries_may_be_removed_while_all_are_played_at_once(string what, string updated)
    {
        var runner = MakeRunner();
        runner.RunInParallel = true;
        var actions = new Dictionary<string, IAction>();
        foreach (var name in new[] { "a", "b", "c", "d" })
            runner.AddAction(
                actions[name] = new WaitUntilConditionAction(() =>
                {
                    told.Add(name);
                    if (name == "b")
                        Interfere();
                    return name == "b";
                })
            );
        World.Step(2);
        Assert.Equal(updated, string.Join(' ', told));

        // Called from within the runner's own pass over its entries. Removing an earlier one moves
        // the rest up, and c must then be neither skipped nor updated twice. The words of the case
        // choose the steps, so one case can trigger several, and adding comes after clearing.
        void Interfere()
        {
            if (what.Contains("itself"))
                runner.RemoveAction(actions["b"]);
            if (what.Contains("earlier"))
                runner.RemoveAction(actions["a"]);
            if (what.Contains("later"))
                runner.RemoveAction(actions["c"]);
            if (what.Contains("clears"))
                runner.RemoveAllActions();
            if (what.Contains("adds"))
                runner.AddAction(
                    new WaitUntilConditionAction(() =>
                    {
                        told.Add("new");
                        return false;
                    })
                );
        }
    }

    [Fact]
    public void A_signal_ends_one_wait_and_skipping_pulls_the_trigger()
    {
        var animator = new Animator();
        animator.State("Playing");
        animator.State("Skipped");
        animator.Go("Playing", "Skipped", "Skip");
        Scenes.Persistent.Add(new SceneObject("Card", animator));
        var wait = new WaitUntilSignaledAction(animator, Tell("skipped"), "Skip");
        Assert.False(wait.Update(1));
        wait.Signaled = true;
        // The signal is a flag, not a count: set twice, it ends one wait, and the next update
        // waits again.
        wait.Signaled = true;
        Assert.True(wait.Update(0));
        Assert.False(wait.Update(0));
        wait.Finish();
        Assert.True(wait.Update(0));
        // Finish has set the Skip trigger; the animator takes the transition when the world is
        // stepped.
        World.Step();
        Assert.Equal("Skipped", animator.Current!.Name);
        Assert.Equal(["skipped"], told);
    }

    [Fact]
    public void A_lazy_action_is_made_when_its_turn_comes_and_anew_after_a_rewind()
    {
        var made = 0;
        // The second call returns null, which counts as an action that is done at once. Until the
        // first update there is nothing to ask, so the duration is 0.
        var lazy = new LazyAction(() => ++made == 2 ? null : new Probe(2));
        Assert.Equal(0, lazy.Duration);
        Assert.False(lazy.Update(1));
        Assert.Equal((2, 1), (lazy.Duration, lazy.Elapsed));
        lazy.Rewind();
        Assert.True(lazy.Update(1));
        Assert.Equal(2, made);
    }

    [Fact]
    public void An_action_can_be_played_as_a_routine()
    {
        var screen = Scenes.Persistent.Add(new SceneObject("Screen")).Add(new ActionRunner());
        World.Step();
        Clock.TimeScale = 0;
        var (scaled, unscaled) = (new Probe(.1f), new Probe(.1f));
        var routine = screen.StartRoutine(unscaled.AsRoutine(ignoreTimeScale: true));
        screen.StartRoutine(scaled.AsRoutine());
        // Starting a routine runs it up to its first yield, so the probe has been updated before
        // any step of the world.
        Assert.Equal(1, unscaled.Updates);
        World.Step(7);
        Assert.True(routine.IsDone);
        Assert.True(scaled.Elapsed < .05f);
    }

    [Fact]
    public void A_sound_lasts_as_long_as_its_step()
    {
        var clip = new AudioClip("Reel", new short[48000]);
        var action = new PlaySoundAction(clip, default, 1.5f);
        action.Update(1);
        World.Step();
        // The step is given a length of its own, 1.5, so the clip is looped to fill it. The second
        // update passes that length and the source disappears.
        Assert.True(Playing() is { IsPlaying: true, Loop: true });
        Assert.True(action.Update(1));
        World.Step();
        Assert.Null(Playing());

        // Finishing a sound that never started must not play it. Without a length, as below, the
        // clip plays once and is not looped.
        new PlaySoundAction(clip, default).Finish();
        Assert.Null(Playing());
        new PlaySoundAction(clip, default).Update(0);
        Assert.False(Playing()!.Loop);

        static AudioSource? Playing() => Scenes.FindAll<AudioSource>().FirstOrDefault();
    }

    [Fact]
    public void A_frame_of_motion_allocates_nothing()
    {
        var transform = Scenes.Persistent.Add(new SceneObject("Float")).Transform;
        // The + binds tighter than &, so the two moves follow each other while the scaling runs
        // beside them.
        var bobbing =
            (transform.MoveBy(.5f, Vector3.UnitY).EaseIn() + transform.MoveBy(.5f, -Vector3.UnitY) & Tween.Scale(transform, 20, [1, 2, 1]))
            + .1f;
        // Starts the actions before measuring, so that what is set up once is not counted. The 200
        // frames cover about 3.3 seconds, well within the 20 of the scaling.
        bobbing.Update(.1f);
        Assert.Equal(0, Garbage(200, () => bobbing.Update(1 / 60f)));
    }
}
