/*
 * Adds no members of its own to the ReflectionSerializable base, and cannot be derived from.
 */
using Vantor.Saving;

public sealed class EquipmentData : ReflectionSerializable;
