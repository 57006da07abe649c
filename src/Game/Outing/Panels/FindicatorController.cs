/*
 * Draws a distance gauge that runs in one of two modes, aiming or following a lure or fish, and
 * keeps two number labels under its marker. The Show methods only choose the mode and icon; the
 * marker moves when SetReticlePosition or SetFishPosition stores new values, which Paint then
 * turns into places on the track. ShowAiming must come before the others, as it alone sets the
 * distance that the full track stands for. While aiming, Paint lets AccuracyDisplayer lay its
 * coloured band over the same track.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The strip that shows how far lure or fish is from the boat, how deep it is, and while aiming where a cast would land.</summary>
public sealed class FindicatorController : Graphic
{
    const float TrackHeight = 16;
    const float MarkerRadius = 36;
    const float FeetInMetre = 3.28084f;

    readonly Pill distanceLabel = new("", fill: Palette.Cream, ink: Palette.Ink, height: 52);
    readonly Pill depthLabel = new("", height: 52);
    readonly Row labels = new(8);
    /// <summary>
    /// Paint ignores marksAim while aims is set, so ShowAiming can leave it as it was.
    /// </summary>
    bool aims,
        marksAim;
    /// <summary>
    /// Kept apart from Distance, which SetFishPosition overwrites, so that the aimed spot can still
    /// be marked while the lure flies.
    /// </summary>
    float aimed;
    /// <summary>
    /// Starts at 1 because Paint divides by it, even if no cast area has been given yet.
    /// </summary>
    float maxDistance = 1;
    Sprite marker = Icons.Lure;
    (bool Imperial, int Distance, int Depth, bool AtSurface)? shown;

    public AccuracyDisplayer AccuracyDisplayer { get; } = new();

    /// <summary>The distance from the boat that the marker shows, in metres.</summary>
    public float Distance { get; private set; }
    public float Depth { get; private set; }

    FindicatorController() { }

    /// <summary>
    /// The constructor is private, so a strip from here has its labels attached, is on the canvas
    /// and starts hidden.
    /// </summary>
    public static FindicatorController Build(Canvas canvas)
    {
        var strip = new FindicatorController
        {
            Name = "Findicator",
            At = Place.Top(38, -40),
            Size = new(720, 80),
        };
        strip.labels.Children.Add([strip.distanceLabel, strip.depthLabel]);
        strip.Children.Add(strip.labels);
        canvas.Children.Add(strip);
        strip.Hide();
        return strip;
    }

    public void Hide() => Shown = false;

    public void ShowAiming(LakeCastArea area, float target)
    {
        (Shown, aims, maxDistance) = (true, true, area.MaxDistance);
        depthLabel.Shown = false;
        AccuracyDisplayer.SetCastArea(area);
        SetReticlePosition(target);
    }

    /// <summary>Shows the lure on the strip. While it flies, the strip still marks where the cast was aimed.</summary>
    public void ShowLure(bool inFlight = false) => Show(Icons.Lure, inFlight);

    public void ShowFish() => Show(Icons.Fish, withAim: false);

    /// <summary>
    /// Leaves Distance and Depth alone: the marker stays at its last place until SetFishPosition is
    /// called. The depth label is hidden for as long as the aim is marked.
    /// </summary>
    void Show(Sprite what, bool withAim)
    {
        Shown = true;
        aims = false;
        marker = what;
        marksAim = withAim;
        depthLabel.Shown = !withAim;
    }

    public void SetReticlePosition(float distanceInMeters)
    {
        AccuracyDisplayer.SetDistance(distanceInMeters);
        (aimed, Distance, Depth) = (distanceInMeters, distanceInMeters, 0);
        SetLabels();
    }

    /// <summary>Moves the marker to a distance and a depth, which is negative above the water.</summary>
    public void SetFishPosition(float distanceInMeters, float depthInMeters)
    {
        (Distance, Depth) = (distanceInMeters, depthInMeters);
        SetLabels();
    }

    /// <summary>
    /// Works in whole feet, cut off, or in rounded tenths of a metre: 12.34 m gives 40 and "40 ft",
    /// or 123 and "12.3M".
    /// </summary>
    void SetLabels()
    {
        var imperial = Units.Imperial;
        var (distance, depth) = imperial
            ? ((int)(Distance * FeetInMetre), (int)(Depth * FeetInMetre))
            : ((int)MathF.Round(Distance * 10), (int)MathF.Round(Depth * 10));
        // In feet, anything less than a foot above or below the water counts as the surface, since
        // the cast cuts towards zero; in metres the limit is 1 cm.
        var atSurface = imperial ? depth == 0 : MathF.Abs(Depth) < .01f;
        // Text is written only when a displayed value changes. The unit is part of the comparison,
        // so switching units rewrites the labels even if nothing moved.
        if (shown == (imperial, distance, depth, atSurface))
            return;
        shown = (imperial, distance, depth, atSurface);
        WriteLength(distanceLabel.Text, distance, imperial, "");
        if (atSurface)
            depthLabel.Text.Value = imperial ? "0 ft" : "0M";
        else
            WriteLength(depthLabel.Text, Math.Abs(depth), imperial, Depth > 0 ? " ▼" : " ▲");
    }

    /// <summary>Writes a length, which is given in feet or in tenths of a metre.</summary>
    static void WriteLength(Text label, int length, bool imperial, string arrow)
    {
        Span<char> words = stackalloc char[16];
        (imperial ? length : length / 10f).TryFormat(words, out var digits, imperial ? "0" : "0.0");
        // The unit and arrow go right behind the digits in the same stack buffer, so no string is
        // built for the number.
        words[digits..].TryWrite($"{(imperial ? " ft" : "M")}{arrow}", out var rest);
        label.Write(words[..(digits + rest)]);
    }

    protected override void Paint(Painter painter, Area area)
    {
        painter.DarkPanel(area, area.Height / 2);
        painter.Draw(Icons.Boat, new Area(area.Left + 22, area.Center.Y - 22, 44, 44), Palette.Cream);
        var track = new Area(area.Left + 92, area.Center.Y - TrackHeight / 2, area.Width - 132, TrackHeight);
        painter.Hollow(track, TrackHeight / 2, onPaper: false, outline: false);
        for (var i = 0; i <= 8; i++)
            painter.Fill(
                new Area(track.Left + track.Width * i / 8 - 1.5f, track.Bottom - 14, 3, i % 2 == 0 ? 10 : 6),
                1.5f,
                Palette.Mist.WithAlpha(.7f)
            );
        if (aims)
            AccuracyDisplayer.Paint(painter, track);
        // Clamped, so a fish beyond the farthest cast keeps its marker at the track's end while
        // the label still tells the true distance.
        var at = track.Left + track.Width * Maths.Clamp01(Distance / maxDistance);
        if (!aims)
            painter.Fill(
                new Area(track.Left, track.Bottom + 3, MathF.Max(TrackHeight - 6, at - track.Left), TrackHeight - 6),
                TrackHeight / 2 - 3,
                Palette.Mist.WithAlpha(.75f)
            );
        if (marksAim && !aims)
        {
            var aim = new Vector2(track.Left + track.Width * Maths.Clamp01(aimed / maxDistance), area.Center.Y);
            painter.Disc(aim, 24, Face.Cream, lip: 3);
            painter.Draw(Icons.Target, Area.Around(aim, new Vector2(30)), Palette.Ink);
        }
        var center = new Vector2(at, area.Center.Y);
        painter.Disc(center, MarkerRadius, aims ? Face.Cream : Face.Orange, lip: 5);
        painter.Draw(aims ? Icons.Target : marker, new Area(center.X - 22, center.Y - 22, 44, 44), aims ? Palette.Ink : Palette.Cream);
        // The labels follow the marker, as an offset from the strip's middle.
        labels.Box.Position = new(at - area.Center.X, -74);
    }
}

/// <summary>
/// The band on the strip where a cast at the aimed distance can land: short in yellow, on target in green, too far in red.
/// </summary>
public sealed class AccuracyDisplayer
{
    float maxRodDistance = 1,
        maxLakeDistance = 1,
        minLakeDistance;
    float accuracyModifier,
        targetRadius,
        distance;

    /// <summary>
    /// The strip never calls this itself; until it is called the reach is 1 and the green part has
    /// no radius.
    /// </summary>
    public void SetRod(Rod rod) =>
        (maxRodDistance, accuracyModifier, targetRadius) = (rod.MaxDistance, rod.AccuracyModifier, rod.TargetRadius);

    /// <summary>
    /// The nearest cast is given as a share of the farthest: 60 m with a share of .2 gives 12 m.
    /// </summary>
    public void SetCastArea(LakeCastArea area) =>
        (maxLakeDistance, minLakeDistance) = (area.MaxDistance, area.MaxDistance * area.MinSecretHotspotDistance);

    public void SetDistance(float aimed) => distance = aimed;

    /// <summary>The green part of the band, in shares of the way from the nearest to the farthest cast.</summary>
    public (float From, float To) GreenPart
    {
        get
        {
            // The shorter of rod and lake limits the cast. The modifier then pulls both ends
            // towards the aim: from 10 and 50 with an aim of 30 and a modifier of .5 they become
            // 20 and 40.
            var farthest = MathF.Min(maxRodDistance, maxLakeDistance);
            var (near, far) = (Maths.Lerp(minLakeDistance, distance, accuracyModifier), Maths.Lerp(farthest, distance, accuracyModifier));
            var at = Maths.InverseLerp(near, far, distance);
            // Half the target radius as a share of that narrowed span: a radius of 4 over 20 gives
            // .1. If the ends meet, 1 stands in and avoids dividing by zero.
            var half = far > near ? targetRadius / (far - near) / 2 : 1;
            // The modifier also widens the green towards both ends: .4 to .6 becomes .2 to .8 at
            // .5.
            return (Maths.Lerp(Maths.Clamp01(at - half), 0, accuracyModifier), Maths.Lerp(Maths.Clamp01(at + half), 1, accuracyModifier));
        }
    }

    public void Paint(Painter painter, Area track)
    {
        // The band uses the marker's scale, where the full track is the lake's farthest cast. With
        // 60 m, a nearest cast of 12 and a rod reaching 45, it runs from 20% to 75% of the track.
        var left = track.Left + track.Width * minLakeDistance / maxLakeDistance;
        var width = track.Left + track.Width * MathF.Min(maxRodDistance, maxLakeDistance) / maxLakeDistance - left;
        var (from, to) = GreenPart;
        Part(0, from, Face.Gold);
        Part(to, 1, Face.Red);
        Part(from, to, Face.Green);

        void Part(float start, float end, Face face)
        {
            // A part without width is skipped, such as the yellow one when green starts at 0.
            if (end > start)
                painter.Fill(new Area(left + width * start, track.Bottom + 2, width * (end - start), track.Height - 4), 4, face.Colours);
        }
    }
}
