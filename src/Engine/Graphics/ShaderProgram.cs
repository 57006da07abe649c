using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Vantor.Engine.Graphics;

/// The shaders of one `.glsl` file (see `ShaderSource`) in GLSL 3.30; `defines` switch parts of it on.
/// Compiled when first used or on `Prepare`.
public sealed unsafe class ShaderProgram(string name, params string[] defines) : IDisposable
{
    /// Their place in this list is their location in every program.
    internal static readonly string[] Attributes =
        ["vertexPosition", "vertexNormal", "vertexUv", "vertexExtra", "vertexColour", "instanceToWorld", "", "", "", "instanceData"];

    readonly List<Uniform> uniforms = [];
    readonly List<Sampler> samplers = [];
    uint id;
    Uniform<Matrix4x4>? toWorld;

    public string Name => name;

    /// A value that the shader declares as `uniform`. Look it up once and keep it.
    public Uniform<T> Uniform<T>(string uniformName) where T : unmanaged
    {
        foreach (var known in uniforms)
            if (known.Name == uniformName)
                return (Uniform<T>)known;
        var added = new Uniform<T>(uniformName);
        uniforms.Add(added);
        if (id != 0)
            added.Locate(id);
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

    /// The `toWorld` matrix of what is drawn next.
    internal Uniform<Matrix4x4> ToWorld => toWorld ??= Uniform<Matrix4x4>("toWorld");

    public void Prepare()
    {
        if (id != 0 || !Gpu.IsReady)
            return;
        var text = ShaderSource.Expand(name);
        var head = "#version 330 core\n" + string.Concat(defines.Select(define => $"#define {define}\n"));
        var vertex = Compile(Gl.VertexShader, head + "#define VERTEX\n" + text);
        var fragment = Compile(Gl.FragmentShader, head + "#define FRAGMENT\n" + text);
        id = Gl.CreateProgram();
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
        foreach (var uniform in uniforms)
            uniform.Locate(id);
    }

    /// Makes this the program that draws, with its current values and textures.
    internal void Use()
    {
        Prepare();
        Gpu.UseProgram(id);
        for (var i = 0; i < uniforms.Count; i++)
            uniforms[i].SendIfChanged();
        for (var i = 0; i < samplers.Count; i++)
            if (samplers[i].Texture is { } texture)
                Gpu.BindTexture(i, texture.Id);
    }

    uint Compile(int stage, string text)
    {
        var shader = Gl.CreateShader(stage);
        fixed (byte* bytes = Zero(text))
        {
            var pointer = bytes;
            Gl.ShaderSource(shader, 1, &pointer, null);
        }
        Gl.CompileShader(shader);
        int good;
        Gl.GetShader(shader, Gl.CompileStatus, &good);
        if (good == 0)
            throw new InvalidOperationException($"Shader {name} ({(stage == Gl.VertexShader ? "vertex" : "fragment")}) does not compile:\n{ReadLog(shader, Gl.ShaderLog)}");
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
        if (id != 0 && Gpu.IsReady)
            Gl.DeleteProgram(id);
        id = 0;
    }
}

public abstract unsafe class Uniform(string name)
{
    private protected int Location = -1;
    private protected bool Changed;

    public string Name => name;

    internal void Locate(uint program)
    {
        fixed (byte* bytes = ShaderProgram.Zero(name))
            Location = Gl.UniformLocation(program, bytes);
        Changed = true;
    }

    internal void SendIfChanged()
    {
        if (!Changed || Location < 0)
            return;
        Changed = false;
        Send();
    }

    private protected abstract void Send();
}

/// A value, or an array of them, that a shader reads. T is float, int, Vector2, Vector3, Vector4 or Matrix4x4.
public sealed unsafe class Uniform<T>(string name) : Uniform(name) where T : unmanaged
{
    T[] values = [default];

    public T Value
    {
        get => values[0];
        set
        {
            if (EqualityComparer<T>.Default.Equals(values[0], value))
                return;
            values[0] = value;
            Changed = true;
        }
    }

    public void SetAll(ReadOnlySpan<T> all)
    {
        if (values.Length != all.Length)
            values = new T[all.Length];
        all.CopyTo(values);
        Changed = true;
    }

    private protected override void Send()
    {
        fixed (T* first = values)
            if (typeof(T) == typeof(float))
                Gl.Uniform1f(Location, values.Length, first);
            else if (typeof(T) == typeof(Vector2))
                Gl.Uniform2f(Location, values.Length, first);
            else if (typeof(T) == typeof(Vector3))
                Gl.Uniform3f(Location, values.Length, first);
            else if (typeof(T) == typeof(Vector4))
                Gl.Uniform4f(Location, values.Length, first);
            else if (typeof(T) == typeof(Matrix4x4))
                Gl.UniformMatrix(Location, values.Length, 0, first);
            else if (typeof(T) == typeof(int))
                Gl.Uniform1i(Location, values.Length, first);
            else
                throw new NotSupportedException($"{Name}: shaders have no {typeof(T).Name}.");
    }
}

/// A texture that a shader reads.
public sealed class Sampler
{
    public string Name { get; }
    public Texture? Texture { get; set; }

    internal Sampler(string name, Uniform<int> place, int unit)
    {
        Name = name;
        place.Value = unit;
    }
}

/// Values that all programs share, set once for all of them: a struct in std140 layout (vec4 and mat4 only keep it simple)
/// that shaders declare as `layout(std140) uniform Name { … };`.
public sealed unsafe class UniformBlock<T> : UniformBlock where T : unmanaged
{
    uint buffer;

    public UniformBlock(string name) : base(name) { }

    public void Send(in T value)
    {
        if (!Gpu.IsReady)
            return;
        var isNew = buffer == 0;
        if (isNew)
            buffer = GpuMesh.Make(Gl.GenBuffers);
        Gl.BindBuffer(Gl.UniformBuffer, buffer);
        fixed (T* first = &value)
            Gl.BufferData(Gl.UniformBuffer, Unsafe.SizeOf<T>(), first, Gl.StreamDraw);
        if (isNew)
            Gl.BindBufferBase(Gl.UniformBuffer, Place, buffer);
    }
}

public abstract unsafe class UniformBlock
{
    static readonly List<UniformBlock> Known = [];
    readonly string name;

    private protected uint Place { get; }

    private protected UniformBlock(string name)
    {
        this.name = name;
        Place = (uint)Known.Count;
        Known.Add(this);
    }

    internal static void Connect(uint program)
    {
        foreach (var block in Known)
            fixed (byte* bytes = ShaderProgram.Zero(block.name))
                if (Gl.BlockIndex(program, bytes) is var index and not uint.MaxValue)
                    Gl.BlockBinding(program, index, block.Place);
    }
}
