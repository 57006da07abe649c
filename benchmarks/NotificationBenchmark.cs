/*
 * Times a post to a notification center with a hundred observers of one name. Heard posts that
 * name and reaches them all; Unheard posts another, for which Register added nobody.
 */
using BenchmarkDotNet.Attributes;
using Vantor.Util;

namespace Halvik.Benchmarks;

/// <summary>A post that 100 observers hear, and one that none of them wants.</summary>
[MemoryDiagnoser]
public class NotificationBenchmark
{
    sealed class Listener
    {
        int heard;

        public void Hear(Notification note) => heard++;
    }

    readonly Listener[] listeners = [.. Enumerable.Range(0, 100).Select(_ => new Listener())];
    /// <summary>
    /// A center of its own, so that no other observers are counted.
    /// </summary>
    readonly NotificationCenter center = new();

    [GlobalSetup]
    public void Register()
    {
        foreach (var listener in listeners)
            center.AddObserver(listener.Hear, "GameFishCaught");
    }

    [Benchmark]
    public void Heard() => center.PostNotification("GameFishCaught", this);

    [Benchmark]
    public void Unheard() => center.PostNotification("GameStarted", this);
}
