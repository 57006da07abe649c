using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Vantor;

/// <summary>The player's profile: their achievements and leaderboards. Signed out, nothing is reported. Main thread only.</summary>
public static class GameServices
{
    public const string ExplicitlyDontLogInKey = "ExplicitlyDontLogIn";

    /// <summary>Seconds that a caller waits for the player's own picture, and for those of others.</summary>
    const float PlayerAvatarPatience = 2.1f,
        AvatarPatience = 10;

    static readonly List<Action> toRunWhenLoggedIn = [],
        toRunWhenLoggedInUnlessFailure = [];
    static readonly Dictionary<string, Sprite> LoadedAvatars = [];

    /// <summary>Players who were asked for; null until the platform has answered.</summary>
    static readonly Dictionary<string, IUserProfile?> LoadingPlayers = [];
    static bool loggingIn,
        explainsFailure;

    static GameServices() =>
        FreshStart.Add(static () =>
        {
            (Platform, loggingIn, explainsFailure) = (null, false, false);
            (Authenticated, AuthenticationFailed, UserSignedOut) = (null, null, null);
            toRunWhenLoggedIn.Clear();
            toRunWhenLoggedInUnlessFailure.Clear();
            LoadedAvatars.Clear();
            LoadingPlayers.Clear();
        });

    public static event EventHandler? Authenticated,
        AuthenticationFailed,
        UserSignedOut;

    /// <summary>The platform; without one every sign-in fails.</summary>
    public static IGamePlatform? Platform { get; set; }
    public static string? PlayerID => Platform?.LocalUser?.ID;

    /// <summary>Whether the start must not sign in by itself, because the player signed out or the last attempt failed.</summary>
    public static bool ExplicitlyDontLogIn
    {
        get => Preferences.GetInt(ExplicitlyDontLogInKey) != 0;
        set => Preferences.SetInt(ExplicitlyDontLogInKey, value ? 1 : 0);
    }

    /// <summary>The platform while the player is signed in, else null.</summary>
    internal static IGamePlatform? SignedIn => IsLoggedIn() ? Platform : null;

    public static bool IsLoggedIn() => Platform?.LocalUser != null;

    /// <summary>Signs in, unless that is under way.</summary>
    public static void Authenticate()
    {
        if (loggingIn)
            return;
        loggingIn = true;
        if (Platform == null)
            SocialAuthenticated(false);
        else
            Platform.Authenticate(SocialAuthenticated);
    }

    /// <summary>Signs in at the player's wish, and tells them when it fails.</summary>
    public static void AuthenticateOrExplain()
    {
        explainsFailure = true;
        Authenticate();
    }

    static void SocialAuthenticated(bool success)
    {
        var explains = explainsFailure;
        (loggingIn, explainsFailure, ExplicitlyDontLogIn) = (false, false, !success);
        if (!success)
        {
            if (explains)
                MessageQueueManager.Instance.SystemMessages.QueueAlert(
                    "Your profile cannot be opened now, so achievements and leaderboards have to wait. You can fish as usual, and try again later.",
                    "Signing in did not work"
                );
            toRunWhenLoggedInUnlessFailure.Clear();
            AuthenticationFailed?.Invoke(typeof(GameServices), EventArgs.Empty);
            return;
        }
        AchievementsManager.LoadSocialAchievements();
        Action[] due = [.. toRunWhenLoggedIn, .. toRunWhenLoggedInUnlessFailure];
        toRunWhenLoggedIn.Clear();
        toRunWhenLoggedInUnlessFailure.Clear();
        foreach (var action in due)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.E("Work that waited for the sign-in failed.", e);
            }
        }
        Authenticated?.Invoke(typeof(GameServices), EventArgs.Empty);
    }

    /// <summary>Runs an action now, or when the player has signed in. It starts no sign-in.</summary>
    public static void RunWhenLoggedIn(Action action, bool cancelOnFailure = false)
    {
        if (IsLoggedIn())
            action();
        else
            (cancelOnFailure ? toRunWhenLoggedInUnlessFailure : toRunWhenLoggedIn).Add(action);
    }

    public static void LogOut()
    {
        Platform?.SignOut();
        ExplicitlyLoggedOut();
    }

    public static void ExplicitlyLoggedOut()
    {
        ExplicitlyDontLogIn = true;
        UserSignedOut?.Invoke(typeof(GameServices), EventArgs.Empty);
    }

    /// <summary>Forgets what was loaded for the last player, and loads the achievements of the one who plays from now on.</summary>
    public static void ForgetPlayer()
    {
        LeaderboardsManager.Forget();
        AchievementsManager.Forget();
        if (IsLoggedIn())
            AchievementsManager.LoadSocialAchievements();
    }

    public static string GetGameServicesLoginPrompt(string? reason) =>
        string.IsNullOrEmpty(reason) ? "Log in to your profile." : $"Log in to your profile to {reason}.";

    public static void PromptLogin(string? reason, Action? onLoginComplete) =>
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            GetGameServicesLoginPrompt(reason),
            "LOG IN",
            answer =>
            {
                if (answer.Result != DialogResult.Yes)
                    return;
                if (onLoginComplete != null)
                    RunWhenLoggedIn(onLoginComplete, cancelOnFailure: true);
                AuthenticateOrExplain();
            },
            "Log In",
            "Cancel"
        );

    /// <summary>Loads the player's picture; null when it does not arrive in time.</summary>
    public static void LoadPlayerAvatar(Action<Sprite?> callback)
    {
        if (Platform?.LocalUser?.Image is { } image)
            callback(image);
        else
            ThreadingUtil.Instance.RunLater(
                Await(static () => Platform?.LocalUser?.Image != null, PlayerAvatarPatience, () => callback(Platform?.LocalUser?.Image))
            );
    }

    public static void LoadAvatar(string playerID, Action<Sprite?> callback) => LoadAvatars([playerID], avatars => callback(avatars[0]));

    /// <summary>
    /// Loads the pictures of players, in the order given. One that does not arrive in time is null, and is asked for again the
    /// next time.
    /// </summary>
    public static void LoadAvatars(IEnumerable<string> playerIDs, Action<IReadOnlyList<Sprite?>>? callback)
    {
        string[] wanted = [.. playerIDs];
        string[] unknown = [.. wanted.Where(static id => !LoadedAvatars.ContainsKey(id) && LoadingPlayers.TryAdd(id, null))];
        if (unknown.Length > 0)
            Platform?.LoadUsers(
                unknown,
                static profiles =>
                {
                    foreach (var profile in profiles)
                        if (LoadingPlayers.ContainsKey(profile.ID))
                            LoadingPlayers[profile.ID] = profile;
                }
            );
        ThreadingUtil.Instance.RunLater(
            Await(
                () => Array.TrueForAll(wanted, static id => FindAvatar(id) != null),
                AvatarPatience,
                () =>
                {
                    var avatars = Array.ConvertAll(wanted, FindAvatar);
                    foreach (var id in unknown)
                        LoadingPlayers.Remove(id);
                    callback?.Invoke(avatars);
                }
            )
        );
    }

    static Sprite? FindAvatar(string playerID) =>
        LoadingPlayers.GetValueOrDefault(playerID)?.Image is { } arrived
            ? LoadedAvatars[playerID] = arrived
            : LoadedAvatars.GetValueOrDefault(playerID);

    static IEnumerator Await(Func<bool> hasCome, float patience, Action then)
    {
        for (var until = Clock.UnscaledTime + patience; !hasCome() && Clock.UnscaledTime < until; )
            yield return null;
        then();
    }
}
