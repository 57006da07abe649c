/*
 * Counts `next` down in each update and, once it runs out, adds one burst object that is destroyed
 * after a delay, so no list of bursts is kept.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Rockets that burst over the far water, ahead of whoever looks over the lake.</summary>
public sealed class Fireworks : Component
{
    const float Pause = .55f;
    static readonly Colour[] Colours = ["#ffc62e", "#ff5f2e", "#2fb4ff", "#ff3f86", "#5fd33a"];
    static readonly Vector3 Middle = new(0, 8.5f, 26),
        Reach = new(12, 2.5f, 3);

    readonly Random chance = new(GlobalRandom.NewSeed());
    /// <summary>
    /// Starts at 0, so the first update already fires.
    /// </summary>
    float next;
    int burst;

    protected override void OnUpdate()
    {
        next -= Clock.DeltaTime;
        if (next > 0)
            return;
        // The factor lies between .6 and 1.4, which puts about .33 to .77 seconds between bursts.
        next = Pause * (.6f + .8f * chance.NextSingle());
        var colour = Colours[burst++ % Colours.Length];
        // X falls within -12 to 12, Y within 6 to 11 and Z within 23 to 29.
        var place = Middle + Reach * new Vector3(Side(), Side(), Side());
        var stars = Object.Add(
            new SceneObject(
                "Burst",
                new ParticleSystem(ParticleKind.Star, 110)
                {
                    Burst = 110,
                    Speed = (5, 13),
                    Drag = 1.6f,
                    Gravity = new Vector3(0, -1.1f, 0),
                    Lifetime = (1, 1.9f),
                    Size = (.24f, .52f),
                    Growth = .4f,
                    FadeIn = .02f,
                    Colour = colour,
                    EndColour = colour,
                }
            )
        );
        stars.Transform.Position = place;
        // Just outlasts the longest-lived stars, at 1.9 seconds.
        stars.Destroy(2);

        float Side() => chance.NextSingle() * 2 - 1;
    }
}
