using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantor.Engine;

/// <summary>
/// What mouse and keyboard did, handed to the game in order and with one press or release a frame, so that none is lost
/// however short it was. Times are seconds on the devices' clock.
/// </summary>
public sealed class InputQueue
{
    enum Kind
    {
        Move,
        Button,
        Wheel,
        Key,
        Text,
    }

    readonly record struct Entry(
        Kind Kind,
        double Time,
        Vector2 Position = default,
        bool IsDown = false,
        float Notches = 0,
        Key Key = Key.None,
        string Text = ""
    );

    /// <summary>The least time between two points of the trail, in seconds. Some mice report thousands of times a second.</summary>
    const double TrailSpacing = .004;

    readonly Queue<Entry> entries = new();
    readonly List<PointerSample> trail = [];

    /// <summary>The keys that are held. One that the keyboard has twice, such as Shift, can be in here twice.</summary>
    readonly List<Key> heldKeys = [];
    Vector2 position;
    bool isHeld;
    double time,
        nextSample;

    public void Move(Vector2 to, double at) => entries.Enqueue(new(Kind.Move, at, Position: to));

    public void SetButton(bool down, double at) => entries.Enqueue(new(Kind.Button, at, IsDown: down));

    public void TurnWheel(float notches, double at) => entries.Enqueue(new(Kind.Wheel, at, Notches: notches));

    public void SetKey(Key key, bool down, double at) => entries.Enqueue(new(Kind.Key, at, IsDown: down, Key: key));

    public void Type(string text, double at) => entries.Enqueue(new(Kind.Text, at, Text: text));

    /// <summary>Whether a press or release waits.</summary>
    public bool HasChanges => entries.Any(IsChange);

    static bool IsChange(Entry entry) => entry.Kind is Kind.Button or Kind.Key;

    /// <summary>
    /// Fills `Pointer` and `Keys` with all that happened up to the next press or release, and returns until when that was. `now` is when the
    /// frame began, with the last picture on the screen.
    /// </summary>
    public double FeedFrame(double now)
    {
        trail.Clear();
        var typed = "";
        var wheel = 0f;
        var from = position;
        var changed = false;
        while (!changed && entries.TryPeek(out var entry))
        {
            // A drag is seen to its end before its release, and a text reaches its field before a click leaves that.
            if (entry.Kind == Kind.Button && (typed != "" || isHeld && position != from))
                break;
            entries.Dequeue();
            time = Math.Max(time, entry.Time);
            changed = IsChange(entry);
            switch (entry.Kind)
            {
                case Kind.Move:
                    MoveTo(entry.Position);
                    break;
                case Kind.Button:
                    (isHeld, nextSample) = (entry.IsDown, 0);
                    break;
                case Kind.Wheel:
                    wheel += entry.Notches;
                    break;
                case Kind.Key when entry.IsDown:
                    heldKeys.Add(entry.Key);
                    break;
                case Kind.Key:
                    heldKeys.Remove(entry.Key);
                    break;
                case Kind.Text:
                    typed += entry.Text;
                    break;
            }
        }
        if (!changed && entries.Count == 0)
            time = Math.Max(time, now);
        Keys.Feed(CollectionsMarshal.AsSpan(heldKeys), typed);
        Pointer.Feed(position, isHeld, wheel, time, now, CollectionsMarshal.AsSpan(trail));
        return time;
    }

    void MoveTo(Vector2 next)
    {
        if (next != position && time >= nextSample)
        {
            trail.Add(new(position, time));
            nextSample = time + TrailSpacing;
        }
        position = next;
    }
}
