namespace Vantor.Saving;

/// <summary>The items of a save game: those from the ledger and those from play.</summary>
public sealed class InventoryManager(ISaveGameBase saveGame)
{
    InventoryData Items => saveGame.GameDataBase.Inventory;

    /// <summary>How many of an item the player has.</summary>
    public int this[string id] => Counter.Sum([Bought(id), Items.GetOwned(id) ? 1 : 0, Items.GetEarned(id), -Items.GetSpent(id)]);

    public bool OwnAny(string id) => Items.GetOwned(id) || Items.GetSpent(id) < Counter.Add(Bought(id), Items.GetEarned(id));

    /// <summary>Uses up some of an item. False when there are not that many.</summary>
    public bool Spend(string id, int amount)
    {
        ConvertOwnedToEarned(id);
        if (amount < 0 || this[id] < amount)
            return false;
        Items.SetSpent(id, Counter.Add(Items.GetSpent(id), amount));
        return true;
    }

    /// <summary>Uses up some of an item, or as many as there are.</summary>
    public void Subtract(string id, int amount) => Spend(id, Math.Min(this[id], amount));

    public void AwardInGame(string id, int amount)
    {
        if (amount == 1 && Items.GetEarned(id) == 0 && !Items.GetOwned(id) && Bought(id) == 0)
        {
            Items.SetOwned(id, true);
            return;
        }
        ConvertOwnedToEarned(id);
        Items.SetEarned(id, Counter.Add(Items.GetEarned(id), amount));
    }

    void ConvertOwnedToEarned(string id)
    {
        if (!Items.GetOwned(id))
            return;
        Items.SetOwned(id, false);
        Items.SetEarned(id, 1);
    }

    /// <summary>Sets how many of an item the player has.</summary>
    public void OverrideCurrentValue(string id, int amount)
    {
        ConvertOwnedToEarned(id);
        Items.SetEarned(id, amount);
        Items.SetSpent(id, Bought(id));
    }

    /// <summary>Sets how many of an item the player has from play; those from the ledger come on top.</summary>
    public void ResetToValue(string id, int amount)
    {
        Items.ResetInventory(id);
        if (amount == 1)
            Items.SetOwned(id, true);
        else if (amount > 1)
            Items.SetEarned(id, amount);
    }

    public void ResetAllInventory() => Items.ResetAllInventory();

    int Bought(string id) => saveGame.TransactionsBase.GetInventory(id);
}
