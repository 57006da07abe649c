using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>A share of what the purse for the basic currency can hold. The amount is the percentage.</summary>
public sealed class AwardEntryBasicCurrencyPercent(int percentFrom100) : AwardEntryCurrency(CurrencyType.Basic, percentFrom100)
{
    /// <summary>What the share is worth now, if all of it fits into the purse, else 0. More than 99 percent fill the purse.</summary>
    public int GetAmount(ISaveGameBase saveGame)
    {
        var purse = saveGame.Currency.Basic;
        var max = purse.MaxBalance;
        var room = Math.Max(0, max - purse.Balance);
        if (Amount > 99)
            return room;
        var share = Mathd.RoundToInt(Amount / 100d * max);
        return share <= room ? share : 0;
    }

    public override AwardEntry? GetEntryForTransaction(ISaveGameBase saveGame) =>
        GetAmount(saveGame) is > 0 and var amount ? new AwardEntryCurrency(CurrencyType.Basic, amount) : null;

    public override void Apply(ISaveGameBase saveGame, string? source) => GetEntryForTransaction(saveGame)?.Apply(saveGame, source);

    public override Validity GetValidity(ISaveGameBase saveGame) => GetAmount(saveGame) < 1 ? Validity.AlwaysInvalid : Validity.Valid;

    public override void AddToDictionary(ObjectDictionary dictionary) => dictionary["bpc"] = (int)Amount;

    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryBasicCurrencyPercent ? new AwardEntryBasicCurrencyPercent(Amount + other.Amount) : null;
}
