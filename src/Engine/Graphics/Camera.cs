using System.Numerics;

namespace Vantor.Engine;

public enum ClearMode
{
    Sky,
    Colour,
    DepthOnly,
    Nothing,
}

/// <summary>A camera in the world. Viewport points are 0..1 from the bottom left of the picture, z is the distance ahead.</summary>
public sealed class Camera : Component
{
    public float FieldOfView { get; set; } = 46;
    public bool Orthographic { get; set; }

    /// <summary>Half the height that an orthographic camera sees.</summary>
    public float OrthographicSize { get; set; } = 5;
    public float Near { get; set; } = .15f;
    public float Far { get; set; } = 900;
    public int Depth { get; set; }

    /// <summary>For developers: scenery is drawn in the colours of its vertices, without light or textures.</summary>
    public bool ShowsVertexColours { get; set; }
    public ClearMode ClearMode { get; set; } = ClearMode.Sky;

    /// <summary>Whether the camera shows the 3D world. Those of the interface only convert positions.</summary>
    public bool DrawsWorld { get; set; } = true;

    public Vector4 BackgroundColour { get; set; } = new(0, 0, 0, 1);

    /// <summary>The part of the window that the picture fills: left, bottom, width, height in 0..1.</summary>
    public Vector4 ViewportRect { get; set; } = new(0, 0, 1, 1);

    /// <summary>Width divided by height; follows the window unless set.</summary>
    public float Aspect
    {
        get => field > 0 ? field : Window.Aspect * ViewportRect.Z / MathF.Max(1e-6f, ViewportRect.W);
        set;
    }

    int cutInFrame = -2;

    /// <summary>
    /// Whether this frame shows another view than the one before, so that nothing drawn for that may be used again. It still holds in the
    /// next frame, for a cut that is made between two.
    /// </summary>
    public bool HasCut => Clock.PictureCount - cutInFrame <= 1;

    /// <summary>Called by whoever puts the camera elsewhere at once.</summary>
    public void Cut() => cutInFrame = Clock.PictureCount;

    /// <summary>The camera that shows the 3D world, or null.</summary>
    public static Camera? Main => Running.Find(static camera => !camera.Orthographic) ?? Running.FirstOrDefault();

    /// <summary>Enabled cameras, the ones drawn first in front.</summary>
    public static IReadOnlyList<Camera> All => Running;
    static readonly List<Camera> Running = [];

    protected override void OnEnable()
    {
        var at = Running.FindIndex(other => other.Depth > Depth);
        Running.Insert(at < 0 ? Running.Count : at, this);
    }

    protected override void OnDisable() => Running.Remove(this);

    float HalfHeightAt(float distance) => Orthographic ? OrthographicSize : distance * MathF.Tan(FieldOfView * Maths.ToRadians / 2);

    /// <summary>x and y in 0..1 inside the picture; z is the distance ahead, negative behind.</summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        var local = Vector3.Transform(world - Transform.Position, Quaternion.Inverse(Transform.Rotation));
        var half = HalfHeightAt(MathF.Abs(local.Z) < 1e-6f ? 1e-6f : local.Z);
        return new Vector3(.5f + local.X / (half * Aspect * 2), .5f + local.Y / (half * 2), local.Z);
    }

    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var half = HalfHeightAt(viewport.Z);
        var local = new Vector3((viewport.X - .5f) * 2 * half * Aspect, (viewport.Y - .5f) * 2 * half, viewport.Z);
        return Transform.Position + Vector3.Transform(local, Transform.Rotation);
    }

    public Ray ViewportToRay(Vector2 viewport)
    {
        var from = ViewportToWorld(new Vector3(viewport, Near));
        return new Ray(from, Orthographic ? Transform.Forward : Vector3.Normalize(from - Transform.Position));
    }

    /// <summary>Whether the point is in the picture, between the near and the far plane.</summary>
    public bool Sees(Vector3 world)
    {
        var at = WorldToViewport(world);
        return at is { X: >= 0 and <= 1, Y: >= 0 and <= 1 } && at.Z >= Near && at.Z <= Far;
    }
}

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>Where the ray meets the level plane at that height, or null when it never does.</summary>
    public Vector3? MeetsLevel(float height)
    {
        if (MathF.Abs(Direction.Y) < 1e-6f)
            return null;
        var distance = (height - Origin.Y) / Direction.Y;
        return distance < 0 ? null : At(distance);
    }
}
