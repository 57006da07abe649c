using System.Runtime.CompilerServices;

namespace Vantor.Engine.Graphics;

/// <summary>Triangles in plain memory, ready to be sent to the GPU.</summary>
public sealed record MeshData(Vertex[] Vertices, int[] Indices)
{
    public Sphere Bounds { get; } = Sphere.Around(Vertices);
    public int TriangleCount => Indices.Length / 3;
}

/// <summary>A mesh on the GPU. It can be made on any thread and without a window; it is sent over when it is first drawn.</summary>
public sealed unsafe class GpuMesh(MeshData data, bool changes = false) : IDisposable
{
    /// <summary>The order of the attributes is that of `ShaderProgram.Attributes`.</summary>
    static readonly (int Count, int Type, int Offset)[] Layout =
    [
        (3, Gl.Float, 0),
        (3, Gl.Float, 12),
        (2, Gl.Float, 24),
        (2, Gl.Float, 32),
        (4, Gl.Byte, 40),
    ];

    MeshData? waiting = data;
    uint array,
        vertexBuffer,
        indexBuffer,
        instanceBuffer;

    public Sphere Bounds { get; set; } = data.Bounds;
    public int VertexCount { get; private set; } = data.Vertices.Length;
    public int IndexCount { get; private set; } = data.Indices.Length;

    /// <summary>New vertices for the same triangles: as many as before, or fewer.</summary>
    public void Rewrite(ReadOnlySpan<Vertex> vertices)
    {
        if (vertices.Length > VertexCount)
            throw new ArgumentException($"The mesh has room for {VertexCount} vertices, not {vertices.Length}.");
        if (!Gpu.IsReady)
            return;
        Prepare();
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        // Fresh memory first, so that the driver need not wait for the frame that still reads the old one.
        Gl.BufferData(Gl.ArrayBuffer, VertexCount * sizeof(Vertex), null, Gl.StreamDraw);
        fixed (Vertex* first = vertices)
            Gl.BufferSubData(Gl.ArrayBuffer, 0, vertices.Length * sizeof(Vertex), first);
    }

    /// <summary>Rewrites the mesh before it is next drawn: never for one that nobody sees, and in time for the first picture of it.</summary>
    public Action? Renew { get; set; }

    /// <summary>Draws only the first triangles; for meshes whose content grows and shrinks.</summary>
    public int DrawnIndices
    {
        get => field < 0 ? IndexCount : field;
        set;
    } = -1;

    /// <summary>Sends the mesh to the GPU now instead of in the frame that first shows it.</summary>
    public void Prepare()
    {
        if (waiting is not { } mesh || !Gpu.IsReady)
            return;
        waiting = null;
        array = Make(Gl.GenArrays);
        Gpu.ForgetBindings();
        Gpu.BindArray(array);
        vertexBuffer = MakeBuffer<Vertex>(Gl.ArrayBuffer, mesh.Vertices, changes ? Gl.StreamDraw : Gl.StaticDraw);
        for (var i = 0u; i < Layout.Length; i++)
        {
            var (count, type, offset) = Layout[i];
            Gl.EnableAttribute(i);
            Gl.AttributePointer(i, count, type, type == Gl.Byte ? (byte)1 : (byte)0, sizeof(Vertex), offset);
        }
        indexBuffer = MakeBuffer<int>(Gl.ElementBuffer, mesh.Indices, Gl.StaticDraw);
        Gpu.BindArray(0);
    }

    /// <summary>Binds the mesh; with instances, their buffer feeds the attributes behind the vertex's own.</summary>
    internal void Bind(InstanceBuffer? instances)
    {
        Prepare();
        if (Renew is { } renew)
        {
            Renew = null;
            renew();
        }
        Gpu.BindArray(array);
        if (instances == null || instances.Id == instanceBuffer)
            return;
        instanceBuffer = instances.Id;
        Gl.BindBuffer(Gl.ArrayBuffer, instanceBuffer);
        for (var i = 0u; i < 5; i++)
        {
            var at = (uint)Layout.Length + i;
            Gl.EnableAttribute(at);
            Gl.AttributePointer(at, 4, Gl.Float, 0, sizeof(Instance), (nint)(i * 16));
            Gl.AttributeDivisor(at, 1);
        }
    }

    internal static uint Make(delegate* unmanaged<int, uint*, void> generate)
    {
        App.RequireMainThread("The GPU");
        uint id;
        generate(1, &id);
        Gpu.Objects++;
        return id;
    }

    static uint MakeBuffer<T>(int kind, ReadOnlySpan<T> content, int use)
        where T : unmanaged
    {
        var id = Make(Gl.GenBuffers);
        Gl.BindBuffer(kind, id);
        fixed (T* first = content)
            Gl.BufferData(kind, content.Length * Unsafe.SizeOf<T>(), first, use);
        return id;
    }

    public void Dispose()
    {
        waiting = null;
        if (array == 0 || !Gpu.IsReady)
            return;
        Gpu.BindArray(0);
        Delete(Gl.DeleteArrays, ref array);
        Delete(Gl.DeleteBuffers, ref vertexBuffer);
        Delete(Gl.DeleteBuffers, ref indexBuffer);
        (VertexCount, IndexCount) = (0, 0);
    }

    internal static void Delete(delegate* unmanaged<int, uint*, void> delete, ref uint id)
    {
        if (id == 0)
            return;
        App.RequireMainThread("The GPU");
        Gpu.Objects--;
        fixed (uint* one = &id)
            delete(1, one);
        id = 0;
    }
}

/// <summary>Per-instance data for many copies of a mesh, drawn in one instanced call.</summary>
public sealed unsafe class InstanceBuffer : IDisposable
{
    uint id;
    int capacity;

    internal uint Id => id;
    public int Count { get; private set; }

    public void Rewrite(ReadOnlySpan<Instance> instances)
    {
        Count = instances.Length;
        if (!Gpu.IsReady || Count == 0)
            return;
        if (id == 0)
            id = GpuMesh.Make(Gl.GenBuffers);
        Gl.BindBuffer(Gl.ArrayBuffer, id);
        capacity = Math.Max(capacity, Count);
        Gl.BufferData(Gl.ArrayBuffer, capacity * sizeof(Instance), null, Gl.StreamDraw);
        fixed (Instance* first = instances)
            Gl.BufferSubData(Gl.ArrayBuffer, 0, Count * sizeof(Instance), first);
    }

    public void Dispose()
    {
        if (id != 0 && Gpu.IsReady)
            GpuMesh.Delete(Gl.DeleteBuffers, ref id);
        (Count, capacity) = (0, 0);
    }
}
