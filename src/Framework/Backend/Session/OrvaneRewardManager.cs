using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane.Reward;

/// <summary>What the backend grants in a reply. The game decides what a type means.</summary>
public sealed record OrvaneReward(string RewardType, long RewardAmount);

/// <summary>
/// Hands each reward of the backend to its subclass, a frame after it arrived. Rewards that come while none exists are lost.
/// </summary>
public abstract class OrvaneRewardManager : Component
{
    protected int unclaimedReward,
        unshownReward;

    public string? RewardNameKey { get; set; }

    protected abstract void ReceiveAndShowReward(OrvaneReward reward);
    protected abstract void ReceiveReward(int amount);

    protected override void OnCreate()
    {
        NotificationCenter.DefaultCenter.AddObserver(ServerResponse, Orvane.SessionControlResponseNotification);
        NotificationCenter.DefaultCenter.AddObserver(SaveGameReplaced, AbstractSaveManager.DataDidReloadNotification);
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    void ServerResponse(Notification note)
    {
        if (note.UserInfo?.TryGetValue(Orvane.RewardsKey, out object? value) == true)
            ThreadingUtil.Instance.RunOnEngineMainThread(() => ReceiveAndShowReward(value as OrvaneReward ?? new("", 0)));
    }

    void SaveGameReplaced(Notification note)
    {
        unshownReward = 0;
        ReceiveReward(0);
    }
}
