using Vantor.Saving;

namespace Halvik;

/// <summary>How much of each lure's jig pattern the player has found out.</summary>
public sealed class EquipmentData : ReflectionSerializable
{
    Dictionary<string, int> LureStepsDiscovered = [];

    public int GetLureStepsDiscovered(string id) => LureStepsDiscovered.GetValueOrDefault(id);

    public void SetLureStepsDiscovered(string id, int count) => LureStepsDiscovered[id] = count;
}
