using System.Numerics;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// <summary>Sends what a painter gathered to the GPU: one draw call, and one more for each change of outside textures.</summary>
sealed unsafe class PaintDevice
{
    const int AtlasUnit = 6,
        Corners = 24;

    /// <summary>A frame of four sides around the hole: corners 0 to 3 are the outer ones, 4 to 7 those of the hole.</summary>
    static readonly byte[] Sides = [0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7];

    static readonly RenderState Painted = new(Blend.Premultiplied, Cull.None, DepthTest: false, DepthWrite: false);

    /// <summary>One for each dimmer on the screen, from the back: a blur may keep its picture for some frames.</summary>
    readonly List<WindowBlur> blurs = [];
    readonly Brush plain = new(),
        withOutside = new("OUTSIDE");
    uint array,
        buffer,
        indices;
    int capacity;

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

    public void Send(Painter painter)
    {
        Batches = 0;
        if (painter.Count == 0)
            return;
        Gpu.Begin();
        Prepare(painter.Count);
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        fixed (PaintItem* items = painter.Items)
            Gl.BufferSubData(Gl.ArrayBuffer, 0, painter.Count * sizeof(PaintItem), items);
        Atlas.Bind(AtlasUnit);
        var blurred = 0;
        for (var i = 0; i < painter.Batches.Count; i++)
        {
            var (start, outside, blurring) = painter.Batches[i];
            if (blurring > 0)
            {
                if (blurred == blurs.Count)
                    blurs.Add(new());
                blurs[blurred++].Draw(blurring);
            }
            var end = i + 1 < painter.Batches.Count ? painter.Batches[i + 1].Start : painter.Count;
            if (end > start)
                Draw(start, end - start, outside);
        }
        Gpu.End();
    }

    void Draw(int start, int count, Texture? outside)
    {
        var brush = outside == null ? plain : withOutside;
        brush.Window.Value = new Vector2(Window.Width, Window.Height);
        if (brush.Outside != null)
            brush.Outside.Texture = outside;
        Gpu.SetState(Painted);
        brush.Program.Use();
        Gpu.BindArray(array);
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        PointAt(start);
        Gl.DrawElementsInstanced(Gl.Triangles, Corners, Gl.Byte, 0, count);
        Batches++;
    }

    void Prepare(int count)
    {
        if (array == 0)
        {
            array = GpuMesh.Make(Gl.GenArrays);
            buffer = GpuMesh.Make(Gl.GenBuffers);
            indices = GpuMesh.Make(Gl.GenBuffers);
            Gpu.BindArray(array);
            Gl.BindBuffer(Gl.ElementBuffer, indices);
            fixed (byte* sides = Sides)
                Gl.BufferData(Gl.ElementBuffer, Sides.Length, sides, Gl.StaticDraw);
        }
        Gpu.BindArray(array);
        if (count <= capacity)
            return;
        capacity = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(4096, count));
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        Gl.BufferData(Gl.ArrayBuffer, capacity * sizeof(PaintItem), null, Gl.StreamDraw);
    }

    /// <summary>Lets the attributes begin at an item: OpenGL 3.3 has no first instance.</summary>
    static void PointAt(int start)
    {
        var at = start * sizeof(PaintItem);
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
