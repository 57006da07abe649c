namespace Vantor.Startup;

/// <summary>The platform behind analytics, crash reports, remote values and pushes. It may answer on threads of its own.</summary>
public interface IMobilePlatform
{
    /// <summary>The answer that means that the platform can be used; any other one names what is wrong.</summary>
    const string Available = "Available";

    void CheckDependencies(Action<string> answered);

    /// <summary>Asks for the messaging token; null when the platform gives none.</summary>
    void RequestMessagingToken(Action<string?> answered);
}
