/*
 * Checks how differences between two saves are found and named, and that no player setting is
 * overlooked. One test reads the same record twice and changes one copy. The other walks through
 * the settings by reflection, so a newly added field is covered without touching the loop.
 */
using Halvik.Tests.Mail;
using Vantor.Saving;

namespace Halvik.Tests.Saving;

public sealed class DifferenceTests : MailTest
{
    [Fact]
    public void Two_copies_of_a_full_save_differ_only_in_what_was_changed()
    {
        SwitchOn();
        RichSave.Fill(Game);
        var prize = new AwardData().AddCurrency(CurrencyType.Premium, 5);
        Game.Transactions.AddTransaction(new(Game, "prize", Noon) { Contents = prize });
        var record = SaveRecords.Write(Game);
        // Reading the record twice gives two separate objects with equal content, so a change to
        // one cannot reach the other.
        SaveRecords.Read(record, out SaveGame? original);
        SaveRecords.Read(record, out SaveGame? copy);
        Assert.False(copy!.GameData.DiffersFrom(original!.GameData));
        // Proves first that writing and reading alone produce no differences.
        Assert.Empty(Paths());

        // An entry of another kind in the same place.
        copy.Transactions.AllTransactions[0].Contents = new AwardData().AddInventory("lure_SlateFin", 5);
        copy.GameData.Player.TournamentsWon++;
        // The replaced prize is reported once, as the entry at index 0, and not by the fields in
        // which currency and inventory differ.
        Assert.Equal(["Game.Player.TournamentsWon", "Transactions.Transactions.0.contents.Entries.0"], Paths());

        IEnumerable<string> Paths()
        {
            var differences = new List<Difference>();
            // Compares at the moment of the call, so the same function serves before and after the
            // changes.
            copy.CollectDifferences(original, differences, new());
            return differences.Select(static difference => difference.Path);
        }
    }

    [Fact]
    public void Every_setting_is_worth_keeping_and_is_listed()
    {
        // An empty location is as good as none and must not make the settings count as worth
        // keeping.
        Assert.False(new PreferencesData { LastLocation = "" }.HasNontrivialData());
        var changed = new PreferencesData();
        // Constants are left out because reflection cannot assign them.
        foreach (var field in typeof(PreferencesData).GetFields().Where(static field => !field.IsLiteral))
        {
            // Derives a value that differs from the field's default. Fields of any other type,
            // null ones included, get the text "id", so a new type of setting needs a case of its
            // own here.
            object? value = field.GetValue(changed) switch
            {
                bool on => !on,
                float volume => volume - 3,
                ulong[] => new ulong[] { 4 },
                PreferencesData.SceneType => PreferencesData.SceneType.LakeMap,
                _ => "id",
            };
            // Carries a single changed field, so that one setting alone must decide the answer,
            // while the other object gathers all changes for the list below.
            var one = new PreferencesData();
            field.SetValue(one, value);
            field.SetValue(changed, value);
            // One field is expected not to count: changing it alone leaves nothing worth keeping.
            Assert.Equal(field.Name != nameof(PreferencesData.GetsRemoteConfigTestParameters), one.HasNontrivialData());
        }
        var differences = new List<Difference>();
        changed.CollectDifferences(new(), differences, "P");
        // The paths begin with "P.", and these two characters are cut off to leave the field
        // names.
        var told = string.Join(' ', differences.Select(static difference => difference.Path[2..]));
        Assert.StartsWith(
            "LastSelectedLure LastSelectedRod LastSelectedReel LastSelectedLine LastSelectedSaltwaterRod LastSelectedSaltwaterReel "
                + "LastSelectedSaltwaterLine LastLocation LastLocationType ImperialUnits VibrationEnabled SoundVolume MusicVolume "
                + "BackgroundVolume LastSelectedFish EveryplayEnabled JigPatternDisplayDisabled ",
            told
        );
        // The array is compared by element, so its only value is listed under index 0.
        Assert.EndsWith(" ShownTutorials.0", told);
    }
}
