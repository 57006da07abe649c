/*
 * Shows the player's name, title, level ring and two currency balances, read from the save game.
 * The constructor places the widgets and fills them once through Show. Nothing here listens for
 * changes, so Show has to be called again after the save changes.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

/// Who plays, and what they have, along the upper edge.
sealed class AnglerBar : Row
{
    readonly SaveGame saveGame;
    readonly PlayerPlate plate = new("", "") { At = Place.TopLeft(84, 40) };
    readonly Purse silver, pearls;

    public AnglerBar(SaveGame saveGame) : base(0)
    {
        this.saveGame = saveGame;
        At = Place.Fill();
        silver = new(Icons.SilverJar, "", Palette.Cream) { At = Place.TopRight(330, 42) };
        pearls = new(Icons.Pearls, "", Palette.Pearl, width: 216, pictureHeight: 78) { At = Place.TopRight(48, 42) };
        Children.Add([plate, silver, pearls]);
        Show();
    }

    public void Show()
    {
        var player = saveGame.GameData.Player;
        // A null or empty name falls back to the placeholder.
        plate.PlayerName.Value = player.PlayerName is { Length: > 0 } name ? name : "New angler";
        // The title uses the stored level as it is, while the ring shows at least 1.
        plate.Line.Value = $"{PrestorCalculator.TitleForLevel(player.Level)} {PrestorCalculator.RankForLevel(player.Level)}";
        (plate.Ring.Level, plate.Ring.Progress) = (Math.Max(1, player.Level), PrestorCalculator.CurrentLevelProgressForExperience(player.Prestor));
        silver.Amount.Value = Balance(CurrencyType.Basic);
        pearls.Amount.Value = Balance(CurrencyType.Premium);
    }

    /// <summary>
    /// Whole number with the culture's separators: 12500 reads "12,500" in US English.
    /// </summary>
    string Balance(CurrencyType type) => saveGame.Currency.GetCurrency(type).Balance.ToString("N0", CultureInfo.CurrentCulture);
}
