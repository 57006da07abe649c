/*
 * Achievement state of a save game, serialized through its `ReflectionSerializable` base.
 */
using Vantor.Saving;

public sealed class AchievementsData : ReflectionSerializable;
