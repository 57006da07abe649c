/*
 * Reports the platform service as available at once, on the caller's thread, but answers a token
 * request from a background thread. The token is random text, 22 and 64 hexadecimal digits joined
 * by a colon, and is made anew for each request.
 */
using System.Security.Cryptography;
using Vantor.Startup;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>Stands in for the phone's platform service: it is always there, and collects nothing.</summary>
sealed class LocalPlatform : IMobilePlatform
{
    public static readonly StandIn StandIn = new(static _ => FirebaseInitialization.Platform = new LocalPlatform());

    public void CheckDependencies(Action<string> answered) => answered(IMobilePlatform.Available);

#pragma warning disable RS0030 // Like an outside service, it answers on a thread of its own.
    public void RequestMessagingToken(Action<string?> answered) =>
        ThreadingUtil.Instance.RunOnBackgroundThread(() =>
            answered($"{RandomNumberGenerator.GetHexString(22)}:{RandomNumberGenerator.GetHexString(64)}")
        );
#pragma warning restore RS0030
}
