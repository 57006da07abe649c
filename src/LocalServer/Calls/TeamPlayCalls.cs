using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// The ten calls of team play: reads the request, lets a `TeamPlayDesk` answer it, and packs the answer.
/// Whatever is refused is an error object in a reply of status 200, as the client expects it.
/// </summary>
sealed class TeamPlayCalls(GameServer server) : CallGroup(server)
{
    public override string Tables => TeamPlayStore.Tables;

    public override Route[] Routes =>
        [
            Call<CheckRegisteredRequest>(static (desk, request) => desk.CheckRegistered(request)),
            Call<LoginRequest>(static (desk, request) => desk.Login(request)),
            Call<RefreshRequest>(static (desk, request) => desk.Refresh(request)),
            Call<RegisterRequest>(static (desk, request) => desk.Register(request)),
            Call<UpdateProfileRequest>(static (desk, request) => desk.UpdateProfile(request)),
            Call<JoinRequest>(static (desk, request) => desk.Join(request)),
            Call<TournamentsRequest>(static (desk, request) => desk.GetTournaments(request)),
            Call<SubmitScoreRequest>(static (desk, request) => desk.SubmitScore(request)),
            Call<RankingsRequest>(static (desk, request) => desk.GetRankings(request)),
            Call<ProfileRequest>(static (desk, request) => desk.GetPlayerProfile(request)),
        ];

    Route Call<TRequest>(Action<TeamPlayDesk, TRequest> answer)
        where TRequest : ITeamPlayRequest<TRequest> =>
        Route.Post(
            TeamPlayWire.Path + TRequest.Call,
            posted =>
            {
                var now = Server.Now;
                var reply = new ResponseWriter().Add(ReplyType.ResponseHeaders, new Headers(true, true, "", now).Write);
                try
                {
                    var (test, request) = Read<TRequest>(posted.Body);
                    answer(new(new(Database, test), Server, reply, now), request);
                }
                catch (TeamPlayRefusal refusal)
                {
                    reply.AddError(refusal.Message);
                }
                return new(GZipUtil.Compress(reply.ToArray()));
            }
        );

    static (bool UseTestDatabase, TRequest Request) Read<TRequest>(byte[] body)
        where TRequest : ITeamPlayRequest<TRequest>
    {
        try
        {
            var (envelope, fields) = TeamPlayWire.ReadRequest(body);
            return envelope.AppID == ServerSettings.AppID
                ? (envelope.UseTestDatabase, TRequest.Read(fields))
                : throw new TeamPlayRefusal($"{ErrorTexts.BadAttributes} appID");
        }
        catch (EndOfStreamException)
        {
            throw new TeamPlayRefusal(ErrorTexts.Malformed);
        }
        catch (InvalidDataException e)
        {
            throw new TeamPlayRefusal($"{ErrorTexts.NotParsed} {e.Message}");
        }
    }
}

/// <summary>Ends a call with one of the `ErrorTexts`. It rolls nothing back: a call checks all before it stores anything.</summary>
sealed class TeamPlayRefusal(string text) : Exception(text);
