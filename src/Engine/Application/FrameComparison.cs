using Vantor.Engine.Graphics;

namespace Vantor.Engine;

/// <summary>
/// Variants of a scene that a benchmark compares after its first measurement. They take turns of a few frames, so
/// that whatever else the machine does weighs on all alike.
/// </summary>
public sealed class FrameComparison
{
    const int Rounds = 15,
        FramesOfTurn = 8;

    /// <summary>Frames at the start of a turn that are not counted, because they still pay for the change.</summary>
    const int Settling = 2;

    static readonly List<(string Name, Action Apply)> Variants = [];

    readonly List<double>[] milliseconds = [.. Variants.Select(_ => new List<double>())];
    readonly long[] triangles = new long[Variants.Count];
    TimeSpan turnBegan;
    int frame;

    static FrameComparison() => FreshStart.Add(Variants.Clear);

    internal FrameComparison() { }

    /// <summary>Sets the variants to compare; a scene calls it when it is built, and so replaces those of the scene before.</summary>
    public static void Offer(IEnumerable<(string Name, Action Apply)> variants)
    {
        Variants.Clear();
        Variants.AddRange(variants);
    }

    /// <summary>Counts a frame that has just ended. False once the result is printed.</summary>
    internal bool Count()
    {
        if (Variants.Count == 0)
            return false;
        var (turn, inTurn) = Math.DivRem(frame++, Settling + FramesOfTurn + 1);
        var variant = turn % Variants.Count;
        if (turn == Rounds * Variants.Count)
        {
            Print();
            return false;
        }
        if (inTurn == 0)
            Variants[variant].Apply();
        else if (inTurn == Settling)
            turnBegan = Environment.CpuUsage.TotalTime;
        else if (inTurn > Settling)
            triangles[variant] += Gpu.Triangles;
        if (inTurn == Settling + FramesOfTurn)
            milliseconds[variant].Add((Environment.CpuUsage.TotalTime - turnBegan).TotalMilliseconds / FramesOfTurn);
        return true;
    }

    void Print()
    {
        Console.WriteLine("processor time of a frame on all cores, and against the line before:");
        for (var i = 0; i < Variants.Count; i++)
        {
            var change =
                i == 0 ? "" : $"{Median(milliseconds[i].Zip(milliseconds[i - 1], (now, before) => now / before - 1)):+0.0 %;-0.0 %}";
            Console.WriteLine(
                $"  {Variants[i].Name, -40} {Median(milliseconds[i]), 6:0.0} ms {change, 8} {triangles[i] / (Rounds * FramesOfTurn), 9:#,0} triangles"
            );
        }
    }

    static double Median(IEnumerable<double> ofRounds) => ofRounds.Order().ElementAt(Rounds / 2);
}
