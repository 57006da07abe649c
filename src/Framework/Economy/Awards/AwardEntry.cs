using System.Globalization;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>One thing that is handed out. Inside a saved record its members tell which kind it is.</summary>
public abstract class AwardEntry : ReflectionSerializable
{
    public enum Validity
    {
        Valid,
        ConditionallyInvalid,
        AlwaysInvalid,
    }

    public enum ContentStatus
    {
        ContainsContents,
        DoesNotContainContents,
        DoesNotExist,
    }

    /// <summary>What the entry is, without its amount. Entries with the same key add up.</summary>
    public abstract string Key { get; }

    public SecureValue Amount { get; set; }

    static AwardEntry() =>
        AddSavedKinds(saved =>
            saved.ContainsKey("Withdrawn") ? new AwardEntryTrustFund(default, 1, 1)
            : saved.ContainsKey("ExpirableItemID") ? new AwardEntryExpirable("")
            : saved.ContainsKey("ItemID") ? new AwardEntryInventory("", 1)
            : saved.ContainsKey("VerificationCode") ? new AwardEntryRealItem("", "", "")
            : saved.ContainsKey("Type") ? new AwardEntryCurrency(default, 1)
            : null
        );

    /// <summary>
    /// Adds kinds of entries that can be read from a save. `create` makes the entry that fits the saved members, or returns
    /// null to leave them to the kinds that were known before.
    /// </summary>
    public static void AddSavedKinds(Func<ObjectDictionary, AwardEntry?> create)
    {
        var former = ReflectionSerialization.GetDeserializer(typeof(AwardEntry));
        ReflectionSerialization.SetDeserializer<AwardEntry>(
            value =>
            {
                if (value is not ObjectDictionary saved || create(saved) is not { } entry)
                    return (AwardEntry?)former?.Invoke(value);
                entry.Deserialize(new ReflectionDeserializer(saved));
                return entry;
            },
            includeSubclasses: false
        );
    }

    protected AwardEntry(int amount) =>
        Amount =
            amount >= 1 ? amount : throw new ArgumentException($"Amount for award must be at least 1, but was {amount}", nameof(amount));

    /// <summary>Gives the entry to the save game. The source names the reason.</summary>
    public abstract void Apply(ISaveGameBase saveGame, string? source);

    /// <summary>
    /// Gives the entry to the save game whatever the limits say, because it was paid for, or its bundle found room as a whole.
    /// </summary>
    internal virtual void Deliver(ISaveGameBase saveGame, string? source) => Apply(saveGame, source);

    /// <summary>The entry in the form that the ledger keeps, with what it is worth now; null when that is nothing.</summary>
    public virtual AwardEntry? GetEntryForTransaction(ISaveGameBase saveGame) => this;

    /// <summary>The entry as a text for the player; null when it cannot be shown.</summary>
    public abstract string? GetDisplayString(bool includeQuantity);

    /// <summary>Writes the entry into the compact form that `AwardDataParser` reads.</summary>
    public abstract void AddToDictionary(ObjectDictionary dictionary);

    /// <summary>The entry that stands for both; null when they do not go together.</summary>
    public abstract AwardEntry? Combine(AwardEntry? other);

    public virtual void AddToContext(EvaluatorVariables context) => context[Key] = (int)Amount;

    public virtual ContentStatus GetContentStatus() => Amount < 1 ? ContentStatus.DoesNotContainContents : ContentStatus.ContainsContents;

    /// <summary>Whether the save game has a use for it.</summary>
    public virtual Validity GetValidity(ISaveGameBase saveGame) => Validity.Valid;

    public virtual string QuantityDisplay => ((int)Amount).ToString(CultureInfo.CurrentCulture);
    public virtual int DisplayOrder => 0;

    /// <summary>Adds a value to a list of the compact form.</summary>
    protected static void AddToList(ObjectDictionary dictionary, string key, object value)
    {
        if (dictionary.Get(key, (List<object?>?)null) is not { } list)
            dictionary[key] = list = [];
        list.Add(value);
    }
}
