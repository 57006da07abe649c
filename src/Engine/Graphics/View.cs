using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>
/// What an eye sees: a camera's, a mirrored one's, or the sun's when it draws shadows. World axes are left-handed, z ahead.
/// </summary>
public sealed class View
{
    readonly Vector4[] planes = new Vector4[6];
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

    void SetMatrix(in Matrix4x4 m)
    {
        ToClip = m;
        var (x, y, z, w) = (
            new Vector4(m.M11, m.M21, m.M31, m.M41),
            new Vector4(m.M12, m.M22, m.M32, m.M42),
            new Vector4(m.M13, m.M23, m.M33, m.M43),
            new Vector4(m.M14, m.M24, m.M34, m.M44)
        );
        (planes[0], planes[1], planes[2], planes[3], planes[4], planes[5]) = (w + x, w - x, w + y, w - y, w + z, w - z);
        for (var i = 0; i < 6; i++)
            planes[i] /= new Vector3(planes[i].X, planes[i].Y, planes[i].Z).Length();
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
