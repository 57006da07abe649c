using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// Stands in for the social network: an account is a name, and everybody is who they say. It is kept with the device's preferences.
/// </summary>
public sealed class LocalAccounts(string? account = null) : ISocialSignIn
{
    /// <summary>The option for an account, which only the developer commands have.</summary>
    public static readonly Option<string?> Account = Option.Text("--account", "NAME", "the account that a sign-in chooses");
    public static readonly StandIn StandIn = new(static options => SaveDoors.SignIn = new LocalAccounts(options.Get(Account)));

    const string Preference = "Account";

    public void Initialize(Action finished) => finished();

    public bool IsLoggedIn => AccessToken != null;

    /// <summary>The key of the account, in small letters, as "Ana" and "ana" are one.</summary>
    public string? AccessToken => Name is { } name ? KeyOf(name) : null;
    public DateTime TokenExpiration => IsLoggedIn ? DateTime.MaxValue : default;
    public bool IsAsking { get; private set; }

    /// <summary>Whether the player was asked for an account since the start. Else the last one goes on.</summary>
    public bool HasAsked { get; private set; }

    static string KeyOf(string name) => name.ToLowerInvariant();

    /// <summary>Whether a name may be mistyped. The first one that a cloud hears is not, when a game comes with it.</summary>
    static bool IsNew(string name) =>
        SaveDoors.Cloud is FolderCloud cloud
        && (cloud.HasPlayers || !HalvikSaveManager.Instance!.CurrentSaveGame.HasNontrivialData())
        && cloud.IsNew(IdentityProviderFacebook.Instance.ProviderKey, KeyOf(name));

    static string? Name => Preferences.GetText(Preference) is { Length: > 0 } name ? name : null;

    /// <summary>Logs in with the given account, or with the one that the player types.</summary>
    public void LogIn(Action<SocialAnswer> answered)
    {
        IsAsking = HasAsked = true;
        if (account != null)
            Chosen(account);
        else
            AccountChooser.Ask(IsNew, Chosen);

        void Chosen(string? name)
        {
            IsAsking = false;
            Remember(name);
            answered(new(IsCancelled: name == null));
        }
    }

    public void LogOut() => Remember(null);

    /// <summary>
    /// Keeps the name, and writes it at once: after a crash the last player's account must not come back to the next player's
    /// game.
    /// </summary>
    static void Remember(string? name)
    {
        Preferences.SetText(Preference, name ?? "");
        Preferences.Save();
    }

    public void Get(string request, Action<SocialAnswer> answered) =>
        answered(
            Name is { } name
                ? new(
                    new ObjectDictionary
                    {
                        ["id"] = AccessToken,
                        ["name"] = name,
                        ["first_name"] = name.Split(' ')[0],
                    }
                )
                : new(Error: "400 Nobody is signed in.")
        );
}
