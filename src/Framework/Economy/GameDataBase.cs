using Vantor.Config;

namespace Vantor.Saving;

/// <summary>The part of the game record that every game has.</summary>
public abstract class GameDataBase : ReflectionSerializable
{
    /// <summary>The id of the save, which is the same on all its devices.</summary>
    [Optional, IgnoreNonTrivialValue]
    public string? SaveID = Guid.NewGuid().ToString();
    public ExpirableData Expirables = new();
    public InventoryData Inventory = new();
    public CurrencyData Currency = new();

    /// <summary>Records name an item of the catalogue by its id.</summary>
    static GameDataBase()
    {
        ReflectionSerialization.SetSerializer<IInventoryItem>(static item => item.ID, includeSubclasses: true);
        ReflectionSerialization.SetDeserializer<IInventoryItem>(
            static id => ConfigManager.Instance.App?.Inventory.Get(id?.ToString()),
            includeSubclasses: true
        );
    }
}
