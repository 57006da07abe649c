using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>
/// What an eye sees: a camera's, a mirrored one's, or the sun's when it draws shadows. World axes are left-handed, z ahead.
/// </summary>
public sealed class View
{
    readonly Vector4[] planes = new Vector4[6],
        coveredPlanes = new Vector4[4];
    bool isCovered;
    Quaternion rotation;
    Matrix4x4 projection;

    public Vector3 Position { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }
    public Vector3 Forward { get; private set; }
    public float FieldOfView { get; private set; }
    public Matrix4x4 ToClip { get; private set; }

    public void Set(Camera camera)
    {
        var projection = camera.Orthographic
            ? Level(camera.OrthographicSize * camera.Aspect, camera.OrthographicSize, camera.Near, camera.Far)
            : Perspective(camera.FieldOfView, camera.Aspect, camera.Near, camera.Far);
        Set(camera.Transform.Position, camera.Transform.Rotation, projection);
        FieldOfView = camera.FieldOfView;
    }

    public void Set(Vector3 position, Quaternion rotation, in Matrix4x4 projection)
    {
        (this.rotation, this.projection, Position) = (rotation, projection, position);
        (Right, Up, Forward) = (
            Vector3.Transform(Vector3.UnitX, rotation),
            Vector3.Transform(Vector3.UnitY, rotation),
            Vector3.Transform(Vector3.UnitZ, rotation)
        );
        SetMatrix(Matrix4x4.CreateTranslation(-position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(rotation)) * projection);
    }

    /// <summary>The same view from another place.</summary>
    public void Set(View other, Vector3 position)
    {
        FieldOfView = other.FieldOfView;
        Set(position, other.rotation, other.projection);
    }

    /// <summary>
    /// The same view mirrored at a level surface, as water shows it. The picture is upright; read it with v turned round.
    /// </summary>
    public void SetMirrored(View seen, float height)
    {
        Position = seen.Position with { Y = 2 * height - seen.Position.Y };
        (Right, Up, Forward) = (seen.Right, seen.Up, seen.Forward with { Y = -seen.Forward.Y });
        FieldOfView = seen.FieldOfView;
        // Mirroring the world and turning the picture upside down keeps every triangle's front in front.
        SetMatrix(
            Matrix4x4.CreateScale(1, -1, 1) * Matrix4x4.CreateTranslation(0, 2 * height, 0) * seen.ToClip * Matrix4x4.CreateScale(1, -1, 1)
        );
    }

    public bool Sees(Sphere sphere)
    {
        foreach (ref readonly var plane in planes.AsSpan())
            if (plane.X * sphere.Center.X + plane.Y * sphere.Center.Y + plane.Z * sphere.Center.Z + plane.W < -sphere.Radius)
                return false;
        return true;
    }

    /// <summary>Whether a sphere lies wholly behind the part of the picture that was given to `Cover`.</summary>
    public bool IsCovered(Sphere sphere)
    {
        if (!isCovered)
            return false;
        foreach (ref readonly var plane in coveredPlanes.AsSpan())
            if (Vector4.Dot(plane, new Vector4(sphere.Center, 1)) < sphere.Radius)
                return false;
        return true;
    }

    /// <summary>
    /// Tells that nobody will see a part of the picture, until the view is set anew: its left, bottom, right and top in 0..1.
    /// </summary>
    public void Cover(Vector4 part)
    {
        var (x, y, _, w) = Rows;
        part = part * 2 - Vector4.One;
        (coveredPlanes[0], coveredPlanes[1], coveredPlanes[2], coveredPlanes[3]) = (
            Scaled(x - part.X * w),
            Scaled(y - part.Y * w),
            Scaled(part.Z * w - x),
            Scaled(part.W * w - y)
        );
        isCovered = true;
    }

    (Vector4 X, Vector4 Y, Vector4 Z, Vector4 W) Rows =>
        (
            new Vector4(ToClip.M11, ToClip.M21, ToClip.M31, ToClip.M41),
            new Vector4(ToClip.M12, ToClip.M22, ToClip.M32, ToClip.M42),
            new Vector4(ToClip.M13, ToClip.M23, ToClip.M33, ToClip.M43),
            new Vector4(ToClip.M14, ToClip.M24, ToClip.M34, ToClip.M44)
        );

    /// <summary>The plane with a normal of length 1, so that it measures distances.</summary>
    static Vector4 Scaled(Vector4 plane) => plane / plane.AsVector3().Length();

    void SetMatrix(in Matrix4x4 m)
    {
        ToClip = m;
        isCovered = false;
        var (x, y, z, w) = Rows;
        (planes[0], planes[1], planes[2], planes[3], planes[4], planes[5]) = (w + x, w - x, w + y, w - y, w + z, w - z);
        for (var i = 0; i < 6; i++)
            planes[i] = Scaled(planes[i]);
    }

    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var f = 1 / MathF.Tan(fieldOfView * Maths.ToRadians / 2);
        return new Matrix4x4(
            f / aspect,
            0,
            0,
            0,
            0,
            f,
            0,
            0,
            0,
            0,
            (far + near) / (far - near),
            1,
            0,
            0,
            -2 * far * near / (far - near),
            0
        );
    }

    /// <summary>An orthographic view, of that many units to each side.</summary>
    public static Matrix4x4 Level(float halfWidth, float halfHeight, float near, float far) =>
        new(1 / halfWidth, 0, 0, 0, 0, 1 / halfHeight, 0, 0, 0, 0, 2 / (far - near), 0, 0, 0, -(far + near) / (far - near), 1);
}
