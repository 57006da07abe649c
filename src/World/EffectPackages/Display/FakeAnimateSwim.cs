using Vantor.Engine;

namespace Halvik;

/// <summary>Lets a fish on show swim on the spot: it breathes for a while, then thrashes with its mouth wide open, in turns.</summary>
public sealed class FakeAnimateSwim : Component
{
    public const float ThrashToggleTime = 4.61f;

    FishRenderer? displayedFishBody;
    FishThrashBehavior? thrasher;
    float mouthWeight,
        thrashTimer = ThrashToggleTime;

    protected override void OnStart() =>
        (displayedFishBody, thrasher) = (Object.GetBelow<FishRenderer>(), Object.GetBelow<FishThrashBehavior>());

    protected override void OnUpdate()
    {
        thrashTimer -= Clock.DeltaTime;
        if (thrashTimer < 0)
        {
            thrasher?.Enabled = !thrasher.Enabled;
            thrashTimer = ThrashToggleTime;
            return;
        }
        var (target, speed) = thrasher is { Enabled: true } ? (100, 250) : ((Maths.PingPong(Clock.Time, .75f) + .25f) * 100, 100);
        mouthWeight = Maths.MoveTowards(mouthWeight, target, speed * Clock.DeltaTime);
        displayedFishBody?.MouthWeight = mouthWeight;
    }
}
