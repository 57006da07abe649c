using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>Explanations that are shown in several places.</summary>
public static class StandardDialog
{
    public static void ShowCurrencyMaxedOut(CurrencyType currency)
    {
        var name = currency.GetConfiguration().DisplayName;
        Alert($"You've reached your current {name} limit! Spend some {name} or level up to increase your limit.");
    }

    /// <summary>Explains why an award cannot be claimed, by the first thing in it that the save game cannot take.</summary>
    public static void ExplainWhyAwardCantBeClaimed(SaveGame? saveGame, AwardData? award)
    {
        if (saveGame == null || award == null)
        {
            Alert("You can't do this because an error occurred.");
            return;
        }
        if (
            award.OfType<AwardEntryCurrency>().FirstOrDefault(entry => entry.GetValidity(saveGame) != AwardEntry.Validity.Valid) is { } full
        )
            ShowCurrencyMaxedOut(full.Type);
        else if (award.IsValid(saveGame))
            throw new ArgumentException("Valid data passed to ExplainWhyAwardCantBeClaimed!");
        else
            Alert("You can't do this right now.");
    }

    static void Alert(string message) => MessageQueueManager.Instance.GameMessages.QueueAlert(message, "Alert");
}
