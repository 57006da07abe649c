using Vantor.Saving;

public sealed class TeamPlayData : ReflectionSerializable
{
    public ulong PlayerID;
}
