using System.Security.Cryptography;
using System.Text;
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// What game and server agree on about the contact form of a prize.
public static class PrizeRecord
{
    public const string Path = "/testing/record",
        AuthHeader = "PlayerDataAuth",
        EventPrefix = "TournamentID ",
        PlayerPrefix = "TeamplayID:";

    public static string Sign(string playerID) =>
        Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(ServerSettings.Text("playerDataSalt") + playerID)));
}
