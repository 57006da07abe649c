/*
 * Carries values from C# to shader programs by three routes. A `Uniform` keeps its value here and
 * counts changes, so that each shader variant gets it when `SendIfChanged` finds that variant
 * behind; `Locate` must come first. A `SharedTexture` holds a texture unit and a `UniformBlock` a
 * binding point of its own, both numbered by order of construction. Their `Connect` methods tie a
 * program's names to those numbers, so they reach only what was constructed before the call.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vantor.Engine.Graphics;

public abstract unsafe class Uniform(string name)
{
    /// <summary>
    /// The `Version` that each variant last got. `Version` starts at 1, so 0 means nothing sent yet
    /// and even a default value goes out once.
    /// </summary>
    readonly int[] sent = new int[ShaderProgram.Variants];
    private protected readonly int[] Places = new int[ShaderProgram.Variants];
    private protected int Version = 1;

    public string Name => name;

    internal void Locate(int variant, uint program)
    {
        fixed (byte* bytes = ShaderProgram.Zero(name))
            Places[variant] = Gl.UniformLocation(program, bytes);
        sent[variant] = 0;
    }

    internal void SendIfChanged(int variant)
    {
        // OpenGL gives place -1 for a name that the program does not use. With `Version` 3 and
        // `sent` at [3, 1], only variant 1 is sent to.
        if (sent[variant] == Version || Places[variant] < 0)
            return;
        sent[variant] = Version;
        Send(Places[variant]);
    }

    private protected abstract void Send(int place);
}

/// <summary>A value, or an array of them, that a shader reads. T is float, int, Vector2, Vector3, Vector4 or Matrix4x4.</summary>
public sealed unsafe class Uniform<T>(string name) : Uniform(name)
    where T : unmanaged
{
    T[] values = [default];

    public T Value
    {
        get => values[0];
        set
        {
            // An equal value leaves `Version` alone, which spares every variant a sending.
            if (EqualityComparer<T>.Default.Equals(values[0], value))
                return;
            values[0] = value;
            Version++;
        }
    }

    private protected override void Send(int place)
    {
        // An unsupported T fails only here, at the first sending to a program that uses the name.
        // Matrices go untransposed: OpenGL reads the rows of `Matrix4x4` as columns, so shaders
        // write matrix * vector.
        fixed (T* first = values)
            if (typeof(T) == typeof(float))
                Gl.Uniform1f(place, values.Length, first);
            else if (typeof(T) == typeof(Vector2))
                Gl.Uniform2f(place, values.Length, first);
            else if (typeof(T) == typeof(Vector3))
                Gl.Uniform3f(place, values.Length, first);
            else if (typeof(T) == typeof(Vector4))
                Gl.Uniform4f(place, values.Length, first);
            else if (typeof(T) == typeof(Matrix4x4))
                Gl.UniformMatrix(place, values.Length, 0, first);
            else if (typeof(T) == typeof(int))
                Gl.Uniform1i(place, values.Length, first);
            else
                throw new NotSupportedException($"{Name}: shaders have no {typeof(T).Name}.");
    }
}

/// <summary>A texture that a shader reads.</summary>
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

/// <summary>A texture that every shader may read by the same name. Set it once; it stays bound.</summary>
public sealed unsafe class SharedTexture
{
    const int FirstUnit = 8;
    static readonly List<SharedTexture> Known = [];
    readonly string name;
    readonly int unit;

    public Texture? Texture
    {
        get;
        set
        {
            field = value;
            // Before the GPU is ready the texture is only stored, and `BindAll` binds it later.
            // Null leaves the unit's old binding in place.
            if (Gpu.IsReady && value != null)
                Gpu.BindTexture(unit, value.Id);
        }
    }

    public SharedTexture(string name)
    {
        this.name = name;
        // The count is read before this one is added, so the units run 8, 9, 10 and so on.
        unit = FirstUnit + Known.Count;
        Known.Add(this);
    }

    internal static void Connect(uint program)
    {
        // Setting a uniform acts on the program in use, so this one must be current first.
        Gpu.UseProgram(program);
        foreach (var shared in Known)
            fixed (byte* bytes = ShaderProgram.Zero(shared.name))
                if (Gl.UniformLocation(program, bytes) is var place and >= 0)
                {
                    var unit = shared.unit;
                    Gl.Uniform1i(place, 1, &unit);
                }
    }

    internal static void BindAll()
    {
        foreach (var shared in Known)
            if (shared.Texture is { } texture)
                Gpu.BindTexture(shared.unit, texture.Id);
    }
}

/// <summary>
/// Values that all programs share, set once for all of them: a struct in std140 layout (vec4 and mat4 only keep it simple)
/// that shaders declare as `layout(std140) uniform Name { … };`.
/// </summary>
public sealed unsafe class UniformBlock<T> : UniformBlock
    where T : unmanaged
{
    uint buffer;

    public UniformBlock(string name)
        : base(name) { }

    public void Send(in T value)
    {
        // A value sent too early is dropped, not kept; the caller has to send it again.
        if (!Gpu.IsReady)
            return;
        var isNew = buffer == 0;
        if (isNew)
            buffer = GpuMesh.Make(Gl.GenBuffers);
        Gl.BindBuffer(Gl.UniformBuffer, buffer);
        fixed (T* first = &value)
            Gl.BufferData(Gl.UniformBuffer, Unsafe.SizeOf<T>(), first, Gl.StreamDraw);
        // Once is enough: later calls refill the same buffer, which stays at its binding point.
        if (isNew)
            Gl.BindBufferBase(Gl.UniformBuffer, Place, buffer);
    }
}

public abstract unsafe class UniformBlock
{
    /// <summary>
    /// Kept in the non-generic base, since a static field in `UniformBlock&lt;T&gt;` would exist
    /// once per T and places would collide.
    /// </summary>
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
