using System.Globalization;
using Vantor.Saving;

namespace Halvik;

/// <summary>The facts by which a player tells two saves apart.</summary>
public sealed record SaveSummary(string SavedDate, string DeviceName, string Level, string Currency)
{
    /// <summary>How a save is dated. The month goes by name, as most of the world would read 6/2 as the 6th of February.</summary>
    public const string DateFormat = "MMM d, yyyy h:mm:ss tt";

    /// <summary>Who played, as far as they have a name, and on which device.</summary>
    public string Player { get; private init; } = DeviceName;

    public static SaveSummary Of(MainData data)
    {
        var game = new SaveGame(data);
        var (name, metadata) = (game.GameData.Player.PlayerName, data.Metadata.Record);
        return new(
            metadata.SaveDate.ToLocalTime().ToString(DateFormat, CultureInfo.CurrentCulture),
            metadata.SavingDeviceName,
            game.GameData.Player.Level.ToString(CultureInfo.InvariantCulture),
            string.Join(' ', game.Currency.Currencies.Values.Select(purse => purse.CurrencyType.ToString(purse.Balance, shortStr: false)))
        )
        {
            Player = name == "" ? metadata.SavingDeviceName : $"{name}, {metadata.SavingDeviceName}",
        };
    }
}
