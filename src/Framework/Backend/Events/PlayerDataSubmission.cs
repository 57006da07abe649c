/*
 * Turns a winner's contact details into JSON and sends them with a salted hash of the player's id
 * in a header. A subclass of `PlayerDataSubmitter` supplies the salt and the address, and its
 * `Upload` hands both to the record's coroutine. That waits for the request, logs the outcome and
 * reports success or failure.
 */
using System.Collections;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Vantor.Events;

/// <summary>Where the winner of an event can be reached.</summary>
public sealed partial record PlayerDataSubmission(string App)
{
    public const string AuthHeader = "PlayerDataAuth";

    /// <summary>
    /// One number of an IP address, 0 to 255; leading zeros as in 007 pass, 256 does not.
    /// </summary>
    const string Octet = "([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])";

    public string EventID { get; init; } = "";
    public string PlayerID { get; init; } = "";
    public string UserName { get; init; } = "";
    public string Name { get; init; } = "";
    public string Country { get; init; } = "";

    /// <summary>The e-mail address; empty when what was given is none.</summary>
    public string Email
    {
        get;
        // A malformed address becomes empty without an exception, so a caller who must tell the
        // player has to ask `IsEmail` first.
        init => field = IsEmail(value) ? value : "";
    } = "";

    public static bool IsEmail(string text) => EmailPattern().IsMatch(text);

    public string ToJson() =>
        new ObjectDictionary
        {
            ["app"] = App,
            ["eventID"] = EventID,
            ["playerID"] = PlayerID,
            ["player"] = new ObjectDictionary
            {
                ["userName"] = UserName,
                ["name"] = Name,
                ["emailAddress"] = Email,
                ["deviceID"] = DeviceUID.GetStandardDeviceID(),
                ["country"] = Country,
            },
        }.ToJson();

    /// <summary>
    /// The salt's bytes come first, then the text as UTF-8; another order or encoding gives another
    /// hash.
    /// </summary>
    public static byte[] Hash(byte[] salt, string text) => SHA1.HashData([.. salt, .. Encoding.UTF8.GetBytes(text)]);

    /// <summary>What the `AuthHeader` of that player's submission holds.</summary>
    public static string Sign(byte[] salt, string playerID) => Convert.ToBase64String(Hash(salt, playerID));

    /// <summary>
    /// An iterator: nothing is built or sent until the coroutine is first advanced.
    /// </summary>
    public IEnumerator Upload(string url, byte[] salt, Action<bool>? onComplete = null)
    {
        using var request = new NetworkRequest(url, Encoding.ASCII.GetBytes(ToJson()))
        {
            Headers = { ["Content-Type"] = "application/json", [AuthHeader] = Sign(salt, PlayerID) },
        };
        yield return request.Send();
        if (request.Text != "")
            EngineLog.Write(LogLevel.Info, request.Text);
        EngineLog.Write(LogLevel.Info, request.Error != "" ? request.Error : "Form upload complete!");
        // Also called after a failed request, then with false.
        onComplete?.Invoke(request.Error == "");
    }

    [GeneratedRegex(
        $@"^(([\w-]+\.)+[\w-]+|([a-zA-Z]|[\w-]{{2,}}))@({Octet}\.{Octet}\.{Octet}\.{Octet}|([a-zA-Z]+[\w-]+\.)+[a-zA-Z]{{2,4}})$",
        RegexOptions.NonBacktracking
    )]
    private static partial Regex EmailPattern();
}

/// <summary>Sends a submission, signed, to where its subclass says.</summary>
public abstract class PlayerDataSubmitter : Component
{
    protected abstract byte[] SaltKey { get; }
    protected abstract string RecordURL { get; }

    public byte[] HashString(string text) => PlayerDataSubmission.Hash(SaltKey, text);

    public IEnumerator Upload(PlayerDataSubmission playerData, Action<bool>? onComplete) =>
        playerData.Upload(RecordURL, SaltKey, onComplete);
}
