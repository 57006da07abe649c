/*
 * Gets its serialization from the `ReflectionSerializable` base class.
 */
using Vantor.Saving;

public sealed class UnclaimedAwardData : ReflectionSerializable;
