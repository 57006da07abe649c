namespace Vantor.Saving;

/// The part of the game record that every game has.
public abstract class GameDataBase : ReflectionSerializable
{
    /// The same save on all its devices.
    [Optional, IgnoreNonTrivialValue]
    public string? SaveID = Guid.NewGuid().ToString();
    public ExpirableData Expirables = new();
    public InventoryData Inventory = new();
    public CurrencyData Currency = new();
}
