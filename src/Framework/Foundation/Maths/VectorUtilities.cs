using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;
using Vantor.Engine;

namespace Vantor.Util;

public static class VectorUtilities
{
    /// <summary>Whether a camera sees a point. One on the border counts as outside.</summary>
    public static bool IsInCameraFrustum(Vector3 point, Camera camera) =>
        camera.WorldToViewport(point) is { X: > 0 and < 1, Y: > 0 and < 1, Z: var depth } && depth > camera.Near && depth < camera.Far;

    /// <summary>
    /// Whether a point is in view from a place that has no camera. The view is along its z axis, with a vertical field of view
    /// in degrees.
    /// </summary>
    public static bool IsInFrustum(
        Vector3 point,
        Vector3 frustumPosition,
        Quaternion frustumRotation,
        Vector3 frustumScale,
        float fov,
        float aspectRatio,
        float nearPlane,
        float farPlane
    )
    {
        var local = Vector3.Transform(point - frustumPosition, Quaternion.Inverse(frustumRotation)) / frustumScale;
        var halfHeight = local.Z * MathF.Tan(fov * Maths.ToRadians / 2);
        return local.Z > nearPlane
            && local.Z < farPlane
            && MathF.Abs(local.Y) < halfHeight
            && MathF.Abs(local.X) < halfHeight * aspectRatio;
    }

    public static float DistanceFromPointToSegment(Vector3 s1, Vector3 s2, Vector3 p)
    {
        var segment = s2 - s1;
        var length = segment.LengthSquared();
        var t = Maths.Approximately(length, 0) ? 0 : Math.Clamp(Vector3.Dot(p - s1, segment) / length, 0, 1);
        return Vector3.Distance(p, s1 + segment * t);
    }

    /// <summary>Where the endless lines through the first two and the last two points meet; null when they are parallel.</summary>
    public static Vector2? FindIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4)
    {
        var (u, w) = (p1 - p2, p3 - p4);
        var denominator = Cross(u, w);
        return Maths.Approximately(denominator, 0) ? null : (Cross(p1, p2) * w - Cross(p3, p4) * u) / denominator;

        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }

    /// <summary>Reads a vector: numbers separated by commas, blanks or both. More than are needed may follow.</summary>
    public static bool TryParse([NotNullWhen(true)] string? text, out Vector3 vector)
    {
        var read = TryParse(text, 3, out var numbers);
        vector = read ? new Vector3(numbers) : default;
        return read;
    }

    public static bool TryParse([NotNullWhen(true)] string? text, out Vector2 vector)
    {
        var read = TryParse(text, 2, out var numbers);
        vector = read ? new Vector2(numbers) : default;
        return read;
    }

    /// <summary>Reads a number, written in any style, alike on every device.</summary>
    public static bool TryParseFloat([NotNullWhen(true)] string? text, out float number) =>
        float.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out number)
        && (float.IsFinite(number) || !text.AsSpan().ContainsAnyInRange('0', '9'));

    /// <summary>The vector after a quarter turn clockwise.</summary>
    public static Vector2 Perpendicular(Vector2 v) => new(v.Y, -v.X);

    /// <summary>Whether two vectors are nearly equal. The precision is that of the squared distance.</summary>
    public static bool CompareEquality(Vector3 a, Vector3 b, float precision) => Vector3.DistanceSquared(a, b) < precision;

    public static Vector2 Clamp01(Vector2 point) => Vector2.Clamp(point, Vector2.Zero, Vector2.One);

    static bool TryParse(string? text, int count, out float[] numbers)
    {
        numbers = new float[count];
        var pieces = text?.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries) ?? [];
        if (pieces.Length < count)
            return false;
        for (var i = 0; i < count; i++)
            if (!TryParseFloat(pieces[i], out numbers[i]))
                return false;
        return true;
    }
}
