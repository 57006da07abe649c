using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;

public sealed class HalvikPromoCodeRedeemer : PromoCodeRedeemer
{
    public override string PromoCodeURLPrefix => "mvhalvik://codes?";

    /// For a player who does not know the chest yet, and before any screen is up, the code waits there.
    protected override void ClaimPromoCodes()
    {
        if (
            ((SaveGame)SaveGame).Tutorials.HasSeenTutorial(Tutorial.ClaimDialog)
            && Overlay.ActiveOverlay.OrNull()?.Owner.OrNull() is { } owner
        )
        {
            ClaimDialog.Show(owner);
            ClaimDialog.Current?.Select(ClaimDialog.Section.Rewards);
        }
    }

    protected override void DisplayErrorMesssage(PromoCodeResult result) =>
        MessageQueueManager.Instance.SystemMessages.QueueAlert(result.GetErrorMessage(), result.GetErrorTitle());

    protected override bool CheckConnectedForDateAvailability() =>
        GameplayConfigurationConstants.Instance.UseLocalTime || base.CheckConnectedForDateAvailability();
}
