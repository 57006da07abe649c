/*
 * Save data of the lakes, which LakeStatusManager reads and writes.
 */
using Vantor.Saving;

public sealed class LakeData : ReflectionSerializable;
