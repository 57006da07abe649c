/*
 * Uses the cached device ID as the account's identity, with a fixed name and token. Login, session
 * restore and logout each report their result before they return.
 */
using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Saving;

/// <summary>The device itself as the account. Its token proves nothing, so only a test cloud accepts it.</summary>
public sealed class IdentityProviderShell() : IdentityProvider("Shell", "Shell", "shell.halvik.invalid")
{
    static IdentityProviderShell? instance;

    static IdentityProviderShell() => FreshStart.Add(static () => instance = null);

    public static IdentityProviderShell Instance
    {
        // A provider that was set earlier is returned; otherwise the first read builds one.
        get => instance ??= new();
        set => instance = value;
    }

    public override string Identity => DeviceUID.GetCachedDeviceUID().ID;
    public override string HumanReadableIdentity => "Your Name Here";
    public override string Token => "placeholder";

    /// <summary>
    /// Null means success; a device that has opted out is refused.
    /// </summary>
    protected override void Login() =>
        LoginFinished(DeviceUID.GetCachedDeviceUID().OptedOut ? IdentityProviderError.AuthenticationError : null);

    protected override void RestorePreviousSession() => RestorePreviousSessionFinished(null);

    protected override void Logout() => LogoutFinished(null);
}
