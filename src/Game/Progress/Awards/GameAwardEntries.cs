/*
 * Defines the game's own kinds of award entry on top of the general ones. Each writes itself to a
 * dictionary under a short key, which HalvikAwardDataParser reads back, so a key must change in
 * both places. Combine merges two entries of one kind into a new one and gives null for a foreign
 * kind, except for locations, which have nothing to add up.
 */
using System.Globalization;
using Vantor.Saving;
using Vantor.Util;

/// Tells saved entries of the game's kinds apart.
public enum HalvikAwardType { Prestor, TournamentPoints, Durability, LakeLocation }

/// Reputation.
public sealed class AwardEntryPrestor(int amount) : AwardEntry(amount)
{
    public override string Key => "Award.Prestor";
    public override int DisplayOrder => 300;
    public override string? GetDisplayString(bool includeQuantity) => string.Create(CultureInfo.CurrentCulture, $"<color=white>~</color>{(int)Amount:N0}");
    /// <summary>
    /// Assigns and does not add: a second entry written to the same dictionary replaces the first
    /// amount, so combine them before.
    /// </summary>
    public override void AddToDictionary(ObjectDictionary dictionary) => dictionary["prs"] = (int)Amount;
    public override AwardEntry? Combine(AwardEntry? other) => other is AwardEntryPrestor ? new AwardEntryPrestor(Amount + other.Amount) : null;
}

public sealed class AwardEntryTournamentPoints(int amount) : AwardEntry(amount)
{
    /// Where the points count. It is not saved: whoever applies the award sets it.
    public Lake? Lake { get; private set; }

    public void SetLake(Lake? lake) => Lake = lake;

    public override string Key => "Award.TournamentPoints";
    public override int DisplayOrder => 400;
    public override string? GetDisplayString(bool includeQuantity) => string.Create(CultureInfo.CurrentCulture, $"<color=white>`</color>{(int)Amount:N0}");
    public override void AddToDictionary(ObjectDictionary dictionary) => dictionary["pts"] = (int)Amount;

    /// <summary>
    /// The lake comes from this entry and not from the other: 30 points for a lake combined with 20
    /// that have none give 50 for that lake.
    /// </summary>
    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryTournamentPoints ? new AwardEntryTournamentPoints(Amount + other.Amount) { Lake = Lake } : null;
}

/// A share of what the purse for the basic currency can hold. The amount is the percentage.
public sealed class AwardEntryBasicCurrencyPercent(int percentFrom100) : AwardEntryCurrency(CurrencyType.Basic, percentFrom100)
{
    public override void AddToDictionary(ObjectDictionary dictionary) => dictionary["bpc"] = (int)Amount;

    /// <summary>
    /// Percentages add up without a cap here, so 60 and 70 give 130. A plain currency entry is a
    /// different kind and gives null.
    /// </summary>
    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryBasicCurrencyPercent ? new AwardEntryBasicCurrencyPercent(Amount + other.Amount) : null;
}

/// Tops an item up to the amount.
public sealed class AwardEntryDurability(string inventoryItem, int amount) : AwardEntryInventory(inventoryItem, amount)
{
    public override void AddToDictionary(ObjectDictionary dictionary) => AddToList(dictionary, "dur", IdWithAmount());
}

/// Opens a lake location.
public sealed class AwardEntryLakeLocation(string locationID) : AwardEntry(1)
{
    public string LocationID = locationID;

    /// <summary>
    /// The ID is part of the key, so entries for different locations have different keys.
    /// </summary>
    public override string Key => $"Award.Location.{LocationID}";
    public override string? GetDisplayString(bool includeQuantity) => VeveduZoz.Instance.LakeLocations.Get(LocationID)?.Name;
    public override AwardEntry? Combine(AwardEntry? other) => this;

    public override void AddToDictionary(ObjectDictionary dictionary)
    {
        // Also true when there is no list yet. A location that is already listed is not written
        // twice.
        if (dictionary.GetList("loc")?.Contains(LocationID) != true)
            AddToList(dictionary, "loc", LocationID);
    }
}
