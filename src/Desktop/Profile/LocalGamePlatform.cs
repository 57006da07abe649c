using System.Globalization;
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// Stands in for the platform of achievements and leaderboards: a profile for each game that is played on this device, and the
/// house anglers to compare with. It knows the achievements and boards that the catalogue knows.
/// </summary>
public sealed class LocalGamePlatform(LocalGamePlatform.SignIn signIn = LocalGamePlatform.SignIn.Ok) : IGamePlatform
{
    public enum SignIn
    {
        Ok,
        Fail,
    }

    public static readonly Option<SignIn> Answer = Option.Choice<SignIn>("--profile", "how signing in to the profile ends");

    public static readonly StandIn StandIn = new(
        static options =>
        {
            GameServices.Platform = new LocalGamePlatform(options.Get(Answer));
            ProfileDialog.Register();
        },
        Answer
    );

    /// <summary>The tag of a house angler's score, which names no tackle.</summary>
    static readonly string PlainTag = new GameLeaderboards.ScoreMetadata(null, null, 0).ToRaw();

    /// <summary>The records by the game's id, the one that rests longest first; empty before the first sign-in.</summary>
    OrderedDictionary<string, ProfileRecord> records = [];
    bool isOpen,
        isUnsaved,
        isGuest;

    /// <summary>The last write beside the frames, and whether the profile is on the disk.</summary>
    Job<bool>? writing;

    /// <summary>What the platform adds to an achievement of the catalogue.</summary>
    public sealed record AchievementTexts(int Points, string After)
    {
        public static Dictionary<string, AchievementTexts> ReadAll() =>
            ContentJson.Read<Dictionary<string, AchievementTexts>>("platform", "achievements.json");
    }

    /// <summary>Name and portrait follow the angler of the game that is being played.</summary>
    sealed class Player(LocalGamePlatform platform) : IUserProfile
    {
        static PlayerData Angler => CurrentGame?.GameData.Player ?? new();

        public string ID => platform.Own.ID;
        public string UserName => Angler.PlayerName is { Length: > 0 } name ? name : "You";
        public Sprite Image => AnglerPortraits.Of(Angler.Character, Angler.SkinColor);
    }

    sealed record Rival(HouseAngler Angler) : IUserProfile
    {
        public string ID => Angler.ID;
        public string UserName => Angler.MarkedName;
        public Sprite Image =>
            AnglerPortraits.Of((PlayerData.PlayerCharacterType)Angler.Character, (PlayerData.PlayerSkinColor)Angler.Skin);
    }

    public IUserProfile? LocalUser { get; private set; }

    static SaveGame? CurrentGame => SaveGameExtensions.CurrentSaveGame as SaveGame;
    static DateOnly Today => DateOnly.FromDateTime(GameTime.Now);

    /// <summary>The record of the game that is being played.</summary>
    ProfileRecord Own
    {
        get
        {
            var id = SaveGameExtensions.CurrentSaveID;
            if (!records.TryGetValue(id, out var own))
                records[id] = own = TakeEarlierRecord() ?? new();
            return own;
        }
    }

    /// <summary>
    /// Takes what earlier versions filed under the player's account, or under none for a guest. A game that has yet to begin had none: it may
    /// stand in for one that cannot be read.
    /// </summary>
    ProfileRecord? TakeEarlierRecord()
    {
        if (CurrentGame?.HasNontrivialData() != true)
            return null;
        records.Remove(ProfileRecord.Nobody, out var guests);
        records.Remove(CurrentGame.Identity.ID ?? ProfileRecord.Nobody, out var accounts);
        SaveSoon();
        return accounts ?? guests;
    }

    public void Authenticate(Action<bool> answered) => ThreadingUtil.Instance.RunLater(() => answered(signIn == SignIn.Ok && SignInNow()));

    /// <summary>A platform for simulations, with a guest who is signed in from the beginning and of whom nothing is kept.</summary>
    public static LocalGamePlatform WithGuest()
    {
        var platform = new LocalGamePlatform { isOpen = true, isGuest = true };
        platform.SignInNow();
        return platform;
    }

    /// <summary>Signs in. False when the profile cannot be read.</summary>
    bool SignInNow()
    {
        try
        {
            if (!isOpen)
                Open();
        }
        catch (IOException e)
        {
            EngineLog.Write(LogLevel.Warning, $"The profile cannot be read: {e.Message}");
            return false;
        }
        LocalUser = new Player(this);
        return true;
    }

    void Open()
    {
        records = ProfileRecord.File.Read();
        if (records.Count == 0)
        {
            var earlier = ProfileRecord.EarlierFile.Read();
            if (!File.Exists(ProfileRecord.EarlierFile.Path))
                TakeOverPreferences(earlier);
            if (!earlier.IsEmpty)
            {
                records[ProfileRecord.Nobody] = earlier;
                SaveSoon();
            }
        }
        isOpen = true;
        Zereze.Instance.OnPause += Save;
        Zereze.Instance.OnShutdown += Save;
        NotificationCenter.DefaultCenter.AddObserver(GameWillChange, AbstractSaveManager.DataWillReloadNotification);
    }

    void GameWillChange(Notification note)
    {
        var id = SaveGameExtensions.CurrentSaveID;
        // Each sign-out begins a game, which mostly makes way for the next player's at once.
        if (Own.IsEmpty)
            records.Remove(id);
        else
            records.SetNewest(id, Own, SaveGameExtensions.MostGames);
        GameServices.ForgetPlayer();
    }

    /// <summary>Takes over progress and best scores that earlier versions kept among the preferences.</summary>
    static void TakeOverPreferences(ProfileRecord profile)
    {
        foreach (var achievement in VeveduZoz.Instance.AllActions.GetItems<EvaluatedAchievement>())
            profile.Advance(achievement.AchievementID, Preferences.GetFloat($"Achievement.{achievement.AchievementID}"));
        foreach (var board in VeveduZoz.Instance.AllActions.GetItems<EvaluatedLeaderboard>())
            if (
                Preferences.GetText($"Leaderboard.{board.LeaderboardID}").Split(' ') is [var number, var tag]
                && long.TryParse(number, CultureInfo.InvariantCulture, out var score)
            )
                profile.Submit(board.LeaderboardID, new(score, tag, DateOnly.MinValue));
    }

    public void SignOut() => LocalUser = null;

    public void LoadUsers(IReadOnlyList<string> userIDs, Action<IReadOnlyList<IUserProfile>> loaded) =>
        loaded([
            .. HouseAngler
                .All.Select(static angler => new Rival(angler))
                .Append(LocalUser)
                .OfType<IUserProfile>()
                .Where(user => userIDs.Contains(user.ID)),
        ]);

    public void LoadAchievementDescriptions(Action<IReadOnlyList<AchievementDescription>> loaded)
    {
        var texts = AchievementTexts.ReadAll();
        loaded([.. VeveduZoz.Instance.AllActions.GetUnorderedItems<EvaluatedAchievement>().Select(Describe)]);

        // A newer catalogue may bring achievements of its own.
        AchievementDescription Describe(EvaluatedAchievement achievement)
        {
            var (points, after) = texts.GetValueOrDefault(achievement.AchievementID) ?? new(0, achievement.Description);
            return new(achievement.AchievementID, achievement.Name ?? achievement.ID, achievement.Description, after, points);
        }
    }

    public void LoadAchievements(Action<IReadOnlyDictionary<string, float>> loaded)
    {
        // The game may have unlocked some on another computer.
        foreach (var achievement in VeveduZoz.Instance.AllActions.GetUnorderedItems<EvaluatedAchievement>())
            if (CurrentGame?.Achievements.IsAchievementUnlocked(achievement) == true)
                Own.Advance(achievement.AchievementID, 100);
        loaded(Own.Achievements);
    }

    public void ReportProgress(string achievementID, float percentComplete, Action<bool> finished)
    {
        if (Own.Advance(achievementID, percentComplete))
            SaveSoon();
        finished(true);
    }

    public void ReportScore(string leaderboardID, long score, string? tag, Action<bool> finished)
    {
        if (Own.Submit(leaderboardID, new(score, tag, Today)))
            SaveSoon();
        finished(true);
    }

    /// <summary>
    /// Loads a board's scores. The list of friends holds the player alone. Of equal scores that of a house angler ranks higher.
    /// </summary>
    public void LoadScores(
        string leaderboardID,
        LeaderboardScope scope,
        bool friendsOnly,
        int max,
        Action<IReadOnlyList<PlatformScore>> loaded
    )
    {
        var scores = new List<PlatformScore>();
        if (
            !friendsOnly
            && VeveduZoz.Instance.AllActions.GetItems<EvaluatedLeaderboard>().FirstOrDefault(known => known.LeaderboardID == leaderboardID)
                is { } board
        )
            scores.AddRange(
                HouseScores.On(board, scope, Today).Select(static entry => new PlatformScore(entry.Angler.ID, entry.Score, 0, PlainTag))
            );
        if (Own.BestOn(leaderboardID, scope, Today) is { } best)
            scores.Add(new(Own.ID, best.Score, 0, best.Tag));
        loaded([
            .. scores.OrderByDescending(static score => score.Value).Take(max).Select(static (score, at) => score with { Rank = at + 1 }),
        ]);
    }

    public void ShowAchievements() => ProfileDialog.Show(ProfileDialog.Page.Achievements);

    public void ShowLeaderboards() => ProfileDialog.Show(ProfileDialog.Page.Leaderboards);

    /// <summary>Writes the profile a moment later, since one catch changes many achievements and boards.</summary>
    void SaveSoon()
    {
        if (isGuest)
            return;
        isUnsaved = true;
        ThreadingUtil.Instance.RunLater(SaveBeside);
    }

    /// <summary>Writes a copy on another thread, since no frame should wait for the disk.</summary>
    void SaveBeside()
    {
        if (!isUnsaved)
            return;
        isUnsaved = false;
        var copy = new OrderedDictionary<string, ProfileRecord>(
            records.Select(static record => KeyValuePair.Create(record.Key, record.Value.Copy()))
        );
        writing = App.StartJob(() => ProfileRecord.File.TryWrite(copy), after: writing);
    }

    void Save()
    {
        if (writing is { Result: false } || isUnsaved)
            isUnsaved = !ProfileRecord.File.TryWrite(records);
    }
}
