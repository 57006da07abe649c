using Vantor.Config;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Vantor.DesignConsole;

/// <summary>
/// Fields that set the balances of one save game at once. Every edit counts from the counters of the first,
/// so that the digits typed on the way leave no trace.
/// </summary>
public sealed class BalanceFields(ISaveGameBase save)
{
    /// <summary>The counters before the first edit, by currency or item id.</summary>
    readonly Dictionary<object, (int Earned, int Spent)> firstCounters = [];

    public ISaveGameBase Save => save;

    public void AddDefaultCurrencyControls(Form form)
    {
        var counters = save.GameDataBase.Currency;
        form.Text("<b>Currency data</b>");
        foreach (var type in Enum.GetValues<CurrencyType>())
            form.NumberField(
                $"{type} balance",
                save.Currency.GetCurrency(type).DisplayBalance,
                wanted =>
                {
                    var (earned, spent) = First(type, counters.GetEarned(type), counters.GetSpent(type));
                    counters.SetEarned(type, earned);
                    counters.SetSpent(type, spent);
                    WalletScreens.SetBalance(save, type, wanted);
                }
            );
    }

    /// <summary>Adds a field for each item, for a game with few. One with many opens the inventory's own pages.</summary>
    public void AddDefaultInventoryControls(Form form)
    {
        var counters = save.GameDataBase.Inventory;
        form.Text("<b>Inventory data</b>");
        foreach (var item in ConfigManager.Instance.App!.Inventory)
            form.NumberField($"{item.ID}: {item.Name}", save.Inventory[item.ID], wanted => SetCount(item.ID, wanted));

        void SetCount(string id, int wanted)
        {
            var (earned, spent) = First(id, counters.GetEarned(id), counters.GetSpent(id));
            counters.SetEarned(id, earned);
            counters.SetSpent(id, spent);
            var missing = (long)wanted - save.Inventory[id];
            if (missing < 0)
                counters.SetSpent(id, int.CreateSaturating(spent - missing));
            else
                counters.SetEarned(id, int.CreateSaturating(earned + missing));
        }
    }

    (int Earned, int Spent) First(object key, int earned, int spent)
    {
        firstCounters.TryAdd(key, (earned, spent));
        return firstCounters[key];
    }
}
