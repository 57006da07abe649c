namespace Vantor.Engine.Graphics;

/// <summary>Blurs what the window shows so far, by downsampling it in several steps.</summary>
sealed class WindowBlur
{
    const int Half = 0,
        Quarter = 1,
        Eighth = 2,
        LongestLag = 5;

    sealed class Pass
    {
        readonly ShaderProgram shader;
        readonly Sampler picture;
        readonly Uniform<float> strength;

        public Pass(params string[] defines)
        {
            shader = new ShaderProgram("blur", defines);
            (picture, strength) = (shader.Sampler("picture"), shader.Uniform<float>("strength"));
        }

        public void Draw(RenderTarget from, float shown = 1)
        {
            (picture.Texture, strength.Value) = (from.Colour, shown);
            Gpu.DrawScreen(shader);
        }
    }

    readonly Pass smaller = new(),
        larger = new("LARGER"),
        show = new("SHOW");
    readonly RenderTarget?[] pictures = new RenderTarget?[3];

    int takenInFrame = -1,
        shownInFrame = -1;

    /// <summary>
    /// A software renderer has no time to blur every frame, so the blurred picture may be a few frames old. What is behind it need not
    /// be drawn then.
    /// </summary>
    public bool KeepsPicture =>
        Gpu.IsSoftware
        && shownInFrame >= Clock.PictureCount - 1
        && takenInFrame >= 0
        && Clock.PictureCount - takenInFrame < LongestLag
        && pictures[Half] is { } half
        && half == Picture(Half);

    /// <summary>
    /// Draws the blurred picture over the sharp one; 1 hides the sharp one altogether. Call it between `Gpu.Begin` and
    /// `Gpu.End`, with the window as the target.
    /// </summary>
    public void Draw(float strength)
    {
        if (!KeepsPicture)
            TakePicture();
        shownInFrame = Clock.PictureCount;
        Gpu.SetState(new RenderState(Blend.Alpha, Cull.None, DepthTest: false, DepthWrite: false));
        show.Draw(Picture(Quarter), strength);
    }

    void Make(Pass pass, int from, int to)
    {
        Gpu.SetTarget(Picture(to));
        pass.Draw(Picture(from));
    }

    void TakePicture()
    {
        Picture(Half).CopyWindow();
        Gpu.SetState(RenderState.Screen);
        Make(smaller, Half, Quarter);
        Make(smaller, Quarter, Eighth);
        Make(larger, Eighth, Quarter);
        Gpu.SetTarget(null);
        takenInFrame = Clock.PictureCount;
    }

    RenderTarget Picture(int size)
    {
        var (width, height) = (Math.Max(1, Window.Width >> (size + 1)), Math.Max(1, Window.Height >> (size + 1)));
        if (pictures[size] is { } known && known.Width == width && known.Height == height)
            return known;
        pictures[size]?.Dispose();
        takenInFrame = -1;
        return pictures[size] = new RenderTarget(width, height);
    }
}
