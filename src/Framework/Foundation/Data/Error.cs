/*
 * Describes how loading went as a value: a code, plus an optional dictionary of details filed
 * under the key constants. `ExplainOwner` and `Exception` look details up by those keys and cope
 * with a missing dictionary or entry. `ToUserFriendlyString` words the code alone, so a new code
 * without its own case there reads "unknown error".
 */
using Vantor.Util;

namespace Vantor.Saving;

public enum ErrorCode
{
    /// <summary>
    /// Must stay first: its value is 0, so `default(Error)` also means success.
    /// </summary>
    NoError,
    NoData,
    IncomprehensibleData,
    BadChecksum,
    DeserializationError,
    ValidationError,
    IncompatibleData,
    ForbiddenData,
    InvalidUser,
}

/// <summary>How a step of loading ended.</summary>
public readonly record struct Error(ErrorCode Code, ObjectDictionary? UserInfo = null)
{
    public const string RequiredUserKey = "requiredUser";
    public const string RecordVersionKey = "recordVersion";
    public const string AppVersionKey = "appVersion";
    public const string ExceptionKey = "exception";

    public static readonly Error None = new(ErrorCode.NoError);

    /// <summary>
    /// Files the exception where the `Exception` property looks for it. A null exception leaves
    /// `UserInfo` null instead of making an empty dictionary.
    /// </summary>
    public Error(ErrorCode code, Exception? exception)
        : this(code, exception == null ? null : new ObjectDictionary { [ExceptionKey] = exception }) { }

    /// <summary>Explains that a game belongs to another account than the player's.</summary>
    public string ExplainOwner() =>
        $"This game belongs to {UserInfo.GetStringValue(RequiredUserKey, null) ?? "another account"}. To play it here, sign in to that account first, and then try again.";

    /// <summary>
    /// Null without details, without the entry, or when the entry is no exception.
    /// </summary>
    public Exception? Exception => UserInfo?.GetValueOrDefault(ExceptionKey) as Exception;
}

public static class ErrorCodeExtensions
{
    /// <summary>The error as it stands in messages to the player.</summary>
    public static string ToUserFriendlyString(this ErrorCode code) =>
        code switch
        {
            ErrorCode.NoError => "no error",
            ErrorCode.NoData => "no data",
            ErrorCode.IncomprehensibleData => "incomprehensible data",
            ErrorCode.BadChecksum => "corrupt data",
            ErrorCode.DeserializationError => "deserialization error",
            ErrorCode.ValidationError => "validation error",
            ErrorCode.IncompatibleData => "data incompatible with this version",
            ErrorCode.ForbiddenData => "bad data",
            ErrorCode.InvalidUser => "wrong user signed in",
            _ => "unknown error",
        };
}
