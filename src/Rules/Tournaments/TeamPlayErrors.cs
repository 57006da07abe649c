/*
 * Turns failures of the team-play server into text for the player and queues it as an alert.
 * DisplayError covers general calls, with GetErrorMessage choosing the sentence, while
 * DisplayFailedLogin has its own shorter set for logins. Both end in Alert, and no state is kept
 * between calls. A duplicate account is the one case that reads the error's detail, through
 * GetSocialNetwork.
 */
using System.Globalization;
using Vantor.Config;
using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>What the player is told when a call to the team-play server fails.</summary>
public static class TeamPlayErrors
{
    const string Unavailable = "Tournaments are temporarily unavailable. Please try again later.";

    /// <summary>
    /// A null response and a response without an error are treated alike: the caller's message is
    /// shown, or the general sentence when that is null too.
    /// </summary>
    public static void DisplayError(Response? response, string? messageForNoError)
    {
        Log.W($"Displaying a team play error for response: {response}");
        Alert(response?.Error != null ? GetErrorMessage(response) : messageForNoError ?? "An unspecified error has occurred.");
    }

    /// <summary>
    /// A missing error counts as NoError, which has no arm of its own and so ends in the last one
    /// with its number. For a duplicate account, the digits after the last colon of the detail pick
    /// the noun: "x:2" gives "profile". With no colon, a colon in first place, or another number,
    /// it falls back to "account or profile".
    /// </summary>
    public static string GetErrorMessage(Response response) =>
        (response.Error?.Type ?? ErrorType.NoError) switch
        {
            ErrorType.NetworkError => "Please make sure you are connected to the Internet and try again.",
            ErrorType.ServerError or ErrorType.BadResponse => "There was a communication error with the server. Please try again later.",
            ErrorType.DatabaseUnavailable or ErrorType.TeamPlayUnavailable => Unavailable,
            ErrorType.BadRequest => "There was a communication error with the server. Please make sure the application is up to date.",
            ErrorType.TournamentsNotFound => "No tournaments could be found. Please try again later.",
            ErrorType.PlayerAlreadyExists => "You are already registered.",
            ErrorType.Disabled => "Tournaments are temporarily disabled. Please try again later.",
            ErrorType.DuplicateSocialNetworkID =>
                $"Your {GetSocialNetwork(response.Error!.Detail) ?? "account or profile"} is already in use by another tournament player. Please log out of it or log into a different account, restart the game, and try again."
                    + StaticConfigurationFile.AskSupport("If you think this is in error, please contact us at {0}."),
            var other => $"An unknown error occurred trying to communicate with the server ({(int)other}). Please try again later.",
        };

    /// <summary>The name of the network whose number stands at the end of an error's detail.</summary>
    public static string? GetSocialNetwork(string? detail) =>
        detail?.LastIndexOf(':') is > 0 and var colon
        && int.TryParse(detail.AsSpan(colon + 1), CultureInfo.InvariantCulture, out var number)
            ? number switch
            {
                1 => "account",
                2 or 3 => "profile",
                _ => null,
            }
            : null;

    /// <summary>
    /// NoError shows and logs nothing, so callers may pass on any result of a login.
    /// </summary>
    public static void DisplayFailedLogin(ErrorType type)
    {
        // A missing player is only logged, without an alert.
        if (type == ErrorType.PlayerNotFound)
            Log.W("Player that we thought existed wasn't found.");
        else if (type != ErrorType.NoError)
            Alert(
                type switch
                {
                    ErrorType.NetworkError => "Please check your internet connection and try again.",
                    ErrorType.DatabaseUnavailable or ErrorType.TeamPlayUnavailable => Unavailable,
                    _ => $"An unexpected error occurred. ({type})",
                }
            );
    }

    static void Alert(string text) => MessageQueueManager.Instance.GameMessages.QueueAlert(text, "Error");
}
