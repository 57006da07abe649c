/*
 * Names the reasons why an account operation can fail, and turns them into messages for the player
 * or obtains them from numeric codes. Null stands for success throughout.
 */
using Vantor.Config;
using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>Why an operation with an account failed; success is the absence of a value.</summary>
public enum IdentityProviderError
{
    /// <summary>
    /// Starts at 1 because code 0 means success; the numbers are what `GetErrorFromErrorCode`
    /// matches, so reordering the members changes the meaning of codes.
    /// </summary>
    ConfigurationError = 1,
    UserCanceled,
    NetworkError,
    UsageError,
    InternalError,
    AuthenticationError,
    InvalidStateError,
}

public static class IdentityProviderErrorMethods
{
    public static string GetErrorMessage(this IdentityProviderError error)
    {
        var help = StaticConfigurationFile.AskSupport(
            "Please contact technical support at {0} and describe the circumstances that lead to this error."
        );
        if (help == "")
            help = " Please restart the game and try again.";
        // Only configuration, usage and invalid-state errors carry the support text; the others
        // say what the player can do or need no help. The last arm catches numbers cast to the
        // enum without a name.
        return error switch
        {
            IdentityProviderError.ConfigurationError => $"The application is configured incorrectly.{help}",
            IdentityProviderError.UserCanceled => "The operation was canceled by the user.",
            IdentityProviderError.NetworkError => "A network operation failed. Please check your internet connection and try again later.",
            IdentityProviderError.UsageError => $"The operation failed due to a program error.{help}",
            IdentityProviderError.InternalError =>
                "An internal error occurred. Please try again. If you continue to experience problems, restart the application and/or your device and try again.",
            IdentityProviderError.AuthenticationError => "An authentication error occurred. Please try signing in again.",
            IdentityProviderError.InvalidStateError => $"A method was called in an invalid state.{help}",
            _ => $"An unknown error ({error}) has occurred.",
        };
    }

    /// <summary>The error of a code; null for 0, which is success.</summary>
    public static IdentityProviderError? GetErrorFromErrorCode(int code)
    {
        if (code == 0)
            return null;
        // Code 3 gives `NetworkError`; 8 has no member, so it is logged and becomes
        // `InternalError`, which keeps an unknown code from passing as success.
        if (Enum.IsDefined((IdentityProviderError)code))
            return (IdentityProviderError)code;
        EngineLog.Write(LogLevel.Error, $"Uknown error code {code}; using InternalError");
        return IdentityProviderError.InternalError;
    }
}
