using Vantor.Saving;

namespace Halvik;

/// <summary>
/// What is stored of a save game: five records, each with its bytes. Made from a save game it shares the records with it,
/// so read `Bytes` of all of them before the game goes on.
/// </summary>
public sealed class MainData
{
    public SavedEntry<PreferencesData> Preferences { get; }
    public SavedEntry<Metadata> Metadata { get; }
    public SavedEntry<IdentityData> Identity { get; }
    public SavedEntry<GameData> Game { get; }
    public SavedEntry<MergedTransactionData> Transactions { get; }

    public MainData(SaveGame game, Metadata metadata)
    {
        Preferences = new(game.PreferencesData);
        Metadata = new(metadata);
        Identity = new(game.Identity);
        Game = new(game.GameData);
        Transactions = new(game.Transactions);
    }

    public MainData(IReadOnlyDictionary<string, byte[]> entries)
    {
        Preferences = new(entries["PreferencesBytes"]);
        Metadata = new(entries["MetaBytes"]);
        Identity = new(entries["IdentityBytes"]);
        Game = new(entries["GameBytes"]);
        Transactions = new(entries["TransactionBytes"]);
    }

    /// <summary>The entries as the container names and orders them.</summary>
    public IEnumerable<KeyValuePair<string, byte[]>> Entries =>
        [
            new("PreferencesBytes", Preferences.Bytes),
            new("MetaBytes", Metadata.Bytes),
            new("IdentityBytes", Identity.Bytes),
            new("GameBytes", Game.Bytes),
            new("TransactionBytes", Transactions.Bytes),
        ];

    /// <summary>Decodes what is still bytes, so that a damaged entry shows now and not in the middle of the game.</summary>
    public void DeserializeAll(bool allowInconsistentData)
    {
        Metadata.Decode(allowInconsistentData);
        Identity.Decode(allowInconsistentData);
        Transactions.Decode(allowInconsistentData);
        Game.Decode(allowInconsistentData);
        Preferences.Decode(allowInconsistentData);
    }

    /// <summary>Lets identity, ledger and game be written anew after a merge, and keeps the rest as it was read.</summary>
    public void ClearBytesForMerge()
    {
        if (!Identity.HasRecord || !Transactions.HasRecord)
            throw new InvalidOperationException(
                "Clearing bytes will result in an invalid object without data or bytes for one of identity or transactions"
            );
        Identity.ForgetBytes();
        Transactions.ForgetBytes();
        Game.ForgetBytes();
    }

    /// <summary>Clears the records, so that they are read anew from their bytes and no game shares them.</summary>
    public void ClearDataForDiff()
    {
        if (!Identity.HasBytes || !Game.HasBytes || !Transactions.HasBytes || !Preferences.HasBytes)
            throw new InvalidOperationException(
                "Clearing data will result in an invalid object without data or bytes for one of identity, game, transactions or preferences"
            );
        Identity.ForgetRecord();
        Game.ForgetRecord();
        Transactions.ForgetRecord();
        Preferences.ForgetRecord();
    }

    /// <summary>Whether saving this after the other would store nothing new.</summary>
    public bool DataIdenticalExceptMetadata(MainData? other) =>
        other != null
        && Identity.Bytes.AsSpan().SequenceEqual(other.Identity.Bytes)
        && Game.Bytes.AsSpan().SequenceEqual(other.Game.Bytes)
        && Transactions.Bytes.AsSpan().SequenceEqual(other.Transactions.Bytes)
        && Preferences.Bytes.AsSpan().SequenceEqual(other.Preferences.Bytes);
}
