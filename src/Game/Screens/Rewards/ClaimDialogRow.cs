using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The row of an ordinary reward: one that is being worked for, or one that waits.</summary>
public sealed class ClaimDialogRow : GenericClaimDialogRow
{
    /// <summary>Makes an empty row.</summary>
    public ClaimDialogRow() { }

    public ClaimDialogRow(PendingReward reward)
    {
        ShowTexts(reward);
        if (reward is ChallengeInProgress challenge)
        {
            SetPicture(Icons.Target, Palette.Teal);
            ShowProgress(challenge.Award, challenge.Fraction, challenge.Progress);
            return;
        }
        SetPicture(reward.Kind == RewardKind.Challenge ? Icons.Target : Icons.Gift, Palette.Orange);
        ShowClaimButton(reward.Award);
        Claimable = reward;
    }
}

/// <summary>The row that offers to double the payouts of a bonus day.</summary>
public sealed class DoublePayoutRow : GenericClaimDialogRow
{
    public DoublePayoutRow(DoublePayoutOffer offer, Action watch)
    {
        ShowTexts(offer);
        SetPicture(Icons.Calendar, Palette.PearlInk);
        Extras.Add(new Button("Double it", Face.Orange, Icons.Video, watch) { Height = 84 });
    }
}
