/*
 * Signs the player in through the network service that SaveDoors supplies and keeps the account's
 * ID, name and first name. Login, session restore and logout wait until the network is
 * initialized, then report through the finish methods of the base class. A login or restore that
 * finds a session ends in one user request, whose answer ReadUser turns into the stored fields or
 * an error. ValidateToken repeats that request for a session already in use and logs out if the
 * network refuses it.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>The account that this game's saves belong to.</summary>
public sealed class IdentityProviderFacebook : IdentityProvider
{
    const string UserRequest = "/me?fields=id,name,first_name";

    /// <summary>
    /// Seconds until the first login is tried, and the other delays. They are short, because the game stands still while the
    /// network asks the player.
    /// </summary>
    const float FirstLoginDelay = .1f,
        SecondLoginDelay = .3f;

    static IdentityProviderFacebook? instance;

    readonly ISocialSignIn network;
    bool isInitialized;
    /// <summary>
    /// The latest action asked for before the network was ready; a newer one takes its place.
    /// </summary>
    Action? deferred;
    string? identity,
        name,
        firstName;

    static IdentityProviderFacebook() => FreshStart.Add(() => instance = null);

    /// <summary>
    /// Built on first use, so SaveDoors.SignIn must be set before; a service chosen later is not
    /// seen until a fresh start clears the instance.
    /// </summary>
    public static IdentityProviderFacebook Instance =>
        instance ??= new(SaveDoors.SignIn ?? throw new InvalidOperationException("No sign-in service was chosen."));

    IdentityProviderFacebook(ISocialSignIn network)
        : base("Facebook", "Facebook", "graph.facebook.com")
    {
        this.network = network;
        network.Initialize(() => ThreadingUtil.Instance.RunLater(Initialized, 1));
    }

    public override string? Identity => identity;
    public override string? HumanReadableIdentity => name;
    public string? ShortHumanReadableIdentity => firstName;
    public override string? Token => network.AccessToken;
    public DateTime TokenExpiration => network.TokenExpiration;

    void Initialized()
    {
        // The flag is set and the slot emptied before the action runs, so an action that calls
        // RunWhenInitialized again runs at once and is not wiped.
        isInitialized = true;
        var waiting = deferred;
        deferred = null;
        waiting?.Invoke();
    }

    void RunWhenInitialized(Action action)
    {
        if (isInitialized)
            action();
        else
            deferred = action;
    }

    protected override void Login() =>
        RunWhenInitialized(() =>
        {
            // No touch may reach the screen behind the network's window.
            var hadInput = PointerRouter.IsEnabled;
            PointerRouter.IsEnabled = false;
            // The network's callback and the TimeOut coroutine share these two flags: whichever
            // comes first settles the login, and the other then does nothing.
            var (answered, timedOut) = (false, false);
            network.LogIn(answer =>
            {
                answered = true;
                if (timedOut)
                    return;
                // Restores the earlier value instead of plain true, so input that was already off
                // stays off.
                PointerRouter.IsEnabled = hadInput;
                FinishLogin(answer);
            });
            if (!answered)
                ThreadingUtil.Instance.RunLater(TimeOut());

            IEnumerator TimeOut()
            {
                // IsAsking is read only after the first delay, and the second one leaves room for
                // an answer that comes just after the asking ends. If the asking ends at 5 s
                // without an answer, the login counts as cancelled at about 5.3 s.
                yield return Wait.Seconds(FirstLoginDelay);
                while (network.IsAsking)
                    yield return null;
                yield return Wait.Seconds(SecondLoginDelay);
                if (answered)
                    yield break;
                // Set before LoginFinished and LogOut, so that an answer arriving during either is
                // ignored.
                timedOut = true;
                PointerRouter.IsEnabled = hadInput;
                LoginFinished(IdentityProviderError.UserCanceled);
                network.LogOut();
            }
        });

    void FinishLogin(SocialAnswer answer)
    {
        // The session decides about success, not the error text in the answer.
        if (network.IsLoggedIn)
        {
            FetchUser(LoginFinished);
            return;
        }
        EngineLog.Write(
            answer.IsCancelled ? LogLevel.Info : LogLevel.Warning,
            $"Error logging in to Facebook.\nError: {answer.Error}\nRaw result: {answer.RawResult}"
        );
        LoginFinished(
            answer.IsCancelled ? IdentityProviderError.UserCanceled
            : answer.Error?.Contains("Cannot resolve destination host") == true ? IdentityProviderError.NetworkError
            : IdentityProviderError.AuthenticationError
        );
    }

    /// <summary>
    /// Only uses a session that the network still has; it does not ask the player to log in.
    /// </summary>
    protected override void RestorePreviousSession() =>
        RunWhenInitialized(() =>
        {
            if (network.IsLoggedIn)
                FetchUser(RestorePreviousSessionFinished);
            else
                RestorePreviousSessionFinished(IdentityProviderError.AuthenticationError);
        });

    protected override void Logout() =>
        RunWhenInitialized(() =>
        {
            network.LogOut();
            (identity, name, firstName) = (null, null, null);
            LogoutFinished(null);
        });

    void FetchUser(Action<IdentityProviderError?> finished) => network.Get(UserRequest, answer => finished(ReadUser(answer)));

    /// <summary>
    /// Returns null for success. The stored fields stay as they were after an error or unreadable
    /// text, and are replaced otherwise.
    /// </summary>
    IdentityProviderError? ReadUser(SocialAnswer answer)
    {
        if (!string.IsNullOrEmpty(answer.Error))
        {
            EngineLog.Write(LogLevel.Error, $"Facebook returned an error: {answer.Error}");
            // An error such as "400 Bad Request" means that the session was refused; other errors
            // count as network trouble, on which ValidateToken keeps the player signed in.
            return
                answer.Error.StartsWith("400", StringComparison.Ordinal)
                || answer.Error.StartsWith("java.io.FileNotFoundException", StringComparison.Ordinal)
                ? IdentityProviderError.AuthenticationError
                : IdentityProviderError.NetworkError;
        }
        if (answer.Result is not { } user)
        {
            EngineLog.Write(LogLevel.Error, $"Facebook returned unreadable text: {answer.RawResult}");
            return IdentityProviderError.NetworkError;
        }
        (identity, name, firstName) = (user.Get("id", ""), user.Get("name", ""), user.Get("first_name", ""));
        if (!string.IsNullOrEmpty(identity) && !string.IsNullOrEmpty(name))
            return null;
        EngineLog.Write(LogLevel.Error, "Failed to fetch user ID/name from Facebook result");
        return IdentityProviderError.NetworkError;
    }

    public override void ValidateToken() =>
        FetchUser(error =>
        {
            if (error != IdentityProviderError.AuthenticationError)
                return;
            EngineLog.Write(LogLevel.Warning, "ValidateToken(): Facebook appears to no longer be authenticated.");
            LogOutDueToError();
        });
}
