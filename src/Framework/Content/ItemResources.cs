using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Config.File;

/// <summary>Holds pictures and models by number, on a template that items name.</summary>
public class ResourceScript : Component
{
    object?[] storage = [];

    public void StoreItem(int index, object? value)
    {
        if (index >= storage.Length)
            Array.Resize(ref storage, index + 1);
        storage[index] = value;
    }

    public T? FetchItem<T>(int index)
        where T : class => index < storage.Length ? storage[index] as T : null;
}

/// <summary>The resource set of a catalogue item.</summary>
public sealed class ItemResources : ResourceScript
{
    public const int IconIndex = 0;

    public Sprite? Icon
    {
        get => FetchItem<Sprite>(IconIndex);
        set => StoreItem(IconIndex, value);
    }
}
