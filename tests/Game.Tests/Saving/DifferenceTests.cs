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
        SaveRecords.Read(record, out SaveGame? original);
        SaveRecords.Read(record, out SaveGame? copy);
        Assert.False(copy!.GameData.DiffersFrom(original!.GameData));
        Assert.Empty(Paths());

        // An entry of another kind in the same place.
        copy.Transactions.AllTransactions[0].Contents = new AwardData().AddInventory("lure_SlateFin", 5);
        copy.GameData.Player.TournamentsWon++;
        Assert.Equal(["Game.Player.TournamentsWon", "Transactions.Transactions.0.contents.Entries.0"], Paths());

        IEnumerable<string> Paths()
        {
            var differences = new List<Difference>();
            copy.CollectDifferences(original, differences, new());
            return differences.Select(static difference => difference.Path);
        }
    }
}
