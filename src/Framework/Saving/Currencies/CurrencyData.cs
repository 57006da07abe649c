/*
 * Adds no members of its own to what `ReflectionSerializable` provides.
 */
namespace Vantor.Saving;

public sealed class CurrencyData : ReflectionSerializable;
