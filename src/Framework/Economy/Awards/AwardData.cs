using System.Collections;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>A bundle of awards: at most one entry for each key, in the order in which they were added.</summary>
public class AwardData : ReflectionSerializable, ICollection<AwardEntry>
{
    List<AwardEntry> Entries = [];

    public int Count => Entries.Count;
    public bool IsReadOnly => false;
    public AwardEntry this[int index] => Entries[index];

    public IEnumerator<AwardEntry> GetEnumerator() => Entries.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Adds an entry, which is joined with one of the same key. Two that do not go together both stay.</summary>
    public virtual void Add(AwardEntry? entry)
    {
        if (entry == null || entry.Amount < 1)
            return;
        var at = Entries.FindIndex(known => known.Key == entry.Key);
        if (at >= 0 && Entries[at].Combine(entry) is { } both)
            Entries[at] = both;
        else
            Entries.Add(entry);
    }

    public AwardData AddRange(IEnumerable<AwardEntry> more)
    {
        Entries.AddRange(more);
        return this;
    }

    public AwardData AddCurrency(CurrencyType type, int amount) => With(amount > 0 ? new AwardEntryCurrency(type, amount) : null);

    public AwardData AddInventory(string itemID, int amount) => With(amount > 0 ? new AwardEntryInventory(itemID, amount) : null);

    public AwardData AddExpirable(string itemID) => With(new AwardEntryExpirable(itemID));

    public AwardData AddTrustFund(CurrencyType currency, int amount, int paidPerDay)
    {
        if (amount < 1)
            throw new ArgumentException("Trust fund must have a positive total", nameof(amount));
        if (paidPerDay < 1)
            throw new ArgumentException("Trust fund must have a positive per day withdrawal limit", nameof(paidPerDay));
        return With(new AwardEntryTrustFund(currency, amount, paidPerDay));
    }

    public AwardData AddRealItem(string id, string name, string verificationCode) =>
        With(id.Length > 0 && name.Length > 0 ? new AwardEntryRealItem(id, name, verificationCode) : null);

    AwardData With(AwardEntry? entry)
    {
        Add(entry);
        return this;
    }

    public bool Contains(AwardEntry? entry) => entry != null && Entries.Exists(known => known.Key == entry.Key);

    /// <summary>Removes the entry of the same key.</summary>
    public bool Remove(AwardEntry? entry)
    {
        var at = entry == null ? -1 : Entries.FindIndex(known => known.Key == entry.Key);
        if (at >= 0)
            Entries.RemoveAt(at);
        return at >= 0;
    }

    public void Clear() => Entries.Clear();

    public void CopyTo(AwardEntry[] array, int arrayIndex) => Entries.CopyTo(array, arrayIndex);

    public AwardEntryCurrency? GetCurrency(CurrencyType type) =>
        Entries.OfType<AwardEntryCurrency>().FirstOrDefault(entry => entry.Type == type);

    public AwardEntryTrustFund? GetTrustFund(CurrencyType type) =>
        Entries.OfType<AwardEntryTrustFund>().FirstOrDefault(entry => entry.Currency == type);

    public AwardEntryInventory? GetInventory(string id) =>
        Entries.OfType<AwardEntryInventory>().FirstOrDefault(entry => entry.ItemID == id);

    public AwardEntryExpirable? GetExpirable(string id) =>
        Entries.OfType<AwardEntryExpirable>().FirstOrDefault(entry => entry.ExpirableItemID == id);

    public AwardEntryRealItem? GetRealItem() => Entries.OfType<AwardEntryRealItem>().FirstOrDefault();

    public IEnumerable<AwardEntryInventory> GetInventory() => Entries.OfType<AwardEntryInventory>();

    /// <summary>Whether the save game can take the whole bundle. It cannot when one entry is never valid.</summary>
    public bool IsValid(ISaveGameBase saveGame)
    {
        var anyValid = Entries.Count == 0;
        foreach (var entry in Entries)
        {
            var validity = entry.GetValidity(saveGame);
            if (validity == AwardEntry.Validity.AlwaysInvalid)
                return false;
            anyValid |= validity == AwardEntry.Validity.Valid;
        }
        return anyValid;
    }

    /// <summary>Whether the catalogue has everything in the bundle. False for an empty one.</summary>
    public bool ContentsExist() =>
        !Entries.Exists(entry => entry.GetContentStatus() == AwardEntry.ContentStatus.DoesNotExist)
        && Entries.Exists(entry => entry.GetContentStatus() == AwardEntry.ContentStatus.ContainsContents);

    public IEnumerable<string> GetOrderedDisplayableEntries() =>
        from entry in Entries
        orderby entry.DisplayOrder, entry.GetType().FullName
        select entry.GetDisplayString(includeQuantity: true) into text
        where text != null
        select text;

    /// <summary>The entries as a text such as "a, b, and c".</summary>
    public string GetDisplayString(bool includeNothing) =>
        GetOrderedDisplayableEntries().ToArray() switch
        {
            [] => includeNothing ? "Nothing" : "",
            [var only] => only,
            [var first, var second] => $"{first} and {second}",
            [.. var others, var last] => $"{string.Join(", ", others)}, and {last}",
        };

    public string GetList(string separator, bool includeNothing) =>
        GetOrderedDisplayableEntries().ToArray() switch
        {
            [] => includeNothing ? "Nothing" : "",
            var texts => string.Join(separator, texts),
        };

    /// <summary>Gives the whole bundle to the save game, or nothing.</summary>
    public bool ApplyAwards(ISaveGameBase saveGame, string? source)
    {
        var valid = IsValid(saveGame);
        if (valid)
            Deliver(saveGame, source);
        return valid;
    }

    /// <summary>Gives what the save game has a use for: a full purse does not cost the player the rest. Returns what was given.</summary>
    public AwardData ApplyWhatFits(ISaveGameBase saveGame, string? source)
    {
        var fitting = new AwardData().AddRange(Entries.Where(entry => entry.GetValidity(saveGame) != AwardEntry.Validity.AlwaysInvalid));
        fitting.Deliver(saveGame, source);
        return fitting;
    }

    /// <summary>
    /// Gives everything, as often as it was paid for. What each entry is worth is settled before the first one changes the save game.
    /// </summary>
    internal void Deliver(ISaveGameBase saveGame, string? source, int copies = 1)
    {
        var settled = Entries.Select(entry => entry.GetEntryForTransaction(saveGame)).OfType<AwardEntry>().ToArray();
        for (var copy = 0; copy < copies; copy++)
            foreach (var entry in settled)
                entry.Deliver(saveGame, source);
    }

    /// <summary>Reads the bundle; entries of a kind that this game does not know are left out.</summary>
    public override void Deserialize(IDeserializer deserializer)
    {
        base.Deserialize(deserializer);
        Entries.RemoveAll(entry => entry == null);
    }

    public void AddToContext(EvaluatorVariables context) => Entries.ForEach(entry => entry.AddToContext(context));

    /// <summary>The bundle in the compact form that `AwardDataParser` reads.</summary>
    public ObjectDictionary ToDictionary()
    {
        var dictionary = new ObjectDictionary();
        Entries.ForEach(entry => entry.AddToDictionary(dictionary));
        return dictionary;
    }

    public override string ToString() => ToDictionary().ToJson();
}
