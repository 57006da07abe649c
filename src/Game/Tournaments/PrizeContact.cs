using System.Collections;
using System.Text;
using System.Text.RegularExpressions;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

/// Where the winner of a real prize can be reached.
public sealed partial record PrizeContact(string Name, string Email, string Country)
{
    public static bool IsEmail(string text) => EmailPattern().IsMatch(text);

    /// Nobody waits for it; how it ends is only logged.
    public IEnumerator Upload(SaveGame saveGame, long tournamentID)
    {
        var playerID = PrizeRecord.PlayerPrefix + saveGame.TeamPlay.PlayerKey;
        var record = new ObjectDictionary
        {
            ["app"] = ServerSettings.AppID,
            ["eventID"] = PrizeRecord.EventPrefix + tournamentID.ToStringInvariant(),
            ["playerID"] = playerID,
            ["player"] = new ObjectDictionary
            {
                ["userName"] = saveGame.GameData.Player.PlayerName,
                ["name"] = Name,
                ["emailAddress"] = Email,
                ["deviceID"] = DeviceUID.GetStandardDeviceID(),
                ["country"] = Country,
            },
        };
        using var request = new NetworkRequest(ServerSettings.Address + PrizeRecord.Path, Encoding.ASCII.GetBytes(record.ToJson()))
        {
            Headers = { ["Content-Type"] = "application/json", [PrizeRecord.AuthHeader] = PrizeRecord.Sign(playerID) },
        };
        yield return request.Send();
        if (request.Text != "")
            EngineLog.Write(LogLevel.Info, request.Text);
        EngineLog.Write(LogLevel.Info, request.Error != "" ? request.Error : "Form upload complete!");
    }

    const string Octet = "([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])";

    [GeneratedRegex(
        $@"^(([\w-]+\.)+[\w-]+|([a-zA-Z]|[\w-]{{2,}}))@({Octet}\.{Octet}\.{Octet}\.{Octet}|([a-zA-Z]+[\w-]+\.)+[a-zA-Z]{{2,4}})$",
        RegexOptions.NonBacktracking
    )]
    private static partial Regex EmailPattern();
}
