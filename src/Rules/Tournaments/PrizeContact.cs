using System.Collections;
using Vantor.Events;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>Where the winner of a real prize can be reached.</summary>
public sealed record PrizeContact(string Name, string Email, string Country)
{
    public static bool IsEmail(string text) => PlayerDataSubmission.IsEmail(text);

    /// <summary>Sends the contact. How that ends is only logged.</summary>
    public IEnumerator Upload(SaveGame saveGame, long tournamentID) =>
        new PlayerDataSubmission(ServerSettings.AppID)
        {
            EventID = PrizeRecord.EventPrefix + tournamentID.ToStringInvariant(),
            PlayerID = PrizeRecord.PlayerPrefix + saveGame.TeamPlay.PlayerKey,
            UserName = saveGame.GameData.Player.PlayerName,
            Name = Name,
            Email = Email,
            Country = Country,
        }.Upload(ServerSettings.Address + PrizeRecord.Path, PrizeRecord.Salt);
}
