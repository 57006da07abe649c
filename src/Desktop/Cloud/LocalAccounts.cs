using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

/// Stands in for the social network: an account is a name, and everybody is who they say. It is kept with the device's preferences.
public sealed class LocalAccounts(string? account = null) : ISocialSignIn
{
    /// For the developer commands only.
    public static readonly Option<string?> Account = Option.Text("--account", "NAME", "the account that a sign-in chooses");
    public static readonly StandIn StandIn = new(static options => SaveDoors.SignIn = new LocalAccounts(options.Get(Account)));

    const string Preference = "Account";

    public void Initialize(Action finished) => finished();

    public bool IsLoggedIn => AccessToken != null;
    public string? AccessToken => Preferences.GetText(Preference) is { Length: > 0 } name ? name : null;
    public DateTime TokenExpiration => IsLoggedIn ? DateTime.MaxValue : default;
    public bool IsAsking => false;

    /// As the given account, or as the person who uses this computer.
    public void LogIn(Action<SocialAnswer> answered)
    {
        Preferences.SetText(Preference, account ?? Environment.UserName);
        answered(new());
    }

    public void LogOut() => Preferences.Delete(Preference);

    public void Get(string request, Action<SocialAnswer> answered) =>
        answered(
            AccessToken is { } name
                ? new(
                    new ObjectDictionary
                    {
                        ["id"] = name,
                        ["name"] = name,
                        ["first_name"] = name.Split(' ')[0],
                    }
                )
                : new(Error: "400 Nobody is signed in.")
        );
}
