using Vantor.Engine;

namespace Halvik;

/// <summary>Now and then shows a copy of one of its children, which are bolts that remove themselves.</summary>
public sealed class LightningSystem : Component
{
    /// <summary>An own generator instead of the global one, because the weather must not change which fish bites.</summary>
    readonly Random random = new(GlobalRandom.NewSeed());
    float untilStrike;

    /// <summary>Seconds between two strikes.</summary>
    public float MinDelay { get; init; } = 5;
    public float MaxDelay { get; init; } = 15;

    protected override void OnStart()
    {
        foreach (var bolt in Object.Children)
            bolt.Active = false;
        untilStrike = NextDelay();
    }

    protected override void OnUpdate()
    {
        untilStrike -= Clock.DeltaTime;
        if (untilStrike <= 0)
            Strike();
    }

    public void Strike()
    {
        untilStrike = NextDelay();
        if (Object.Children.Count > 0)
            Object.Children[random.Next(Object.Children.Count)].Clone(Object).Active = true;
    }

    float NextDelay() => random.Between(MinDelay, MaxDelay);
}
