/*
 * Builds debug console pages that show a save game's currencies, inventory and timed items and
 * change them in place. Each public method returns a screen whose draw callback reads the save
 * anew and whose buttons and fields write straight to its data. Values taken outside a callback,
 * such as typed balances or a slider's starting count, last as long as the screen and are shared
 * by its draws. The inventory pages are nested: item types lead to a list of items, and that leads
 * to one item's counters.
 */
using Vantor.Config;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Pages over the money, the things and the timed items of any save game.</summary>
public static class WalletScreens
{
    /// <summary>How far a counter's slider reaches to either side.</summary>
    const int SliderReach = 50;

    /// <summary>Sets a balance, by earning or spending the difference, since balances are not stored.</summary>
    public static void SetBalance(ISaveGameBase save, CurrencyType type, int wanted)
    {
        // The difference is a long because subtracting two ints can overflow.
        var missing = (long)wanted - save.Currency.GetCurrency(type).DisplayBalance;
        var counters = save.GameDataBase.Currency;
        // With a balance of 120, wanting 100 gives -20, and subtracting that raises spent by 20;
        // wanting 150 raises earned by 30. A counter that would pass the int range stops at its
        // limit, so the wanted balance may then not be reached.
        if (missing < 0)
            counters.SetSpent(type, int.CreateSaturating(counters.GetSpent(type) - missing));
        else
            counters.SetEarned(type, int.CreateSaturating(counters.GetEarned(type) + missing));
    }

    /// <summary>The page of the currencies. What is typed counts when "Set Balances" is pressed.</summary>
    public static DesignConsoleScreen DesignConsoleBrowseCurrencyDataScreen(ISaveGameBase save)
    {
        var (currencies, counters, ledger) = (Enum.GetValues<CurrencyType>(), save.GameDataBase.Currency, save.TransactionsBase);
        // Read once per screen, so a redraw does not overwrite what has been typed. A balance that
        // changes elsewhere meanwhile is not picked up, and "Set Balances" writes the older number
        // back for untouched currencies too.
        var newBalances = Balances();
        return new(
            "Currency Data",
            (form, _) =>
            {
                foreach (var type in currencies)
                {
                    form.Text($"<b>{type}</b>");
                    form.Text("Earned", $"{counters.GetEarned(type)}");
                    form.Text("Purchased", $"{ledger.GetCurrency(type)}");
                    // The merged figure takes no currency, so each currency with this flag shows
                    // the same number.
                    if (type.GetConfiguration().Tapjoy)
                        form.Text("Tapjoy", $"{ledger.GetTapjoyMergedCurrency()}");
                    if (type.GetConfiguration().IronSource)
                        form.Text("IronSource", $"{ledger.GetIronSourceMergedCurrency()}");
                    form.Text("Spent", $"{counters.GetSpent(type)}");
                }
                form.Text("<b>Balance</b>");
                foreach (var type in currencies)
                    form.NumberField($"{type} Balance", newBalances[type], 0, int.MaxValue, typed => newBalances[type] = typed);
                form.Button("Set Balances", () => Array.ForEach(currencies, type => SetBalance(save, type, newBalances[type])));
                form.Button("Reset Earned/Spent", ResetBalances);
            }
        );

        Dictionary<CurrencyType, int> Balances() =>
            currencies.ToDictionary(static type => type, type => save.Currency.GetCurrency(type).DisplayBalance);

        // Clears the two counters but not the ledger of purchases, so the balances are read again
        // instead of being taken as zero. The fields see the new dictionary because their
        // callbacks capture the variable itself.
        void ResetBalances()
        {
            foreach (var type in currencies)
            {
                counters.SetSpent(type, 0);
                counters.SetEarned(type, 0);
            }
            newBalances = Balances();
        }
    }

    public static DesignConsoleScreen DesignConsoleBrowseInventoryDataScreen(ISaveGameBase save)
    {
        // Grouped by runtime type once, when the screen is made. The app configuration must be
        // loaded by then.
        var groups = ConfigManager.Instance.App!.Inventory.GroupBy(static item => item.GetType()).ToList();
        return new(
            "Inventory Data",
            (_, console) =>
            {
                foreach (var group in groups)
                    console.Link(group.Key.Name, () => InventorySetScreen(save, [.. group]));
            }
        );
    }

    static DesignConsoleScreen InventorySetScreen(ISaveGameBase save, List<IInventoryItem> items) =>
        new(
            "Inventory Set",
            (form, console) =>
            {
                var data = save.GameDataBase.Inventory;
                form.Button("Own 1 of all", () => items.ForEach(item => data.SetOwned(item.ID, true)));
                if (form.Button("Own 0 of all"))
                    foreach (var item in items)
                    {
                        data.SetOwned(item.ID, false);
                        // Spends whatever is left after the owned flag is cleared, so the order
                        // matters: with 2 spent and 3 left, spent becomes 5.
                        data.SetSpent(item.ID, data.GetSpent(item.ID) + save.Inventory[item.ID]);
                    }
                foreach (var item in items)
                    console.Link($"{item.ID}: {item.Name} = {save.Inventory[item.ID]}", () => AdjustInventoryQuantityScreen(save, item));
            }
        );

    static DesignConsoleScreen AdjustInventoryQuantityScreen(ISaveGameBase save, IInventoryItem item)
    {
        var (data, id) = (save.GameDataBase.Inventory, item.ID);
        // The counts at opening anchor the sliders. With the live count instead, the range would
        // shift while a slider is dragged.
        var (firstEarned, firstSpent) = (data.GetEarned(id), data.GetSpent(id));
        return new(
            $"Adjust Inventory: {id}: {item.Name}",
            (form, _) =>
            {
                Counter("Quantity Earned", firstEarned, data.GetEarned(id), count => data.SetEarned(id, count));
                form.Text($"Earned from transactions: {save.TransactionsBase.GetInventory(id)}");
                Counter("Quantity Spent", firstSpent, data.GetSpent(id), count => data.SetSpent(id, count));
                form.Toggle("Owned (Single)", data.GetOwned(id), owned => data.SetOwned(id, owned));
                form.Text($"Balance: {save.Inventory[id]}");

                void Counter(string label, int first, int count, Action<int> set)
                {
                    // A first count of 200 gives 150 to 250; a first count of 10 gives 0 to 100,
                    // since the range never starts below 0 or ends below 100. The field beneath is
                    // not given this range.
                    form.IntSlider(label, count, Math.Max(0, first - SliderReach), Math.Max(first + SliderReach, 2 * SliderReach), set);
                    form.NumberField($"{label} (field)", count, set);
                }
            }
        );
    }

    public static DesignConsoleScreen DesignConsoleBrowseExpirablesDataScreen(ISaveGameBase save) =>
        new(
            "Expirables Data",
            (form, _) =>
            {
                // One time serves the whole draw, so an item's label and buttons agree.
                var (now, data) = (GameTime.Now, save.GameDataBase.Expirables);
                foreach (var item in ConfigManager.Instance.App!.Expirables)
                {
                    var end = save.Expirables.GetExpirationDate(item);
                    form.Text($"<b>{item.Name}</b>: {(end > now ? end : "inactive")}");
                    form.Button(end > now ? "Refresh" : "Purchase", () => save.Expirables.PurchaseInGame(item));
                    // An end equal to now counts as inactive, which is why "Expire Now" can store
                    // the current time itself.
                    if (end <= now)
                        continue;
                    form.Button("Expire Now", () => data.SetExpirationDate(item.ID, now, save));
                    form.Button("Expire In 15 Seconds", () => data.SetExpirationDate(item.ID, now.AddSeconds(15), save));
                }
            }
        );
}
