using Vantor.Saving;

public sealed class ChallengeData : ReflectionSerializable
{
    public string? ChallengeID;

    ChallengeData() { }
    public ChallengeData(Challenge? challenge) => ChallengeID = challenge?.ID;
}
