/*
 * A serializable type whose Merge leaves both sides as they are.
 */
using Vantor.Saving;

public sealed class DailySpinData : ReflectionSerializable
{
    public void Merge(DailySpinData other) { }
}
