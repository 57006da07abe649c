/*
 * Draws one splash as jets, drops and foam, and destroys its object after two seconds. All
 * splashes share one mesh, built at the first Draw, whose corners hold how water is thrown and not
 * where it is. Draw sends the shader the elapsed time, the speed and the sizes, so these need no
 * mesh of their own. A random turn in OnStart keeps splashes of one size from looking alike.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Water that something threw up by breaking the surface. Put it there at height 0; it is gone by itself.
public sealed class Splash : Renderer
{
    const int Jets = 19,
        JetParts = 26,
        Drops = 190,
        FoamCells = 8;
    const float Duration = 2;

    /// Kinds of pieces, as the shader knows them.
    const float Jet = 0,
        Drop = 2,
        Foam = 3;

    static readonly ShaderProgram Shader = new("splash");
    static readonly Uniform<Vector4> Thrown = Shader.Uniform<Vector4>("thrown");
    static GpuMesh? mesh;
    float time;

    /// <summary>
    /// Registered once for the type. After a fresh start the field is null, so the next Draw builds
    /// the mesh again.
    /// </summary>
    static Splash() =>
        FreshStart.Add(static () =>
        {
            mesh?.Dispose();
            mesh = null;
        });

    /// Metres across where it begins, and how high it goes.
    public float Radius { get; init; } = .4f;
    public float Height { get; init; } = 1.2f;

    public Splash()
    {
        Queue = DrawQueue.Transparent;
        Passes = DrawPass.Picture;
    }

    public override Sphere Bounds => new(Transform.Position, (Radius * 4 + Height) * Transform.WorldScale.X);

    protected override void OnStart() => Transform.Rotation = Maths.Yaw(GlobalRandom.Range(0f, 360));

    protected override void OnUpdate()
    {
        time += Clock.DeltaTime;
        if (time > Duration)
            Object.Destroy();
    }

    /// <summary>
    /// The speed follows from v = sqrt(2gh) with g = 7.5: a Height of 1.2 gives sqrt(18), about
    /// 4.24. Shader and uniform are shared, so the values are set again before each draw.
    /// </summary>
    protected override void Draw(View view, DrawPass pass)
    {
        // The speed that carries water to the height, at the shader's gravity.
        Thrown.Value = new Vector4(time, MathF.Sqrt(2 * 7.5f * Height), Radius, .005f + .012f * Radius);
        Gpu.SetState(RenderState.Glass);
        Gpu.Draw(mesh ??= Build(), Shader, Transform.ToWorld);
    }

    /// A corner holds how its water is thrown (position), its place in the piece (normal, uv), and its width and kind (extra).
    static GpuMesh Build()
    {
        // The fixed seed gives the same mesh at each build. All random pieces draw on this one
        // sequence, so one Next more or less changes everything after it.
        var (corners, indices, random) = (new List<Vertex>(), new List<int>(), new Random(5));
        // The foam follows the waves.
        for (var i = 0; i <= FoamCells; i++)
        for (var k = 0; k <= FoamCells; k++)
        {
            corners.Add(new Vertex(default, default, new Vector2(k, i) / FoamCells * 2 - Vector2.One, new Vector2(1, Foam), Rgba.White));
            var at = i * (FoamCells + 1) + k;
            if (i < FoamCells && k < FoamCells)
                indices.AddRange([at, at + FoamCells + 1, at + 1, at + 1, at + FoamCells + 1, at + FoamCells + 2]);
        }
        var jets = new (float Around, float Up, float Aside)[Jets];
        for (var i = 0; i < Jets; i++)
        {
            var tall = i % 3 == 0 ? .8f + .2f * Next() : .35f + .35f * Next();
            // Each jet starts in the first half of its own nineteenth of the circle, so they keep
            // apart and in order. The last factor makes taller jets lean out less: .8 for a tall
            // of 1, but 1.125 for .35.
            jets[i] = ((i + .5f * Next()) / Jets, tall, (.12f + .22f * Next()) * (1.3f - .5f * tall));
            var throwing = Throw(jets[i].Around, jets[i].Up, jets[i].Aside);
            var (width, phase) = (.5f + .5f * tall, Next() * MathF.Tau);
            var first = corners.Count;
            for (var part = 0; part <= JetParts; part++)
                foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                    corners.Add(
                        new Vertex(throwing, new Vector3((float)part / JetParts, side, phase), default, new Vector2(width, Jet), Rgba.White)
                    );
            for (var part = 0; part < JetParts; part++)
                Quad(first + part * 2);
        }
        for (var i = 0; i < Drops; i++)
        {
            // Most come off the ends of the jets.
            var (around, up, aside) = jets[i % Jets];
            var faster = .92f + .38f * Next();
            var throwing =
                i % 4 == 0
                    ? Throw(Next(), .2f + .9f * Next(), .15f + .55f * Next())
                    : Throw(around + .03f * (Next() - .5f), up * faster, aside * faster + .05f * Next());
            // Multiplying two random numbers favours small drops: sizes run from .3 to 1.5, and
            // two halves give .6.
            var (size, late) = (.3f + 1.2f * Next() * Next(), Next());
            var first = corners.Count;
            for (var k = 0; k < 4; k++)
                corners.Add(
                    new Vertex(
                        throwing,
                        new Vector3(0, 0, late),
                        new Vector2(k % 2 * 2 - 1, k / 2 * 2 - 1),
                        new Vector2(size, Drop),
                        Rgba.White
                    )
                );
            Quad(first);
        }
        return new GpuMesh(new MeshData([.. corners], [.. indices]));

        float Next() => random.NextSingle();
        // Takes corners in pairs, the second pair beyond the first: for 0 the triangles are 0 2 1
        // and 1 2 3.
        void Quad(int at) => indices.AddRange([at, at + 2, at + 1, at + 1, at + 2, at + 3]);

        static Vector3 Throw(float around, float up, float aside)
        {
            var (sin, cos) = MathF.SinCos(around * MathF.Tau);
            return new Vector3(sin * aside, up, cos * aside);
        }
    }
}
