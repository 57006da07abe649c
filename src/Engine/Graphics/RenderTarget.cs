/*
 * Owns an off-screen picture as one or two OpenGL framebuffers. `frame` holds the textures that
 * others sample; with several samples, drawing goes to `smoothFrame` instead, whose multisampled
 * renderbuffers cannot be sampled as ordinary textures. `DrawnFrame` picks the one to draw into,
 * and `Finish` resolves the samples into `frame`. `CopyToTarget`, `ReadPixels` and the two
 * textures see only `frame`, so they show new drawing on a multisampled target only after
 * `Finish`.
 */
namespace Vantor.Engine.Graphics;

/// <summary>
/// A framebuffer that is drawn into and then used as a texture. With more than one sample it is anti-aliased (MSAA);
/// `Gpu.SetTarget` to something else finishes it.
/// </summary>
public sealed unsafe class RenderTarget : IDisposable
{
    readonly int samples;
    /// <summary>
    /// OpenGL names, 0 for what was not made: the `smooth` ones with a single sample, `depths`
    /// without a depth buffer.
    /// </summary>
    uint frame,
        smoothFrame,
        smoothColour,
        smoothDepth,
        colour,
        depths;

    public int Width { get; }
    public int Height { get; }
    public Texture Colour { get; }

    /// <summary>The depth buffer, 0..1 between the near and the far plane. Empty when it was made without one.</summary>
    public Texture Depth { get; }

    public RenderTarget(int width, int height, int samples = 1, bool hdr = false, bool depth = true)
    {
        (Width, Height, this.samples) = (width, height, samples);
        colour = MakeTexture(hdr ? Gl.Rgba16F : Gl.Rgba8, Gl.Rgba, hdr ? Gl.Float : Gl.Byte, default);
        frame = GpuMesh.Make(Gl.GenFramebuffers);
        Gpu.BindFrame(Gl.Framebuffer, frame);
        Gl.FramebufferTexture(Gl.Framebuffer, Gl.ColourAttachment, Gl.Texture2D, colour, 0);
        Colour = new Texture(colour, width, height);
        if (depth)
        {
            depths = MakeTexture(Gl.DepthComponent24, Gl.DepthComponent, Gl.UnsignedInt, new TextureUse(Sharp: true));
            Gl.FramebufferTexture(Gl.Framebuffer, Gl.DepthAttachment, Gl.Texture2D, depths, 0);
        }
        Depth = new Texture(depths, width, height);
        // These renderbuffers include depth even when `depth` is false, so that depth testing
        // works while drawing; only the readable depth texture is missing then.
        if (samples > 1)
        {
            smoothFrame = GpuMesh.Make(Gl.GenFramebuffers);
            Gpu.BindFrame(Gl.Framebuffer, smoothFrame);
            smoothColour = AttachSmooth(hdr ? Gl.Rgba16F : Gl.Rgba8, Gl.ColourAttachment);
            smoothDepth = AttachSmooth(Gl.DepthComponent24, Gl.DepthAttachment);
        }
        // Asks about the framebuffer bound at this moment, `smoothFrame` or else `frame`, so it
        // has to precede `SetTarget(null)`.
        if (Gl.FramebufferStatus(Gl.Framebuffer) != Gl.FramebufferComplete)
            throw new InvalidOperationException($"The graphics driver offers no {width} × {height} picture to draw into.");
        Gpu.SetTarget(null);
    }

    internal int Samples => samples;
    internal uint DrawnFrame => samples > 1 ? smoothFrame : frame;

    /// <summary>Fills the current target with the finished picture.</summary>
    public void CopyToTarget(bool withDepths = false)
    {
        // Binds only the reading side; the current target stays bound for drawing and receives the
        // copy.
        Gpu.BindFrame(Gl.ReadFramebuffer, frame);
        Gpu.Blit((Width, Height), (Gpu.TargetWidth, Gpu.TargetHeight), Gl.ColourBit | (withDepths ? Gl.DepthBit : 0));
    }

    /// <summary>Takes over what the window shows so far. `Gpu.SetTarget` comes next.</summary>
    public void CopyWindow()
    {
        // Framebuffer 0 is the window's own. `frame` stays bound for drawing afterwards, hence the
        // need for `SetTarget`.
        Gpu.BindFrame(Gl.ReadFramebuffer, 0);
        Gpu.BindFrame(Gl.DrawFramebuffer, frame);
        Gpu.Blit((Window.Width, Window.Height), (Width, Height), Gl.ColourBit);
    }

    internal void Finish()
    {
        if (samples > 1)
        {
            Gpu.BindFrame(Gl.ReadFramebuffer, smoothFrame);
            Gpu.BindFrame(Gl.DrawFramebuffer, frame);
            // OpenGL resolves samples only between areas of equal size. Without a depth texture it
            // ignores the depth bit.
            Gpu.Blit((Width, Height), (Width, Height), Gl.ColourBit | Gl.DepthBit);
        }
    }

    /// <summary>The picture's bytes, red, green, blue and alpha, bottom row first. Waits for the GPU.</summary>
    public byte[] ReadPixels()
    {
        // Four bytes a pixel: 640 × 360 gives 921,600. Rows need no padding at that size.
        var pixels = new byte[Width * Height * 4];
        Gpu.BindFrame(Gl.Framebuffer, frame);
        fixed (byte* first = pixels)
            Gl.ReadPixels(0, 0, Width, Height, Gl.Rgba, Gl.Byte, first);
        Gpu.SetTarget(null);
        return pixels;
    }

    uint MakeTexture(int stored, int kind, int type, TextureUse use)
    {
        var id = GpuMesh.Make(Gl.GenTextures);
        Gpu.BindForUpload(id);
        // Null reserves the storage without filling it.
        Gl.TextureImage(Gl.Texture2D, 0, stored, Width, Height, 0, kind, type, null);
        Texture.SetUse(use);
        return id;
    }

    /// <summary>
    /// Attaches to whichever framebuffer is bound, so `smoothFrame` must be bound first.
    /// </summary>
    uint AttachSmooth(int stored, int attachment)
    {
        var id = GpuMesh.Make(Gl.GenRenderbuffers);
        Gl.BindRenderbuffer(Gl.Renderbuffer, id);
        Gl.RenderbufferStorage(Gl.Renderbuffer, samples, stored, Width, Height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, attachment, Gl.Renderbuffer, id);
        return id;
    }

    public void Dispose()
    {
        if (frame == 0 || !Gpu.IsReady)
            return;
        Gpu.LeaveTarget(this);
        GpuMesh.Delete(Gl.DeleteFramebuffers, ref frame);
        GpuMesh.Delete(Gl.DeleteFramebuffers, ref smoothFrame);
        GpuMesh.Delete(Gl.DeleteRenderbuffers, ref smoothColour);
        GpuMesh.Delete(Gl.DeleteRenderbuffers, ref smoothDepth);
        // Has to precede the deletion, because the driver may give a freed name to the next
        // texture.
        Gpu.ForgetTexture(colour);
        Gpu.ForgetTexture(depths);
        GpuMesh.Delete(Gl.DeleteTextures, ref colour);
        GpuMesh.Delete(Gl.DeleteTextures, ref depths);
    }
}
