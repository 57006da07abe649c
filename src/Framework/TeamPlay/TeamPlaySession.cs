using System.Collections;
using Vantor.Engine;
using Vantor.Orvane.Util;
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>The client of the team-play server, with its caches. Replies fill the cached objects in place. Main thread only.</summary>
public sealed partial class TeamPlaySession
{
    public const string NoActionRequirement = "";

    /// <summary>The id of the league, of which there is only one.</summary>
    public const long LeagueID = 1;

    /// <summary>The seconds after which a call fails, since the screens that wait for an entry or a score cannot be cancelled.</summary>
    const float TimeLimit = 30;
    const int LargestReply = 16 << 20;

    /// <summary>A time requirement that any cached object meets.</summary>
    public static readonly DateTime NoTimeRequirement = DateTime.UnixEpoch;

    readonly TestServer? testServer;

    static TeamPlaySession() => FreshStart.Add(static () => Disabled = false);

    public TeamPlaySession(string appID, TestServer? testServer = null)
    {
        if (string.IsNullOrEmpty(appID))
            throw new ArgumentException("appID must be non-empty");
        (AppID, this.testServer) = (appID, testServer);
        TournamentScheduleFactory = new(this);
        TournamentFactory = new(this);
        PlayerFactory = new(this);
        PlayerScoreListFactory = new(this);
        ClanScoreListFactory = new(this);
    }

    /// <summary>Whether every call fails at once, for tests.</summary>
    public static bool Disabled { get; set; }
    internal static string SecretSalt => ServerSettings.Text("teamPlaySalt");

    public string AppID { get; }
    public string TeamPlayURLBase { get; } = Orvane.BaseAddress + TeamPlayWire.Path;

    /// <summary>Whether the server's test database is used. It knows other players, so a change forgets the local one.</summary>
    public bool UseTestDatabase
    {
        get;
        set
        {
            if (field != value)
                PlayerFactory.ResetLocalPlayer();
            field = value;
        }
    }

    public TournamentScheduleFactory TournamentScheduleFactory { get; }
    public TournamentFactory TournamentFactory { get; set; }
    public PlayerFactory PlayerFactory { get; }
    public ScoreListFactory<PlayerScore> PlayerScoreListFactory { get; }
    public ScoreListFactory<ClanScore> ClanScoreListFactory { get; }

    /// <summary>Makes the clans; the game sets it.</summary>
    public IClanFactory? ClanFactory { get; set; }

    public LocalPlayer LocalPlayer => PlayerFactory.GetCachedOrCreateNewLocalPlayer(0);

    public TournamentNotificationKey TournamentNotificationKey =>
        new(
            TournamentScheduleFactory.AllTournamentSchedules.Select(static schedule => schedule.LastUpdate).Append(DateTime.MaxValue).Min()
        );

    public void RefreshAllTournaments()
    {
        foreach (var schedule in TournamentScheduleFactory.AllTournamentSchedules.ToArray())
            schedule.GetCurrentTournaments(null);
    }

    /// <summary>Makes cached tournaments count as no newer than a time.</summary>
    public void ResetTournamentUpdateTime(DateTime time)
    {
        foreach (var tournament in TournamentFactory.CachedTournaments.Where(tournament => tournament.LastUpdate > time))
            tournament.LastUpdate = time;
    }

    /// <summary>
    /// Sends a call; all go through here. The request is on its way when this returns, and the callback is called exactly once.
    /// `readObject` meets the reply's objects in order; `finish` runs after them, also when there was no reply.
    /// </summary>
    void APICall<TRequest, TResponse>(
        TRequest request,
        string? requiredActionID,
        Action<TResponse>? callback,
        Action<TResponse, ResponseObject> readObject,
        Action<TResponse>? finish = null
    )
        where TRequest : ITeamPlayRequest<TRequest>
        where TResponse : Response, new()
    {
        if (Disabled)
            callback?.Invoke(Failure(new(ErrorType.Disabled, "Team Play is disabled")));
        else
            ThreadingUtil.Instance.RunLater(
                Send(TeamPlayWire.WriteRequest(new(UseTestDatabase, AppID, requiredActionID ?? ""), request.Write))
            );

        IEnumerator Send(byte[] body)
        {
            using var transfer = new OrvaneRequest(testServer, TeamPlayURLBase + TRequest.Call, body);
            yield return transfer.MakeRequest(useTimeout: true, TimeLimit);
            var response = string.IsNullOrEmpty(transfer.Error)
                ? Read(transfer.Bytes)
                : Failure(TransportError(TRequest.Call, transfer.Error));
            callback?.Invoke(response);
        }

        TResponse Read(byte[] packed)
        {
            try
            {
                var response = new TResponse();
                var objects = ResponseObject.ReadResponseObjects(GZipUtil.Unpack(packed, LargestReply)).ToList();
                objects.ForEach(part => HandleStandardObject(response, part));
                objects.ForEach(part => readObject(response, part));
                finish?.Invoke(response);
                return response;
            }
            catch (Exception e)
            {
                Log.E($"Exception processing response: {e}");
                return Failure(new(ErrorType.BadResponse, e));
            }
        }

        TResponse Failure(Error error)
        {
            var response = new TResponse { Error = error };
            finish?.Invoke(response);
            return response;
        }
    }

    static Error TransportError(string call, string reason)
    {
        var text = $"Failed to make \"{call}\" call: {reason}";
        // A player without a network knows that, so the failure is not logged as an error.
        if (Network.IsCutOff)
            Log.W(text);
        else
            Log.E(text);
        return new(reason.StartsWith("500", StringComparison.Ordinal) ? ErrorType.ServerError : ErrorType.NetworkError, text);
    }

    static void HandleStandardObject(Response response, ResponseObject part)
    {
        if (part.Type == ResponseObject.ResponseTypeError)
            response.Error = new(part.PayloadAsString);
        else if (part.Type == ReplyType.ResponseHeaders)
            response.Headers = Headers.Read(part.OpenStream());
        else if (part.Type == ReplyType.ResponseSessionControllerName)
            response.SessionControllerName = part.PayloadAsString;
    }

    static Action<Response<T>> CallbackAdapter<T>(TeamPlayCallback<T>? callback)
        where T : class => response => callback?.Invoke(response, response.Value);

    static Action<Response<T1, T2>> CallbackAdapter<T1, T2>(TeamPlayCallback<T1, T2>? callback)
        where T1 : class
        where T2 : class => response => callback?.Invoke(response, response.Value, response.Value2);
}
