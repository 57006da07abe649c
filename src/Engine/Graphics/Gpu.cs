using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>
/// Draws with the GPU. All drawing stands between `Begin` and `End`.
/// A mesh's front is the side its normal points to, computed as cross(b − a, c − a) in the world's left-handed axes.
/// </summary>
public static unsafe class Gpu
{
    static RenderState? state;
    static bool onlyDepth;
    static RenderTarget? target;
    static uint drawnFrame;
    static uint program,
        array;
    static readonly uint[] Textures = new uint[16];
    static GpuMesh? screen;

    /// <summary>
    /// Triangles after which a pass is sent on to the software renderer. Its threads paint them while this one places the next; they
    /// would wait for the pass's end otherwise.
    /// </summary>
    const int PartOfPass = 25000;
    static int unsent;

    /// <summary>The texture unit for uploads, apart from the units that are drawn with.</summary>
    const int UploadUnit = 7;

    /// <summary>True once the window is open; before, and in tests, nothing is sent to a GPU.</summary>
    public static bool IsReady => Window.IsOpen;

    /// <summary>OpenGL is a software rasteriser on the CPU: every pixel costs time.</summary>
    public static bool IsSoftware => IsReady && (isSoftware ??= FindWhetherSoftware());
    static bool? isSoftware;

    /// <summary>Samples a pixel for smooth edges: what the quality level asks for, as far as the GPU has them.</summary>
    public static int Samples => Math.Clamp(QualitySettings.Current.AntiAliasing, 1, mostSamples ??= FindMostSamples());
    static int? mostSamples;

    static int FindMostSamples()
    {
        int most;
        Gl.GetInteger(Gl.MaxSamples, &most);
        return Math.Max(1, most);
    }

    static bool FindWhetherSoftware()
    {
        var name = new string(Gl.GetText(Gl.RendererName));
        return Array.Exists(
            ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render"],
            part => name.Contains(part, StringComparison.OrdinalIgnoreCase)
        );
    }

    /// <summary>Draw calls since the last `StartCounting`.</summary>
    public static int DrawCalls { get; private set; }
    public static int Triangles { get; private set; }

    /// <summary>Buffers, vertex arrays, textures and render targets that have been made and not yet deleted.</summary>
    public static int Objects { get; internal set; }

    /// <summary>The render target that is drawn into; null is the window.</summary>
    public static RenderTarget? Target => target;
    public static int TargetWidth => target?.Width ?? Window.Width;
    public static int TargetHeight => target?.Height ?? Window.Height;

    public static void StartCounting() => (DrawCalls, Triangles) = (0, 0);

    /// <summary>Starts drawing into the window, with nothing taken for granted of the GL state.</summary>
    public static void Begin()
    {
        state = null;
        ForgetBindings();
        // Seen from a left-handed world the fronts turn the other way round: this is the one place that mirrors.
        Gl.FrontFace(Gl.Clockwise);
        Gl.DepthFunc(Gl.LessOrEqual);
        target = null;
        SetTarget(null);
        SharedTexture.BindAll();
    }

    /// <summary>Leaves the window as the target, and nothing bound.</summary>
    public static void End()
    {
        SetTarget(null);
        SetState(new RenderState(Blend.Alpha, Cull.Back, DepthTest: false));
        Gl.FrontFace(Gl.CounterClockwise);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, 0);
        Gl.BindArray(0);
        Gl.UseProgram(0);
        ForgetBindings();
    }

    /// <summary>Binds the render target; null is the window.</summary>
    public static void SetTarget(RenderTarget? next)
    {
        var finished = target != next ? target : null;
        target = next;
        finished?.Finish();
        BindFrame(Gl.Framebuffer, next?.DrawnFrame ?? 0);
        Gl.Viewport(0, 0, TargetWidth, TargetHeight);
    }

    /// <summary>Binds a framebuffer, which ends the pass that was drawn into the one before.</summary>
    internal static void BindFrame(int use, uint frame)
    {
        if (use != Gl.ReadFramebuffer && frame != drawnFrame)
        {
            PassFences.Hold();
            drawnFrame = frame;
        }
        Gl.BindFramebuffer(use, frame);
    }

    /// <summary>Copies from the framebuffer that is bound for reading to the one for drawing.</summary>
    internal static void Blit((int Width, int Height) from, (int Width, int Height) to, int buffers)
    {
        PassFences.Hold();
        var filter = from == to ? Gl.Nearest : Gl.Linear;
        Gl.Blit(0, 0, from.Width, from.Height, 0, 0, to.Width, to.Height, buffers, filter);
        PassFences.Hold();
    }

    /// <summary>Sets the viewport: left, bottom, width and height in 0..1.</summary>
    public static void SetViewport(Vector4 part) =>
        Gl.Viewport((int)(part.X * TargetWidth), (int)(part.Y * TargetHeight), (int)(part.Z * TargetWidth), (int)(part.W * TargetHeight));

    /// <summary>Scissors drawing to a band of the target: its bottom and top in 0..1. Null ends that.</summary>
    public static void SetBand((float Bottom, float Top)? band)
    {
        Switch(Gl.ScissorTest, band != null);
        if (band is { } part)
            Gl.Scissor(0, (int)(part.Bottom * TargetHeight), TargetWidth, (int)MathF.Ceiling((part.Top - part.Bottom) * TargetHeight));
    }

    /// <summary>
    /// Sets the target, and leaves all of it as it is but a part: left, bottom, right and top in 0..1. Null allows all of it.
    /// </summary>
    internal static void SetScissor(Vector4? part, RenderTarget? next)
    {
        SetTarget(next);
        SetScissor(part);
    }

    /// <summary>The same for the current target, whose viewport stays.</summary>
    public static void SetScissor(Vector4? part)
    {
        Switch(Gl.ScissorTest, part != null);
        if (part is not { } edges)
            return;
        edges = Vector4.Clamp(edges, Vector4.Zero, Vector4.One) * new Vector4(TargetWidth, TargetHeight, TargetWidth, TargetHeight);
        Gl.Scissor((int)edges.X, (int)edges.Y, Math.Max(0, (int)(edges.Z - edges.X) + 1), Math.Max(0, (int)(edges.W - edges.Y) + 1));
    }

    public static void Clear(Vector4? colour, bool depth = true)
    {
        SetState(RenderState.Solid);
        if (colour is { } c)
            Gl.ClearColour(c.X, c.Y, c.Z, c.W);
        Gl.Clear((colour != null ? Gl.ColourBit : 0) | (depth ? Gl.DepthBit : 0));
    }

    /// <summary>
    /// Gives a part of the target the nearest depth there is, so that nothing with a depth test is drawn there until the next `Clear`.
    /// </summary>
    internal static void Block(Vector4 part)
    {
        SetScissor(part);
        Gl.ClearDepth(0);
        Clear(null);
        Gl.ClearDepth(1);
        SetScissor(null);
    }

    /// <summary>Whether only depth is written and no face is culled, as shadow maps need it.</summary>
    public static bool OnlyDepth
    {
        get => onlyDepth;
        set
        {
            onlyDepth = value;
            state = null;
        }
    }

    /// <summary>Whether what is drawn now can change colours, and not only depths.</summary>
    internal static bool WritesColour => state is not { ColourWrite: false };

    public static void SetState(RenderState next)
    {
        if (onlyDepth)
            next = new RenderState(Blend.None, Cull.None, ColourWrite: false);
        if (state == next)
            return;
        var old = state;
        state = next;
        if (old?.Blend != next.Blend)
            SetBlend(next.Blend);
        if (old?.Cull != next.Cull)
        {
            Switch(Gl.CullFace, next.Cull != Cull.None);
            Gl.CullSide(next.Cull == Cull.Front ? Gl.Front : Gl.Back);
        }
        if (old?.DepthTest != next.DepthTest)
            Switch(Gl.DepthTest, next.DepthTest);
        if (old?.DepthWrite != next.DepthWrite)
            Gl.DepthMask(next.DepthWrite ? (byte)1 : (byte)0);
        if (old?.Clips != next.Clips)
            Switch(Gl.ClipDistance, next.Clips);
        if (old?.ColourWrite != next.ColourWrite)
        {
            var on = next.ColourWrite ? (byte)1 : (byte)0;
            Gl.ColourMask(on, on, on, on);
        }
    }

    public static void Draw(GpuMesh mesh, ShaderProgram shader, in Matrix4x4 toWorld)
    {
        shader.ToWorld.Value = toWorld;
        shader.Use();
        mesh.Bind(null);
        Gl.DrawElements(Gl.Triangles, mesh.DrawnIndices, Gl.UnsignedInt, 0);
        Count(mesh, 1);
    }

    /// <summary>Draws a copy for each instance.</summary>
    public static void Draw(GpuMesh mesh, ShaderProgram shader, InstanceBuffer instances)
    {
        if (instances.Count == 0)
            return;
        shader.Use();
        mesh.Bind(instances);
        Gl.DrawElementsInstanced(Gl.Triangles, mesh.DrawnIndices, Gl.UnsignedInt, 0, instances.Count);
        Count(mesh, instances.Count);
    }

    /// <summary>Fills the target, for image effects: `vertexPosition` runs from (-1, -1) to (1, 1), `vertexUv` from 0 to 1.</summary>
    public static void DrawScreen(ShaderProgram shader)
    {
        screen ??= new GpuMesh(
            new MeshData(
                // One triangle that reaches over the edges: no seam across the picture.
                [Corner(-1, -1), Corner(3, -1), Corner(-1, 3)],
                [0, 1, 2]
            )
        );
        Draw(screen, shader, Matrix4x4.Identity);

        static Vertex Corner(float x, float y) =>
            new(new Vector3(x, y, 0), Vector3.UnitZ, new Vector2(x + 1, y + 1) / 2, default, Rgba.White);
    }

    /// <summary>The same, but for a part of the target that need not be filled.</summary>
    internal static void DrawScreen(ShaderProgram shader, Vector4? except)
    {
        if (except is not { } hole)
        {
            DrawScreen(shader);
            return;
        }
        foreach (
            var side in (ReadOnlySpan<Vector4>)
                [new(0, hole.W, 1, 1), new(0, hole.Y, hole.X, hole.W), new(hole.Z, hole.Y, 1, hole.W), new(0, 0, 1, hole.Y)]
        )
            if (side.X < side.Z && side.Y < side.W)
            {
                SetScissor(side);
                DrawScreen(shader);
            }
        SetScissor(null);
    }

    internal static void UseProgram(uint id)
    {
        if (program == id)
            return;
        program = id;
        Gl.UseProgram(id);
    }

    internal static void BindArray(uint id)
    {
        if (array == id)
            return;
        array = id;
        Gl.BindArray(id);
    }

    internal static void BindTexture(int unit, uint id)
    {
        if (Textures[unit] == id)
            return;
        Textures[unit] = id;
        Gl.ActiveTexture(Gl.Texture0 + unit);
        Gl.BindTexture(Gl.Texture2D, id);
    }

    internal static void BindForUpload(uint id)
    {
        Gl.ActiveTexture(Gl.Texture0 + UploadUnit);
        Gl.BindTexture(Gl.Texture2D, id);
        Textures[UploadUnit] = id;
    }

    /// <summary>Drops the cached GL state, since other code may have changed it.</summary>
    internal static void ForgetBindings()
    {
        (program, array) = (uint.MaxValue, uint.MaxValue);
        Array.Fill(Textures, uint.MaxValue);
    }

    internal static void ForgetTexture(uint id)
    {
        for (var i = 0; i < Textures.Length; i++)
            if (Textures[i] == id)
                Textures[i] = uint.MaxValue;
    }

    internal static void LeaveTarget(RenderTarget leaving)
    {
        if (target == leaving)
            SetTarget(null);
    }

    static void SetBlend(Blend blend)
    {
        Switch(Gl.Blend, blend != Blend.None);
        var (from, to) = blend switch
        {
            Blend.Premultiplied => (Gl.One, Gl.OneMinusSourceAlpha),
            Blend.Add => (Gl.SourceAlpha, Gl.One),
            Blend.Multiply => (Gl.DestinationColour, Gl.Zero),
            _ => (Gl.SourceAlpha, Gl.OneMinusSourceAlpha),
        };
        // On a transparent ground, the alpha of the result is the coverage of what is drawn, not its square.
        Gl.BlendFunc(from, to, blend == Blend.Alpha ? Gl.One : from, to);
    }

    static void Switch(int what, bool on)
    {
        if (on)
            Gl.Enable(what);
        else
            Gl.Disable(what);
    }

    static void Count(GpuMesh mesh, int copies)
    {
        DrawCalls++;
        var triangles = mesh.DrawnIndices / 3 * copies;
        Triangles += triangles;
        unsent += triangles;
        if (unsent < PartOfPass || !IsSoftware)
            return;
        unsent = 0;
        PassFences.Hold();
    }
}
