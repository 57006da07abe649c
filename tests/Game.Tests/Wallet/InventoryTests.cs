/*
 * Checks how items and timed items are counted in a save. A total combines what the transactions
 * contain with what the game itself recorded as owned, earned and spent, and State prints these
 * parts side by side. Timed items have an expiration date instead of a count, which purchases and
 * grants push forward. The tests move Now to cross that date and call Restart to see what is kept.
 */
using Vantor.Config;

namespace Halvik.Tests;

public sealed class InventoryTests : SavedGameTest
{
    IExpirableItem License => VeveduZoz.Instance.Expirables.Get("license")!;

    /// <summary>Counts as "owned/earned/spent of all".</summary>
    string State(string id)
    {
        var items = Save.GameData.Inventory;
        return $"{(items.GetOwned(id) ? 1 : 0)}/{items.GetEarned(id)}/{items.GetSpent(id)} of {Save.Inventory[id]}";
    }

    [Fact]
    public void OneUnitIsABareIdUntilThereAreMore()
    {
        Save.Inventory.AwardInGame("lure_a", 1);
        Assert.Equal("1/0/0 of 1", State("lure_a"));
        Save.Inventory.AwardInGame("lure_a", 1);
        // The second unit turns the bare entry into counts: the owned mark goes and earned becomes
        // 2.
        Assert.Equal("0/2/0 of 2", State("lure_a"));
        Save.Inventory.AwardInGame("lure_b", 1);
        Assert.True(Save.Inventory.Spend("lure_b", 1));
        // Spending a single unit also needs counts, so it becomes 1 earned and 1 spent.
        Assert.Equal("0/1/1 of 0", State("lure_b"));
        Assert.Equal((true, false), (Save.Inventory.OwnAny("lure_a"), Save.Inventory.OwnAny("lure_b")));
    }

    [Fact]
    public void NobodySpendsMoreThanThereIs()
    {
        Save.Transactions.AddTransaction(new(Save, "1", Now) { Contents = Award("""{"inv": "lure_a"}""") });
        Save.Inventory.AwardInGame("lure_a", 1);
        // The total of 2 is one from the transaction plus one earned. As the ledger already has a
        // unit, the earned one is kept as a count.
        Assert.Equal("0/1/0 of 2", State("lure_a"));
        Assert.Equal((false, false), (Save.Inventory.Spend("lure_a", 3), Save.Inventory.Spend("lure_a", -1)));
        // Spend refuses more than there is, but Subtract takes what it can: 2 of the 3, so the
        // total ends at 0 and not at -1.
        Save.Inventory.Subtract("lure_a", 3);
        Assert.Equal("0/1/2 of 0", State("lure_a"));
        // The override aims at the total: 1 from the ledger + 2 earned - 1 spent = 2.
        Save.Inventory.OverrideCurrentValue("lure_a", 2);
        Assert.Equal("0/2/1 of 2", State("lure_a"));
        // The reset sets just the game's own counts, so the unit from the ledger comes on top and
        // makes 3.
        Save.Inventory.ResetToValue("lure_a", 2);
        Assert.Equal("0/2/0 of 3", State("lure_a"));
        Save.Inventory.ResetAllInventory();
        Assert.Equal("0/0/0 of 1", State("lure_a"));
    }

    [Fact]
    public void EveryoneStartsWithSomethingButOnlyOnce()
    {
        Assert.Equal(("0/5/0 of 5", "1/0/0 of 1"), (State("lure_classicdrifter"), State("rod_spinner1")));
        Save.Inventory.Subtract("lure_classicdrifter", 5);
        Save.Inventory.Subtract("rod_spinner1", 1);
        // Used up starting items must not come back, while the untouched line keeps its 10.
        Restart();
        Assert.Equal((0, 0, 10), (Save.Inventory["lure_classicdrifter"], Save.Inventory["rod_spinner1"], Save.Inventory["line_strandix4"]));
    }

    [Fact]
    public void PurchasesOfATimedItemFollowOneAnother()
    {
        // Added in the wrong order on purpose. Sorted by date, "early" runs for a day from noon
        // and "late" follows it, ending at noon two days on. In the order of adding, the end would
        // be two hours later.
        Buy("late", Noon.AddHours(2));
        Buy("early", Noon);
        Assert.Equal(Noon.AddDays(2), Save.Expirables.GetExpirationDate(License));
        // The earlier time has run out by day 5, so this purchase starts at its own date and ends
        // on day 6.
        Buy("after", Noon.AddDays(5));
        Assert.Equal(Noon.AddDays(6), Save.Expirables.GetExpirationDate(License));

        void Buy(string id, DateTime date) =>
            Save.Transactions.AddTransaction(new(Save, id, date) { Contents = Award("""{"exp": "license"}""") });
    }

    [Fact]
    public void AGrantExtendsWhatRuns()
    {
        Assert.Equal((DateTime.MinValue, true), (Save.Expirables.GetExpirationDate(License), License.IsExpired(Save)));
        Save.Expirables.PurchaseInGame(License);
        Save.Expirables.PurchaseInGame(License);
        Assert.Equal(Noon.AddDays(2), Save.Expirables.GetExpirationDate(License));
        // The exact end already counts as expired, but the entry is still worth keeping at that
        // moment and ceases to be one second later.
        Now = Noon.AddDays(2);
        Assert.True(License.IsExpired(Save));
        Restart();
        Assert.Equal(Noon.AddDays(2), Save.Expirables.GetExpirationDate(License));
        Assert.True(Save.GameData.Expirables.HasNontrivialData());
        Now = Noon.AddDays(2).AddSeconds(1);
        Assert.False(Save.GameData.Expirables.HasNontrivialData());
    }
}
