/*
 * Finds a component's method through reflection by its runtime type and a name, then invokes it.
 * Deliver asks Find for a receiver, and Find keeps each answer in Known, so the search runs once
 * per type and name.
 */
using System.Reflection;

namespace Vantor.Engine;

/// <summary>Calls methods of components by name, with no argument or one.</summary>
static class Messages
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly Dictionary<(Type, string), Receiver?> Known = [];

    sealed record Receiver(MethodInvoker Invoker, bool TakesArgument);

    /// <summary>Calls the method of that name. False when the component has none.</summary>
    public static bool Deliver(Component component, string name, object? argument)
    {
        if (Find(component.GetType(), name) is not { } receiver)
            return false;
        try
        {
            if (receiver.TakesArgument)
                receiver.Invoker.Invoke(component, argument);
            else
                receiver.Invoker.Invoke(component);
        }
        catch (Exception e)
        {
            // A method that throws was still found, so the failure is reported and the caller gets
            // true.
            World.Report(e, $"{component} failed on the message \"{name}\"");
        }
        return true;
    }

    static Receiver? Find(Type type, string name)
    {
        if (Known.TryGetValue((type, name), out var known))
            return known;
        Receiver? found = null;
        // Goes from the runtime type up and stops before Component, so the most derived
        // declaration wins and Component's own methods cannot be reached.
        for (var at = type; at != null && at != typeof(Component) && found == null; at = at.BaseType)
            foreach (var method in at.GetMethods(Any))
                if (method.Name == name && !method.IsGenericMethod && method.GetParameters().Length <= 1)
                {
                    found = new Receiver(MethodInvoker.Create(method), method.GetParameters().Length == 1);
                    break;
                }
        // A miss is stored as null too, which spares later calls the search.
        return Known[(type, name)] = found;
    }
}
