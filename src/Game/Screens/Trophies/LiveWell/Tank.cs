using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The water of the live well and what lies on its floor, after one of the lakes. To become like another it clouds over and clears again.
/// </summary>
sealed class Tank : Renderer
{
    const float CloudSeconds = .3f,
        ClearSeconds = .7f;
    static readonly ShaderProgram Water = new("tank", "WATER"),
        Floor = new("tank");

    /// <summary>Colours that are mixed into every lake's water, so that a fish stands out in the murkiest.</summary>
    static readonly Vector3[] TapWater = [Rgba.Hex("#0A4A68"), Rgba.Hex("#2A94A4"), Rgba.Hex("#C4F0DC")];

    readonly Uniform<Vector4> clouding = Floor.Uniform<Vector4>("clouding");
    LakePlace? shown,
        wanted;
    Job<GpuMesh>? wantedFloor;
    GpuMesh? floor;
    float murk = 1;

    /// <summary>The part of the window that the cabinet leaves free: left, bottom, right and top in 0..1.</summary>
    public Vector4? Pane { get; set; }

    public override Sphere Bounds => new(default, 1000);

    public void FillLike(LakePlace place)
    {
        if (place == wanted)
            return;
        var isFirst = wanted == null;
        wanted = place;
        wantedFloor?.Dispose();
        wantedFloor = StartJob(() => TankFloor.Build(place).ToGpu());
        if (isFirst)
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
        if (murk == 1 && wanted != shown && wantedFloor is { IsDone: true })
        {
            floor?.Dispose();
            (shown, floor) = (wanted, wantedFloor.Result);
        }
        Dye(1 - MathF.Exp(-4 * Clock.DeltaTime));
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
        Gpu.SetScissor(Pane);
        if (floor != null)
        {
            clouding.Value = new(Maths.SmoothStep(murk), 0, 0, 0);
            Gpu.SetState(RenderState.SolidBothSides);
            Gpu.Draw(floor, Floor, Matrix4x4.Identity);
        }
        // The water lies at the far plane, and is shaded only where the floor has left room.
        Gpu.SetState(RenderState.Screen with { DepthTest = true });
        Gpu.DrawScreen(Water);
        Gpu.SetScissor(null);
    }
}
