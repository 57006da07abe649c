using Vantor.Util;

namespace Vantor.Saving;

/// An answer of the social network: data, or a text that says what went wrong.
public sealed record SocialAnswer(ObjectDictionary? Result = null, string? Error = null, bool IsCancelled = false, string RawResult = "");

/// The social network that players sign in with. Answers come on the main thread, possibly within the call.
public interface ISocialSignIn
{
    void Initialize(Action finished);
    bool IsLoggedIn { get; }
    string? AccessToken { get; }
    DateTime TokenExpiration { get; }

    /// The network's own window is open; a phone pauses the game meanwhile.
    bool IsAsking { get; }
    void LogIn(Action<SocialAnswer> answered);
    void LogOut();

    /// A graph request such as "/me?fields=id,name".
    void Get(string request, Action<SocialAnswer> answered);
}
