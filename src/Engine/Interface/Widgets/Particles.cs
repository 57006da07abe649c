using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A random range. One number, or two: `(.4f, .9f)`.</summary>
public readonly record struct Between(float Least, float Most)
{
    public static implicit operator Between(float always) => new(always, always);

    public static implicit operator Between((float Least, float Most) both) => new(both.Least, both.Most);
}

/// <summary>
/// A particle system of the interface: coins that fly into the purse, confetti, bubbles. Units, seconds, degrees counter-clockwise from the right.
/// <code>
/// new Particles(Icons.Silver) { Target = purse, Arrived = () => purse.Amount.Value = … }.Emit(20);
/// new Particles("shapes/strip") { Colours = [Palette.Gold, Palette.Red], Direction = (60, 120), Gravity = new(0, -900), Rate = 40 }
/// </code>
/// </summary>
public class Particles : Graphic
{
    struct Particle
    {
        public Vector2 Place,
            Velocity;
        public float Age,
            Lifetime,
            Size,
            Angle,
            Spin;
        public int Sprite;
        public Colour Colour;
    }

    const int MostAtOnce = 1000;
    const float FadeIn = .08f;
    readonly Sprite[] sprites;
    readonly Random random = new(GlobalRandom.NewSeed());
    Particle[] alive = new Particle[32];
    float due;

    public Particles(params Sprite[] sprites) => this.sprites = sprites;

    /// <summary>New particles a second, while `IsEmitting`.</summary>
    public float Rate { get; set; }
    public bool IsEmitting { get; set; } = true;

    public Between Lifetime { get; set; } = (.8f, 1.3f);
    public Between PictureSize { get; set; } = (34, 44);

    /// <summary>How many times its size a particle has at the end of its life.</summary>
    public float Growth { get; set; } = 1;
    public Between Direction { get; set; } = (0, 360);
    public Between Speed { get; set; } = (150, 400);
    public Between Spin { get; set; }
    public Vector2 Gravity { get; set; }

    /// <summary>The part of its speed that a particle loses in a second.</summary>
    public float Drag { get; set; }

    /// <summary>The colours of the particles, one of which each takes; empty for the sprites' own colours.</summary>
    public Colour[] Colours { get; set; } = [];

    /// <summary>The part of its life that it takes to vanish at the end.</summary>
    public float FadeOut { get; set; } = .25f;

    /// <summary>The widget that all particles fly to; each arrives at the end of its life.</summary>
    public Widget? Target { get; set; }

    /// <summary>Called for each particle that reaches the target.</summary>
    public Action? Arrived { get; set; }

    /// <summary>Runs in unscaled time.</summary>
    public bool UnscaledTime { get; set; }

    public int Alive { get; private set; }

    /// <summary>Starts that many particles, anywhere within the widget's box.</summary>
    public Particles Emit(int count)
    {
        for (; count > 0 && Alive < MostAtOnce; count--)
        {
            if (Alive == alive.Length)
                Array.Resize(ref alive, Alive * 2);
            alive[Alive++] = Make();
        }
        return this;
    }

    float Roll(Between range) => range.Least + (range.Most - range.Least) * random.NextSingle();

    Particle Make()
    {
        var (sin, cos) = MathF.SinCos(Roll(Direction) * Maths.ToRadians);
        var area = Box.Area;
        return new Particle
        {
            Place = new Vector2(Roll((area.Left, area.Right)), Roll((area.Bottom, area.Top))),
            Velocity = new Vector2(cos, sin) * Roll(Speed),
            Lifetime = MathF.Max(.01f, Roll(Lifetime)),
            Size = Roll(PictureSize),
            Angle = Spin == default ? 0 : Roll((0, 360)),
            Spin = Roll(Spin),
            Sprite = random.Next(sprites.Length),
            Colour = Colours.Length > 0 ? Colours[random.Next(Colours.Length)] : Colour.White,
        };
    }

    protected override void OnUpdate()
    {
        var seconds = UnscaledTime ? Clock.UnscaledDeltaTime : Clock.DeltaTime;
        for (var i = Alive - 1; i >= 0; i--)
        {
            ref var one = ref alive[i];
            one.Age += seconds;
            if (one.Age >= one.Lifetime)
            {
                alive[i] = alive[--Alive];
                if (Target != null)
                    Arrived?.Invoke();
                continue;
            }
            one.Velocity = (one.Velocity + Gravity * seconds) * MathF.Max(0, 1 - Drag * seconds);
            one.Place += one.Velocity * seconds;
            one.Angle += one.Spin * seconds;
        }
        if (!IsEmitting || Rate <= 0)
            return;
        due += Rate * seconds;
        Emit((int)due);
        due -= (int)due;
    }

    protected override void Paint(Painter painter, Area area)
    {
        var goal = Target.Exists() ? FindGoal(Target!) : (Vector2?)null;
        for (var i = 0; i < Alive; i++)
        {
            ref readonly var one = ref alive[i];
            var age = one.Age / one.Lifetime;
            // Particles fly out first, and are then pulled to their target ever faster.
            var place = goal is { } end ? Vector2.Lerp(one.Place, end, age * age * age) : one.Place;
            var opacity = MathF.Min(1, age / FadeIn) * (goal != null ? 1 : MathF.Min(1, (1 - age) / MathF.Max(.001f, FadeOut)));
            painter.DrawSmall(
                sprites[one.Sprite],
                PictureSize.Most * MathF.Max(1, Growth),
                place,
                one.Size * float.Lerp(1, Growth, age * (2 - age)),
                one.Angle,
                (one.Colour * Colour).Faded(opacity)
            );
        }
    }

    Vector2? FindGoal(Widget target) =>
        Matrix3x2.Invert(Box.ToScreen, out var back)
            ? Vector2.Transform(Vector2.Transform(target.Box.Area.Center, target.Box.ToScreen), back)
            : null;
}
