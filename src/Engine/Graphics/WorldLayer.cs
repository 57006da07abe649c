using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantor.Engine.Graphics;

/// <summary>A camera's extra pass: a reflection drawn first, or a post effect on the finished picture.</summary>
public abstract class CameraEffect : Component
{
    /// <summary>The effect's place among those of its camera; smaller comes earlier.</summary>
    public virtual int Order => 0;

    /// <summary>Whether `ChangePicture` wants to run this frame.</summary>
    protected internal virtual bool ChangesPicture => false;

    /// <summary>Whether `ChangePicture` reads the picture farther than a few pixels around the one that it draws.</summary>
    protected internal virtual bool ReadsFar => true;

    /// <summary>
    /// Whether a picture that is drawn anew every `interval` frames, and after a cut, is due. Effects with different turns do their work in
    /// different frames, so that none takes longer than the next.
    /// </summary>
    protected bool IsDue(int drawnInFrame, int interval, int turn) =>
        Object.Require<Camera>().HasCut || Clock.PictureCount - drawnInFrame >= interval || (Clock.PictureCount + turn) % interval == 0;

    /// <summary>Called before anything is drawn; the effect may move the eye.</summary>
    protected internal virtual void Aim(View view) { }

    /// <summary>
    /// The finished picture, with its depths, of all that takes part in `DrawPass.Still`, if there is one for this view. The camera's
    /// picture begins as a copy of it, and only the rest is drawn.
    /// </summary>
    protected internal virtual RenderTarget? FindBeginning(View view) => null;

    protected internal virtual void BeforePicture(View view) { }

    /// <summary>Draws the next picture from the one so far into the current target.</summary>
    protected internal virtual void ChangePicture(View view, RenderTarget picture) { }
}

/// <summary>Draws the pictures of the world's cameras, the lowest layer of a frame.</summary>
public sealed class WorldLayer : IFrameLayer
{
    [StructLayout(LayoutKind.Sequential)]
    struct ViewBlock
    {
        public Matrix4x4 WorldToClip;
        public Vector4 Eye,
            PictureSize;
    }

    static readonly UniformBlock<ViewBlock> SharedView = new("View");
    static ulong[] keys = new ulong[256];
    static Renderer[] drawn = new Renderer[256];

    readonly View view = new();
    readonly List<CameraEffect> effects = [];
    readonly RenderTarget?[] pictures = new RenderTarget?[2];

    public int Order => FrameLayers.World;

    /// <summary>
    /// Render scale: pixels of the world's picture per pixel of the window, in each direction. It drops by itself on slow machines.
    /// </summary>
    public static float Resolution { get; private set; } = 1;

    /// <summary>Whether there is time for what only a GPU can afford; see `QualitySettings`.</summary>
    public static bool IsFine => QualitySettings.Current.IsFine;

    /// <summary>
    /// The length of a frame in seconds above which the picture gets fewer pixels. It gets them back when frames take half as long.
    /// </summary>
    const float LongFrame = 1 / 26f;
    static readonly float[] Resolutions = [1, .85f, .72f],
        SoftwareResolutions = [.. Resolutions, .6f, .5f];
    static float usualFrame,
        untilNextStep = 4;
    static int resolutionStep;

    static void KeepPace()
    {
        if (Clock.IsStepped)
            return;
        usualFrame = float.Lerp(usualFrame, Clock.UnscaledDeltaTime - Clock.LastIdleSeconds, .04f);
        untilNextStep -= Clock.UnscaledDeltaTime;
        var step =
            usualFrame > LongFrame ? 1
            : usualFrame < LongFrame / 2 ? -1
            : 0;
        var resolutions = Gpu.IsSoftware ? SoftwareResolutions : Resolutions;
        if (step == 0 || untilNextStep > 0 || resolutionStep + step < 0 || resolutionStep + step >= resolutions.Length)
            return;
        Resolution = resolutions[resolutionStep += step];
        untilNextStep = 4;
    }

    /// <summary>
    /// The part of the window that the interface will cover with something opaque in this frame: left, bottom, right and top in 0..1.
    /// Nothing is painted there.
    /// </summary>
    public static Vector4? Covered { get; set; }

    /// <summary>What of it is hidden in the picture of the camera that is being drawn.</summary>
    internal static Vector4? Hidden { get; private set; }

    /// <summary>What the picture that is being drawn began as a copy of, or null.</summary>
    public static RenderTarget? Beginning { get; private set; }

    static readonly Vector4 Whole = new(0, 0, 1, 1);

    /// <summary>Pixels inside the edge of what is covered that are still painted, because image effects read them.</summary>
    const int Seam = 4;

    /// <summary>Adds the layer to the frame, once; every scene that needs it may call this.</summary>
    public static void Open()
    {
        if (!isOpen)
            FrameLayers.Add(new WorldLayer());
        isOpen = true;
    }

    static bool isOpen;

    static WorldLayer() =>
        FreshStart.Add(static () =>
        {
            isOpen = false;
            Resolution = 1;
            resolutionStep = 0;
            untilNextStep = 4;
            Covered = null;
        });

    static bool IsCovered => Covered is { X: <= 0, Y: <= 0, Z: >= 1, W: >= 1 };

    public bool FillsWindow
    {
        get
        {
            if (IsCovered)
                return true;
            for (var i = 0; i < Camera.All.Count; i++)
                if (
                    Camera.All[i] is { DrawsWorld: true, ClearMode: ClearMode.Colour or ClearMode.Sky, ViewportRect: var part }
                    && part == Whole
                )
                    return true;
            return false;
        }
    }

    public void Draw()
    {
        KeepPace();
        if (IsCovered)
            return;
        FrameLayers.HasMoved |= Clock.DeltaTime > 0;

        Gpu.Begin();
        SceneLight.Send();
        Renderer.ForgetDestroyed();
        foreach (var renderer in CollectionsMarshal.AsSpan(Renderer.All))
            renderer.IsVisible = false;
        for (var i = 0; i < Camera.All.Count; i++)
            if (Camera.All[i] is { DrawsWorld: true } camera)
                Draw(camera);
        Gpu.End();
    }

    void Draw(Camera camera)
    {
        effects.Clear();
        var (changes, readsFar) = (0, false);
        foreach (var component in CollectionsMarshal.AsSpan(camera.Object.ComponentsInOrder))
            if (component is CameraEffect { IsRunning: true } effect)
            {
                var at = effects.Count;
                while (at > 0 && effects[at - 1].Order > effect.Order)
                    at--;
                effects.Insert(at, effect);
            }

        view.Set(camera);
        for (var i = 0; i < effects.Count; i++)
            effects[i].Aim(view);
        CopyBeginning();
        ShaderProgram.Keywords =
            (IsBelow(view) ? ShaderKeywords.UnderWater : 0)
            | (SceneLight.Raining ? ShaderKeywords.Rain : 0)
            | (IsFine ? ShaderKeywords.Fine : 0)
            | (camera.ShowsVertexColours ? ShaderKeywords.VertexColours : 0);
        for (var i = 0; i < effects.Count; i++)
        {
            effects[i].BeforePicture(view);
            changes += effects[i].ChangesPicture ? 1 : 0;
            readsFar |= effects[i] is { ChangesPicture: true, ReadsFar: true };
        }

        var target = changes > 0 ? Picture(0) : null;
        Gpu.SetTarget(target);
        if (target == null)
            Gpu.SetViewport(camera.ViewportRect);
        var isBegun = Beginning != null && target != null;
        if (!isBegun)
            Clear(camera);
        Hidden = camera.ViewportRect == Whole ? Covered : null;
        if (Hidden is { } hidden && !readsFar)
            Block(hidden);
        DrawWorld(view, IsBelow(view) ? DrawPass.Below : DrawPass.Picture, except: isBegun ? DrawPass.Still : 0);

        // A software renderer finishes a picture with fewer pixels first, and then enlarges it.
        var grows = Gpu.IsSoftware && Resolution < 1 && camera.ViewportRect == Whole;
        for (var i = 0; i < effects.Count; i++)
            if (effects[i].ChangesPicture)
            {
                var source = target!;
                target = --changes > 0 || grows ? Picture(source == pictures[0] ? 1 : 0) : null;
                Gpu.SetTarget(target);
                if (target == null)
                    Gpu.SetViewport(camera.ViewportRect);
                effects[i].ChangePicture(view, source);
            }
        if (target == null)
            return;
        Gpu.SetTarget(null);
        target.CopyToTarget();
    }

    static void Clear(Camera camera)
    {
        if (camera.ClearMode is ClearMode.Colour or ClearMode.Sky)
            Gpu.Clear(camera.ClearMode == ClearMode.Sky && SceneLight.Sky != null ? null : camera.BackgroundColour);
        else if (camera.ClearMode == ClearMode.DepthOnly)
            Gpu.Clear(null);
    }

    /// <summary>Before anything is drawn: a software renderer would have to finish that first.</summary>
    void CopyBeginning()
    {
        Beginning = null;
        for (var i = 0; i < effects.Count; i++)
            Beginning ??= effects[i].FindBeginning(view);
        if (Beginning == null)
            return;
        Gpu.SetTarget(Picture(0));
        Beginning.CopyToTarget(withDepths: true);
    }

    void Block(Vector4 hidden)
    {
        var seam =
            new Vector4(Seam, Seam, -Seam, -Seam) / new Vector4(Gpu.TargetWidth, Gpu.TargetHeight, Gpu.TargetWidth, Gpu.TargetHeight);
        if (hidden + seam is var part && part.X < part.Z && part.Y < part.W)
        {
            Gpu.Block(part);
            view.Cover(part);
        }
    }

    static bool IsBelow(View view) => view.Position.Y < SceneLight.WaterLevel;

    /// <summary>
    /// Draws what another eye sees, on its own side of the water, into the current target. For effects, before the camera's picture.
    /// </summary>
    public static void DrawOther(View other, Vector4 background)
    {
        var keywords = ShaderProgram.Keywords;
        ShaderProgram.Keywords = keywords & ~ShaderKeywords.UnderWater | (IsBelow(other) ? ShaderKeywords.UnderWater : 0);
        Gpu.Clear(background);
        DrawWorld(other, IsBelow(other) ? DrawPass.Below : DrawPass.Picture);
        ShaderProgram.Keywords = keywords;
    }

    /// <summary>Whether a render target has the size of the picture that effects change.</summary>
    public static bool FitsPicture([NotNullWhen(true)] RenderTarget? other) => other != null && (other.Width, other.Height) == PictureSize;

    /// <summary>Draws all that stands still into a target that fits the picture.</summary>
    public static void DrawStill(View view, ref RenderTarget? picture)
    {
        if (!FitsPicture(picture))
        {
            picture?.Dispose();
            picture = new RenderTarget(PictureSize.Width, PictureSize.Height);
        }
        Gpu.SetTarget(picture);
        Gpu.Clear(null);
        DrawWorld(view, DrawPass.Still);
    }

    static void Send(View view) =>
        SharedView.Send(
            new ViewBlock
            {
                WorldToClip = view.ToClip,
                Eye = new Vector4(view.Position, (float)(Clock.TimePrecise % 3600)),
                PictureSize = new Vector4(Gpu.TargetWidth, Gpu.TargetHeight, 1f / Gpu.TargetWidth, 1f / Gpu.TargetHeight),
            }
        );

    /// <summary>Draws one object and all below it into the current target, whether it lives in a scene or not.</summary>
    internal static void DrawAlone(View view, SceneObject thing)
    {
        Send(view);
        foreach (var renderer in thing.GetAllBelow<Renderer>().OrderBy(renderer => renderer.Queue).ThenBy(renderer => renderer.Order))
            renderer.Draw(view, DrawPass.Picture);
    }

    /// <summary>Draws renderers that are sorted already into the current target.</summary>
    internal static void DrawAlone(View view, List<Renderer> renderers)
    {
        Send(view);
        foreach (var renderer in CollectionsMarshal.AsSpan(renderers))
        {
            renderer.IsVisible = true;
            renderer.Draw(view, DrawPass.Picture);
        }
    }

    /// <summary>Draws all that a view sees into the current target, but for what takes part in the other passes named.</summary>
    public static void DrawWorld(View view, DrawPass pass, DrawPass except = 0)
    {
        Send(view);
        var all = Renderer.All;
        if (keys.Length < all.Count)
            (keys, drawn) = (new ulong[all.Count * 2], new Renderer[all.Count * 2]);
        var count = 0;
        for (var i = 0; i < all.Count; i++)
        {
            var renderer = all[i];
            if ((renderer.Passes & pass) == 0)
                continue;
            var bounds = renderer.Bounds;
            if (!view.Sees(bounds))
                continue;
            if ((pass & (DrawPass.Picture | DrawPass.Below)) != 0)
                renderer.IsVisible = true;
            if ((renderer.Passes & except) != 0 || view.IsCovered(bounds))
                continue;
            keys[count] = Key(renderer, Vector3.Distance(bounds.Center, view.Position));
            drawn[count++] = renderer;
        }
        Array.Sort(keys, drawn, 0, count);
        for (var i = 0; i < count; i++)
            drawn[i].Draw(view, pass);
        Array.Clear(drawn, 0, count);
    }

    /// <summary>
    /// The sort key: queue, order, then distance, front to back for opaque things and back to front for transparent ones.
    /// </summary>
    static ulong Key(Renderer renderer, float distance)
    {
        var near = BitConverter.SingleToUInt32Bits(distance);
        return (ulong)renderer.Queue << 48
            | (ulong)(ushort)(renderer.Order + short.MaxValue) << 32
            | (renderer.Queue >= DrawQueue.Water ? ~near : near);
    }

    static (int Width, int Height) PictureSize =>
        (Math.Max(1, (int)(Window.Width * Resolution)), Math.Max(1, (int)(Window.Height * Resolution)));

    RenderTarget Picture(int index)
    {
        var (width, height) = PictureSize;
        // Only the first one holds the world itself; the others hold what effects made of it.
        var samples = index == 0 ? Gpu.Samples : 1;
        if (pictures[index] is { } known && known.Width == width && known.Height == height && known.Samples == samples)
            return known;
        pictures[index]?.Dispose();
        return pictures[index] = new RenderTarget(width, height, samples);
    }
}
