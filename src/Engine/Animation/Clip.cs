using System.Collections;

namespace Vantor.Engine;

/// <summary>
/// Values that change over time, and moments at which something is called. One clip can serve many objects.
/// <code>
/// new Clip(.4f)
/// {
///     { "Card", Change.Scale, (0, .7f), (.25f, 1.05f), (.4f, 1) },
///     { "Card", Change.Opacity, (0, 0), (.2f, 1) },
///     { .4f, "FinishedOpening" },
/// }
/// </code>
/// </summary>
public sealed class Clip(float length, bool loops = false) : IEnumerable
{
    internal readonly record struct Track(string Path, Change Change, Curve Curve);

    internal readonly record struct Moment(float Time, string Message, object? Argument);

    internal readonly List<Track> Tracks = [];
    internal readonly List<Moment> Moments = [];

    public float Length => length;
    public bool Loops => loops;

    /// <summary>Values of an object by its name below the animated one; "" is the animated one itself.</summary>
    public void Add(string thing, Change change, params ReadOnlySpan<(float Time, float Value)> keys)
    {
        var curve = new CurveKey[keys.Length];
        for (var i = 0; i < keys.Length; i++)
            curve[i] = new CurveKey(keys[i].Time, keys[i].Value);
        Add(thing, change, new Curve(curve));
    }

    public void Add(string thing, Change change, Curve curve) => Tracks.Add(new Track(thing, change, curve));

    /// <summary>Calls the method of that name on the components of the animated object.</summary>
    public void Add(float time, string message, object? argument = null) => Moments.Add(new Moment(time, message, argument));

    IEnumerator IEnumerable.GetEnumerator() => Tracks.GetEnumerator();
}
