using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// The water of the live well and what lies on its floor, after one of the lakes. To become like another it clouds over and clears again.
sealed class Tank : Renderer
{
    const float CloudSeconds = .3f,
        ClearSeconds = .7f;
    static readonly ShaderProgram Water = new("tank", "WATER"),
        Floor = new("tank");

    /// Dyes every lake's water a little, so that a fish stands out in the murkiest.
    static readonly Vector3[] TapWater = [Rgba.Hex("#0A4A68"), Rgba.Hex("#2A94A4"), Rgba.Hex("#C4F0DC")];

    readonly Uniform<Vector4> clouding = Floor.Uniform<Vector4>("clouding");
    LakePlace? shown,
        wanted;
    GpuMesh? floor;
    float murk;

    public override Sphere Bounds => new(default, 1000);

    public void FillLike(LakePlace place)
    {
        wanted = place;
        if (shown != null)
            return;
        Furnish();
        Dye(1);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        SceneLight.Reset();
        (SceneLight.WaterLevel, SceneLight.WaterDensity, SceneLight.Caustics) = (1, .03f, 0);
        SceneLight.SunDirection = Vector3.Normalize(new(.2f, .85f, -.45f));
    }

    protected override void OnDestroy()
    {
        floor?.Dispose();
        SceneLight.Reset();
    }

    protected override void OnUpdate()
    {
        if (wanted == null)
            return;
        murk = Maths.Clamp01(murk + Clock.DeltaTime / (wanted == shown ? -ClearSeconds : CloudSeconds));
        if (murk == 1 && wanted != shown)
            Furnish();
        Dye(1 - MathF.Exp(-4 * Clock.DeltaTime));
    }

    void Furnish()
    {
        floor?.Dispose();
        (shown, floor) = (wanted, TankFloor.Build(wanted!).ToGpu());
    }

    void Dye(float share)
    {
        SceneLight.WaterDeep = Towards(SceneLight.WaterDeep, 0);
        SceneLight.WaterMiddle = Towards(SceneLight.WaterMiddle, 1);
        SceneLight.WaterLit = Towards(SceneLight.WaterLit, 2);

        Vector3 Towards(Vector3 now, int tone) => Vector3.Lerp(now, Vector3.Lerp(wanted!.Water.Under[tone], TapWater[tone], .4f), share);
    }

    protected override void Draw(View view, DrawPass pass)
    {
        Gpu.SetState(RenderState.Screen);
        Gpu.DrawScreen(Water);
        if (floor == null)
            return;
        clouding.Value = new(Maths.SmoothStep(murk), 0, 0, 0);
        Gpu.SetState(RenderState.SolidBothSides);
        Gpu.Draw(floor, Floor, Matrix4x4.Identity);
    }
}
