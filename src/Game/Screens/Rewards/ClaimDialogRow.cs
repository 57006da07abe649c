using Vantor.Engine.Interface;

/// <summary>A reward that needs nothing but its data: one that is being worked for, or one that waits.</summary>
public sealed class ClaimDialogRow : GenericClaimDialogRow
{
    /// <summary>A blank row.</summary>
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

/// <summary>The offer of a bonus day.</summary>
public sealed class DoublePayoutRow : GenericClaimDialogRow
{
    public DoublePayoutRow(DoublePayoutOffer offer, Action watch)
    {
        ShowTexts(offer);
        SetPicture(Icons.Calendar, Palette.PearlInk);
        Extras.Add(new Button("Double it", Face.Orange, Icons.Video, watch) { Height = 84 });
    }
}
