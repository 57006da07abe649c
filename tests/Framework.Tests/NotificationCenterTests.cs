/*
 * Checks the notification center: who hears a post, in which order, and when an observer stops
 * hearing. Handlers write into the static list Told, which the constructor clears because xunit
 * creates the class anew for each test while statics remain. The center does not keep its
 * observers alive, so tests have to hold on to their listeners, and two helper methods exist just
 * to let go of one.
 */
using System.Runtime.CompilerServices;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class NotificationCenterTests : CleanTest
{
    static readonly List<string> Told = [];
    static NotificationCenter Center => NotificationCenter.DefaultCenter;

    sealed class Listener(string label) : Component
    {
        public void Hear(Notification note) => Told.Add(label + note.Name);

        public void Fail(Notification note) => throw new InvalidOperationException("on purpose");
    }

    static void HearStatic(Notification note) => Told.Add("static " + note.Name);

    public NotificationCenterTests() => Told.Clear();

    [Fact]
    public void Delivery_goes_from_everything_to_the_closest_match()
    {
        var (sender, listener) = (new object(), new Listener(""));
        var listeners = new[] { "both ", "sender ", "name ", "everything " }.Select(label => new Listener(label)).ToArray();
        // Registered from the closest match to the widest, the reverse of the expected delivery,
        // so registration order cannot explain the result.
        Center.AddObserver(listeners[0].Hear, "N", sender);
        Center.AddObserver(listeners[1].Hear, null, sender);
        Center.AddObserver(listeners[2].Hear, "N");
        Center.AddObserver(listeners[3].Hear);
        Center.PostNotification("N", sender);
        Assert.Equal(["everything N", "name N", "sender N", "both N"], Told);
        Told.Clear();
        // A post without a sender does not reach observers bound to one.
        Center.PostNotification("N");
        Center.PostNotification("Other", sender);
        Assert.Equal(["everything N", "name N", "everything Other", "sender Other"], Told);
        GC.KeepAlive(listener);
    }

    [Fact]
    public void Removal_takes_only_what_was_registered_for_the_name_or_sender()
    {
        var (sender, listener) = (new object(), new Listener(""));
        void Register()
        {
            Told.Clear();
            // Clears what an earlier call left, so the listener starts with exactly three
            // registrations.
            Center.RemoveObserver(listener);
            Center.AddObserver(listener.Hear, "N");
            Center.AddObserver(listener.Hear, "N", sender);
            Center.AddObserver(listener.Hear, null, sender);
        }
        Register();
        // Removing by name takes both registrations for "N", with and without sender. The one
        // bound to the sender alone remains and hears the post.
        Center.RemoveObserver(listener, "N");
        Center.PostNotification("N", sender);
        Assert.Single(Told);
        Register();
        // Removing by sender takes the two bound to it, whatever their name, and leaves the one
        // for the name alone.
        Center.RemoveObserver(listener, null, sender);
        Center.PostNotification("N", sender);
        Assert.Single(Told);

        Center.AddObserver(HearStatic, "S");
        // A static handler has no target object, so its declaring type stands for it. The single
        // entry left in Told is from the post before.
        Center.RemoveObserver(typeof(NotificationCenterTests));
        Center.PostNotification("S");
        Assert.Single(Told);
    }

    [Fact]
    public void Observers_that_are_dropped_or_destroyed_hear_nothing_more()
    {
        var destroyed = Scenes.Persistent.Add(new SceneObject("Listener")).Add(new Listener("destroyed "));
        Center.AddObserver(destroyed.Hear);
        var dropped = RegisterAndDrop();
        destroyed.DestroyNow();
        // The dropped listener has to be collected before the post, otherwise it could still hear
        // it.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Center.PostNotification("N");
        Assert.Empty(Told);
        Assert.False(dropped.IsAlive);
    }

    /// <summary>
    /// A method of its own, kept from being inlined, so that no local or temporary in the test's
    /// frame still refers to the listener when the collection runs.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference RegisterAndDrop()
    {
        var listener = new Listener("dropped ");
        Center.AddObserver(listener.Hear);
        // Proves that the listener was registered and heard posts while it lived; without this,
        // later silence would prove nothing.
        Center.PostNotification("Before");
        Assert.Equal("dropped Before", Told[^1]);
        Told.Clear();
        return new WeakReference(listener);
    }

    [Fact]
    public void A_lambda_that_nobody_kept_is_told_as_a_mistake()
    {
        var assertions = new List<string>();
        EngineLog.LineLogged += line => assertions.Add(line.Level + line.Text);
        RegisterLambda();
        GC.Collect();
        Center.PostNotification("N");
        Assert.StartsWith("AssertionThe observer of \"N\" was a lambda", Assert.Single(assertions));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static void RegisterLambda()
    {
        // Capturing a local gives the lambda a closure object that nothing else refers to, so it
        // can be collected. A lambda that captures nothing would be cached by the compiler and
        // stay alive.
        var count = Told.Count;
        Center.AddObserver(_ => Told.Add(count.ToString()), "N");
    }

    [Fact]
    public void A_failing_handler_is_logged_and_the_next_still_hears()
    {
        var lines = new List<string>();
        EngineLog.LineLogged += line => lines.Add(line.Text);
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        var (bad, good) = (new Listener("bad "), new Listener("good "));
        Center.AddObserver(bad.Fail, "N");
        Center.AddObserver(good.Hear, "N");
        Center.PostNotification("N");
        Assert.Equal(["good N"], Told);
        // Two lines are logged: first which notification failed, then the exception itself.
        Assert.EndsWith("Exception raised during posting of notification N", lines[0]);
        Assert.Contains("on purpose", lines[1]);

        Center.AddObserver(bad.Fail, "M", null, rethrowInvocationExceptions: true);
        Center.AddObserver(good.Hear, "M");
        // With rethrowing on, the exception leaves PostNotification and the observers after it are
        // skipped, so Told still holds just "good N".
        Assert.Throws<InvalidOperationException>(() => Center.PostNotification("M"));
        Assert.Single(Told);
    }

    [Fact]
    public void A_post_for_the_main_thread_waits_for_its_frame_when_it_comes_from_another()
    {
        Center.AddObserver(HearStatic, "N");
        // On the main thread the post is delivered at once, before the call returns. From a worker
        // it is held until World.Step runs the next frame.
        Center.PostNotificationOnMainThread("N");
        Assert.Single(Told);
        Worker.Run(() => Center.PostNotificationOnMainThread("N"));
        Assert.Single(Told);
        World.Step();
        Assert.Equal(2, Told.Count);
    }
}
