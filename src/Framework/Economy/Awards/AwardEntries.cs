/*
 * Defines five kinds of award: currency, inventory item, timed item, trust fund and posted prize.
 * AwardData holds the entries, joins two of the same Key through Combine, takes the form each
 * gives in GetEntryForTransaction and calls Deliver on it, which ends in Apply unless a kind
 * overrides it. AddToDictionary writes the short keys that AwardDataParser reads back, so the two
 * must change together. When a save is read, AwardEntry picks the kind by the presence of members
 * such as ItemID or Withdrawn, so the names of those fields are part of the save format.
 */
using Vantor.Config;
using Vantor.Util;

namespace Vantor.Saving;

public class AwardEntryCurrency : AwardEntry
{
    public CurrencyType Type;

    /// <summary>
    /// A number that is no defined CurrencyType is refused here, before Key or the purse lookup can
    /// use it.
    /// </summary>
    public AwardEntryCurrency(CurrencyType type, int amount)
        : base(amount) => Type = Enum.IsDefined(type) ? type : throw new ArgumentException($"Invalid award type {type}", nameof(type));

    public override string Key => $"Award.Currency.{Type}";
    public override int DisplayOrder => Type.GetConfiguration().SortOrder + 100;

    public override void Apply(ISaveGameBase saveGame, string? source) => saveGame.Currency.GetCurrency(Type).AwardInGame(Amount, source);

    /// <summary>
    /// Goes through Receive where Apply goes through AwardInGame, because a delivered amount has
    /// been paid for or accepted with its bundle and must arrive whatever the limits say.
    /// </summary>
    internal override void Deliver(ISaveGameBase saveGame, string? source) => saveGame.Currency.GetCurrency(Type).Receive(Amount, source);

    /// <summary>
    /// A full purse counts as AlwaysInvalid, so AwardData.IsValid refuses the whole bundle, while
    /// ApplyWhatFits leaves this entry out and goes on with the others.
    /// </summary>
    public override Validity GetValidity(ISaveGameBase saveGame) =>
        saveGame.Currency.GetCurrency(Type).MaxedOut ? Validity.AlwaysInvalid : Validity.Valid;

    public override string? GetDisplayString(bool includeQuantity) =>
        includeQuantity ? Type.ToString(Amount, shortStr: false) : Type.GetConfiguration().DisplayName;

    public override void AddToDictionary(ObjectDictionary dictionary) => dictionary[Type.GetConfiguration().Abbreviation] = (int)Amount;

    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryCurrency same && same.Type == Type ? new AwardEntryCurrency(Type, Counter.Add(Amount, same.Amount)) : null;
}

public class AwardEntryInventory(string itemID, int amount) : AwardEntry(amount)
{
    public string ItemID = itemID;

    IInventoryItem? Item => ConfigManager.Instance.App?.Inventory.Get(ItemID);

    public override string Key => $"Award.Inventory.{ItemID}";
    public override int DisplayOrder => 200;

    public override void Apply(ISaveGameBase saveGame, string? source) => saveGame.Inventory.AwardInGame(ItemID, Amount);

    /// <summary>
    /// Null for an unknown item or an empty award text, and AwardData then leaves the entry out of
    /// its lists. Three of an item whose text is "Potion" read "Potion x3".
    /// </summary>
    public override string? GetDisplayString(bool includeQuantity) =>
        Item?.AwardString is not { Length: > 0 } text ? null
        : includeQuantity ? $"{text} x{Amount}"
        : text;

    public override void AddToDictionary(ObjectDictionary dictionary) => AddToList(dictionary, "inv", IdWithAmount());

    /// <summary>The entry in the compact form, in which the bare id stands for one.</summary>
    protected object IdWithAmount() => Amount == 1 ? ItemID : new ObjectDictionary { ["id"] = ItemID, ["amt"] = (int)Amount };

    /// <summary>
    /// Makes a new entry instead of raising Amount here, because AddRange can put the same object
    /// into several bundles.
    /// </summary>
    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryInventory same && same.ItemID == ItemID
            ? new AwardEntryInventory(ItemID, Counter.Add(Amount, same.Amount))
            : null;

    public override ContentStatus GetContentStatus() => Item == null ? ContentStatus.DoesNotExist : base.GetContentStatus();
}

/// <summary>A timed item. It is given once, however often it is added.</summary>
public class AwardEntryExpirable(string expirableItemID) : AwardEntry(1)
{
    public string ExpirableItemID = expirableItemID;

    IExpirableItem? Item => ConfigManager.Instance.App?.Expirables.Get(ExpirableItemID);

    public override string Key => $"Award.Expirable.{ExpirableItemID}";

    public override string? GetDisplayString(bool includeQuantity) => Item?.Name;

    public override void Apply(ISaveGameBase saveGame, string? source)
    {
        if (Item is { } item)
            saveGame.Expirables.PurchaseInGame(item);
    }

    public override void AddToDictionary(ObjectDictionary dictionary) => AddToList(dictionary, "exp", ExpirableItemID);

    /// <summary>
    /// Returning this entry makes AwardData.Add put it back in its place with its amount still 1;
    /// null would append a duplicate.
    /// </summary>
    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryExpirable same && same.ExpirableItemID == ExpirableItemID ? this : null;

    public override ContentStatus GetContentStatus() => Item == null ? ContentStatus.DoesNotExist : ContentStatus.ContainsContents;

    /// <summary>
    /// The first matching arm wins, so later ones can count on a longer time: 45 seconds give "45
    /// sec", 300 seconds "5 min", 90 minutes "1:30". Hours use the total, so two days read "48 hr".
    /// An item without a duration gives an empty text.
    /// </summary>
    public override string QuantityDisplay =>
        Item is not IDurationItem { Duration: var time }
            ? ""
            : time switch
            {
                { TotalSeconds: < 60 } => $"{time.Seconds} sec",
                { TotalMinutes: < 60, Seconds: 0 } => $"{time.Minutes} min",
                { TotalMinutes: < 60 } => $"{time.Minutes}:{time.Seconds}",
                { Minutes: 0 } => $"{(int)time.TotalHours} hr",
                _ => $"{(int)time.TotalHours}:{time.Minutes}",
            };
}

/// <summary>A total that is paid out in daily portions.</summary>
public class AwardEntryTrustFund : AwardEntry
{
    public CurrencyType Currency;
    public SecureValue AmountPerDay;
    public SecureValue Withdrawn;
    public DateTime LastDateWithdrawn;

    public AwardEntryTrustFund(CurrencyType currency, int totalAmount, int amountPerDay)
        : this(currency, totalAmount, amountPerDay, 0, DateTime.MinValue) { }

    public AwardEntryTrustFund(CurrencyType currency, int totalAmount, int amountPerDay, int withdrawn, DateTime lastDateWithdrawn)
        : base(totalAmount)
    {
        // A limit of 0 would make GetDisplayString divide by zero and let Withdraw succeed without
        // paying anything.
        if (amountPerDay < 1)
            throw new ArgumentException("amountPerDay must be greater than 0", nameof(amountPerDay));
        Currency = currency;
        AmountPerDay = amountPerDay;
        Withdrawn = withdrawn;
        LastDateWithdrawn = lastDateWithdrawn;
    }

    /// <summary>
    /// The daily limit is part of the key, so two funds of one currency with limits of 50 and 100
    /// stay separate entries.
    /// </summary>
    public override string Key => $"Award.TrustFund.{Currency}.{AmountPerDay}";

    /// <summary>Does nothing: a fund pays only from the ledger.</summary>
    public override void Apply(ISaveGameBase saveGame, string? source) { }

    /// <summary>
    /// Copies the fund, progress included, so that Withdraw on the copy leaves the bundle's own
    /// entry as it was.
    /// </summary>
    public override AwardEntry GetEntryForTransaction(ISaveGameBase saveGame) =>
        new AwardEntryTrustFund(Currency, Amount, AmountPerDay, Withdrawn, LastDateWithdrawn);

    public override ContentStatus GetContentStatus() => AmountPerDay < 1 ? ContentStatus.DoesNotContainContents : base.GetContentStatus();

    /// <summary>
    /// A total of 250 with 100 per day yields 100, 100 and then the remaining 50.
    /// </summary>
    public int Withdrawable => Math.Min(AmountPerDay, Amount - Withdrawn);
    public DateTime NextWithdrawalDate => LastDateWithdrawn.Date.AddDays(1);

    public bool HasPaid(DateTime today) => LastDateWithdrawn.IsDoneFor(today);

    /// <summary>Takes the portion of a calendar day. False when today's is paid or nothing is left.</summary>
    public bool Withdraw(DateTime now)
    {
        if (HasPaid(now) || Withdrawn >= Amount)
            return false;
        // Withdrawable is computed from the old Withdrawn, so a caller that needs the size of this
        // portion must read it before calling Withdraw.
        Withdrawn += Withdrawable;
        LastDateWithdrawn = now.Date;
        return true;
    }

    public override string? GetDisplayString(bool includeQuantity) =>
        $"{(includeQuantity ? Currency.ToString(Amount, shortStr: true) : Currency.GetConfiguration().DisplayName)} over {Amount / AmountPerDay} days";

    /// <summary>Adds the fund to the compact form. A single one stands under "tf" itself, several in a list there.</summary>
    public override void AddToDictionary(ObjectDictionary dictionary)
    {
        var fund = new ObjectDictionary
        {
            ["typ"] = Currency.GetConfiguration().Abbreviation,
            ["amt"] = (int)Amount,
            ["pay"] = (int)AmountPerDay,
        };
        // Relies on GetList handing back a lone fund as a list of one; otherwise a second fund
        // would overwrite the first.
        if (dictionary.GetList("tf") is not { } funds)
            dictionary["tf"] = fund;
        else
            dictionary["tf"] = new List<object?>([.. funds, fund]);
    }

    public override AwardEntry? Combine(AwardEntry? other) =>
        other is AwardEntryTrustFund same && same.Currency == Currency && same.AmountPerDay == AmountPerDay
            ? new AwardEntryTrustFund(Currency, Counter.Add(Amount, same.Amount), AmountPerDay)
            : null;
}

/// <summary>A prize that is sent by post.</summary>
public class AwardEntryRealItem(string id, string name, string verificationCode) : AwardEntry(1)
{
    public string ID = id;
    public string Name = name;
    public string VerificationCode = verificationCode;

    /// <summary>
    /// Built from the name and not the ID, so Contains and Remove in AwardData match prizes by
    /// name.
    /// </summary>
    public override string Key => $"Award.RealPrize.{Name}";
    public override int DisplayOrder => -1;

    /// <summary>Adds the prize to the save game. Its verification code makes it count once.</summary>
    public override void Apply(ISaveGameBase saveGame, string? source) =>
        saveGame.TransactionsBase.AddTransaction(new(saveGame, VerificationCode, GameTime.Now) { Contents = [this] });

    public override string? GetDisplayString(bool includeQuantity) => Name;

    /// <summary>
    /// Two prizes are not merged even under one name, because each carries its own verification
    /// code; AwardData.Add appends the second.
    /// </summary>
    public override AwardEntry? Combine(AwardEntry? other) => null;

    public override ContentStatus GetContentStatus() => ContentStatus.ContainsContents;

    public override void AddToContext(EvaluatorVariables context) => context["Award.RealPrize"] = 1;

    public override void AddToDictionary(ObjectDictionary dictionary) =>
        dictionary["real"] = new ObjectDictionary
        {
            ["id"] = ID,
            ["name"] = Name,
            ["verificationCode"] = VerificationCode,
        };
}
