/*
 * Keeps the widgets of a kept fish's progress in step with its entry, for whichever screen
 * supplies them. `Initialize` must come first: it fills the fixed awards, sets the countdown and
 * picks the waiting or the ready look. After that the timer's ticks correct the meter and the
 * partial award, `OnUpdate` moves the meter in between, and the end of the countdown switches the
 * look.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Shows how far a kept fish has come: what it pays now and later, and the time until then.</summary>
public sealed class TidehaulRewardDisplayer : Component
{
    SaveGame saveGame = null!;
    FishCaughtData.FishCaughtEntry? entry;
    /// <summary>
    /// The award last shown, as text. Null makes the next update fill the row in any case.
    /// </summary>
    string? shownAward;
    /// <summary>
    /// The part of the whole wait that passes in a second: for 4 hours, 1 / 14400. It is set only
    /// for a waiting fish, and only then used.
    /// </summary>
    float shareASecond;

    /// <summary>Makes the component. `time` shows the countdown, which runs only while `rewardInProgress` is shown.</summary>
    public TidehaulRewardDisplayer(Widget rewardInProgress, Widget rewardReady, Meter progressBar, Text time, Widget radiance)
    {
        RewardInProgress = rewardInProgress;
        RewardReady = rewardReady;
        ProgressBar = progressBar;
        Radiance = radiance;
        rewardInProgress.Components.Add(Timer = new CountdownTimer { Timer = time });
    }

    public Widget Radiance { get; }
    public Meter ProgressBar { get; }
    public CountdownTimer Timer { get; }
    public Widget RewardInProgress { get; }
    public Widget RewardReady { get; }
    public AwardRow? TotalReward { get; init; }
    public AwardRow? CurrentPartialReward { get; init; }
    public AwardRow? LaterMaxReward { get; init; }

    /// <summary>
    /// The widget's visibility is itself the state, so hiding `RewardInProgress` elsewhere would
    /// also stop the meter.
    /// </summary>
    public bool IsWaiting => RewardInProgress.Shown;

    /// <summary>Called when the fish becomes ready while it is shown.</summary>
    public Action? BecameReady { get; set; }

    public void Initialize(SaveGame save, FishCaughtData.FishCaughtEntry fish)
    {
        (saveGame, entry, shownAward) = (save, fish, null);
        var maximum = save.Tidehaul.GetMaximumAward(fish);
        TotalReward?.Show(maximum);
        LaterMaxReward?.Show(maximum);
        var isWaiting = TidehaulManager.GetCurrentRedemptionPercent(fish) < 1;
        if (isWaiting)
        {
            shareASecond = 1 / (float)TidehaulManager.TotalWaitTimeForFish(fish).TotalSeconds;
            Timer.ToDate = TidehaulManager.GetRedemptionTime(fish);
        }
        // The argument is not used, as the percentage is read afresh from the entry.
        UpdateProgressBar(default);
        ShowLook(isWaiting);
    }

    protected override void OnCreate()
    {
        Timer.OnTimeElapsed += UpdateProgressBar;
        Timer.OnCountdownFinished += HandleOnCountdownFinished;
    }

    /// <summary>Moves the meter between the timer's ticks.</summary>
    protected override void OnUpdate()
    {
        // Unscaled time keeps the meter moving while the game is paused. Each tick overwrites the
        // estimate, so errors do not add up.
        if (IsWaiting)
            ProgressBar.Value += shareASecond * Clock.UnscaledDeltaTime;
    }

    void UpdateProgressBar(TimeSpan left)
    {
        if (entry == null)
            return;
        ProgressBar.Value = TidehaulManager.GetCurrentRedemptionPercent(entry);
        if (CurrentPartialReward == null)
            return;
        var award = saveGame.Tidehaul.GetCurrentAward(entry, withBonus: false);
        var text = award.GetList(" ", includeNothing: true);
        // Ticks come far more often than the award changes, so the row is filled again only when
        // its text differs.
        if (text != shownAward)
            CurrentPartialReward.Show(award, includeNothing: true);
        shownAward = text;
    }

    void HandleOnCountdownFinished()
    {
        if (entry == null)
            return;
        // The look changes first, so that the callback already finds `IsWaiting` false.
        ShowLook(isWaiting: false);
        BecameReady?.Invoke();
    }

    void ShowLook(bool isWaiting)
    {
        RewardInProgress.Shown = isWaiting;
        RewardReady.Shown = Radiance.Shown = !isWaiting;
    }
}
