/*
 * Draws the triangle lists of Dear ImGui through raylib's low-level layer, with a shader and
 * buffers of its own. The first Draw that has something to show builds these and sends the font;
 * later ones reuse them. Each list is copied into the same two buffers and drawn before the next
 * one overwrites them. Forget drops the font's texture alone, so the next Draw sends that of the
 * ImGui context then current.
 */
using System.Numerics;
using System.Text;
using ImGuiNET;
using Raylib_cs;

namespace Vantor.Engine.Interface;

/// Draws what Dear ImGui wants to show.
sealed unsafe class ImGuiRenderer
{
    /// <summary>
    /// Indices are ushort and reach vertices 0 to 65,535, which is just what MostVertices holds.
    /// </summary>
    const int Float = 0x1406,
        Byte = 0x1401,
        MostVertices = 1 << 16,
        MostIndices = 1 << 18;
    /// <summary>
    /// A program or fontTexture of 0 means not made yet; Draw goes by that.
    /// </summary>
    uint program,
        array,
        vertices,
        indices,
        fontTexture;
    int sizeLocation;

    /// The font's texture goes with its context.
    public void Forget()
    {
        // Textures can be unloaded only while the window and its graphics context exist; the
        // number is cleared either way.
        if (fontTexture != 0 && Window.IsOpen)
            Rlgl.UnloadTexture(fontTexture);
        fontTexture = 0;
    }

    public void Draw(ImDrawDataPtr data)
    {
        if (data.NativePtr == null || data.CmdListsCount == 0)
            return;
        // What raylib has batched so far must be drawn first, to lie beneath and keep its own
        // state.
        Rlgl.DrawRenderBatchActive();
        if (program == 0)
            Prepare();
        if (fontTexture == 0)
            SendFont();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableScissorTest();
        Rlgl.EnableShader(program);
        var size = data.DisplaySize;
        Rlgl.SetUniform(sizeLocation, &size, (int)ShaderUniformDataType.Vec2, 1);
        Rlgl.EnableVertexArray(array);
        for (var i = 0; i < data.CmdListsCount; i++)
            Draw(data.CmdLists[i]);
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.DisableScissorTest();
        Rlgl.EnableBackfaceCulling();
    }

    void Draw(ImDrawListPtr list)
    {
        // The buffers never grow, so a list that would overrun them is left out whole.
        if (list.VtxBuffer.Size > MostVertices || list.IdxBuffer.Size > MostIndices)
            return;
        Rlgl.UpdateVertexBuffer(vertices, (void*)list.VtxBuffer.Data, list.VtxBuffer.Size * sizeof(ImDrawVert), 0);
        Rlgl.UpdateVertexBufferElements(indices, (void*)list.IdxBuffer.Data, list.IdxBuffer.Size * sizeof(ushort), 0);
        for (var i = 0; i < list.CmdBuffer.Size; i++)
        {
            var command = list.CmdBuffer[i];
            var clip = command.ClipRect;
            if (clip.Z <= clip.X || clip.W <= clip.Y)
                continue;
            // The scissor counts from the bottom, ImGui from the top: in a window 1080 high, a
            // clip from 100 to 300 starts at 780 and is 200 high.
            Rlgl.Scissor((int)clip.X, (int)(Window.Height - clip.W), (int)(clip.Z - clip.X), (int)(clip.W - clip.Y));
            Rlgl.ActiveTextureSlot(0);
            // What was made before the first drawing does not know the font's texture yet.
            Rlgl.EnableTexture(command.GetTexID() == 0 ? fontTexture : (uint)command.GetTexID());
            Rlgl.DrawVertexArrayElements((int)command.IdxOffset, (int)command.ElemCount, null);
        }
    }

    void SendFont()
    {
        ImGui.GetIO().Fonts.GetTexDataAsRGBA32(out byte* pixels, out var width, out var height);
        fontTexture = Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        // From here on, ImGui puts this number into the commands that use the font.
        ImGui.GetIO().Fonts.SetTexID((nint)fontTexture);
    }

    void Prepare()
    {
        // C strings end in a zero, which GetBytes does not add; the pinning keeps the arrays in
        // place during the calls.
        fixed (
            byte* vertex = Encoding.ASCII.GetBytes(VertexShader + '\0'),
                fragment = Encoding.ASCII.GetBytes(FragmentShader + '\0'),
                name = "size\0"u8
        )
        {
            program = Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)fragment);
            sizeLocation = Rlgl.GetLocationUniform(program, (sbyte*)name);
        }
        array = Rlgl.LoadVertexArray();
        // Must be bound before the buffers are made, as it records the index buffer and the
        // attributes.
        Rlgl.EnableVertexArray(array);
        vertices = Rlgl.LoadVertexBuffer(null, MostVertices * sizeof(ImDrawVert), true);
        indices = Rlgl.LoadVertexBufferElement(null, MostIndices * sizeof(ushort), true);
        // Place takes bytes 0 to 7, the texture coordinates 8 to 15 and the colour 16 to 19, where
        // normalizing turns 255 into 1.
        Attribute(0, 2, Float, false, 0);
        Attribute(1, 2, Float, false, 8);
        Attribute(2, 4, Byte, true, 16);
        Rlgl.DisableVertexArray();

        static void Attribute(uint index, int size, int type, bool normalized, int at)
        {
            Rlgl.SetVertexAttribute(index, size, type, normalized, sizeof(ImDrawVert), at);
            Rlgl.EnableVertexAttribute(index);
        }
    }

    /// <summary>
    /// Maps pixels from the upper left to -1..1 with y turned over: at a size of 1920 by 1080,
    /// (960, 0) becomes (0, 1), the middle of the upper edge.
    /// </summary>
    const string VertexShader = """
        #version 330
        layout(location = 0) in vec2 place;
        layout(location = 1) in vec2 uvIn;
        layout(location = 2) in vec4 colourIn;
        uniform vec2 size;
        out vec2 uv;
        out vec4 colour;
        void main() {
            uv = uvIn;
            colour = colourIn;
            gl_Position = vec4(place.x / size.x * 2.0 - 1.0, 1.0 - place.y / size.y * 2.0, 0.0, 1.0);
        }
        """;

    const string FragmentShader = """
        #version 330
        in vec2 uv;
        in vec4 colour;
        uniform sampler2D texture0;
        out vec4 result;
        void main() { result = colour * texture(texture0, uv); }
        """;
}
