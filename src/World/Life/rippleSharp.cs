using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A square of water that a falling weight sets in motion: a grid of heights whose rings spread to its edges.</summary>
public sealed class rippleSharp(MeshRenderer surface, MeshData grid) : Component
{
    const float SecondsAfterSplash = 2;

    /// <summary>Steps a second, however many frames there are; a slow frame does not make up for more than a few.</summary>
    const float Pace = 60;
    const int MostSteps = 4;

    /// <summary>What counts as a whole step, a little below 1 for the sake of rounding.</summary>
    const float WholeStep = .999f;

    readonly Vertex[] vertices = [.. grid.Vertices];
    readonly int[] buffer1 = new int[grid.Vertices.Length],
        buffer2 = new int[grid.Vertices.Length],
        vertexIndices = Index(grid);
    readonly float[] shown = new float[grid.Vertices.Length];
    bool swapMe = true;
    float stepsDue;

    const int cols = 128,
        rows = 128,
        Wide = cols + 1;

    /// <summary>Share of a wave that lives on from step to step.</summary>
    public float dampner { get; init; } = .999f;

    /// <summary>The height in metres of a cell whose value is 100.</summary>
    public float maxWaveHeight { get; init; } = 2;

    /// <summary>
    /// The height in metres that no wave is drawn above. The weight pushes up a peak at first, which near the eye would look like a
    /// tent.
    /// </summary>
    public float HighestShown { get; init; } = float.PositiveInfinity;

    /// <summary>Whether the next update makes a splash where the object is.</summary>
    public bool SplashNow { get; set; }

    /// <summary>How high the water of a cell stands now.</summary>
    public int HeightAt(int x, int y) => (swapMe ? buffer1 : buffer2)[x + y * Wide];

    /// <summary>A grid of the size that is needed, that many metres wide.</summary>
    public static MeshData MakeGrid(float size)
    {
        var grid = RippleDeform.Grid(cols, rows);
        return new MeshData(Array.ConvertAll(grid.Vertices, corner => corner with { Position = corner.Position * size }), grid.Indices);
    }

    /// <summary>The vertex of each cell.</summary>
    static int[] Index(MeshData grid)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var vertex in grid.Vertices)
            (low, high) = (Vector3.Min(low, vertex.Position), Vector3.Max(high, vertex.Position));
        var (width, depth) = ((high.X - low.X) / cols, (high.Z - low.Z) / rows);
        var indices = new int[grid.Vertices.Length];
        Array.Fill(indices, -1);
        for (var i = 0; i < indices.Length; i++)
        {
            var at = grid.Vertices[i].Position - low;
            indices[(int)(MathF.Round(at.X / width) + MathF.Round(at.Z / depth) * Wide)] = i;
        }
        return Array.IndexOf(indices, -1) < 0
            ? indices
            : throw new ArgumentException($"The mesh must be a full grid of {Wide} × {rows + 1} vertices.");
    }

    /// <summary>Moves the water to a place and makes a splash there. A force of 100 is a big fish, 25 a small one.</summary>
    public void MoveAndSplash(Vector3 position, int force)
    {
        StopAllRoutines();
        Object.Active = true;
        Transform.Position = position;
        StartRoutine(SplashCoroutine(force));
    }

    IEnumerator SplashCoroutine(int force)
    {
        splashAtPoint(cols / 2, rows / 2, force);
        yield return Wait.Seconds(SecondsAfterSplash);
        Object.Active = false;
    }

    public void splashAtPoint(int x, int y, int force)
    {
        var k = x + y * Wide;
        for (var row = k - Wide; row <= k + Wide; row += Wide)
            buffer1.AsSpan(row - 1, 3).Fill(force);
    }

    protected override void OnUpdate()
    {
        if (SplashNow)
        {
            SplashNow = false;
            MoveAndSplash(Transform.Position, 100);
        }
        stepsDue = MathF.Min(stepsDue + Clock.DeltaTime * Pace, MostSteps);
        if (stepsDue < WholeStep)
            return;
        for (; stepsDue >= WholeStep; stepsDue--)
        {
            processRipples(swapMe ? buffer1 : buffer2, swapMe ? buffer2 : buffer1);
            swapMe = !swapMe;
        }
        Show(swapMe ? buffer1 : buffer2);
    }

    public void processRipples(int[] source, int[] dest)
    {
        for (var r = 1; r < rows - 1; r++)
        for (var k = r * Wide + 1; k < r * Wide + cols; k++)
            dest[k] = (int)(dampner * (((source[k - 1] + source[k + 1] + source[k - Wide] + source[k + Wide]) >> 1) - dest[k]));
    }

    void Show(int[] heights)
    {
        var metres = maxWaveHeight / 100;
        var spacing = 2 * (vertices[vertexIndices[1]].Position.X - vertices[vertexIndices[0]].Position.X);
        for (var k = 0; k < heights.Length; k++)
            shown[k] = heights[k] * metres / (1 + MathF.Abs(heights[k]) * metres / HighestShown);
        for (var k = 0; k < heights.Length; k++)
        {
            var i = vertexIndices[k];
            var inside = k % Wide is > 0 and < cols && k / Wide is > 0 and < rows;
            var slope = inside ? new Vector3(shown[k - 1] - shown[k + 1], 0, shown[k - Wide] - shown[k + Wide]) / spacing : default;
            vertices[i] = vertices[i] with
            {
                Position = grid.Vertices[i].Position + new Vector3(0, shown[k], 0),
                Normal = Vector3.Normalize(slope + Vector3.UnitY),
            };
        }
        surface.Mesh.Rewrite(vertices);
    }
}
