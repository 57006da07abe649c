using Vantor.Util;

namespace Vantor.Saving;

/// <summary>An answer of the social network: data, or a text that says what went wrong.</summary>
public sealed record SocialAnswer(ObjectDictionary? Result = null, string? Error = null, bool IsCancelled = false, string RawResult = "");

/// <summary>The social network that players sign in with. Answers come on the main thread, possibly within the call.</summary>
public interface ISocialSignIn
{
    void Initialize(Action finished);
    bool IsLoggedIn { get; }
    string? AccessToken { get; }
    DateTime TokenExpiration { get; }

    /// <summary>Whether the network's own window is open, during which a phone pauses the game.</summary>
    bool IsAsking { get; }
    void LogIn(Action<SocialAnswer> answered);
    void LogOut();

    /// <summary>Sends a request such as "/me?fields=id,name".</summary>
    void Get(string request, Action<SocialAnswer> answered);
}
