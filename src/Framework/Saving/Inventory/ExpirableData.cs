/*
 * Adds no members of its own; GameDataBase creates one per record.
 */
namespace Vantor.Saving;

public sealed class ExpirableData : ReflectionSerializable;
