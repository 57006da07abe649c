/*
 * Defines what the game's own awards do to the save game when they are applied, and how they are
 * shown, combined and written out. Each kind writes itself under a short key that
 * HalvikAwardDataParser reads, so a key must be changed in both places; UnclaimedAwardsManager
 * copies awards by that route. HalvikType is what tells the kinds apart in saved entries, and the
 * parser looks it up by the property's name, which therefore has to be the same in all four
 * classes.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Tells saved entries of the game's kinds apart.</summary>
public enum HalvikAwardType
{
    Prestor,
    TournamentPoints,
    Durability,
    LakeLocation,
}

/// <summary>An award of reputation points.</summary>
public sealed class AwardEntryPrestor(int amount) : AwardEntry(amount)
{
    public HalvikAwardType HalvikType { get; private set; } = HalvikAwardType.Prestor;

    public override void Apply(ISaveGameBase saveGame, string? source) => ((SaveGame)saveGame).Prestor.AwardPrestor(Amount);

    public override string Key => "Award.Prestor";
    public override int DisplayOrder => 300;

    /// <summary>
    /// The amount is shown whatever includeQuantity says; in an English culture 1500 appears as
    /// "1,500".
    /// </summary>
    public override string? GetDisplayString(bool includeQuantity) =>
        string.Create(CultureInfo.CurrentCulture, $"<color=white>~</color>{(int)Amount:N0}");

    public override void AddToDictionary(ObjectDictionary dictionary) => dictionary["prs"] = (int)Amount;

    /// <summary>
    /// Entries of the same kind merge into a new one, so 5 and 7 give 12 and neither original
    /// changes. Null means that the two cannot be merged.
    /// </summary>
    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryPrestor ? new AwardEntryPrestor(Amount + other.Amount) : null;
}

public sealed class AwardEntryTournamentPoints(int amount) : AwardEntry(amount)
{
    public HalvikAwardType HalvikType { get; private set; } = HalvikAwardType.TournamentPoints;

    /// <summary>The lake at which the points count. It is not saved; the caller sets it before the award is applied.</summary>
    [DoNotSerialize]
    public Lake? Lake { get; private set; }

    /// <summary>
    /// Must be called after an award is copied through its dictionary, since AddToDictionary writes
    /// the points without the lake.
    /// </summary>
    public void SetLake(Lake? lake) => Lake = lake;

    public override void Apply(ISaveGameBase saveGame, string? source)
    {
        // Points are kept per lake, so without one there is nowhere to put them; they are dropped
        // with a warning.
        if (Lake == null)
            EngineLog.Write(LogLevel.Warning, "Attempting to award tournament points without a lake set. Ignoring.");
        else
            ((SaveGame)saveGame).GameData.Player.AddLakeTournamentPoints(Lake.ID, Amount);
    }

    public override string Key => "Award.TournamentPoints";
    public override int DisplayOrder => 400;

    public override string? GetDisplayString(bool includeQuantity) =>
        string.Create(CultureInfo.CurrentCulture, $"<color=white>`</color>{(int)Amount:N0}");

    public override void AddToDictionary(ObjectDictionary dictionary) => dictionary["pts"] = (int)Amount;

    /// <summary>
    /// The sum keeps this entry's lake; the lake of the other one is not looked at.
    /// </summary>
    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryTournamentPoints ? new AwardEntryTournamentPoints(Amount + other.Amount) { Lake = Lake } : null;
}

/// <summary>Tops an item up to the amount.</summary>
public sealed class AwardEntryDurability(string inventoryItem, int amount) : AwardEntryInventory(inventoryItem, amount)
{
    public HalvikAwardType HalvikType { get; private set; } = HalvikAwardType.Durability;

    /// <summary>How much is missing; below 1 when there is enough.</summary>
    public int GetQuantity(ISaveGameBase saveGame) => Amount - saveGame.Inventory[ItemID];

    /// <summary>
    /// Turns the target into what is missing: with an amount of 10 and 4 in the inventory the
    /// result is an entry for 6, and with 10 or more it is null.
    /// </summary>
    public override AwardEntry? GetEntryForTransaction(ISaveGameBase saveGame) =>
        GetQuantity(saveGame) is > 0 and var missing ? new AwardEntryInventory(ItemID, missing) : null;

    /// <summary>
    /// Worked out afresh from the inventory at this moment, so applying the award a second time
    /// adds nothing while the item is still at its target.
    /// </summary>
    public override void Apply(ISaveGameBase saveGame, string? source) => GetEntryForTransaction(saveGame)?.Apply(saveGame, source);

    public override Validity GetValidity(ISaveGameBase saveGame) => GetQuantity(saveGame) < 1 ? Validity.AlwaysInvalid : Validity.Valid;

    /// <summary>
    /// Writes the target amount, not what is missing, so the entry read back tops up against the
    /// inventory of its own time.
    /// </summary>
    public override void AddToDictionary(ObjectDictionary dictionary) => AddToList(dictionary, "dur", IdWithAmount());
}

/// <summary>Opens a lake location.</summary>
public sealed class AwardEntryLakeLocation(string locationID) : AwardEntry(1)
{
    public HalvikAwardType HalvikType { get; private set; } = HalvikAwardType.LakeLocation;

    [Optional]
    public string LocationID = locationID;

    /// <summary>
    /// Contains the id, so that different locations have different keys.
    /// </summary>
    public override string Key => $"Award.Location.{LocationID}";

    public override string? GetDisplayString(bool includeQuantity) => VeveduZoz.Instance.LakeLocations.Get(LocationID)?.Name;

    public override AwardEntry? Combine(AwardEntry? other) => this;

    public override void Apply(ISaveGameBase saveGame, string? source)
    {
        if (VeveduZoz.Instance.LakeLocations.Get(LocationID) is { } location)
            ((SaveGame)saveGame).Lakes.UnlockLakeLocation(location);
    }

    /// <summary>
    /// Whether the award is of use. A location that is open already does not spoil a larger award, but is none by itself. The
    /// id may also be a lake's.
    /// </summary>
    public override Validity GetValidity(ISaveGameBase saveGame) =>
        (VeveduZoz.Instance.LakeLocations.Get(LocationID) != null || VeveduZoz.Instance.Lakes.Get(LocationID) != null)
        && ((SaveGame)saveGame).Lakes.GetPermanentGenericStatus(LocationID) == LakeData.LocationStatus.Locked
            ? Validity.Valid
            : Validity.ConditionallyInvalid;

    /// <summary>
    /// Adds the id only if the list lacks it. A list that does not exist yet gives null, which also
    /// differs from true, so the first location is added.
    /// </summary>
    public override void AddToDictionary(ObjectDictionary dictionary)
    {
        if (dictionary.GetList("loc")?.Contains(LocationID) != true)
            AddToList(dictionary, "loc", LocationID);
    }
}
