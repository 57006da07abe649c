using Vantor.Engine.Interface;

/// A reward that needs nothing but its data: one that is being worked for, or one that waits.
public sealed class ClaimDialogRow : GenericClaimDialogRow
{
    /// A blank row.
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

/// The offer of a bonus day.
public sealed class DoublePayoutRow : GenericClaimDialogRow
{
    public DoublePayoutRow(DoublePayoutOffer offer, Action watch)
    {
        ShowTexts(offer);
        SetPicture(Icons.Calendar, Palette.PearlInk);
        Extras.Add(new Button("Double it", Face.Orange, Icons.Video, watch) { Height = 84 });
    }
}
