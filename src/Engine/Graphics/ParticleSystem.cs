using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>What a particle looks like.</summary>
public enum ParticleKind
{
    Glow,
    Bubble,
    Star,
    Drop,
    SadFace,
}

/// <summary>
/// Many small things that rise, fall and fade in the world. Metres, seconds; a pair is the least and the most.
/// <code>
/// new ParticleSystem(ParticleKind.Bubble) { Rate = 20, Lifetime = (1, 2), Size = (.01f, .04f), Gravity = new(0, .4f, 0) }
/// </code>
/// </summary>
public sealed class ParticleSystem : Renderer
{
    struct Particle
    {
        public Vector3 Place,
            Velocity;
        public float Age,
            Lifetime,
            Size,
            Angle;
    }

    static readonly ShaderProgram Shader = new("particles");
    static int seeds;

    static ParticleSystem() => FreshStart.Add(static () => seeds = 0);

    readonly ParticleKind kind;
    readonly int most;

    /// <summary>Systems of one size share their corners: each writes them anew just before it is drawn.</summary>
    static readonly Dictionary<int, MeshData> Quads = [];

    Particle[] particles = [];
    Vertex[] corners = [];
    Random random = null!;
    GpuMesh? mesh;
    Vector3 lastPlace;
    float due,
        time;
    int alive;

    /// <summary>A system in which at most `most` particles live at once.</summary>
    public ParticleSystem(ParticleKind kind, int most = 64)
    {
        (this.kind, this.most) = (kind, most);
        Queue = DrawQueue.Transparent;
        Passes = DrawPass.Picture | DrawPass.Below;
    }

    /// <summary>Emission: particles a second for `Duration` seconds, and a burst at the start.</summary>
    public float Rate { get; set; }
    public float Duration { get; init; } = float.PositiveInfinity;
    public int Burst { get; init; }

    public (float Least, float Most) Lifetime { get; init; } = (1, 1);

    /// <summary>Half a particle's width at its birth, in metres.</summary>
    public (float Least, float Most) Size { get; init; } = (.02f, .02f);

    /// <summary>How many times its size at birth a particle has at the end of its life.</summary>
    public float Growth { get; init; } = 1;

    /// <summary>The radius of the ball around the object in which particles begin, in metres.</summary>
    public float Radius { get; init; }
    public Vector3 Direction { get; init; } = Vector3.UnitY;

    /// <summary>How many degrees off `Direction` particles may fly.</summary>
    public float Spread { get; init; } = 180;
    public (float Least, float Most) Speed { get; init; }
    public Vector3 Gravity { get; init; }

    /// <summary>The part of its speed that a particle loses in a second.</summary>
    public float Drag { get; init; }

    /// <summary>Metres that particles swing to the sides on their way.</summary>
    public float Swing { get; init; }

    public Colour Colour { get; set; } = Colour.White;
    public Colour EndColour { get; set; } = Colour.White;

    /// <summary>Parts of its life in which a particle appears and vanishes.</summary>
    public float FadeIn { get; init; } = .1f;
    public float FadeOut { get; init; } = .4f;

    /// <summary>Particles are simulated in the object's local space instead of staying behind.</summary>
    public bool Follows { get; init; }

    /// <summary>Particles die at the surface of the water.</summary>
    public bool StaysInWater { get; init; }

    /// <summary>Additive blending.</summary>
    public bool Shines { get; init; }

    /// <summary>False when no particle lives and none will be emitted.</summary>
    public bool IsAlive => alive > 0 || time < Duration && Rate > 0;

    public override bool HasSilhouette => false;

    public override Sphere Bounds
    {
        get
        {
            if (alive == 0)
                return default;
            var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            for (var i = 0; i < alive; i++)
                (low, high) = (Vector3.Min(low, particles[i].Place), Vector3.Max(high, particles[i].Place));
            var ball = new Sphere((low + high) / 2, Vector3.Distance(low, high) / 2 + Size.Most * MathF.Max(1, Growth) + Swing);
            return Follows ? ball.Transformed(Transform.ToWorld) : ball;
        }
    }

    protected override void OnCreate()
    {
        if (!Quads.TryGetValue(most, out var quads))
            Quads[most] = quads = MakeQuads(most);
        (particles, corners, random) = (new Particle[most], quads.Vertices, new Random(++seeds));
        mesh = new GpuMesh(quads, changes: true);
    }

    static MeshData MakeQuads(int most)
    {
        var indices = new int[most * 6];
        for (var i = 0; i < most; i++)
            ((ReadOnlySpan<int>)[i * 4, i * 4 + 2, i * 4 + 1, i * 4 + 1, i * 4 + 2, i * 4 + 3]).CopyTo(indices.AsSpan(i * 6));
        return new MeshData(new Vertex[most * 4], indices);
    }

    protected override void OnStart()
    {
        lastPlace = Transform.Position;
        for (var i = 0; i < Burst; i++)
            Emit(0);
    }

    protected override void OnDestroy() => mesh?.Dispose();

    protected override void OnUpdate()
    {
        var dt = Clock.DeltaTime;
        Move(dt);
        time += dt;
        if (time > Duration)
            return;
        due += Rate * dt;
        for (; due >= 1; due--)
            Emit(random.NextSingle());
        lastPlace = Transform.Position;
    }

    void Move(float dt)
    {
        var slower = MathF.Exp(-Drag * dt);
        var ceiling = StaysInWater ? SceneLight.WaterLevel ?? float.PositiveInfinity : float.PositiveInfinity;
        for (var i = 0; i < alive; i++)
        {
            ref var particle = ref particles[i];
            particle.Age += dt;
            particle.Velocity = (particle.Velocity + Gravity * dt) * slower;
            particle.Place += particle.Velocity * dt;
            if (particle.Age >= particle.Lifetime || particle.Place.Y > ceiling)
                particles[i--] = particles[--alive];
        }
    }

    /// <summary>Starts a particle on the way that the object came in this frame; `back` says how far back on it, 0..1.</summary>
    void Emit(float back)
    {
        if (alive == most)
            return;
        var scale = Follows ? 1 : Transform.WorldScale.X;
        var place = Ball() * Radius;
        var way = Direction;
        if (Spread > 0)
            way = Vector3.Normalize(way + Ball() * MathF.Tan(MathF.Min(Spread, 178) / 2 * Maths.ToRadians));
        particles[alive++] = new Particle
        {
            Place = Follows
                ? place
                : Vector3.Lerp(Transform.Position, lastPlace, back) + Vector3.Transform(place, Transform.Rotation) * scale,
            Velocity = (Follows ? way : Vector3.Transform(way, Transform.Rotation)) * (Pick(Speed) * scale),
            Lifetime = Pick(Lifetime),
            Size = Pick(Size) * scale,
            Angle = random.NextSingle() * MathF.Tau,
        };
    }

    float Pick((float Least, float Most) range) => float.Lerp(range.Least, range.Most, random.NextSingle());

    Vector3 Ball()
    {
        Vector3 point;
        do point = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One;
        while (point.LengthSquared() > 1);
        return point;
    }

    static (Vector3 Right, Vector3 Up) Facing(View view, Vector3 place)
    {
        var turn = Maths.LookRotation(place - view.Position, view.Up);
        return (Vector3.Transform(Vector3.UnitX, turn), Vector3.Transform(Vector3.UnitY, turn));
    }

    protected internal override void Draw(View view, DrawPass pass)
    {
        if (alive == 0)
            return;
        var facesCamera = QualitySettings.Current.BillboardsFaceCamera;
        for (var i = 0; i < alive; i++)
        {
            ref readonly var particle = ref particles[i];
            var life = particle.Age / particle.Lifetime;
            var size = particle.Size * float.Lerp(1, Growth, life);
            var shown = MathF.Min(1, MathF.Min(life / MathF.Max(FadeIn, 1e-3f), (1 - life) / MathF.Max(FadeOut, 1e-3f)));
            var place = particle.Place;
            if (Follows)
                (place, size) = (Transform.TransformPoint(place), size * Transform.WorldScale.X);
            place += view.Right * (Swing * MathF.Sin(particle.Age * 5 + particle.Angle));
            var colour = Rgba.From(Colour.Lerp(Colour, EndColour, life).Faded(shown).ToVector());
            var (right, up) = facesCamera ? Facing(view, place) : (view.Right, view.Up);
            for (var k = 0; k < 4; k++)
            {
                var (x, y) = (k % 2 * 2 - 1, k / 2 * 2 - 1);
                corners[i * 4 + k] = new Vertex(
                    place + (right * x + up * y) * size,
                    default,
                    new Vector2(x, y),
                    new Vector2((int)kind, 0),
                    colour
                );
            }
        }
        mesh!.Rewrite(corners.AsSpan(0, alive * 4));
        mesh.DrawnIndices = alive * 6;
        Gpu.SetState(Shines ? RenderState.Glow : RenderState.Glass);
        Gpu.Draw(mesh, Shader, Matrix4x4.Identity);
    }
}
