using Vantor.Engine;

namespace Halvik;

/// <summary>The phase in which a fish has the lure in its mouth: a flick upwards sets the hook before the fish lets go.</summary>
public sealed class HookPhase : InputPhase
{
    const float FlickDistance = .5f;
    const float GreatestAngle = 45;

    /// <summary>Seconds after a pause in which no flick sets the hook, because the touch that ended the pause would.</summary>
    const float DelayAfterPause = .5f;

    float hookDelay;

    public FishSwimBehavior? AttackingFish
    {
        get;
        set
        {
            field = value;
            Lake.Status.CurrentFish = value;
            if (value?.Body is { } fish)
                PutLureInMouth(fish);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        hookDelay = 0;
        Lake.Status.SetResetButtonToNothing();
        Lake.BiteAlert.Show();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Lake.BiteAlert.Hide();
    }

    public override void StopTime()
    {
        base.StopTime();
        hookDelay = DelayAfterPause;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        hookDelay -= Clock.UnscaledDeltaTime;
        if (
            AttackingFish.OrNull() is { } biting
            && hookDelay <= 0
            && CheckFlicked(FlickDistance)
            && MathF.Abs(GetCurrentAngle()) < GreatestAngle
        )
            SetHook(biting);
        if (!Enabled || AttackingFish.OrNull() is { IsBiting: true })
            return;
        if (AttackingFish.OrNull()?.Body is { } fish)
            HeldLure.TakeFrom(fish);
        SwitchToPhase<JiggingPhase>();
    }

    void SetHook(FishSwimBehavior biting)
    {
        Lake.FishingLine.Hooked();
        Findicator.ShowFish();
        SwitchToPhase<FightingPhase>(fight => fight.StartFight(biting, goodHook: true));
    }
}
