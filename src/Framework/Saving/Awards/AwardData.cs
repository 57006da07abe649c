/*
 * Keeps award entries in one list, and builds, checks, describes and exports them as a bundle. The
 * typed `Add...` methods create an entry and pass it through `With` to `Add`, which merges by key.
 * Validity, content, display text and dictionary form are worked out from the entries at each
 * call, with nothing cached. Order matters: lookups return the first match, and the export writes
 * entries in list order.
 */
using System.Collections;
using Vantor.Util;

namespace Vantor.Saving;

/// A bundle of awards: at most one entry for each key, in the order in which they were added.
public class AwardData : IEnumerable<AwardEntry>
{
    readonly List<AwardEntry> entries = [];

    public int Count => entries.Count;
    public AwardEntry this[int index] => entries[index];
    /// <summary>
    /// This walks the live list, so adding or removing during a `foreach` makes the next step
    /// throw.
    /// </summary>
    public IEnumerator<AwardEntry> GetEnumerator() => entries.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// Adds up with an entry of the same key. Two that do not go together both stay.
    public virtual void Add(AwardEntry? entry)
    {
        // Null is accepted because the typed methods pass it for an amount that is not positive;
        // such a call leaves the bundle as it was.
        if (entry == null || entry.Amount < 1)
            return;
        var at = entries.FindIndex(known => known.Key == entry.Key);
        // The sum takes the place of the old entry, so the order stays. When `Combine` gives null,
        // the new entry goes to the end.
        if (at >= 0 && entries[at].Combine(entry) is { } both)
            entries[at] = both;
        else
            entries.Add(entry);
    }

    public AwardData AddRange(IEnumerable<AwardEntry> more)
    {
        entries.AddRange(more);
        return this;
    }

    public AwardData AddCurrency(CurrencyType type, int amount) => With(amount > 0 ? new AwardEntryCurrency(type, amount) : null);
    public AwardData AddInventory(string itemID, int amount) => With(amount > 0 ? new AwardEntryInventory(itemID, amount) : null);
    public AwardData AddExpirable(string itemID) => With(new AwardEntryExpirable(itemID));

    /// <summary>
    /// Unlike the other typed methods, this throws on an amount below 1 instead of adding nothing.
    /// The daily limit must be at least 1 as well.
    /// </summary>
    public AwardData AddTrustFund(CurrencyType currency, int amount, int paidPerDay)
    {
        if (amount < 1)
            throw new ArgumentException("Trust fund must have a positive total", nameof(amount));
        if (paidPerDay < 1)
            throw new ArgumentException("Trust fund must have a positive per day withdrawal limit", nameof(paidPerDay));
        return With(new AwardEntryTrustFund(currency, amount, paidPerDay));
    }

    /// <summary>
    /// An empty id or name adds nothing; the verification code is passed on unchecked.
    /// </summary>
    public AwardData AddRealItem(string id, string name, string verificationCode) =>
        With(id.Length > 0 && name.Length > 0 ? new AwardEntryRealItem(id, name, verificationCode) : null);

    /// <summary>
    /// Goes through the virtual `Add`, so an override in a subclass also sees these entries, and
    /// returns the bundle for chaining even when nothing was added.
    /// </summary>
    AwardData With(AwardEntry? entry)
    {
        Add(entry);
        return this;
    }

    /// <summary>
    /// Only the key counts: an entry with another amount matches too.
    /// </summary>
    public bool Contains(AwardEntry? entry) => entry != null && entries.Exists(known => known.Key == entry.Key);

    /// Removes the entry of the same key.
    public bool Remove(AwardEntry? entry)
    {
        var at = entry == null ? -1 : entries.FindIndex(known => known.Key == entry.Key);
        if (at >= 0)
            entries.RemoveAt(at);
        return at >= 0;
    }

    public void Clear() => entries.Clear();

    public AwardEntryCurrency? GetCurrency(CurrencyType type) => entries.OfType<AwardEntryCurrency>().FirstOrDefault(entry => entry.Type == type);
    public AwardEntryTrustFund? GetTrustFund(CurrencyType type) => entries.OfType<AwardEntryTrustFund>().FirstOrDefault(entry => entry.Currency == type);
    public AwardEntryInventory? GetInventory(string id) => entries.OfType<AwardEntryInventory>().FirstOrDefault(entry => entry.ItemID == id);
    public AwardEntryExpirable? GetExpirable(string id) => entries.OfType<AwardEntryExpirable>().FirstOrDefault(entry => entry.ExpirableItemID == id);
    public AwardEntryRealItem? GetRealItem() => entries.OfType<AwardEntryRealItem>().FirstOrDefault();
    public IEnumerable<AwardEntryInventory> GetInventory() => entries.OfType<AwardEntryInventory>();

    /// Whether the save game can take the whole bundle: one entry that is never valid spoils it.
    public bool IsValid(ISaveGameBase saveGame)
    {
        // An empty bundle starts out as valid. Otherwise at least one entry must be `Valid`: one
        // valid entry beside one that is merely not valid now passes, while two of the latter
        // fail.
        var anyValid = entries.Count == 0;
        foreach (var entry in entries)
        {
            var validity = entry.GetValidity(saveGame);
            if (validity == AwardEntry.Validity.AlwaysInvalid)
                return false;
            anyValid |= validity == AwardEntry.Validity.Valid;
        }
        return anyValid;
    }

    /// False for an empty bundle and for one with an item that the catalogue does not have.
    public bool ContentsExist() =>
        !entries.Exists(entry => entry.GetContentStatus() == AwardEntry.ContentStatus.DoesNotExist)
        && entries.Exists(entry => entry.GetContentStatus() == AwardEntry.ContentStatus.ContainsContents);

    /// <summary>
    /// Entries with equal order and type keep their list order, as the sort is stable. Entries
    /// whose text is null are left out, so there can be fewer texts than `Count`. The query runs
    /// anew whenever it is enumerated.
    /// </summary>
    public IEnumerable<string> GetOrderedDisplayableEntries() =>
        from entry in entries
        orderby entry.DisplayOrder, entry.GetType().FullName
        select entry.GetDisplayString(includeQuantity: true) into text
        where text != null
        select text;

    /// "a, b, and c".
    public string GetDisplayString(bool includeNothing) => GetOrderedDisplayableEntries().ToArray() switch
    {
        [] => includeNothing ? "Nothing" : "",
        [var only] => only,
        [var first, var second] => $"{first} and {second}",
        [.. var others, var last] => $"{string.Join(", ", others)}, and {last}",
    };

    /// <summary>
    /// Gives "Nothing" also for a bundle that has entries but no displayable text.
    /// </summary>
    public string GetList(string separator, bool includeNothing) => GetOrderedDisplayableEntries().ToArray() switch
    {
        [] => includeNothing ? "Nothing" : "",
        var texts => string.Join(separator, texts),
    };

    public void AddToContext(EvaluatorVariables context) => entries.ForEach(entry => entry.AddToContext(context));

    /// The compact form that `AwardDataParser` reads back.
    public ObjectDictionary ToDictionary()
    {
        // All entries write into this one dictionary, so each depends on the others not using its
        // keys in a conflicting way.
        var dictionary = new ObjectDictionary();
        entries.ForEach(entry => entry.AddToDictionary(dictionary));
        return dictionary;
    }

    public override string ToString() => ToDictionary().ToJson();
}
