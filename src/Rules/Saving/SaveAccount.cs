using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik;

/// <summary>The account that a game belongs to. It opens the cloud to this device, and another account cannot take the game.</summary>
public sealed class SaveAccount(HalvikSaveManager saves)
{
    public IdentityProvider? Provider { get; private set; }

    IdentityData Owner => saves.CurrentSaveGame.Identity;

    /// <summary>Whether the player is signed in with the account that the game belongs to, or may soon be.</summary>
    internal bool MayOpenCloud =>
        Provider is { AuthenticationState: IdentityProvider.State.RestoringSession }
        || (Provider is { Authenticated: true } account && !BelongsToAnotherAccountThan(account));

    /// <summary>Goes on with the session of the last start, and follows the player in and out from then on.</summary>
    internal void Use(IdentityProvider provider)
    {
        Provider = provider;
        NotificationCenter.DefaultCenter.AddObserver(AuthenticationChanged, IdentityProvider.AuthenticationChangedNotification, provider);
        if (provider.Authenticated)
        {
            SaveBacking.DebugLog("Identity Provider is already authenticated");
            AddOrRemoveProvider(provider, null);
        }
        else if (provider.AuthenticationState == IdentityProvider.State.PreviouslyAuthenticated)
        {
            SaveBacking.DebugLog($"Identity provider {provider} was previously authenticated; trying to restore that");
            provider.RestorePreviousSession(SessionRestored);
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
    /// Always false: the player is told of a session that cannot be restored when that happens, so nothing is left for the
    /// start or the menu.
    /// </summary>
    public bool CheckForSigninError() => false;

    /// <summary>Links the game to an account. The callback gets the result of the first sync.</summary>
    public void LinkAccount(IdentityProvider provider, Action<SyncResult>? resultListener)
    {
        AddOrRemoveProvider(provider, resultListener);
        SaveBacking.DebugLog($"After LinkAccount: Identity in the current game: {Owner}");
    }

    /// <summary>Whether the game belongs to another account, so that this one cannot take it and nothing is synced.</summary>
    bool BelongsToAnotherAccountThan(IdentityProvider account) =>
        Owner is { Provider: { Length: > 0 } provider } owner && (provider != account.ProviderKey || owner.ID != account.Identity);

    /// <summary>Whether an owner is somebody else than the current player, in whose cloud their game would end.</summary>
    internal bool IsOfAnotherPlayer(IdentityData owner)
    {
        var signedIn = Provider is { Authenticated: true } account ? account.Identity : null;
        var player = string.IsNullOrEmpty(Owner.ID) ? signedIn : Owner.ID;
        return !string.IsNullOrEmpty(owner.ID) && !string.IsNullOrEmpty(player) && owner.ID != player;
    }

    void AddOrRemoveProvider(IdentityProvider provider, Action<SyncResult>? resultListener)
    {
        var owner = Owner;
        if (!provider.Authenticated)
        {
            saves.Backing.RemoveIdentityProvider(provider);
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

    /// <summary>Adds an account to those that the cloud knows this device by; the first one starts a sync.</summary>
    void AddProvider(IdentityProvider provider, Action<SyncResult>? resultListener)
    {
        Owner.IdentityName = provider.HumanReadableIdentity ?? Owner.IdentityName;
        var before = saves.Backing.ProviderCount;
        saves.Backing.AddIdentityProvider(provider);
        if (saves.Backing.ProviderCount == 0)
            RefuseLink(resultListener, "Attempting to add unauthenticated identity");
        else if (before == 0)
            saves.Cloud.Synchronize(resultListener: resultListener);
    }

    static void RefuseLink(Action<SyncResult>? resultListener, string reason)
    {
        if (resultListener == null)
            return;
        EngineLog.Write(LogLevel.Error, reason);
        resultListener(SyncResult.Error);
    }

    /// <summary>
    /// Signs out. The account's game is removed from this device, which starts a new one; when no copy of it can be kept, it
    /// stays.
    /// </summary>
    public void SignOutAndResetGame(SaveGame? newSaveGame = null)
    {
        // What the cloud lacks is counted apart, so that players who often change places do not push out the only copy of it.
        if (!saves.Store.KeepCopies(saves.CurrentSaveGame, saves.Store.IsUnsynchronized ? "given up" : "signed out"))
        {
            SaveMessage.NotSignedOut.Show(DataFolder.Path);
            return;
        }
        saves.Reload(
            "we are signing out",
            AbstractSaveManager.DataReloadReasonLogout,
            () =>
            {
                if (Provider is { } provider)
                {
                    saves.Backing.RemoveIdentityProvider(provider);
                    if (provider.Authenticated)
                        provider.Logout(null);
                    saves.Backing.WipeData();
                    saves.Store.Record = null;
                }
                CloudSync.LastSync = default;
                return newSaveGame ?? SaveGame.CreateNew();
            }
        );
    }
}
