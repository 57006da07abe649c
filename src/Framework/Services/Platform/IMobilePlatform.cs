namespace Vantor.Startup;

/// <summary>The platform behind analytics, crash reports, remote values and pushes. It may answer on threads of its own.</summary>
public interface IMobilePlatform
{
    /// <summary>What the answer says when the platform can be used; anything else names what is wrong.</summary>
    const string Available = "Available";

    void CheckDependencies(Action<string> answered);

    /// <summary>Null when it gives none.</summary>
    void RequestMessagingToken(Action<string?> answered);
}
