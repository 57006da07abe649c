using System.Text;
using Vantor.Events;
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>What game and server agree on about the contact form of a prize.</summary>
public static class PrizeRecord
{
    public const string Path = "/testing/record",
        AuthHeader = PlayerDataSubmission.AuthHeader,
        EventPrefix = "TournamentID ",
        PlayerPrefix = "TeamplayID:";

    public static byte[] Salt => Encoding.UTF8.GetBytes(ServerSettings.Text("playerDataSalt"));

    public static string Sign(string playerID) => PlayerDataSubmission.Sign(Salt, playerID);
}
