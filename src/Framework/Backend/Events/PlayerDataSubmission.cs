using System.Collections;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Vantor.Events;

/// Where the winner of an event can be reached.
public sealed partial record PlayerDataSubmission(string App)
{
    const string Octet = "([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])";

    public string EventID { get; init; } = "";
    public string PlayerID { get; init; } = "";
    public string UserName { get; init; } = "";
    public string Name { get; init; } = "";
    public string Country { get; init; } = "";

    /// Empty when what was given is no address.
    public string Email
    {
        get;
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

    [GeneratedRegex(
        $@"^(([\w-]+\.)+[\w-]+|([a-zA-Z]|[\w-]{{2,}}))@({Octet}\.{Octet}\.{Octet}\.{Octet}|([a-zA-Z]+[\w-]+\.)+[a-zA-Z]{{2,4}})$",
        RegexOptions.NonBacktracking
    )]
    private static partial Regex EmailPattern();
}

/// Sends a submission, signed, to where its subclass says.
public abstract class PlayerDataSubmitter : Component
{
    protected abstract byte[] SaltKey { get; }
    protected abstract string RecordURL { get; }

    public byte[] HashString(string text) => SHA1.HashData([.. SaltKey, .. Encoding.UTF8.GetBytes(text)]);

    public IEnumerator Upload(PlayerDataSubmission playerData, Action<bool>? onComplete)
    {
        using var request = new NetworkRequest(RecordURL, Encoding.ASCII.GetBytes(playerData.ToJson()))
        {
            Headers =
            {
                ["Content-Type"] = "application/json",
                ["PlayerDataAuth"] = Convert.ToBase64String(HashString(playerData.PlayerID)),
            },
        };
        yield return request.Send();
        if (request.Text != "")
            EngineLog.Write(LogLevel.Info, request.Text);
        EngineLog.Write(LogLevel.Info, request.Error != "" ? request.Error : "Form upload complete!");
        onComplete?.Invoke(request.Error == "");
    }
}
