/*
 * Stands for play without an account: the identity is fixed, and login, session restore and logout
 * each finish at once with an error.
 */
using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>Playing without an account.</summary>
public sealed class IdentityProviderNone() : IdentityProvider("none", "No Login", "")
{
    static IdentityProviderNone? instance;

    static IdentityProviderNone() => FreshStart.Add(static () => instance = null);

    public static IdentityProviderNone Instance => instance ??= new();

    public override string Identity => "";
    public override string HumanReadableIdentity => "Nobody";
    public override string Token => "";

    protected override void Login() => LoginFinished(IdentityProviderError.AuthenticationError);

    protected override void RestorePreviousSession() => RestorePreviousSessionFinished(IdentityProviderError.AuthenticationError);

    /// <summary>
    /// There is no session to end, so logging out is reported as an invalid state.
    /// </summary>
    protected override void Logout() => LogoutFinished(IdentityProviderError.InvalidStateError);
}
