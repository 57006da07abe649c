using System.Numerics;

namespace Vantor.Engine;

public readonly record struct Pose(Vector3 Position, Quaternion Rotation, Vector3 Scale);

/// <summary>Where an object is. World axes: x right, y up, z away from the viewer; yaw turns clockwise seen from above.</summary>
public sealed class Transform(SceneObject owner)
{
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 toWorld = Matrix4x4.Identity;
    bool stale = true;

    /// <summary>The place in the parent's space. For interface objects it is that of the pivot, counted from the parent's pivot.</summary>
    public Vector3 LocalPosition
    {
        get
        {
            owner.BoxOrNull?.FinishLayout();
            return localPosition;
        }
        set
        {
            owner.BoxOrNull?.MovedTo(new Vector2(value.X, value.Y));
            localPosition = value;
            MarkMoved();
        }
    }
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            MarkMoved();
        }
    }
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            MarkMoved();
        }
    }

    public Vector3 Position
    {
        get => Parent == null ? LocalPosition : ToWorld.Translation;
        set => LocalPosition = Parent?.InverseTransformPoint(value) ?? value;
    }

    public Quaternion Rotation
    {
        get => Parent == null ? localRotation : Parent.Rotation * localRotation;
        set => LocalRotation = Parent == null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    /// <summary>The scale in world space; exact while no rotated parent is scaled unevenly.</summary>
    public Vector3 WorldScale => Parent == null ? localScale : Parent.WorldScale * localScale;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Matrix4x4 ToWorld
    {
        get
        {
            owner.BoxOrNull?.FinishLayout();
            if (stale)
            {
                var local = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
                local.Translation = localPosition;
                toWorld = Parent == null ? local : local * Parent.ToWorld;
                stale = false;
            }
            return toWorld;
        }
    }

    public Pose WorldPose
    {
        get => new(Position, Rotation, WorldScale);
        set
        {
            Position = value.Position;
            Rotation = value.Rotation;
            var above = Parent?.WorldScale ?? Vector3.One;
            LocalScale = new Vector3(Divide(value.Scale.X, above.X), Divide(value.Scale.Y, above.Y), Divide(value.Scale.Z, above.Z));
            static float Divide(float a, float b) => b == 0 ? 0 : a / b;
        }
    }

    Transform? Parent => owner.Parent?.Transform;

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformPoint(Vector3 world) =>
        Matrix4x4.Invert(ToWorld, out var back) ? Vector3.Transform(world, back) : Vector3.Zero;

    public void LookAt(Vector3 point) => Rotation = Maths.LookRotation(point - Position, Vector3.UnitY);

    /// <summary>Where the interface's layout put the object; its depth stays.</summary>
    internal void PlaceByLayout(Vector2 position)
    {
        if (localPosition.X == position.X && localPosition.Y == position.Y)
            return;
        localPosition = new Vector3(position, localPosition.Z);
        MarkMoved();
    }

    internal Matrix3x2 InPlane
    {
        get
        {
            if (localRotation.IsIdentity)
                return new Matrix3x2(localScale.X, 0, 0, localScale.Y, localPosition.X, localPosition.Y);
            // A card that is turned about an upright or level axis is only drawn narrower, without perspective, which is enough for flips.
            var right = Vector3.Transform(Vector3.UnitX, localRotation) * localScale.X;
            var up = Vector3.Transform(Vector3.UnitY, localRotation) * localScale.Y;
            return new Matrix3x2(right.X, right.Y, up.X, up.Y, localPosition.X, localPosition.Y);
        }
    }

    internal void MarkMoved()
    {
        if (stale)
            return;
        stale = true;
        // A `for` loop, since `foreach` over this list would allocate in every frame.
        var children = owner.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Transform.MarkMoved();
    }
}
