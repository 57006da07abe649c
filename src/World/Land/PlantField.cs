using System.Numerics;
using System.Runtime.InteropServices;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>All plants of one kind and shape at a place, drawn in two calls: near ones finely, far ones plainly.</summary>
sealed class PlantField(PlantKind kind, GpuMesh near, GpuMesh far, Instance[] plants) : Renderer
{
    static readonly ShaderProgram Mirrored = new("scenery", "INSTANCED", "MIRRORED");
    static readonly PlantShaders Standing = new(),
        Floating = new("AFLOAT"),
        OnFloor = new("CAUSTICS"),
        Large = new("LARGE");

    /// <summary>Metres from the boat within which no plant is left out to save time.</summary>
    const float NeverThinned = 30;

    /// <summary>Metres up to which plants are mirrored, at full detail.</summary>
    const float MirroredSight = 60;

    readonly PlantShaders shaders =
        kind.Floats ? Floating
        : kind.IsLarge ? Large
        : kind is { Where: PlantKind.Home.Floor, BothSides: false } ? OnFloor
        : Standing;
    readonly List<Instance> fadingOnes = [];
    readonly InstanceBuffer fadingBuffer = new();
    FadeOutNearCamera? fade;

    readonly Vector4[] balls = Array.ConvertAll(plants, plant => BallOf(plant, kind));
    readonly byte[] shown = new byte[plants.Length];
    readonly Instance[] nearOnes = new Instance[plants.Length],
        farOnes = new Instance[plants.Length],
        mirroredOnes = kind.Mirrored ? new Instance[plants.Length] : [];
    readonly float[] distances = new float[plants.Length];
    readonly int[] order = new int[plants.Length];
    readonly Vector4[] ballsBefore = new Vector4[plants.Length];
    readonly byte[] shownBefore = new byte[plants.Length];
    readonly InstanceBuffer nearBuffer = new(),
        farBuffer = new(),
        mirroredBuffer = new();
    readonly Sphere bounds = Around(plants, kind);

    /// <summary>Metres that the eye may move before the plants are sorted anew.</summary>
    const float Slack = 4;

    /// <summary>Seconds in which a solid shape fades, and seconds without a picture after which all shapes are at once as they should be.</summary>
    const float FadeTime = .35f,
        LongUnseen = .5f;
    readonly float[] opacities = [.. plants.Select(static _ => 1f)],
        opacitiesBefore = new float[plants.Length];
    double drawnAt = double.MinValue;
    (int Frame, Matrix4x4 ToClip) chosenFor;
    FarPlants? farPlants;
    Vector3 sortedFrom = new(float.MaxValue);
    int lastNear,
        lastFar;
    long lastSet;

    /// <summary>How finely the plants are shown. Below 1, fine models appear only closer to the eye, and far plants are thinned out.</summary>
    public float Detail { get; set; } = 1;

    /// <summary>The share of the far plants that is drawn: a forest stays one.</summary>
    float Density =>
        Detail >= 1 ? 1
        : Detail > .2f ? .75f
        : .5f;

    public override Sphere Bounds => bounds;

    static Vector4 BallOf(in Instance plant, PlantKind kind)
    {
        var m = plant.ToWorld;
        var (height, width) = (m.M22, new Vector3(m.M11, m.M12, m.M13).Length());
        return new Vector4(m.M41, m.M42 + height * kind.Height * .5f, m.M43, MathF.Max(height * kind.Height * .55f, width * .8f));
    }

    static Sphere Around(Instance[] plants, PlantKind kind)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var plant in plants)
        {
            var ball = BallOf(plant, kind);
            var (center, radius) = (new Vector3(ball.X, ball.Y, ball.Z), new Vector3(ball.W));
            (min, max) = (Vector3.Min(min, center - radius), Vector3.Max(max, center + radius));
        }
        return new Sphere((min + max) / 2, Vector3.Distance(min, max) / 2);
    }

    /// <summary>Whether a plant is left out at this density. The same plants always go first, so that none flickers.</summary>
    static bool IsThinnedOut(Vector4 ball, float density) =>
        density < 1
        && ball.X * ball.X + ball.Z * ball.Z > NeverThinned * NeverThinned
        && Maths.Repeat(ball.X * 37.1f + ball.Z * 91.7f, 1) > density;

    protected override void OnCreate()
    {
        fade = Get<FadeOutNearCamera>();
        if (kind.RestsFarOff && (Passes & DrawPass.Picture) != 0)
            Object.Add(farPlants = new FarPlants(this));
    }

    protected override void Draw(View view, DrawPass pass)
    {
        if (pass == DrawPass.Reflection)
            DrawMirrored(view);
        else
            DrawSeen(view);
    }

    void DrawSeen(View view)
    {
        Choose(view);
        Gpu.SetState(kind.BothSides ? RenderState.SolidBothSides : RenderState.Solid);
        Gpu.Draw(near, shaders.Solid(kind.Sight), nearBuffer);
        if (farPlants == null)
            DrawFar();
    }

    void DrawFar()
    {
        Gpu.SetState(kind.BothSides ? RenderState.SolidBothSides : RenderState.Solid);
        Gpu.Draw(far, shaders.Solid(kind.Sight), farBuffer);
    }

    /// <summary>Finds the plants in sight, and which of them are near.</summary>
    void Choose(View view)
    {
        if (chosenFor == (Clock.FrameCount, view.ToClip))
            return;
        chosenFor = (Clock.FrameCount, view.ToClip);
        Sort(view.Position);
        // A plant changes its shape only when its distance is well past the border, so that it does not flicker.
        var border = kind.Near * Detail * QualitySettings.Current.DetailReach;
        var finer = border * border * .56f;
        var middle = border * border;
        var plainer = border * border * 1.69f;
        var sight = (kind.Sight + Slack) * (kind.Sight + Slack);
        var nearCount = 0;
        var farCount = 0;
        var set = 17L;
        var density = Density;
        fadingOnes.Clear();
        var passed = (float)Math.Min(Clock.TimePrecise - drawnAt, LongUnseen);
        drawnAt = Clock.TimePrecise;
        for (var i = 0; i < balls.Length; i++)
        {
            var ball = balls[i];
            var center = new Vector3(ball.X, ball.Y, ball.Z);
            var distance = Vector3.DistanceSquared(center, view.Position);
            if (distance > sight)
                break;
            if (IsThinnedOut(ball, density) || !view.Sees(new Sphere(center, ball.W)) || view.IsCovered(new Sphere(center, ball.W)))
            {
                shown[i] = 0;
                continue;
            }
            if (plants[i].Data.W > 0 && fade != null)
            {
                if (FadeSolid(i, view.Position, passed) is var opacity and < 1)
                {
                    shown[i] = 0;
                    if (opacity > 0)
                        fadingOnes.Add(plants[i] with { Data = plants[i].Data with { W = opacity } });
                    continue;
                }
            }
            else if (fade?.OpacityAt(MathF.Sqrt(distance) - ball.W) < 1)
            {
                fadingOnes.Add(plants[i]);
                continue;
            }
            shown[i] = shown[i] switch
            {
                0 => distance < middle ? (byte)1 : (byte)2,
                2 when distance < finer => 1,
                1 when distance > plainer => 2,
                var same => same,
            };
            if (shown[i] == 1)
                nearOnes[nearCount++] = plants[i];
            else
                farOnes[farCount++] = plants[i];
            set = set * 31 + i * 2 + shown[i];
        }
        if (set != lastSet || nearCount != lastNear || farCount != lastFar)
        {
            (lastSet, lastNear, lastFar) = (set, nearCount, farCount);
            nearBuffer.Rewrite(nearOnes.AsSpan(0, nearCount));
            farBuffer.Rewrite(farOnes.AsSpan(0, farCount));
        }
    }

    /// <summary>
    /// A solid shape is there or not, by its nearest side, and see-through only while that changes: a ghost of stone would hang in
    /// the picture as long as the camera stands still.
    /// </summary>
    float FadeSolid(int i, Vector3 eye, float passed)
    {
        var (foot, girth) = (plants[i].ToWorld.Translation, plants[i].Data.W);
        var wanted = fade!.OpacityAt(Vector2.Distance(new(foot.X, foot.Z), new(eye.X, eye.Z)) - girth);
        // It changes its mind only well past the middle, so that it does not flicker.
        var isThere = wanted > (opacities[i] > .5f ? .25f : .75f);
        return opacities[i] =
            passed >= LongUnseen
                ? wanted > .5f
                    ? 1
                    : 0
                : Maths.MoveTowards(opacities[i], isThere ? 1 : 0, passed / FadeTime);
    }

    /// <summary>The plants that `DrawSeen` has just left to the `FadeOutNearCamera`.</summary>
    public void DrawFading()
    {
        if (fadingOnes.Count == 0)
            return;
        fadingBuffer.Rewrite(CollectionsMarshal.AsSpan(fadingOnes));
        Gpu.SetState(new RenderState(Blend.Alpha, kind.BothSides ? Cull.None : Cull.Back));
        Gpu.Draw(near, shaders.Fading(kind.Sight, fade!), fadingBuffer);
    }

    void DrawMirrored(View view)
    {
        var (count, density) = (0, Density);
        var sight = MirroredSight * float.Lerp(.5f, 1, density);
        for (var i = 0; i < balls.Length; i++)
        {
            var ball = balls[i];
            var center = new Vector3(ball.X, ball.Y, ball.Z);
            if (
                Vector3.DistanceSquared(center, view.Position) < sight * sight
                && !IsThinnedOut(ball, density)
                && view.Sees(new Sphere(center, ball.W))
            )
                mirroredOnes[count++] = plants[i];
        }
        mirroredBuffer.Rewrite(mirroredOnes.AsSpan(0, count));
        Gpu.SetState((kind.BothSides ? RenderState.SolidBothSides : RenderState.Solid) with { Clips = true });
        Gpu.Draw(far, Mirrored, mirroredBuffer);
    }

    /// <summary>Near ones first, so that they hide the far ones from being painted.</summary>
    void Sort(Vector3 eye)
    {
        if (Vector3.DistanceSquared(eye, sortedFrom) < Slack * Slack)
            return;
        sortedFrom = eye;
        for (var i = 0; i < balls.Length; i++)
            (distances[i], order[i]) = (Vector3.DistanceSquared(new Vector3(balls[i].X, balls[i].Y, balls[i].Z), eye), i);
        Array.Sort(distances, order);
        Reorder(plants, nearOnes);
        Reorder(balls, ballsBefore);
        Reorder(shown, shownBefore);
        Reorder(opacities, opacitiesBefore);
        lastSet = 0;
    }

    void Reorder<T>(T[] items, T[] before)
    {
        items.CopyTo(before, 0);
        for (var i = 0; i < items.Length; i++)
            items[i] = before[order[i]];
    }

    protected override void OnDestroy()
    {
        nearBuffer.Dispose();
        farBuffer.Dispose();
        mirroredBuffer.Dispose();
        fadingBuffer.Dispose();
        near.Dispose();
        far.Dispose();
    }

    /// <summary>The far ones of a kind that rests far off.</summary>
    sealed class FarPlants : Renderer
    {
        readonly PlantField owner;

        public FarPlants(PlantField owner)
        {
            this.owner = owner;
            Passes = DrawPass.Picture | DrawPass.Still;
            StaysKnown = true;
        }

        public override Sphere Bounds => owner.bounds;

        protected override void Draw(View view, DrawPass pass)
        {
            owner.Choose(view);
            owner.DrawFar();
        }
    }

    /// <summary>The shader of one way of growing, and its variant for plants close to the camera.</summary>
    sealed class PlantShaders
    {
        readonly ShaderProgram solid,
            fading;
        readonly Uniform<float> solidSight,
            fadingSight;
        readonly Uniform<Vector2> fade;

        public PlantShaders(params string[] defines)
        {
            (solid, fading) = (new("scenery", ["INSTANCED", .. defines]), new("scenery", ["INSTANCED", "FADES", .. defines]));
            (solidSight, fadingSight, fade) = (
                solid.Uniform<float>("sight"),
                fading.Uniform<float>("sight"),
                fading.Uniform<Vector2>("fade")
            );
        }

        public ShaderProgram Solid(float sight)
        {
            solidSight.Value = sight;
            return solid;
        }

        public ShaderProgram Fading(float sight, FadeOutNearCamera near)
        {
            (fadingSight.Value, fade.Value) = (sight, new Vector2(near.NearFadeDistance, near.FarFadeDistance));
            return fading;
        }
    }
}
