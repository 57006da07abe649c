/*
 * Asks the player to confirm an early redemption. Build lays out the card with its three buttons,
 * and Initialize, called when FishRedemption.AskForPrice has the dialog made, fills in price,
 * award and picture.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik;

/// <summary>Tells price and award before a fish is redeemed early. Yes pays, No gives the fish up for nothing.</summary>
public sealed class ConfirmFishRedeemDialog : Dialog
{
    public const string Template = "ConfirmFishRedeemDialog";
    const string MessageFormat = "This fish is still growing in value.\nPay {0} to collect {1} now,\nor discard the fish and get nothing.";

    /// <summary>
    /// Made together with the dialog, because Build puts it on the card before Initialize loads the
    /// fish into it.
    /// </summary>
    readonly Picture picture = new() { Size = new(420, 170) };

    public void Initialize(SaveGame saveGame, int price, FishCaughtData.FishCaughtEntry entry)
    {
        var priceText = CurrencyType.Premium.ToString(price, shortStr: false);
        var award = saveGame.Tidehaul.GetCurrentAward(entry, withBonus: false).GetDisplayString(includeNothing: true);
        Message = string.Format(CultureInfo.CurrentCulture, MessageFormat, priceText, award);
        // Relies on Build listing the paying button first. Only the label becomes the price; the
        // button's name stays "Pay".
        Buttons[0].Label = priceText;
        // Without a known species no icon is loaded.
        entry.Fish.ToFishEntry().ReferenceFish?.LoadIcon(picture.Await());
    }

    public static SceneObject Build()
    {
        var dialog = new ConfirmFishRedeemDialog();
        return dialog.OnCard(
            Template,
            "Redeem early?",
            width: 1180,
            picture: new Row { dialog.picture },
            buttons:
            [
                new Button("Pay", Face.Orange, pressed: dialog.Yes) { Name = "Pay" },
                new Button("Discard", Face.Red, pressed: dialog.No),
                new Button("Cancel", Face.Blue, pressed: dialog.Cancel),
            ]
        );
    }
}
