namespace Vantor.Startup;

/// The platform behind analytics, crash reports, remote values and pushes. It may answer on threads of its own.
public interface IMobilePlatform
{
    /// What the answer says when the platform can be used; anything else names what is wrong.
    const string Available = "Available";

    void CheckDependencies(Action<string> answered);

    /// Null when it gives none.
    void RequestMessagingToken(Action<string?> answered);
}
