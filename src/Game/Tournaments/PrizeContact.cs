/*
 * Sends a prize winner's contact details to the server as JSON. Upload is an iterator, so nothing
 * is built or sent until something steps through it; it pauses at the request and then logs the
 * reply.
 */
using System.Collections;
using System.Text;
using Vantor.Engine;
using Vantor.Events;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

/// Where the winner of a real prize can be reached.
public sealed record PrizeContact(string Name, string Email, string Country)
{
    public static bool IsEmail(string text) => PlayerDataSubmission.IsEmail(text);

    /// Nobody waits for it; how it ends is only logged.
    public IEnumerator Upload(SaveGame saveGame, long tournamentID)
    {
        var playerID = PrizeRecord.PlayerPrefix + saveGame.TeamPlay.PlayerKey;
        var record = new PlayerDataSubmission(ServerSettings.AppID)
        {
            EventID = PrizeRecord.EventPrefix + tournamentID.ToStringInvariant(),
            PlayerID = playerID,
            UserName = saveGame.GameData.Player.PlayerName,
            Name = Name,
            Email = Email,
            Country = Country,
        };
        using var request = new NetworkRequest(ServerSettings.Address + PrizeRecord.Path, Encoding.ASCII.GetBytes(record.ToJson()))
        {
            // Signed from the same prefixed ID that the record carries, so change the two
            // together.
            Headers = { ["Content-Type"] = "application/json", [PrizeRecord.AuthHeader] = PrizeRecord.Sign(playerID) },
        };
        yield return request.Send();
        if (request.Text != "")
            EngineLog.Write(LogLevel.Info, request.Text);
        // An empty Error means that the request went through; the reply's own text is not
        // examined.
        EngineLog.Write(LogLevel.Info, request.Error != "" ? request.Error : "Form upload complete!");
    }
}
