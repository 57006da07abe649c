/*
 * Hooks the chest into the rest of the program. `Register` makes the two dialogs loadable, each
 * with a `Sample` overload that fills it with made-up contents, and adds the Tidehaul scene. It
 * also hands the promo code redeemer the method that opens the chest.
 */
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik;

public static class RewardsFeature
{
    public static void Register()
    {
        ScreenTemplates.Add<ClaimDialog>(ClaimDialog.Template, ClaimDialog.Build, Sample);
        ScreenTemplates.Add<ConfirmFishRedeemDialog>(ConfirmFishRedeemDialog.Template, ConfirmFishRedeemDialog.Build, Sample);
        Scenes.Register(TidehaulController.SceneName, TidehaulController.Build);
        HalvikPromoCodeRedeemer.ShowRewards = ShowRewards;
    }

    static void ShowRewards()
    {
        // Without an active overlay that has an owner, nothing opens.
        if (Overlay.ActiveOverlay.OrNull()?.Owner.OrNull() is not { } owner)
            return;
        ClaimDialog.Show(owner);
    }

    static void Sample(ClaimDialog dialog)
    {
        dialog.DialogFinished = true;
        dialog.Initialize(null, SampleRewards.MakeSave());
        // Comes before the rows are added, because `RewardView.View` must not be null by then.
        dialog.Select(ClaimDialog.Section.Rewards);
        var prize = new AwardData().AddBasicCurrency(1_100).AddPremiumCurrency(11).AddTournamentPoints(40);
        // `SampleRewards` puts no tournaments into the save, so the rows are added by hand: ended
        // with a prize, still running, ended without one.
        dialog.RewardView.View!.Add([
            new ClaimDialogTournamentRow(dialog).Show("Early Bird Cup", "2nd Place", hasEnded: true, prize, sponsorships: 2),
            new ClaimDialogTournamentRow(dialog).Show("Panfish Derby", "Place 14", hasEnded: false, null),
            new ClaimDialogTournamentRow(dialog).Show("Pike Night", "Place 61", hasEnded: true, null),
        ]);
    }

    static void Sample(ConfirmFishRedeemDialog dialog)
    {
        var save = SampleRewards.MakeSave();
        // Slot 1 holds the Monster fish, caught five hours ago.
        dialog.Initialize(save, 3, save.Tidehaul.GetFishInSlot(1)!);
    }
}
