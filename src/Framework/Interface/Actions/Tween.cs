/*
 * Turns points for a position, scale, rotation, colour, opacity, volume or number into actions
 * that animate it. Each factory splits its points into one curve of floats per component and hands
 * them to a TweenAction with two delegates: one reads the present state into a span, the other
 * writes computed values back to the target. Both delegates and the curves must use the same
 * component order, which the Store, Curves and Read helpers at the end keep in one place. The
 * factories only build actions; the target changes when the action is played.
 */
using System.Globalization;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Util;
using static Vantor.Ui.BezierAction;

namespace Vantor.Ui;

/// <summary>
/// Makes the actions that animate one thing along given points: the first is the start, the last the end, those between
/// pull the curve towards them; a single point with the duration 0 is set at once. For everyday motions there are shorter
/// forms: `MoveTo`, `ScaleTo`, `FadeIn`, `CountTo` and their like.
/// </summary>
public static class Tween
{
    /// <summary>
    /// useLocal picks the space for reading and writing alike, so that the present position and the
    /// given points are in the same coordinates.
    /// </summary>
    public static TweenAction Position(
        Transform thing,
        float duration,
        Vector3[] points,
        OffsetType offset = OffsetType.Absolute,
        bool useLocal = false
    ) =>
        new(
            duration,
            Curves(points),
            now => Store(useLocal ? thing.LocalPosition : thing.Position, now),
            values =>
            {
                if (useLocal)
                    thing.LocalPosition = new Vector3(values);
                else
                    thing.Position = new Vector3(values);
            },
            offset
        );

    /// <summary>Moves an interface object; positions are counted from where its anchors or its row put it.</summary>
    public static TweenAction Position(Box box, float duration, Vector2[] points, OffsetType offset = OffsetType.Absolute) =>
        new(duration, Curves(points), now => Store(box.Position, now), values => box.Position = new Vector2(values), offset);

    public static TweenAction Size(Box box, float duration, Vector2[] points, OffsetType offset = OffsetType.Absolute) =>
        new(duration, Curves(points), now => Store(box.Size, now), values => box.Size = new Vector2(values), offset);

    /// <summary>Scales a thing alike in all directions.</summary>
    public static TweenAction Scale(Transform thing, float duration, float[] points, OffsetType offset = OffsetType.Absolute) =>
        new(duration, [points], now => now[0] = thing.LocalScale.X, values => thing.LocalScale = new Vector3(values[0]), offset);

    /// <summary>
    /// Each axis has its own curve here. The overload with single numbers reads only X and writes
    /// it to all three axes, so with an unknown first point a scale of (1, 2, 1) begins there as
    /// (1, 1, 1).
    /// </summary>
    public static TweenAction Scale(Transform thing, float duration, Vector3[] points, OffsetType offset = OffsetType.Absolute) =>
        new(duration, Curves(points), now => Store(thing.LocalScale, now), values => thing.LocalScale = new Vector3(values), offset);

    /// <summary>Turns a thing. Points that are relative turn it further from where it is.</summary>
    public static TweenAction Rotation(
        Transform thing,
        float duration,
        Quaternion[] points,
        OffsetType offset = OffsetType.Absolute,
        bool useLocal = false
    ) =>
        new TurnAction(
            duration,
            [
                [.. points.Select(point => point.X)],
                [.. points.Select(point => point.Y)],
                [.. points.Select(point => point.Z)],
                [.. points.Select(point => point.W)],
            ],
            now => Store(useLocal ? thing.LocalRotation : thing.Rotation, now),
            values =>
            {
                if (useLocal)
                    thing.LocalRotation = ReadRotation(values);
                else
                    thing.Rotation = ReadRotation(values);
            },
            offset
        );

    /// <summary>Moves, scales and turns a thing through the states that other objects have now.</summary>
    public static TweenAction Pose(Transform thing, float duration, Transform[] points, OffsetType offset = OffsetType.Absolute)
    {
        // Ten curves, one for each number of a pose: 0 to 2 hold the world position, 3 to 5 the
        // local scale, 6 to 9 the world rotation.
        var poses = new float[10][];
        Span<float> pose = stackalloc float[10];
        for (var i = 0; i < poses.Length; i++)
            poses[i] = new float[points.Length];
        // ReadPose gives all ten numbers of one object, while a curve needs one number across all
        // objects, so the table is filled column by column. The objects are read here, once; if
        // they move later, the curves stay as they are.
        for (var point = 0; point < points.Length; point++)
        {
            ReadPose(points[point], pose);
            for (var i = 0; i < poses.Length; i++)
                poses[i][point] = pose[i];
        }
        return new TweenAction(
            duration,
            poses,
            now => ReadPose(thing, now),
            values =>
            {
                // The slices must match the offsets in ReadPose. The vector constructors take just
                // the first three numbers of the span they get.
                thing.Position = new Vector3(values);
                thing.LocalScale = new Vector3(values[3..]);
                thing.Rotation = ReadRotation(values[6..]);
            },
            offset
        );
    }

    /// <summary>Fades one graphic, one group with all that is in it, or one mesh with a transparent material.</summary>
    public static TweenAction Opacity(Component part, float duration, float[] points, OffsetType offset = OffsetType.Absolute)
    {
        // Only the ends are checked, and 0 is allowed; points between them may be negative, since
        // they only pull the curve. The check sees the points as given, before any offset is
        // applied, so a placeholder for an unknown point must not be negative either, and a
        // relative fade cannot be given a negative last point.
        if (points.Length > 0 && (points[0] < 0 || points[^1] < 0))
            throw new ArgumentException("Fade Actions must always start and end at an opacity above 0.");
        var (get, set) = OpacityOf(part);
        return new TweenAction(duration, [points], now => now[0] = get(), values => set(values[0]), offset);
    }

    /// <summary>
    /// Reads the opacity at the moment of the call. FadeOut calls this when its first step runs, to
    /// remember what it has to restore.
    /// </summary>
    internal static float GetOpacity(Component part) => OpacityOf(part).Get();

    /// <summary>
    /// Finds where a component keeps its opacity and returns a matching reader and writer. A mesh
    /// has it in the fourth number of its material's tint. The material is looked up once, here, so
    /// an action goes on changing that material even if the renderer is given another.
    /// </summary>
    static (Func<float> Get, Action<float> Set) OpacityOf(Component part)
    {
        switch (part)
        {
            case MeshRenderer { Material: var material }:
                // The tint is read afresh at each write and only W is replaced, so a colour
                // animation on the same material keeps its red, green and blue.
                return (() => GetTint(material).W, value => material.Set("tint", GetTint(material) with { W = value }));
            case Group group:
                return (() => group.Opacity, value => group.Opacity = value);
            case Graphic graphic:
                return (() => graphic.Opacity, value => graphic.Opacity = value);
        }
        // Past the assertion, an unknown component gets a reader that returns 0 and a writer that
        // does nothing.
        EngineLog.Assert(false, $"Unknown component for fading: {part}");
        return (static () => 0, static _ => { });
    }

    /// <summary>Colours a graphic or a mesh. Three curves (red, green, blue) leave its opacity alone, a fourth changes it too.</summary>
    public static TweenAction Tint(Component part, float duration, float[][] points, OffsetType offset = OffsetType.Absolute)
    {
        if (points.Length is not (0 or 3 or 4))
            throw new ArgumentException("Color Actions must have either 3 or 4 control point arrays.");
        // A component that is neither a mesh nor a graphic reads as opaque white, and its writer
        // below does nothing.
        Func<Vector4> get = part switch
        {
            MeshRenderer { Material: var material } => () => GetTint(material),
            Graphic graphic => () => graphic.Colour.ToVector(),
            _ => static () => Vector4.One,
        };
        Action<Vector4> set = part switch
        {
            MeshRenderer { Material: var material } => value => material.Set("tint", value),
            Graphic graphic => value => graphic.Colour = new Colour(value.X, value.Y, value.Z, value.W),
            _ => static _ => { },
        };
        return new TweenAction(
            duration,
            points,
            now =>
            {
                // The span has a place for each curve, so with three curves the opacity is not
                // read as a start value. The writer below then fetches the current opacity at
                // every step, which lets a fade run on the same part at the same time.
                var colour = get();
                for (var i = 0; i < now.Length; i++)
                    now[i] = colour[i];
            },
            values => set(new Vector4(new Vector3(values), values.Length == 4 ? values[3] : get().W)),
            offset
        );
    }

    /// <summary>
    /// Colours always give four curves, so this overload animates the opacity too. To leave it
    /// alone, pass three curves of floats to the other overload.
    /// </summary>
    public static TweenAction Tint(Component part, float duration, Colour[] points, OffsetType offset = OffsetType.Absolute) =>
        Tint(
            part,
            duration,
            [
                [.. points.Select(point => point.R)],
                [.. points.Select(point => point.G)],
                [.. points.Select(point => point.B)],
                [.. points.Select(point => point.A)],
            ],
            offset
        );

    public static TweenAction Fill(Picture picture, float duration, float[] points, OffsetType offset = OffsetType.Absolute)
    {
        if (points.Length > 0 && (points[0] < 0 || points[^1] < 0))
            throw new ArgumentException("Fill Actions must always start and end at a fill above 0.");
        return new TweenAction(duration, [points], now => now[0] = picture.Fill, values => picture.Fill = values[0], offset);
    }

    /// <summary>
    /// Unlike Opacity and Fill, this does not check the points.
    /// </summary>
    public static TweenAction Volume(AudioSource source, float duration, float[] points, OffsetType offset = OffsetType.Absolute) =>
        new(duration, [points], now => now[0] = source.Volume, values => source.Volume = values[0], offset);

    /// <summary>
    /// Changes a whole number that a text shows. `format` is what stands around it, with {0} for the number; `style` is the
    /// number's own format, such as N0.
    /// </summary>
    public static TweenAction Number(
        Text text,
        float duration,
        float[] points,
        string? format = null,
        string style = "",
        OffsetType offset = OffsetType.Absolute
    )
    {
        // A fixed culture keeps reading and writing the same whatever the user's system is set to.
        var culture = CultureInfo.GetCultureInfo("en-US");
        var start = offset == OffsetType.FirstPointUnknown ? 0 : points[0];
        // Numbers are rounded towards the end, so that it is reached a moment before the time is up.
        var roundUp = start < points[^1];
        // The number last written. It begins as null, which equals no number, so the first value
        // is always written.
        long? shown = null;
        return new TweenAction(
            duration,
            [points],
            now =>
            {
                // A failed parse sets number to 0. This style accepts a sign and blanks around the
                // digits, but no thousands separators or other words.
                if (!int.TryParse(text.Value, NumberStyles.Integer, culture, out var number))
                    EngineLog.Write(LogLevel.Info, $"\"{text.Value}\" is not a whole number; counting begins at 0.");
                now[0] = number;
            },
            values =>
            {
                // Counting from 0 to 10, a value of 9.2 already shows 10; counting from 10 to 0, a
                // value of 0.8 already shows 0.
                var number = (long)(roundUp ? MathF.Ceiling(values[0]) : MathF.Floor(values[0]));
                // The curve moves in fractions, so many steps give the same whole number; the text
                // is set only when that number changes.
                if (number == shown)
                    return;
                shown = number;
                var written = number.ToString(style, culture);
                text.Value = format == null ? written : StringUtil.SafeFormat(format, written);
            },
            offset
        );
    }

    /// <summary>
    /// The name must be the same as in the Set calls of OpacityOf and Tint.
    /// </summary>
    static Vector4 GetTint(Material material) => material.Get("tint", Vector4.One);

    /// <summary>
    /// The four components are interpolated separately, so between the points they no longer form a
    /// unit quaternion. Halfway from no turn to 90 degrees about Z they are about (0, 0, 0.354,
    /// 0.854), with length 0.924; normalizing gives (0, 0, 0.383, 0.924), a turn of 45 degrees.
    /// </summary>
    static Quaternion ReadRotation(ReadOnlySpan<float> values) =>
        Quaternion.Normalize(new Quaternion(values[0], values[1], values[2], values[3]));

    /// <summary>
    /// Needs room for ten numbers, in the order that Pose relies on when it writes them back.
    /// </summary>
    static void ReadPose(Transform thing, Span<float> pose)
    {
        Store(thing.Position, pose);
        Store(thing.LocalScale, pose[3..]);
        Store(thing.Rotation, pose[6..]);
    }

    static void Store(Vector2 vector, Span<float> into) => (into[0], into[1]) = (vector.X, vector.Y);

    static void Store(Vector3 vector, Span<float> into) => (into[0], into[1], into[2]) = (vector.X, vector.Y, vector.Z);

    static void Store(Quaternion turn, Span<float> into) => (into[0], into[1], into[2], into[3]) = (turn.X, turn.Y, turn.Z, turn.W);

    /// <summary>
    /// Regroups points by coordinate: (0, 1) and (10, 3) become the curves [0, 10] and [1, 3].
    /// </summary>
    static float[][] Curves(Vector2[] points) =>
        [
            [.. points.Select(point => point.X)],
            [.. points.Select(point => point.Y)],
        ];

    static float[][] Curves(Vector3[] points) =>
        [
            [.. points.Select(point => point.X)],
            [.. points.Select(point => point.Y)],
            [.. points.Select(point => point.Z)],
        ];
}
