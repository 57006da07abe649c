/*
 * Serialized by way of `ReflectionSerializable`, from which it derives.
 */
using Vantor.Saving;

public sealed class ScheduleData : ReflectionSerializable;
