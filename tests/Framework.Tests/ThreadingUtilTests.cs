/*
 * Checks how ThreadingUtil carries work from other threads to the main thread, delays it, repeats
 * it and flattens nested coroutines. The test thread plays the main thread: queued work runs only
 * when World.Step is called. Most results are read from told, whose order of entries shows what
 * ran when.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class ThreadingUtilTests : CleanTest
{
    readonly List<string> told = [];
    static ThreadingUtil Threads => ThreadingUtil.Instance;

    /// <summary>
    /// Creates the instance on the test thread before a worker can ask for it, and silences the
    /// log, as some tests throw on purpose.
    /// </summary>
    public ThreadingUtilTests()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        _ = Threads;
    }

    [Fact]
    public void Queued_work_runs_in_order_in_the_next_frame_and_what_it_queues_in_the_one_after()
    {
        Worker.Run(() =>
        {
            Threads.RunOnEngineMainThread(() =>
            {
                told.Add("first");
                Threads.RunOnEngineMainThread(() => told.Add("nested"));
            });
            Threads.RunOnEngineMainThread(() => throw new InvalidOperationException("on purpose"));
            Threads.RunOnEngineMainThread(() => told.Add("second"));
            Threads.RunOnEngineMainThread(() => told.Add("delayed"), .5f);
        });
        // Called on the main thread, this must run at once; waiting for the next frame would block
        // the thread that has to produce it. So "inline" comes before the work that was queued
        // earlier.
        Threads.RunOnEngineMainThread(() => told.Add("inline"), waitForCompletion: true);
        Threads.RunOnEngineMainThread(null, waitForCompletion: true);
        World.Step();
        Assert.Equal(["inline", "first", "second"], told);
        World.Step();
        Assert.Equal("nested", told[^1]);
        // At 60 steps per second, 32 steps are just over the half second of the delay.
        World.Step(32);
        Assert.Equal("delayed", told[^1]);
    }

    [Fact]
    public void A_waiting_worker_is_released_even_when_the_action_fails()
    {
        var worker = Task.Run(() =>
        {
            Threads.RunOnEngineMainThread(() => told.Add("done"), waitForCompletion: true);
            Threads.RunOnEngineMainThread(() => throw new InvalidOperationException("on purpose"), waitForCompletion: true);
        });
        // The worker blocks until this thread steps, so the loop must keep stepping while it
        // waits. The limit of 1000 rounds turns a worker that is never released into a failed test
        // instead of a hang.
        for (var i = 0; i < 1000 && !worker.IsCompleted; i++)
        {
            World.Step();
            Thread.Sleep(1);
        }
        // The second action's exception must not reach the worker, or its task would end as
        // faulted.
        Assert.True(worker.IsCompletedSuccessfully);
        Assert.Equal(["done"], told);
    }

    [Fact]
    public void Later_runs_wait_in_game_time_and_can_be_cancelled()
    {
        IEnumerator Steps()
        {
            told.Add("at once");
            yield return null;
            told.Add("next frame");
        }
        Threads.RunLater(() => told.Add("action"), 0);
        Threads.RunLater(Steps());
        // A coroutine runs up to its first yield inside RunLater, while an action waits for the
        // next frame even with a delay of 0.
        Assert.Equal(["at once"], told);
        World.Step();
        Assert.Equal(["at once", "action", "next frame"], told);

        told.Clear();
        Threads.CancelRunLater(Threads.RunLater(() => told.Add("never"), .5f));
        Threads.CancelRunLater("no receipt");
        var receipt = Threads.RunLaterRepeating(() => told.Add("again"), 0, 2);
        // Slightly more than four seconds, so the action runs at 0, 2 and 4 seconds. After the
        // cancellation, another four seconds must add nothing.
        World.Step(4 * 60 + 2);
        Worker.Run(() => Threads.CancelRunLater(receipt));
        World.Step(4 * 60);
        Assert.Equal(["again", "again", "again"], told);
    }

    [Fact]
    public void Wrong_delays_are_refused()
    {
        Assert.StartsWith(
            "delaySeconds must not be negative",
            Assert.Throws<ArgumentOutOfRangeException>("delaySeconds", () => Threads.RunLater(() => { }, -.5f)).Message
        );
        Assert.StartsWith(
            "repeatDelaySeconds must be positive",
            Assert.Throws<ArgumentOutOfRangeException>("repeatDelaySeconds", () => Threads.RunLaterRepeating(() => { }, 1, 0)).Message
        );
    }

    [Fact]
    public void A_flattened_routine_gives_only_what_must_be_waited_for()
    {
        var wait = Wait.Seconds(1);
        IEnumerator Inner()
        {
            yield return wait;
            told.Add("inner end");
        }
        IEnumerator Outer()
        {
            yield return Inner();
            told.Add("outer goes on");
            yield return null;
        }
        var flat = ThreadingUtil.FlattenCoroutine(Outer());
        Assert.True(flat.MoveNext());
        Assert.Same(wait, flat.Current);
        // One MoveNext finishes the inner routine and carries on with the outer one up to its own
        // yield, so the nested enumerator never appears as Current and costs no extra frame.
        Assert.True(flat.MoveNext());
        Assert.Equal(["inner end", "outer goes on"], told);
        Assert.Null(flat.Current);
        Assert.False(flat.MoveNext());
    }
}
