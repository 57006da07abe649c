/*
 * Can be stored with a save through its `ReflectionSerializable` base.
 */
using Vantor.Saving;

public sealed class FishCaughtData : ReflectionSerializable;
