/*
 * Exercises jobs started through a component or through `App`: who ends up owning a result, and
 * what the work may touch. The first test uses two events to hold a job in mid-work while its
 * owner is destroyed, then checks which products were disposed. The second runs forbidden calls
 * inside jobs and follows the failure from `Result` to the log.
 */
using Vantor.Engine;

namespace Halvik.Tests;

public class JobTests : CleanTest
{
    sealed class Product : IDisposable
    {
        /// <summary>
        /// Volatile because a job's thread may set it while the test thread spins on it.
        /// </summary>
        public volatile bool IsDisposed;

        public void Dispose() => IsDisposed = true;
    }

    sealed class Owner : Component;

    static Owner NewOwner() => Scenes.Persistent.Add(new SceneObject("Owner", new Owner())).Get<Owner>()!;

    [Fact]
    public void What_nobody_has_taken_is_disposed_when_the_owner_goes_before_during_and_after_the_work()
    {
        Clock.IsStepped = false;
        using var begun = new ManualResetEventSlim();
        using var goOn = new ManualResetEventSlim();
        Product finished = new(),
            taken = new(),
            underWay = new();
        var (owner, isCalled, isLateBegun) = (NewOwner(), false, false);
        // Reading `Result` takes the product, so destroying the owner must leave this one
        // undisposed.
        Assert.Same(taken, owner.StartJob(() => taken).Result);
        var done = owner.StartJob(() => finished);
        Assert.True(SpinWait.SpinUntil(() => done.IsDone, 10_000));
        var working = owner.StartJob(() =>
        {
            begun.Set();
            goOn.Wait();
            return underWay;
        });
        working.WhenDone(_ => isCalled = true);
        // It waits for `working`, which is held by `goOn`, so it can be disposed below before its
        // work has begun.
        var last = App.StartJob(() => isLateBegun = true, after: working);
        // Without this wait the owner might go before the work starts, and the case in mid-work
        // would not be tested.
        begun.Wait();
        owner.Object.DestroyNow();
        Assert.True(finished.IsDisposed);
        last.Dispose();
        goOn.Set();
        Assert.True(SpinWait.SpinUntil(() => underWay.IsDisposed && last.IsDone, 10_000));
        World.Step(2);
        var late = new Product();
        done.WhenDone(_ => isCalled = true);
        owner.StartJob(() => late).WhenDone(_ => isCalled = true);
        World.Step(2);
        Assert.False(taken.IsDisposed || isCalled || isLateBegun);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Work_that_reaches_into_the_frames_fails_which_is_told_once_and_reaches_who_takes_the_result(bool isStepped)
    {
        Clock.IsStepped = isStepped;
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        var (owner, errors) = (NewOwner(), 0);
        EngineLog.LineLoggedOnAnyThread += line => errors += line.Level >= LogLevel.Error ? 1 : 0;
        Action[] forbidden =
        [
            static () => Scenes.Persistent.Add(new SceneObject("Stray")),
            static () => Scenes.Load("Anywhere"),
            static () => _ = GlobalRandom.Value,
            static () => App.StartJob(static () => { }),
        ];
        foreach (var touch in forbidden)
        {
            var job = owner.StartJob(() =>
            {
                touch();
                return true;
            });
            var failure = Assert.Throws<InvalidOperationException>(() => job.Result);
            Assert.EndsWith("belongs to the main thread.", failure.Message);
            // Reporting the same exception again must add no line: four forbidden calls give four
            // errors, not eight.
            World.Report(failure, "Whoever wanted it goes without");
        }
        Assert.Equal(forbidden.Length, errors);
    }
}
