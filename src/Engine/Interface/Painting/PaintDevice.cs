using System.Numerics;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// <summary>
/// Sends what a painter gathered to the GPU. Shapes that stay as they are come from a `StillPicture`; what is blurred behind a
/// dialog, and textures from outside, are drawn in every frame.
/// </summary>
sealed unsafe class PaintDevice
{
    const int AtlasUnit = 6,
        Corners = 24;

    /// <summary>A frame of four sides around the hole: corners 0 to 3 are the outer ones, 4 to 7 those of the hole.</summary>
    static readonly byte[] Sides = [0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7];

    static readonly RenderState Painted = new(Blend.Premultiplied, Cull.None, DepthTest: false, DepthWrite: false);

    /// <summary>One for each dimmer on the screen, from the back: a blur may keep its picture for some frames.</summary>
    readonly List<WindowBlur> blurs = [];

    /// <summary>One for each stretch of shapes between blurs and outside textures, from the back.</summary>
    readonly List<StillPicture> stills = [];
    readonly Brush plain = new(),
        withOutside = new("OUTSIDE"),
        copying = new("COPY");
    uint array,
        buffer,
        indices;
    int capacity,
        stillsUsed,
        lowestShown;

    /// <summary>Whether a blurred picture that hides all behind it lies over what is being sent.</summary>
    bool isHidden;
    bool usesStills;

    /// <summary>Draw calls of the last frame.</summary>
    public int Batches { get; private set; }

    sealed class Brush
    {
        public readonly ShaderProgram Program;
        public readonly Uniform<Vector2> Window;
        public readonly Sampler? Outside;

        public Brush(params string[] defines)
        {
            Program = new ShaderProgram("interface", defines);
            Window = Program.Uniform<Vector2>("window");
            Outside = defines.Length > 0 ? Program.Sampler("outside") : null;
            Program.Uniform<int>("atlas").Value = AtlasUnit;
        }
    }

    /// <summary>The part of the window behind the shapes that nobody will see: left, bottom, right and top in 0..1, or null.</summary>
    public Vector4? FindCovered(Painter painter)
    {
        lowestShown = 0;
        var (blurred, end) = (0, painter.Count);
        for (var i = 0; i < painter.Batches.Count; i++)
            if (painter.Batches[i] is { Blur: > 0 } batch)
            {
                // What is blurred is seen beyond the edges of what covers it.
                end = Math.Min(end, batch.Start);
                if (blurred < blurs.Count && batch.Blur >= 1 && blurs[blurred].KeepsPicture)
                    lowestShown = i;
                blurred++;
            }
        if (lowestShown > 0)
            return new(0, 0, 1, 1);
        var (largest, most) = (default(Vector4), 0f);
        foreach (ref readonly var shape in painter.Items[..end])
            if (
                shape.Covered is var part
                && part.X < part.Z
                && part.Y < part.W
                && (part.Z - part.X) * (part.W - part.Y) is var size
                && size > most
            )
                (largest, most) = (part, size);
        return most > 0 ? largest / new Vector4(Window.Width, Window.Height, Window.Width, Window.Height) : null;
    }

    /// <summary>Draws into the window what `FindCovered` was told of.</summary>
    public void Send(Painter painter, bool fromPictures = true)
    {
        (Batches, stillsUsed, usesStills) = (0, 0, fromPictures);
        if (painter.Count > 0)
        {
            Gpu.Begin();
            Atlas.Bind(AtlasUnit);
            var blurred = 0;
            for (var i = 0; i < painter.Batches.Count; i++)
            {
                var (start, outside, blurring) = painter.Batches[i];
                isHidden = i < lowestShown;
                if (blurring > 0)
                {
                    if (blurred == blurs.Count)
                        blurs.Add(new());
                    if (!isHidden)
                        blurs[blurred].Draw(blurring);
                    blurred++;
                }
                var end = i + 1 < painter.Batches.Count ? painter.Batches[i + 1].Start : painter.Count;
                Send(painter.Items[start..end], outside);
            }
            Gpu.End();
        }
        for (var i = stillsUsed; i < stills.Count; i++)
            stills[i].Dispose();
    }

    void Send(ReadOnlySpan<PaintItem> shapes, Texture? outside)
    {
        var (first, end) = (shapes.Length, shapes.Length);
        if (outside != null)
        {
            for (first = 0; !shapes[first].IsFromOutside; )
                first++;
            while (!shapes[end - 1].IsFromOutside)
                end--;
        }
        SendStill(shapes[..first]);
        if (!isHidden && first < end)
        {
            FrameLayers.HasMoved = true;
            Draw(shapes[first..end], outside);
        }
        SendStill(shapes[end..]);
    }

    void SendStill(ReadOnlySpan<PaintItem> shapes)
    {
        if (shapes.IsEmpty)
            return;
        if (stillsUsed == stills.Count)
            stills.Add(new(this));
        if (!isHidden && usesStills)
            stills[stillsUsed].Draw(shapes);
        else if (!isHidden)
            Draw(shapes);
        stillsUsed++;
    }

    /// <summary>Draws the shapes into the current target, which has the size of the window.</summary>
    internal void Draw(ReadOnlySpan<PaintItem> shapes, Texture? outside = null) =>
        Draw(shapes, outside == null ? plain : withOutside, outside);

    /// <summary>Copies the parts of a picture of the whole window that the shapes cover.</summary>
    internal void Copy(Texture picture, ReadOnlySpan<PaintItem> parts) => Draw(parts, copying, picture);

    void Draw(ReadOnlySpan<PaintItem> shapes, Brush brush, Texture? outside)
    {
        if (shapes.IsEmpty)
            return;
        brush.Window.Value = new Vector2(Window.Width, Window.Height);
        if (brush.Outside != null)
            brush.Outside.Texture = outside;
        Gpu.SetState(Painted);
        brush.Program.Use();
        Load(shapes);
        Gl.DrawElementsInstanced(Gl.Triangles, Corners, Gl.Byte, 0, shapes.Length);
        Batches++;
    }

    void Load(ReadOnlySpan<PaintItem> shapes)
    {
        if (array == 0)
            MakeArray();
        Gpu.BindArray(array);
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        capacity = Math.Max(capacity, (int)BitOperations.RoundUpToPowerOf2((uint)shapes.Length));
        // Fresh memory first, so that the driver need not wait for the draw call that still reads the old one.
        Gl.BufferData(Gl.ArrayBuffer, capacity * sizeof(PaintItem), null, Gl.StreamDraw);
        fixed (PaintItem* first = shapes)
            Gl.BufferSubData(Gl.ArrayBuffer, 0, shapes.Length * sizeof(PaintItem), first);
    }

    void MakeArray()
    {
        array = GpuMesh.Make(Gl.GenArrays);
        buffer = GpuMesh.Make(Gl.GenBuffers);
        indices = GpuMesh.Make(Gl.GenBuffers);
        Gpu.BindArray(array);
        Gl.BindBuffer(Gl.ElementBuffer, indices);
        fixed (byte* sides = Sides)
            Gl.BufferData(Gl.ElementBuffer, Sides.Length, sides, Gl.StaticDraw);
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        var at = 0;
        for (uint i = 0; i < 7; i++, at += 16)
            Attribute(i, 4, Gl.Float, at);
        for (uint i = 7; i < 10; i++, at += 4)
            Attribute(i, 4, Gl.Byte, at);
        Attribute(10, 1, Gl.Float, at);

        static void Attribute(uint index, int size, int type, int at)
        {
            Gl.AttributePointer(index, size, type, type == Gl.Byte ? (byte)1 : (byte)0, sizeof(PaintItem), at);
            Gl.EnableAttribute(index);
            Gl.AttributeDivisor(index, 1);
        }
    }
}
