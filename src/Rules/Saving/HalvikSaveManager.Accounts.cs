using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>The account that a game belongs to. It opens the cloud to this device, and another account cannot take the game.</summary>
public sealed partial class HalvikSaveManager
{
    IdentityProvider? identityProvider;

    public override IdentityProvider? IdentityProvider => identityProvider;

    void SetIdentityProvider(IdentityProvider? value)
    {
        {
            if (identityProvider is { Authenticated: true })
            {
                EngineLog.Write(LogLevel.Warning, "Replacing an authenticated provider. This may or may not work correctly");
                Backing.RemoveIdentityProvider(identityProvider);
            }
            NotificationCenter.DefaultCenter.RemoveObserver(this);
            identityProvider = value;
            if (value == null)
                return;
            NotificationCenter.DefaultCenter.AddObserver(AuthenticationChanged, IdentityProvider.AuthenticationChangedNotification, value);
            if (value.Authenticated)
            {
                SaveBacking.DebugLog("Identity Provider is already authenticated");
                AddOrRemoveProvider(value, null);
            }
            else if (value.AuthenticationState == IdentityProvider.State.PreviouslyAuthenticated)
            {
                SaveBacking.DebugLog($"Identity provider {value} was previously authenticated; trying to restore that");
                value.RestorePreviousSession(SessionRestored);
            }
        }
    }

    static void SessionRestored(IdentityProvider provider, IdentityProviderError? error)
    {
        if (error != null)
            SaveMessage.RestoreLoginError.Show(error.Value.GetErrorMessage());
    }

    void AuthenticationChanged(Notification note)
    {
        var provider = (IdentityProvider)note.Sender!;
        SaveBacking.DebugLog(
            $"IdentityProviderAuthenticationChanged: {provider} is now {(provider.Authenticated ? "authenticated" : "NOT authenticated")}"
        );
        AddOrRemoveProvider(provider, null);
    }

    /// <summary>
    /// A session that cannot be restored is told of when that happens, so nothing is ever left for the start or the menu.
    /// </summary>
    public bool CheckForSigninError() => false;

    /// <summary>The player wants the game to belong to the account. The listener hears how the first sync went.</summary>
    public void LinkAccount(IdentityProvider provider, Action<SyncResult>? resultListener)
    {
        AddOrRemoveProvider(provider, resultListener);
        SaveBacking.DebugLog($"After LinkAccount: Identity in the current game: {CurrentSaveGame.Identity}");
    }

    /// <summary>The account cannot take the game then, and nothing is synced.</summary>
    bool BelongsToAnotherAccountThan(IdentityProvider account) =>
        CurrentSaveGame.Identity is { Provider: { Length: > 0 } provider } owner
        && (provider != account.ProviderKey || owner.ID != account.Identity);

    void AddOrRemoveProvider(IdentityProvider provider, Action<SyncResult>? resultListener)
    {
        var owner = CurrentSaveGame.Identity;
        if (!provider.Authenticated)
        {
            Backing.RemoveIdentityProvider(provider);
            resultListener?.Invoke(SyncResult.Error);
        }
        else if (!string.IsNullOrEmpty(owner.Provider) && !BelongsToAnotherAccountThan(provider))
        {
            SaveBacking.DebugLog(
                $"{provider} account {provider.HumanReadableIdentity} ({provider.Identity}) is already associated with this game. Safe to use."
            );
            AddProvider(provider, resultListener);
        }
        else if (BelongsToAnotherAccountThan(provider))
        {
            if (string.IsNullOrEmpty(owner.IdentityName))
                SaveMessage.LinkedToAnotherAccountUnknown.Show();
            else
                SaveMessage.LinkedToAnotherAccountKnown.Show(owner.IdentityName);
            RefuseLink(resultListener, $"Account already linked to {owner.IdentityName}");
        }
        else
        {
            SaveBacking.DebugLog(
                $"Linking new {provider} account {provider.HumanReadableIdentity} ({provider.Identity}) because the user explicitly requested it be linked."
            );
            (owner.Provider, owner.ID) = (provider.ProviderKey, provider.Identity);
            AddProvider(provider, resultListener);
        }
    }

    /// <summary>The first account that the cloud knows this device by starts a sync.</summary>
    void AddProvider(IdentityProvider provider, Action<SyncResult>? resultListener)
    {
        CurrentSaveGame.Identity.IdentityName = provider.HumanReadableIdentity ?? CurrentSaveGame.Identity.IdentityName;
        var before = Backing.ProviderCount;
        Backing.AddIdentityProvider(provider);
        if (Backing.ProviderCount == 0)
            RefuseLink(resultListener, "Attempting to add unauthenticated identity");
        else if (before == 0)
            Synchronize(resultListener: resultListener);
    }

    static void RefuseLink(Action<SyncResult>? resultListener, string reason)
    {
        if (resultListener == null)
            return;
        EngineLog.Write(LogLevel.Error, reason);
        resultListener(SyncResult.Error);
    }

    /// <summary>The account's game leaves this device, which starts a new one. It stays when no copy of it can be kept.</summary>
    public void SignOutAndResetGame(SaveGame? newSaveGame = null)
    {
        if (!KeepCopies("signed out"))
        {
            SaveMessage.NotSignedOut.Show(DataFolder.Path);
            return;
        }
        Reload(
            "we are signing out",
            DataReloadReasonLogout,
            () =>
            {
                if (IdentityProvider is { } provider)
                {
                    Backing.RemoveIdentityProvider(provider);
                    if (provider.Authenticated)
                        provider.Logout(null);
                    Backing.WipeData();
                    storedRecord = null;
                }
                LastSync = default;
                return newSaveGame ?? SaveGame.CreateNew();
            }
        );
    }
}
