using System.Globalization;
using Vantor.Saving;

/// <summary>The facts by which a player tells two saves apart.</summary>
public sealed record SaveSummary(string SavedDate, string DeviceName, string Level, string Currency)
{
    public static SaveSummary Of(MainData data)
    {
        var game = new SaveGame(data);
        var metadata = data.Metadata.Record;
        return new(
            metadata.SaveDate.ToLocalTime().ToString("G", CultureInfo.CurrentCulture),
            metadata.SavingDeviceName,
            game.GameData.Player.Level.ToString(CultureInfo.InvariantCulture),
            string.Join(' ', game.Currency.Currencies.Values.Select(purse => purse.CurrencyType.ToString(purse.Balance, shortStr: false)))
        );
    }
}
