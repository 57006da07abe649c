using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

public sealed class HalvikPromoCodeRedeemer : PromoCodeRedeemer
{
    public override string PromoCodeURLPrefix => "mvhalvik://codes?";

    /// <summary>Opens the chest where the code lies, if a screen is up.</summary>
    public static Action? ShowRewards { get; set; }

    /// <summary>
    /// Opens the chest with the code's award. For a player who does not know the chest yet, and before any screen is up, it
    /// waits there.
    /// </summary>
    protected override void ClaimPromoCodes()
    {
        if (((SaveGame)SaveGame).Tutorials.HasSeenTutorial(Tutorial.ClaimDialog))
            ShowRewards?.Invoke();
    }

    protected override void DisplayErrorMesssage(PromoCodeResult result) =>
        MessageQueueManager.Instance.SystemMessages.QueueAlert(result.GetErrorMessage(), result.GetErrorTitle());

    protected override bool CheckConnectedForDateAvailability() =>
        GameplayConfigurationConstants.Instance.UseLocalTime || base.CheckConnectedForDateAvailability();
}
