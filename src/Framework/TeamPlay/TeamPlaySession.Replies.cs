/*
 * Decodes the objects of a reply with the wire records and moves their values into the session's
 * cached players, tournaments and score lists. Each parser looks its object up by id in a factory
 * and fills that one in place, so code that already holds it sees the new values. The reply's
 * `ResponseTime` goes along as the time of the update. Both ranking parsers need the `Tournament`
 * that their rows belong to, so it has to exist before them.
 */
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

// This part puts the objects of a reply into the caches. An object is read to its end before any of it is stored.
public sealed partial class TeamPlaySession
{
    Player ParsePlayerProfile(ResponseObject part, Response response, long tournamentID, bool initializeLocalPlayer)
    {
        var reply = ProfileReply.Read(part.OpenStream());
        // The local player must have its id and be handed to the factory before the lookup below
        // asks for that id.
        if (initializeLocalPlayer)
        {
            (LocalPlayer.PlayerID, LocalPlayer.RegistrationState) = (reply.PlayerID, LocalPlayerRegistrationState.ExistingPlayer);
            PlayerFactory.Retain(reply.PlayerID, LocalPlayer);
        }
        var player = PlayerFactory.GetCachedOrCreateNew(reply.PlayerID);
        player.Update(reply, tournamentID, response.ResponseTime);
        // After initialization the local player's own profile data wins: the reply's text is only
        // compared with it, which sets the dirty flag if they differ and clears it if they are
        // equal.
        if (player is LocalPlayer local && !initializeLocalPlayer)
            local.ProfileDataDirty = reply.Profile != local.ProfileData;
        else
            player.RawProfileData = reply.Profile;
        return player;
    }

    /// <summary>
    /// Reads tournaments; null for an object of another type. With a schedule's id the object is the short form: one tournament
    /// and nothing around it.
    /// </summary>
    Tournament[]? ParseTournamentSchedules(ResponseObject part, Response response, long singleTournamentScheduleID = 0)
    {
        if (part.Type != ReplyType.TournamentSchedules)
            return null;
        var input = part.OpenStream();
        var all = new List<Tournament>();
        // The short form starts with the tournament's id, and 0 there means none. The schedule is
        // then still stored, with an empty list and a new update time.
        if (singleTournamentScheduleID != 0)
            Store(singleTournamentScheduleID, input.ReadLong() is not 0 and var id ? [TournamentReply.Read(id, input)] : []);
        else
            foreach (var reply in ScheduleReply.ReadAll(input))
            {
                // An unknown type is reported but stored like the known one.
                if (reply.Type != ScheduleReply.KnownType)
                    Log.W($"Unknown tournament type: {reply.Type}");
                Store(reply.ScheduleID, reply.Tournaments).RawTournamentScheduleData = reply.Data;
            }
        // Posted after all schedules are stored, so observers find the whole reply in place. The
        // filter asks for the state and not for a change of it, so a tournament that is sent again
        // is announced again.
        foreach (var tournament in all.Where(static tournament => tournament is { Registered: true, State: TournamentState.Completed }))
            NotificationCenter.DefaultCenter.PostNotification(Tournament.EndedNotification, tournament);
        return [.. all];

        TournamentSchedule Store(long scheduleID, IReadOnlyList<TournamentReply> replies)
        {
            var schedule = TournamentScheduleFactory.GetCachedOrCreateNew(scheduleID);
            schedule.LastUpdate = response.ResponseTime;
            // `all` runs across schedules, so this marks where the present one starts: after a
            // schedule of 2 tournaments `first` is 2, and `all[2..]` holds only those of the next.
            var first = all.Count;
            foreach (var reply in replies)
            {
                all.Add(TournamentFactory.GetCachedOrCreateNew(reply.TournamentID));
                all[^1].Update(reply, schedule, response.ResponseTime);
            }
            schedule.UpdateTournaments(all[first..]);
            return schedule;
        }
    }

    ScoreList<ClanScore> ParseClanRankings(ResponseObject part, Response response, long scheduleID, Tournament tournament)
    {
        var rows = ClanRankReply.ReadAll(part.OpenStream());
        var list = ClanScoreListFactory.GetCachedOrCreateNew(new(scheduleID, tournament.TournamentID, 0));
        (list.Tournament, list.PlayerScore, list.LastUpdate) = (tournament, tournament.ClanScore, response.ResponseTime);
        list.Scores =
        [
            .. rows.Select(row => new ClanScore(tournament, row.ClanID, new(row.Rank, row.RankChange))
            {
                Name = ClanFactory?.GetCached(row.ClanID)?.Name ?? $"(unknown team {row.ClanID})",
                Value = row.Score,
                LastUpdate = response.ResponseTime,
            }),
        ];
        return list;
    }

    ScoreList<PlayerScore> ParseMVPRankings(ResponseObject part, Response response, long scheduleID, Tournament tournament, ulong clanID)
    {
        // The reader needs `clanID` to know whether the rows carry a clan's id of their own.
        var rows = PlayerRankReply.ReadAll(part.OpenStream(), clanID);
        var list = PlayerScoreListFactory.GetCachedOrCreateNew(new(scheduleID, tournament.TournamentID, clanID));
        (list.Tournament, list.ClanID, list.LastUpdate) = (tournament, clanID, response.ResponseTime);
        // The list of another clan keeps its `PlayerScore` as it was, since the player has no
        // place there.
        if (clanID == 0 || clanID == tournament.PlayerClanID)
            list.PlayerScore = tournament.PlayerScore;
        // A rank counts within its list: rank 3 with `clanID` 7 fills `InClan` and leaves
        // `Overall` at its default; with `clanID` 0 it is the other way round.
        list.Scores =
        [
            .. rows.Select(row => new PlayerScore(tournament, row.PlayerID, row.Networks)
            {
                Name = Player.PlainName(row.Name),
                Value = row.Score,
                ClanID = row.ClanID,
                Overall = clanID == 0 ? new(row.Rank, row.RankChange) : default,
                InClan = clanID == 0 ? default : new(row.Rank, row.RankChange),
                DisplaySocialImage = row.DisplaySocialImage,
                LastOnlineDate = row.LastOnline,
                ScoreData = row.ScoreData,
                LastUpdate = response.ResponseTime,
            }),
        ];
        return list;
    }
}
