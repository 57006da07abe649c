using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// An account that a save can belong to, and the state of being signed in to it. One operation runs at a time and answers once.
/// </summary>
public abstract class IdentityProvider
{
    public enum State
    {
        NotAuthenticated,
        PreviouslyAuthenticated,
        Authenticated,
        RestoringSession,
        SigningIn,
        SigningOut,
    }

    /// <summary>Called with the result of an operation; null for the error means success.</summary>
    public delegate void ResultListener(IdentityProvider provider, IdentityProviderError? error);

    public const string AuthenticationStateChangedNotification = "IdentityProviderLoginStateChangedNotification";
    public const string AuthenticationChangedNotification = "IdentityProviderAuthenticationChangedNotification";

    readonly Lock stateLock = new();
    State state;
    ResultListener? currentResultListener;

    public string ProviderName { get; }

    /// <summary>The provider's name as the player reads it.</summary>
    public string LocalizedProviderName { get; }

    /// <summary>The name under which the cloud knows the provider.</summary>
    public string ProviderKey { get; }

    protected IdentityProvider(string providerName, string localizedProviderName, string providerKey)
    {
        (ProviderName, LocalizedProviderName, ProviderKey) = (providerName, localizedProviderName, providerKey);
        state = Preferences.GetInt(PreferenceKey) != 0 ? State.PreviouslyAuthenticated : State.NotAuthenticated;
        RecoveryManager.AddIdentityProvider(this);
    }

    string PreferenceKey => $"IdentityProvider{ProviderName}WasAuthenticated";

    public State AuthenticationState
    {
        get
        {
            lock (stateLock)
                return state;
        }
    }

    public bool Authenticated => AuthenticationState == State.Authenticated;

    public abstract string? Identity { get; }
    public abstract string? HumanReadableIdentity { get; }

    /// <summary>The proof of the login that the cloud service accepts.</summary>
    public abstract string? Token { get; }

    protected abstract void Login();
    protected abstract void RestorePreviousSession();
    protected abstract void Logout();

    /// <summary>Finds out whether the service still accepts the token, and signs out if not.</summary>
    public virtual void ValidateToken() { }

    public void Login(ResultListener? listener)
    {
        if (ChangeStateIfValid(State.SigningIn, [State.NotAuthenticated, State.PreviouslyAuthenticated], listener))
            Login();
    }

    public void RestorePreviousSession(ResultListener? listener)
    {
        if (ChangeStateIfValid(State.RestoringSession, [State.PreviouslyAuthenticated], listener))
            RestorePreviousSession();
    }

    public void Logout(ResultListener? listener)
    {
        if (ChangeStateIfValid(State.SigningOut, [State.Authenticated], listener))
            Logout();
    }

    public void LogOutDueToError() => ChangeStateIfValid(State.NotAuthenticated, [State.Authenticated], null);

    /// <summary>
    /// Begins an operation if the state allows it. One that is refused does not disturb the running one and its listener.
    /// </summary>
    bool ChangeStateIfValid(State newState, ReadOnlySpan<State> allowed, ResultListener? listener)
    {
        lock (stateLock)
            if (allowed.Contains(state))
            {
                currentResultListener = listener;
                SetState(newState);
                return true;
            }
        listener?.Invoke(this, IdentityProviderError.InvalidStateError);
        return false;
    }

    protected void LoginFinished(IdentityProviderError? error) => FinishedOperation(error, State.Authenticated, State.NotAuthenticated);

    protected void LogoutFinished(IdentityProviderError? error) => FinishedOperation(error, State.NotAuthenticated, State.Authenticated);

    /// <summary>Ends the attempt to restore a session. When only the network failed, it can be restored another time.</summary>
    protected void RestorePreviousSessionFinished(IdentityProviderError? error) =>
        FinishedOperation(
            error,
            State.Authenticated,
            error == IdentityProviderError.NetworkError ? State.PreviouslyAuthenticated : State.NotAuthenticated
        );

    /// <summary>Ends an operation, from any thread; the listener is called on the main one.</summary>
    void FinishedOperation(IdentityProviderError? error, State successState, State failureState)
    {
        ResultListener? listener;
        lock (stateLock)
        {
            (listener, currentResultListener) = (currentResultListener, null);
            SetState(error == null ? successState : failureState);
        }
        if (listener != null)
            ThreadingUtil.Instance.RunOnEngineMainThread(() => listener(this, error), waitForCompletion: false);
    }

    void SetState(State newState)
    {
        var oldState = state;
        state = newState;
        if (oldState != newState)
            ThreadingUtil.Instance.RunOnEngineMainThread(() => ChangedState(oldState, newState));
    }

    void ChangedState(State oldState, State newState)
    {
        if (newState is State.Authenticated or State.NotAuthenticated)
        {
            // The state is written at once, because a crash must not sign the player out.
            Preferences.SetInt(PreferenceKey, newState == State.Authenticated ? 1 : 0);
            Preferences.Save();
        }
        NotificationCenter.DefaultCenter.PostNotificationOnMainThread(AuthenticationStateChangedNotification, this);
        if (oldState == State.Authenticated != (newState == State.Authenticated))
            NotificationCenter.DefaultCenter.PostNotificationOnMainThread(AuthenticationChangedNotification, this);
    }

    public override string ToString() => ProviderName;
}
