/*
 * A serializable type that takes its saving behaviour from `ReflectionSerializable`.
 */
using Vantor.Saving;

public sealed class PlayAwardData : ReflectionSerializable;
