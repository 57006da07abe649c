using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using Raylib_cs;

namespace Vantor.Engine.Interface.Painting;

/// Sends what a painter gathered to the graphics card.
sealed unsafe class PaintDevice
{
    const int Float = 0x1406, Byte = 0x1401;
    uint program, array, buffer;
    int capacity, windowLocation;

    /// Draw calls of the last frame.
    public int Batches { get; private set; }

    public void Send(Painter painter)
    {
        Batches = 0;
        if (painter.Count == 0)
            return;
        Rlgl.DrawRenderBatchActive();
        if (program == 0)
            Prepare();
        Reserve(painter.Count);
        fixed (PaintItem* items = painter.Items)
            Rlgl.UpdateVertexBuffer(buffer, items, painter.Count * sizeof(PaintItem), 0);

        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.EnableShader(program);
        var window = new Vector2(Window.Width, Window.Height);
        Rlgl.SetUniform(windowLocation, &window, (int)ShaderUniformDataType.Vec2, 1);
        // All first: sending pixels binds the page to whatever slot is active.
        Atlas.Upload();
        for (var page = 0; page < Atlas.MostPages; page++)
            Bind(page, Atlas.Texture(page));
        Rlgl.EnableVertexArray(array);
        for (var i = 0; i < painter.Batches.Count; i++)
        {
            var (start, texture) = painter.Batches[i];
            var end = i + 1 < painter.Batches.Count ? painter.Batches[i + 1].Start : painter.Count;
            if (end <= start)
                continue;
            Bind((int)SpriteSource.OutsideSlot, texture);
            PointAt(start);
            Rlgl.DrawVertexArrayInstanced(0, 6, end - start);
            Batches++;
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        for (var slot = (int)SpriteSource.OutsideSlot; slot >= 0; slot--)
        {
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.DisableTexture();
        }
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }

    static void Bind(int slot, uint texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
    }

    void Reserve(int count)
    {
        if (count <= capacity)
            return;
        if (buffer != 0)
            Rlgl.UnloadVertexBuffer(buffer);
        capacity = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(4096, count));
        Rlgl.EnableVertexArray(array);
        buffer = Rlgl.LoadVertexBuffer(null, capacity * sizeof(PaintItem), true);
        Rlgl.DisableVertexArray();
    }

    /// Lets the attributes begin at an item: OpenGL 3.3 has no first instance.
    void PointAt(int start)
    {
        Rlgl.EnableVertexBuffer(buffer);
        var offset = start * sizeof(PaintItem);
        for (uint i = 0; i < 6; i++)
            Attribute(i, 4, Float, offset + (int)i * 16);
        for (uint i = 0; i < 3; i++)
            Attribute(6 + i, 4, Byte, offset + 96 + (int)i * 4);
        Attribute(9, 1, Float, offset + 108);

        static void Attribute(uint index, int size, int type, int at)
        {
            Rlgl.SetVertexAttribute(index, size, type, type == Byte, sizeof(PaintItem), at);
            Rlgl.EnableVertexAttribute(index);
            Rlgl.SetVertexAttributeDivisor(index, 1);
        }
    }

    void Prepare()
    {
        fixed (byte* vertex = Encoding.ASCII.GetBytes(VertexShader + '\0'), fragment = Encoding.ASCII.GetBytes(FragmentShader + '\0'))
            program = Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)fragment);
        array = Rlgl.LoadVertexArray();
        windowLocation = Locate("window");
        Rlgl.EnableShader(program);
        for (var slot = 0; slot <= (int)SpriteSource.OutsideSlot; slot++)
        {
            var number = slot;
            Rlgl.SetUniform(Locate($"texture{slot}"), &number, (int)ShaderUniformDataType.Int, 1);
        }
        Rlgl.DisableShader();
    }

    int Locate(string name)
    {
        fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0'))
            return Rlgl.GetLocationUniform(program, (sbyte*)text);
    }

    const string VertexShader = """
        #version 330
        layout(location = 0) in vec4 centreAndAxisX;
        layout(location = 1) in vec4 axisYAndHalf;
        layout(location = 2) in vec4 sourceIn;
        layout(location = 3) in vec4 styleIn;
        layout(location = 4) in vec4 arcIn;
        layout(location = 5) in vec4 clipIn;
        layout(location = 6) in vec4 topIn;
        layout(location = 7) in vec4 middleIn;
        layout(location = 8) in vec4 bottomIn;
        layout(location = 9) in float tileIn;
        uniform vec2 window;
        out vec2 local;
        flat out vec2 halfSize;
        flat out vec4 source, style, arc, clip, top, middle, bottom;
        flat out float pixel, tile;
        const vec2 corners[6] = vec2[6](vec2(-1, -1), vec2(1, -1), vec2(1, 1), vec2(-1, -1), vec2(1, 1), vec2(-1, 1));
        void main() {
            halfSize = axisYAndHalf.zw;
            source = sourceIn; style = styleIn; arc = arcIn; clip = clipIn; tile = tileIn;
            top = topIn; middle = middleIn; bottom = bottomIn;
            pixel = 1.0 / max(1e-4, min(length(centreAndAxisX.zw), length(axisYAndHalf.xy)));
            float margin = style.w < 0.5 ? 0.0 : pixel + style.y * 3.0;
            local = corners[gl_VertexID] * (halfSize + margin);
            vec2 place = centreAndAxisX.xy + centreAndAxisX.zw * local.x + axisYAndHalf.xy * local.y;
            gl_Position = vec4(place / window * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    const string FragmentShader = """
        #version 330
        in vec2 local;
        flat in vec2 halfSize;
        flat in vec4 source, style, arc, clip, top, middle, bottom;
        flat in float pixel, tile;
        uniform sampler2D texture0, texture1, texture2, texture3, texture4, texture5, texture6;
        out vec4 result;

        vec4 look(vec2 at) {
            if (arc.w < 0.5) return textureLod(texture0, at, 0.0);
            if (arc.w < 1.5) return textureLod(texture1, at, 0.0);
            if (arc.w < 2.5) return textureLod(texture2, at, 0.0);
            if (arc.w < 3.5) return textureLod(texture3, at, 0.0);
            if (arc.w < 4.5) return textureLod(texture4, at, 0.0);
            if (arc.w < 5.5) return textureLod(texture5, at, 0.0);
            return texture(texture6, at);
        }

        // How far outside the arc, negative inside.
        float beyond() {
            float turn = fract(atan(local.x, local.y) / 6.2831853 - arc.x);
            float outside = turn < arc.y ? -min(turn, arc.y - turn) : min(turn - arc.y, 1.0 - turn);
            return outside * 6.2831853 * length(local);
        }

        void main() {
            if (any(lessThan(gl_FragCoord.xy, clip.xy)) || any(greaterThan(gl_FragCoord.xy, clip.zw)))
                discard;
            float down = clamp(0.5 - local.y / max(1e-4, halfSize.y * 2.0), 0.0, 1.0);
            vec4 colour = down < arc.z ? mix(top, middle, down / max(arc.z, 1e-4)) : mix(middle, bottom, (down - arc.z) / max(1.0 - arc.z, 1e-4));
            if (style.w < 0.5) {
                vec2 at = local / max(halfSize, vec2(1e-4)) * 0.5 + 0.5;
                result = colour * look(mix(source.xy, source.zw, at));
                if (arc.y < 1.0)
                    result *= clamp(0.5 - beyond() / pixel, 0.0, 1.0);
                return;
            }
            vec2 corner = abs(local) - halfSize + style.x;
            float away = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - style.x;
            if (style.z > 0.0)
                away = abs(away + style.z * 0.5) - style.z * 0.5;
            if (arc.y < 1.0)
                away = max(away, beyond());
            float cover = style.y > 0.0 ? 1.0 / (1.0 + exp(1.702 * away / style.y)) : clamp(0.5 - away / pixel, 0.0, 1.0);
            if (style.w > 1.5)
                cover *= look(mix(source.xy, source.zw, clamp(fract(local / tile), 0.002, 0.998))).a;
            result = colour * cover;
        }
        """;
}
