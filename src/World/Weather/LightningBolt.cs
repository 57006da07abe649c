using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A forked bolt behind the far shore. It lights the whole scene for a blink, and its thunder follows.</summary>
public sealed class LightningBolt : Component
{
    /// <summary>The bolt's distance and measures, in metres.</summary>
    const float Distance = 95,
        Top = 36;
    const float ThunderAfter = .9f;

    /// <summary>A single flash with an afterglow, because flicker would be hard on the eyes.</summary>
    static readonly Clip Strike = new(ThunderAfter + .1f)
    {
        {
            "",
            new Change(static (bolt, light) => bolt.Require<LightningBolt>().Shine(light)),
            (0, 0),
            (.04f, 1),
            (.12f, .9f),
            (.3f, .35f),
            (.7f, 0)
        },
        { ThunderAfter, nameof(Thunder) },
        { ThunderAfter + .1f, nameof(DestroyOnFinish.Finished) },
    };

    static readonly Colour Core = "#FFFFFF",
        Halo = "#8FA8FF70";

    readonly List<(LineRenderer Line, Colour Color, float AtEnd)> ribbons = [];

    /// <summary>Three bolts to the left, ahead and to the right, with `delay` seconds between strikes.</summary>
    public static SceneObject MakeStorm(Vector2 delay) =>
        new("Lightning", new LightningSystem { MinDelay = delay.X, MaxDelay = delay.Y })
        {
            Make(-22, seed: 3),
            Make(9, seed: 8),
            Make(27, seed: 21),
        };

    static SceneObject Make(float bearing, int seed)
    {
        var (bolt, animator, random) = (new LightningBolt(), new Animator(), new Random(seed));
        animator.State("Strikes", Strike);
        var made = new SceneObject("Bolt", bolt, new DestroyOnFinish(), animator) { Active = false };
        var turn = Maths.Yaw(bearing);
        var trunk = Jagged(new(random.Between(-6, 6), Top, Distance), new(0, 0, Distance), 5, random);
        bolt.AddChannel(trunk, turn, width: .3f, atEnd: 1);
        for (var i = 0; i < 5; i++)
        {
            var from = trunk[12 + i * 3];
            var way = new Vector3((i % 2 * 2 - 1) * random.Between(4, 9), -random.Between(5, 9), 0);
            bolt.AddChannel(Jagged(from, from + way, 4, random), turn, width: .17f, atEnd: .15f);
        }
        // The trunk goes on above the picture, so that its end does not show when the camera looks up.
        bolt.AddChannel(Jagged(trunk[0], trunk[0] + new Vector3(0, 2 * Top, 0), 5, random), turn, width: .3f, atEnd: 0);
        return made;
    }

    /// <summary>A jagged line between two points, by midpoint displacement `depth` times over.</summary>
    static List<Vector3> Jagged(Vector3 from, Vector3 to, int depth, Random random)
    {
        if (depth == 0)
            return [from, to];
        var aside = new Vector3(to.Y - from.Y, from.X - to.X, 0) * random.Between(-.22f, .22f);
        var middle = (from + to) / 2 + aside;
        return [.. Jagged(from, middle, depth - 1, random), .. Jagged(middle, to, depth - 1, random).Skip(1)];
    }

    void AddChannel(List<Vector3> path, Quaternion turn, float width, float atEnd)
    {
        foreach (var (color, times) in (ReadOnlySpan<(Colour, float)>)[(Halo, 9), (Core, 1.5f)])
        {
            var line = new LineRenderer(path.Count)
            {
                StartWidth = width * times,
                EndWidth = width * times * .6f,
                Material = Material.Plain(lit: false, state: RenderState.Glow),
                Passes = DrawPass.Picture | DrawPass.Reflection,
            };
            line.Set([.. path.Select(point => Vector3.Transform(point, turn))]);
            ribbons.Add((Object.Add(line), color, atEnd));
        }
    }

    void Shine(float light)
    {
        SceneLight.Flash = light;
        foreach (var (line, color, atEnd) in ribbons)
            (line.StartColour, line.EndColour) = (color.Faded(light), color.Faded(light * atEnd));
    }

    void Thunder() => SoundManager.PlaySound("AMB_Shot_Thunder", SoundCategory.Ambience, 1, loop: false, pitch: 1);

    protected override void OnDisable() => SceneLight.Flash = 0;
}
