using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Util;

/// <summary>What comes with the program and is found by its full name: drawn art, and texts from content/texts.</summary>
public static class BuiltInResources
{
    static readonly Dictionary<Type, Func<string, object?>> Finders = [];

    static BuiltInResources()
    {
        AddOwn();
        FreshStart.Add(static () =>
        {
            Finders.Clear();
            AddOwn();
        });
    }

    static void AddOwn()
    {
        Add(static name => Art.Exists(name) ? Art.Get(name) : null);
        Add(static name => ContentFolder.File("texts", name + ".txt") is var file && File.Exists(file) ? File.ReadAllText(file) : null);
    }

    /// <summary>Adds a function that finds one more kind of resource, such as the game's sounds.</summary>
    public static void Add<T>(Func<string, T?> find)
        where T : class => Finders[typeof(T)] = find;

    public static object? Load(string name, Type type)
    {
        using var cost = FrameCosts.Measure(name, "(loading)");
        return Finders.GetValueOrDefault(type)?.Invoke(name);
    }
}
