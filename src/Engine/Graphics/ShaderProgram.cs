using System.Numerics;
using System.Text;

namespace Vantor.Engine.Graphics;

/// <summary>
/// Conditions of a picture that shaders may ask for with `#ifdef`. A program is compiled once for each combination it meets.
/// </summary>
[Flags]
public enum ShaderKeywords
{
    None = 0,

    /// <summary>The eye is below the water: `UNDER_WATER`.</summary>
    UnderWater = 1,

    /// <summary>Rain falls: `RAIN`.</summary>
    Rain = 2,

    /// <summary>The scene has a shadow map. The shader's define is `SHADOWS`.</summary>
    Shadows = 4,

    /// <summary>High quality, for real GPUs: `FINE`.</summary>
    Fine = 8,

    /// <summary>See `Camera.ShowsVertexColours`: `VERTEX_COLOURS`.</summary>
    VertexColours = 16,
}

/// <summary>
/// The shaders of one `.glsl` file (see `ShaderSource`) in GLSL 3.30; `defines` switch parts of it on.
/// Compiled when first used or on `Prepare`.
/// </summary>
public sealed unsafe class ShaderProgram(string name, params string[] defines) : IDisposable
{
    /// <summary>Their place in this list is their location in every program.</summary>
    internal static readonly string[] Attributes =
    [
        "vertexPosition",
        "vertexNormal",
        "vertexUv",
        "vertexExtra",
        "vertexColour",
        "instanceToWorld",
        "",
        "",
        "",
        "instanceData",
    ];

    internal const int Variants = 2 * Colourless;

    /// <summary>
    /// The variant for what is drawn without colours, such as a shadow map: it has no work for a pixel. A software renderer would do it all.
    /// </summary>
    const int Colourless = 32;

    internal static readonly string[] KeywordNames = ["UNDER_WATER", "RAIN", "SHADOWS", "FINE", "VERTEX_COLOURS"];

    readonly uint[] programs = new uint[Variants];
    readonly List<Uniform> uniforms = [];
    readonly List<Sampler> samplers = [];
    string? text;
    int relevant;
    bool hasHoles;
    Uniform<Matrix4x4>? toWorld;

    /// <summary>The keywords of everything drawn from now on.</summary>
    public static ShaderKeywords Keywords { get; set; }

    public string Name => name;
    internal string[] Defines => defines;

    public override string ToString() => string.Join(' ', [name, .. defines]);

    /// <summary>A value that the shader declares as `uniform`. Look it up once and keep it.</summary>
    public Uniform<T> Uniform<T>(string uniformName)
        where T : unmanaged
    {
        foreach (var known in uniforms)
            if (known.Name == uniformName)
                return (Uniform<T>)known;
        var added = new Uniform<T>(uniformName);
        uniforms.Add(added);
        for (var i = 0; i < Variants; i++)
            if (programs[i] != 0)
                added.Locate(i, programs[i]);
        return added;
    }

    public Sampler Sampler(string samplerName)
    {
        foreach (var known in samplers)
            if (known.Name == samplerName)
                return known;
        var added = new Sampler(samplerName, Uniform<int>(samplerName), samplers.Count);
        samplers.Add(added);
        return added;
    }

    /// <summary>The `toWorld` matrix of what is drawn next.</summary>
    internal Uniform<Matrix4x4> ToWorld => toWorld ??= Uniform<Matrix4x4>("toWorld");

    /// <summary>Compiles the program for the current keywords, so that its first picture does not have to wait.</summary>
    public void Prepare()
    {
        if (Gpu.IsReady)
            Find();
    }

    /// <summary>Makes this the program that draws, with its current values and textures.</summary>
    internal void Use()
    {
        var variant = Find();
        Gpu.UseProgram(programs[variant]);
        for (var i = 0; i < uniforms.Count; i++)
            uniforms[i].SendIfChanged(variant);
        for (var i = 0; i < samplers.Count; i++)
            if (samplers[i].Texture is { } texture)
                Gpu.BindTexture(i, texture.Id);
    }

    /// <summary>Compiles the program for every combination of the keywords that it asks for. Throws at the first that fails.</summary>
    internal void CompileVariants()
    {
        Read();
        for (var variant = 0; variant < Variants; variant++)
            if ((variant & relevant) == variant && programs[variant] == 0)
                Link(variant);
    }

    void Read()
    {
        if (text != null)
            return;
        text = ShaderSource.Expand(name);
        for (var i = 0; i < KeywordNames.Length; i++)
            if (text.Contains(KeywordNames[i]))
                relevant |= 1 << i;
        hasHoles = text.Contains("discard");
    }

    int Find()
    {
        Read();
        var variant = (int)Keywords & relevant | (Gpu.WritesColour || hasHoles ? 0 : Colourless);
        if (programs[variant] == 0)
            Link(variant);
        return variant;
    }

    void Link(int variant)
    {
        var head = new StringBuilder("#version 330 core\n");
        foreach (var define in defines)
            head.Append("#define ").Append(define).Append('\n');
        for (var i = 0; i < KeywordNames.Length; i++)
            if ((variant & 1 << i) != 0)
                head.Append("#define ").Append(KeywordNames[i]).Append('\n');
        var vertex = Compile(Gl.VertexShader, $"{head}#define VERTEX\n{text}");
        var fragment = Compile(
            Gl.FragmentShader,
            (variant & Colourless) != 0 ? $"{head}void main() {{ }}" : $"{head}#define FRAGMENT\n{text}"
        );
        var id = programs[variant] = Gl.CreateProgram();
        Gl.AttachShader(id, vertex);
        Gl.AttachShader(id, fragment);
        for (var i = 0; i < Attributes.Length; i++)
            if (Attributes[i] != "")
                fixed (byte* attribute = Zero(Attributes[i]))
                    Gl.BindAttribute(id, (uint)i, attribute);
        Gl.LinkProgram(id);
        int good;
        Gl.GetProgram(id, Gl.LinkStatus, &good);
        if (good == 0)
            throw new InvalidOperationException($"Shader {name} does not link: {ReadLog(id, Gl.ProgramLog)}");
        Gl.DeleteShader(vertex);
        Gl.DeleteShader(fragment);
        UniformBlock.Connect(id);
        SharedTexture.Connect(id);
        foreach (var uniform in uniforms)
            uniform.Locate(variant, id);
    }

    uint Compile(int stage, string code)
    {
        var shader = Gl.CreateShader(stage);
        fixed (byte* bytes = Zero(code))
        {
            var pointer = bytes;
            Gl.ShaderSource(shader, 1, &pointer, null);
        }
        Gl.CompileShader(shader);
        int good;
        Gl.GetShader(shader, Gl.CompileStatus, &good);
        if (good == 0)
            throw new InvalidOperationException(
                $"Shader {name} ({(stage == Gl.VertexShader ? "vertex" : "fragment")}) does not compile:\n{ReadLog(shader, Gl.ShaderLog)}"
            );
        return shader;
    }

    static string ReadLog(uint shader, delegate* unmanaged<uint, int, int*, byte*, void> read)
    {
        var buffer = stackalloc byte[4096];
        int length;
        read(shader, 4096, &length, buffer);
        return Encoding.UTF8.GetString(buffer, length);
    }

    internal static byte[] Zero(string text) => Encoding.UTF8.GetBytes(text + '\0');

    public void Dispose()
    {
        if (Gpu.IsReady)
            foreach (var program in programs)
                if (program != 0)
                    Gl.DeleteProgram(program);
        Array.Clear(programs);
    }
}
