using Vantor.Engine;
using Vantor.Saving;

namespace Halvik;

/// <summary>
/// Everything that the player did and owns, apart from what the ledger holds. The catalogue must be loaded before one is made or read.
/// To save something new, add a field with `[Optional]` and set it in the constructor: saves from before will lack it.
/// </summary>
public sealed class GameData : GameDataBase
{
    public AchievementsData Achievements = new();
    public LakeData Lakes = new();
    public PlayerData Player = new();
    public FishCaughtData Fish = new();

    /// <summary>The active challenge of each location.</summary>
    public Dictionary<string, ChallengeData> Challenges = new()
    {
        [LakeLocationDatabase.FirstLocationID] = new(VeveduZoz.Instance.Challenges.Get(ChallengeDatabase.FirstChallengeID)),
    };

    public List<UnclaimedAwardData> UnclaimedAwards = [];
    public TeamPlayData TeamPlay = new();
    public ScheduleData Schedule = new();
    public EquipmentData Equipment = new();

    [Optional]
    public bool Beta;

    [Optional]
    public PlayAwardData? PlayAwards = new();

    [Optional]
    public DailySpinData? DailySpin = new();

    [Optional]
    public Dictionary<string, string> RemoteConfigEntries = [];

    [Optional]
    public bool HasReceivedFreeSaltwaterGear;

    [Optional]
    public byte[]? RemoteConfigHash;

    [Optional]
    public bool OfferedFreeRemoteConfigTipSheetRecently;

    [Optional]
    public string LastRemoteConfigEntryDialog = "";

    [Optional]
    public string LastTutorialGuyMessage = "";

    public override bool Validate()
    {
        if (Beta)
        {
            EngineLog.Write(LogLevel.Info, $"Failing validation because Beta={Beta}, and build has Beta={false}.");
            return false;
        }
        // A damaged entry is removed, or the whole save would be unreadable.
        foreach (var (location, challenge) in Challenges)
            if (challenge?.Validate() != true)
                Challenges.Remove(location);
        UnclaimedAwards.RemoveAll(award => award?.Validate() != true);
        PlayAwards ??= new();
        DailySpin ??= new();
        return base.Validate();
    }

    /// <summary>
    /// Members that change when the game is only started, without any play. So do the tournaments, when their results are told;
    /// whichever game wins takes those over.
    /// </summary>
    static readonly string[] Bookkeeping =
    [
        nameof(TeamPlay),
        nameof(Schedule),
        nameof(DailySpin),
        nameof(Challenges),
        nameof(RemoteConfigEntries),
        nameof(RemoteConfigHash),
        nameof(OfferedFreeRemoteConfigTipSheetRecently),
        nameof(LastRemoteConfigEntryDialog),
        nameof(LastTutorialGuyMessage),
    ];

    /// <summary>Whether the player did something in one that they did not do in the other.</summary>
    public bool DiffersInProgressFrom(GameData other) =>
        Player.DiffersInProgressFrom(other.Player)
        || Fish.DiffersInProgressFrom(other.Fish)
        || Expirables.DiffersInProgressFrom(other.Expirables)
        || !EarnedAwards.SequenceEqual(other.EarnedAwards)
        || DiffersFrom(other, ignoring: [nameof(Player), nameof(Fish), nameof(Expirables), nameof(UnclaimedAwards), .. Bookkeeping]);

    IEnumerable<(UnclaimedAwardData.UnclaimedAwardType, string)> EarnedAwards =>
        UnclaimedAwards.Where(static award => award.GetTournamentID() == null).Select(static award => (award.AwardType, award.ID));

    /// <summary>
    /// The winner of a conflict keeps its whole game. Only when the player chose it, the loser's tries at the pick-one prizes come along.
    /// </summary>
    public void Merge(GameData other, bool manualResolution)
    {
        if (!manualResolution)
            return;
        if (other.DailySpin != null)
            (DailySpin ??= new()).Merge(other.DailySpin);
        Schedule.Merge(other.Schedule);
    }
}
