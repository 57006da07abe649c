/*
 * Hands the graphics layer bare function pointers into the OpenGL driver, together with the
 * numbers those functions take. The static constructor fills every pointer through `Find` when one
 * is first used, so a context has to be current by then; the constants are compiled into their
 * users and start nothing. The pointers are read-only and stay the same for the life of the
 * process. No call is wrapped, so arguments and OpenGL's error state are left to the caller.
 * OpenGL works on what is bound at the moment, so callers must bind a buffer, texture or
 * framebuffer before the calls that fill or use it.
 */
namespace Vantor.Engine.Graphics;

/// <summary>The OpenGL 3.3 functions that the graphics layer draws with, found in the context that the window opened.</summary>
static unsafe class Gl
{
    /// <summary>
    /// The values are fixed by OpenGL and must match its headers exactly. The two bits may be
    /// combined for `Clear`: colour and depth together are 0x4000 | 0x100 = 0x4100. `Texture0` and
    /// `ColourAttachment` are the first of a row, so texture unit 2 is `Texture0 + 2`, or 0x84C2.
    /// `LinearMipmap` blends between two mipmap levels, while `LinearNearestMipmap` reads only the
    /// nearest level; both suit `MinFilter` alone, because enlarging a texture uses no mipmaps.
    /// </summary>
    public const int ColourBit = 0x4000,
        DepthBit = 0x100,
        Triangles = 4,
        Byte = 0x1401,
        UnsignedInt = 0x1405,
        Float = 0x1406,
        Blend = 0xBE2,
        DepthTest = 0xB71,
        CullFace = 0xB44,
        Front = 0x404,
        Back = 0x405,
        Clockwise = 0x900,
        CounterClockwise = 0x901,
        One = 1,
        SourceAlpha = 0x302,
        OneMinusSourceAlpha = 0x303,
        DestinationColour = 0x306,
        Zero = 0,
        LessOrEqual = 0x203,
        ArrayBuffer = 0x8892,
        ElementBuffer = 0x8893,
        UniformBuffer = 0x8A11,
        StaticDraw = 0x88E4,
        StreamDraw = 0x88E0,
        VertexShader = 0x8B31,
        FragmentShader = 0x8B30,
        CompileStatus = 0x8B81,
        LinkStatus = 0x8B82,
        Texture2D = 0xDE1,
        Texture2DArray = 0x8C1A,
        Texture0 = 0x84C0,
        Rgba = 0x1908,
        Red = 0x1903,
        DepthComponent = 0x1902,
        Rgba8 = 0x8058,
        Rgba16F = 0x881A,
        R8 = 0x8229,
        DepthComponent24 = 0x81A6,
        MinFilter = 0x2801,
        MagFilter = 0x2800,
        WrapS = 0x2802,
        WrapT = 0x2803,
        Nearest = 0x2600,
        Linear = 0x2601,
        LinearMipmap = 0x2703,
        LinearNearestMipmap = 0x2701,
        Repeat = 0x2901,
        ClampToEdge = 0x812F,
        Framebuffer = 0x8D40,
        ReadFramebuffer = 0x8CA8,
        DrawFramebuffer = 0x8CA9,
        Renderbuffer = 0x8D41,
        ColourAttachment = 0x8CE0,
        DepthAttachment = 0x8D00,
        FramebufferComplete = 0x8CD5,
        UnpackAlignment = 0xCF5,
        RendererName = 0x1F01,
        MaxSamples = 0x8D57,
        BaseLevel = 0x813C,
        MaxAnisotropy = 0x84FE,
        ScissorTest = 0xC11,
        CommandsComplete = 0x9117,
        ClipDistance = 0x3000;

    /// <summary>
    /// The signatures hold only types that cross to native code unchanged: enums are `int`,
    /// OpenGL's one-byte booleans are `byte`, and byte sizes and offsets are `nint`. The compiler
    /// can't compare them with the driver's functions, so a wrong parameter here would corrupt the
    /// call instead of failing to build. `CullSide` takes `Front` or `Back`; the constant
    /// `CullFace` is what `Enable` takes to switch culling on.
    /// </summary>
    public static readonly delegate* unmanaged<int, void> Enable,
        Disable,
        DepthFunc,
        FrontFace,
        CullSide,
        ActiveTexture,
        GenerateMipmap;
    /// <summary>
    /// 0 stops depth writes and 1 allows them. The mask also holds for `Clear`, so the depth buffer
    /// is only cleared while this is 1.
    /// </summary>
    public static readonly delegate* unmanaged<byte, void> DepthMask;
    public static readonly delegate* unmanaged<byte, byte, byte, byte, void> ColourMask;
    /// <summary>
    /// The blend function is the separate form: source and destination factor for colour, then the
    /// same pair for alpha. With `SourceAlpha, OneMinusSourceAlpha, One, OneMinusSourceAlpha`,
    /// alpha .5 over alpha .5 gives .5 + .5 × .5 = .75.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, void> BlendFunc,
        Viewport,
        Scissor;
    public static readonly delegate* unmanaged<float, float, float, float, void> ClearColour;
    public static readonly delegate* unmanaged<double, void> ClearDepth;
    /// <summary>
    /// Takes a mask of `ColourBit` and `DepthBit` and fills with the values last set by
    /// `ClearColour` and `ClearDepth`, which paint nothing themselves. An enabled scissor test
    /// limits the fill to its rectangle.
    /// </summary>
    public static readonly delegate* unmanaged<int, void> Clear;
    /// <summary>
    /// The first argument counts the names and the pointer must have room for that many; for a
    /// single object, 1 and the address of a local `uint` will do. Deleting the name 0 does
    /// nothing.
    /// </summary>
    public static readonly delegate* unmanaged<int, uint*, void> GenBuffers,
        DeleteBuffers,
        GenArrays,
        DeleteArrays,
        GenTextures,
        DeleteTextures,
        GenFramebuffers,
        DeleteFramebuffers,
        GenRenderbuffers,
        DeleteRenderbuffers;
    /// <summary>
    /// The name 0 takes the binding away, except for framebuffers, where 0 is the window's own
    /// picture.
    /// </summary>
    public static readonly delegate* unmanaged<int, uint, void> BindBuffer,
        BindTexture,
        BindFramebuffer,
        BindRenderbuffer;
    public static readonly delegate* unmanaged<uint, void> BindArray,
        UseProgram,
        DeleteShader,
        DeleteProgram,
        EnableAttribute,
        CompileShader,
        LinkProgram;
    /// <summary>
    /// The size is in bytes. A null pointer reserves the storage without filling it, and a new call
    /// replaces the old storage; `BufferSubData` only overwrites a range inside it.
    /// </summary>
    public static readonly delegate* unmanaged<int, nint, void*, int, void> BufferData;
    public static readonly delegate* unmanaged<int, nint, nint, void*, void> BufferSubData;
    /// <summary>
    /// The last argument is a byte offset into the buffer bound to `ArrayBuffer` at the time of the
    /// call. For vertices of three floats and then two, the stride is 20 and the second attribute
    /// begins at 12.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, int, byte, int, nint, void> AttributePointer;
    public static readonly delegate* unmanaged<uint, uint, void> AttributeDivisor,
        AttachShader;
    public static readonly delegate* unmanaged<int, int, int, void> TextureParameter;
    /// <summary>
    /// The `nint` is a byte offset into the bound `ElementBuffer`, not an index: starting at the
    /// sixth `UnsignedInt` after the first means 24.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, nint, void> DrawElements;
    public static readonly delegate* unmanaged<int, int, int, nint, int, void> DrawElementsInstanced;
    public static readonly delegate* unmanaged<int, uint> CreateShader;
    public static readonly delegate* unmanaged<uint> CreateProgram;
    /// <summary>
    /// Takes a count, the texts and their lengths in bytes. With null for the lengths, each text
    /// must end in a zero byte.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public static readonly delegate* unmanaged<uint, int, int*, void> GetShader,
        GetProgram;
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> ShaderLog,
        ProgramLog;
    /// <summary>
    /// Only takes effect at the next `LinkProgram`, so it has to come before linking. Uniform
    /// locations and block indices, on the other hand, can only be asked for after a successful
    /// link.
    /// </summary>
    public static readonly delegate* unmanaged<uint, uint, byte*, void> BindAttribute;
    /// <summary>
    /// Answers -1 for a name that the linked program doesn't use, and the uniform calls silently
    /// ignore that location. `BlockIndex` answers `uint.MaxValue` instead, which `BlockBinding`
    /// does not accept.
    /// </summary>
    public static readonly delegate* unmanaged<uint, byte*, int> UniformLocation;
    public static readonly delegate* unmanaged<uint, byte*, uint> BlockIndex;
    public static readonly delegate* unmanaged<uint, uint, uint, void> BlockBinding;
    public static readonly delegate* unmanaged<int, uint, uint, void> BindBufferBase;
    /// <summary>
    /// These are the array forms: location, number of elements, pointer to the values. One vector
    /// of three floats is therefore a count of 1, not 3.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, void*, void> Uniform1f,
        Uniform2f,
        Uniform3f,
        Uniform4f,
        Uniform1i;
    public static readonly delegate* unmanaged<int, int, byte, void*, void> UniformMatrix;
    /// <summary>
    /// `UnpackAlignment` is 4 by default, so uploaded rows are taken to begin at multiples of four
    /// bytes. A `Red` picture five pixels wide would be read with 8 bytes a row; tightly packed
    /// rows need 1.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, void> PixelStore;
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> TextureImage;
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, void*, void> TextureArrayImage;
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void*, void> TextureArraySubImage;
    public static readonly delegate* unmanaged<int, int, int, uint, int, void> FramebufferTexture;
    public static readonly delegate* unmanaged<int, int, int, uint, void> FramebufferRenderbuffer;
    public static readonly delegate* unmanaged<int, int, int, int, int, void> RenderbufferStorage;
    public static readonly delegate* unmanaged<int, int> FramebufferStatus;
    /// <summary>
    /// Two corners of the source, two of the target, then mask and filter; it copies from
    /// `ReadFramebuffer` to `DrawFramebuffer`. Depth can only be copied with `Nearest`, and a
    /// multisampled source needs rectangles of equal size.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void> Blit;
    public static readonly delegate* unmanaged<int, int, int, int, int, int, void*, void> ReadPixels;
    /// <summary>
    /// Takes `CommandsComplete` and 0 for the flags. The handle belongs to the caller until it is
    /// given to `DeleteSync`.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, nint> FenceSync;
    public static readonly delegate* unmanaged<nint, void> DeleteSync;
    /// <summary>
    /// The text ends in a zero byte and belongs to the driver: copy it, and don't free it.
    /// </summary>
    public static readonly delegate* unmanaged<int, sbyte*> GetText;
    public static readonly delegate* unmanaged<int, int*, void> GetInteger;

    /// <summary>
    /// A new function needs its field above and a line here, where the cast repeats the field's
    /// type. The string alone decides which function is called, and some differ from the field's
    /// name, such as `glBlendFuncSeparate` and `glRenderbufferStorageMultisample`.
    /// </summary>
    static Gl()
    {
        Enable = (delegate* unmanaged<int, void>)Find("glEnable");
        Disable = (delegate* unmanaged<int, void>)Find("glDisable");
        DepthFunc = (delegate* unmanaged<int, void>)Find("glDepthFunc");
        FrontFace = (delegate* unmanaged<int, void>)Find("glFrontFace");
        CullSide = (delegate* unmanaged<int, void>)Find("glCullFace");
        ActiveTexture = (delegate* unmanaged<int, void>)Find("glActiveTexture");
        GenerateMipmap = (delegate* unmanaged<int, void>)Find("glGenerateMipmap");
        DepthMask = (delegate* unmanaged<byte, void>)Find("glDepthMask");
        ColourMask = (delegate* unmanaged<byte, byte, byte, byte, void>)Find("glColorMask");
        BlendFunc = (delegate* unmanaged<int, int, int, int, void>)Find("glBlendFuncSeparate");
        Viewport = (delegate* unmanaged<int, int, int, int, void>)Find("glViewport");
        Scissor = (delegate* unmanaged<int, int, int, int, void>)Find("glScissor");
        ClearColour = (delegate* unmanaged<float, float, float, float, void>)Find("glClearColor");
        ClearDepth = (delegate* unmanaged<double, void>)Find("glClearDepth");
        Clear = (delegate* unmanaged<int, void>)Find("glClear");
        GenBuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenBuffers");
        DeleteBuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteBuffers");
        GenArrays = (delegate* unmanaged<int, uint*, void>)Find("glGenVertexArrays");
        DeleteArrays = (delegate* unmanaged<int, uint*, void>)Find("glDeleteVertexArrays");
        GenTextures = (delegate* unmanaged<int, uint*, void>)Find("glGenTextures");
        DeleteTextures = (delegate* unmanaged<int, uint*, void>)Find("glDeleteTextures");
        GenFramebuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenFramebuffers");
        DeleteFramebuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteFramebuffers");
        GenRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenRenderbuffers");
        DeleteRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteRenderbuffers");
        BindBuffer = (delegate* unmanaged<int, uint, void>)Find("glBindBuffer");
        BindTexture = (delegate* unmanaged<int, uint, void>)Find("glBindTexture");
        BindFramebuffer = (delegate* unmanaged<int, uint, void>)Find("glBindFramebuffer");
        BindRenderbuffer = (delegate* unmanaged<int, uint, void>)Find("glBindRenderbuffer");
        BindArray = (delegate* unmanaged<uint, void>)Find("glBindVertexArray");
        UseProgram = (delegate* unmanaged<uint, void>)Find("glUseProgram");
        DeleteShader = (delegate* unmanaged<uint, void>)Find("glDeleteShader");
        DeleteProgram = (delegate* unmanaged<uint, void>)Find("glDeleteProgram");
        EnableAttribute = (delegate* unmanaged<uint, void>)Find("glEnableVertexAttribArray");
        CompileShader = (delegate* unmanaged<uint, void>)Find("glCompileShader");
        LinkProgram = (delegate* unmanaged<uint, void>)Find("glLinkProgram");
        BufferData = (delegate* unmanaged<int, nint, void*, int, void>)Find("glBufferData");
        BufferSubData = (delegate* unmanaged<int, nint, nint, void*, void>)Find("glBufferSubData");
        AttributePointer = (delegate* unmanaged<uint, int, int, byte, int, nint, void>)Find("glVertexAttribPointer");
        AttributeDivisor = (delegate* unmanaged<uint, uint, void>)Find("glVertexAttribDivisor");
        AttachShader = (delegate* unmanaged<uint, uint, void>)Find("glAttachShader");
        TextureParameter = (delegate* unmanaged<int, int, int, void>)Find("glTexParameteri");
        DrawElements = (delegate* unmanaged<int, int, int, nint, void>)Find("glDrawElements");
        DrawElementsInstanced = (delegate* unmanaged<int, int, int, nint, int, void>)Find("glDrawElementsInstanced");
        CreateShader = (delegate* unmanaged<int, uint>)Find("glCreateShader");
        CreateProgram = (delegate* unmanaged<uint>)Find("glCreateProgram");
        ShaderSource = (delegate* unmanaged<uint, int, byte**, int*, void>)Find("glShaderSource");
        GetShader = (delegate* unmanaged<uint, int, int*, void>)Find("glGetShaderiv");
        GetProgram = (delegate* unmanaged<uint, int, int*, void>)Find("glGetProgramiv");
        ShaderLog = (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetShaderInfoLog");
        ProgramLog = (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetProgramInfoLog");
        BindAttribute = (delegate* unmanaged<uint, uint, byte*, void>)Find("glBindAttribLocation");
        UniformLocation = (delegate* unmanaged<uint, byte*, int>)Find("glGetUniformLocation");
        BlockIndex = (delegate* unmanaged<uint, byte*, uint>)Find("glGetUniformBlockIndex");
        BlockBinding = (delegate* unmanaged<uint, uint, uint, void>)Find("glUniformBlockBinding");
        BindBufferBase = (delegate* unmanaged<int, uint, uint, void>)Find("glBindBufferBase");
        Uniform1f = (delegate* unmanaged<int, int, void*, void>)Find("glUniform1fv");
        Uniform2f = (delegate* unmanaged<int, int, void*, void>)Find("glUniform2fv");
        Uniform3f = (delegate* unmanaged<int, int, void*, void>)Find("glUniform3fv");
        Uniform4f = (delegate* unmanaged<int, int, void*, void>)Find("glUniform4fv");
        Uniform1i = (delegate* unmanaged<int, int, void*, void>)Find("glUniform1iv");
        UniformMatrix = (delegate* unmanaged<int, int, byte, void*, void>)Find("glUniformMatrix4fv");
        PixelStore = (delegate* unmanaged<int, int, void>)Find("glPixelStorei");
        TextureImage = (delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)Find("glTexImage2D");
        TextureArrayImage = (delegate* unmanaged<int, int, int, int, int, int, int, int, int, void*, void>)Find("glTexImage3D");
        TextureArraySubImage = (delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void*, void>)Find("glTexSubImage3D");
        FramebufferTexture = (delegate* unmanaged<int, int, int, uint, int, void>)Find("glFramebufferTexture2D");
        FramebufferRenderbuffer = (delegate* unmanaged<int, int, int, uint, void>)Find("glFramebufferRenderbuffer");
        RenderbufferStorage = (delegate* unmanaged<int, int, int, int, int, void>)Find("glRenderbufferStorageMultisample");
        FramebufferStatus = (delegate* unmanaged<int, int>)Find("glCheckFramebufferStatus");
        Blit = (delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void>)Find("glBlitFramebuffer");
        ReadPixels = (delegate* unmanaged<int, int, int, int, int, int, void*, void>)Find("glReadPixels");
        FenceSync = (delegate* unmanaged<int, int, nint>)Find("glFenceSync");
        DeleteSync = (delegate* unmanaged<nint, void>)Find("glDeleteSync");
        GetText = (delegate* unmanaged<int, sbyte*>)Find("glGetString");
        GetInteger = (delegate* unmanaged<int, int*, void>)Find("glGetIntegerv");
    }

    /// <summary>
    /// SDL answers null for a name it can't find, and that is stored like any address. An address
    /// alone doesn't prove that the context supports the function, so what goes beyond its version
    /// needs its own check.
    /// </summary>
    static nint Find(string name) => SDL.SDL3.SDL_GL_GetProcAddress(name);
}
