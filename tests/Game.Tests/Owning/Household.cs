using System.Collections.Immutable;
using System.Globalization;
using Halvik.Desktop;
using Halvik.LocalServer;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik.Tests.Owning;

/// <summary>Something that happens in a player's life. The number chooses among the ways in which it can.</summary>
sealed record Event(string Name, int Luck);

/// <summary>What the player owns is not what they should.</summary>
sealed class LossException(string message) : Exception(message);

/// <summary>
/// A player with three devices and a cloud, as the game's own classes make them, and beside each device what it should hold.
/// An event that is not possible now does nothing, so any part of a life is a life too.
/// </summary>
sealed class Household : DeviceTest
{
    const string Licence = "license";

    /// <summary>How far the game's dates may be off, since frames pass while the game waits for something.</summary>
    static readonly TimeSpan Tolerance = TimeSpan.FromMinutes(20),
        ToleranceOfAWrongClock = TimeSpan.FromHours(25),
        ToleranceOfASlowClock = TimeSpan.FromDays(3);

    /// <summary>A device that was switched off has been on for an hour at the next start.</summary>
    static readonly TimeSpan BetweenStarts = TimeSpan.FromMinutes(70);

    static readonly string[] Accounts = ["ann", "ben"];

    const string Catalogue = """
        {"values": {"Currency": {"Basic": {"Max": 100000000}}, "FreeGift": {"MinLevel": 0}, "Awards": {"Tidehaul": {"Medium": {"Basic": 50}}}},
         "expirables": [{"id": "license", "type": "duration", "name": "License", "duration": 604800}],
         "fish": [{"id": "perch", "gameResources": ""}]}
        """;

    sealed class Device(string name, bool isAlwaysOn = false, bool hearsTimeServers = true)
    {
        public string Name => name;
        public bool IsAlwaysOn => isAlwaysOn;
        public bool HearsTimeServers => hearsTimeServers;

        /// <summary>The tournaments that the server inside the game on this device knows of, each with the life that was entered in it.</summary>
        public ImmutableHashSet<(long Tournament, string Life)> Entered { get; set; } = [];
        public string? Account { get; set; }
        public bool IsDamaged { get; set; }

        /// <summary>
        /// Whether the player has gone back to an earlier game, which has not met the cloud since.
        /// </summary>
        public bool HasGoneBack { get; set; }

        /// <summary>What is stored on the device, and what was before the last save.</summary>
        public Belongings? Owned { get; set; }
        public Belongings? Before { get; set; }

        /// <summary>Games from here that the player has given up for the cloud's. Another cloud may still have one.</summary>
        public HashSet<int> GivenUp { get; } = [];

        /// <summary>What was stored when a sync last put another game in its place.</summary>
        public Belongings? BeforeSync { get; set; }

        /// <summary>
        /// Whether its clock was some days ahead, and no server has told it the time since. When those days have come, a wait from then looks
        /// as if it had just begun.
        /// </summary>
        public bool WasFast { get; set; }

        /// <summary>The games in its own copy of the cloud, where a sync program copies that, each by `GameIn`.</summary>
        public Dictionary<string, Belongings> Copy { get; } = [];

        /// <summary>The account's identity in the cloud that it last synced with. Another cloud has another one.</summary>
        public string? Identity { get; set; }

        /// <summary>The game that device and cloud last agreed on.</summary>
        public Belongings? Agreed { get; set; }
    }

    /// <summary>
    /// The device's clock at a start, and when a time server answers; null for never. On a visit a friend's server tells the time, and is
    /// so many days off. The game goes by that.
    /// </summary>
    readonly record struct Clocks(string Name, Func<DateTime, DateTime> Device, float? Answers, int? Visit = null);

    static readonly Clocks Right = new("the right time", static now => now, 0);

    static readonly Clocks[] Troubles =
    [
        new("no network", static now => now, null),
        new("a late time server", static now => now, 7),
        new("a clock at 2020, no network", static _ => new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc), null),
        new("a clock at 2020, a late time server", static _ => new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc), 7),
        new("a clock two days behind, no network", static now => now.AddDays(-2), null),
        new("a clock six days ahead, no network", static now => now.AddDays(6), null),
        new("a clock six days ahead, a late time server", static now => now.AddDays(6), 7),
        new("a clock at 2036, no network", static _ => new(2036, 1, 1, 0, 0, 0, DateTimeKind.Utc), null),
    ];

    static readonly Clocks[] Visits =
    [
        .. new[] { 0, 0, 400, 200, -2, -10, -100 }.Select(static days => new Clocks(
            $"a friend's server that is {days} days off",
            static now => now,
            null,
            days
        )),
        new("a friend's server that is 10 days off, and a time server", static now => now, 0, 10),
        new("a friend's server, and a clock two days behind", static now => now.AddDays(-2), null, 0),
        new("a friend's server, and a clock at 2036", static _ => new(2036, 1, 1, 0, 0, 0, DateTimeKind.Utc), null, 0),
    ];

    /// <summary>How long the player waits for the next prizes of the day, and for the next gift.</summary>
    static readonly TimeSpan BetweenPicks = TimeSpan.FromHours(16),
        BetweenGifts = TimeSpan.FromHours(6);

    static readonly TournamentCalendar Calendar = TournamentCalendar.Read();

    readonly Device[] devices = [new("phone", isAlwaysOn: true), new("tablet"), new("laptop", hearsTimeServers: false)];
    readonly Dictionary<string, Belongings> sharedGames = [];
    readonly List<Belongings> history = [];
    readonly Dictionary<string, Action<int>> events;
    readonly List<string> diary = [];

    /// <summary>Whether each device has its own copy of the cloud, which a sync program copies now and then.</summary>
    readonly bool isCopied;

    /// <summary>The texts that the sync program has copied.</summary>
    readonly HashSet<string> copied = [];

    Device device;
    GameServer? server;
    DateTime today = Noon,
        lastDoubt,
        lastPick,
        lastGift;
    double startedAt;
    bool isDeviceRight,
        isClockRight,
        isCloudOutOfReach,
        isDriveMissing,
        wasCutOff;
    int? visit;
    int count,
        firstPearls;

    public Household(bool isCopied)
    {
        (this.isCopied, device) = (isCopied, devices[0]);
        events = new()
        {
            ["leave"] = _ => Leave(),
            ["start"] = luck => SwitchOn(devices[luck % 3], luck / 3 % 3 == 0 ? Troubles[luck / 9 % Troubles.Length] : Right),
            ["wait"] = luck => Pass(TimeSpan.FromHours(1 + luck % 60), luck / 60 % 3 == 0 ? Troubles[0] : Right),
            ["let the device sleep"] = luck => GoOn(TimeSpan.FromHours(1 + luck % 60), null, isTold: luck / 60 % 2 == 0),
            ["set the device's clock"] = luck => GoOn(default, Troubles[luck % Troubles.Length], isTold: luck / 60 % 2 == 0),
            ["stay offline"] = luck => SwitchOn(devices[luck % 3], luck / 3 % 2 == 0 ? Troubles[0] : Right, withoutCloud: true),
            // A folder that a sync program copies lies on the computer itself.
            ["miss the cloud's drive"] = _ => SwitchOn(device, Right, withoutDrive: !isCopied),
            ["leave the window open"] = LeaveOpen,
            ["visit a friend"] = luck => SwitchOn(device, Visits[luck % Visits.Length]),
            ["lose the server's database"] = _ => DamageServer(),
            ["be killed within a sync"] = CutOffSync,
            ["have the cloud copied"] = CopyCloud,
            ["pick the day's prizes"] = _ => PickPrizes(),
            ["take the free gift"] = _ => TakeGift(),
            ["earn"] = luck => Change(play => play with { Silver = play.Silver + 1 + luck % 500 }, () => Earn(1 + luck % 500)),
            ["spend"] = Spend,
            ["buy pearls"] = luck => BuyFromStore(new(1 + luck % 50, null, Today)),
            ["buy a licence"] = _ => BuyFromStore(new(0, Licence, Today)),
            ["earn a licence"] = _ => EarnLicence(),
            ["keep a fish"] = _ => KeepFish(),
            ["sell a fish"] = SellFish,
            ["enter a tournament"] = WinTournament,
            ["fetch the prizes"] = _ => FetchPrizes(),
            ["sign in"] = SignIn,
            ["sign out"] = _ => SignOut(),
            ["go back to an old game"] = GoBack,
            ["damage the record"] = luck => Damage(withoutCloud: luck % 2 == 0),
            ["copy the data folder"] = CopyToOther,
            ["play and be killed"] = luck =>
            {
                Earn(1 + luck % 500);
                SwitchOn(device, Right);
            },
        };
        SwitchOn(device, Right);
    }

    public static IReadOnlyList<(string Name, int Weight)> Chances { get; } =
    [
        ("start", 20),
        ("leave", 16),
        ("stay offline", 5),
        ("miss the cloud's drive", 4),
        ("leave the window open", 5),
        ("visit a friend", 4),
        ("lose the server's database", 2),
        ("be killed within a sync", 4),
        ("have the cloud copied", 12),
        ("pick the day's prizes", 4),
        ("take the free gift", 4),
        ("wait", 6),
        ("let the device sleep", 3),
        ("set the device's clock", 2),
        ("earn", 6),
        ("spend", 4),
        ("buy pearls", 6),
        ("buy a licence", 5),
        ("earn a licence", 5),
        ("keep a fish", 4),
        ("sell a fish", 3),
        ("enter a tournament", 5),
        ("fetch the prizes", 4),
        ("sign in", 5),
        ("sign out", 2),
        ("go back to an old game", 2),
        ("damage the record", 3),
        ("copy the data folder", 1),
        ("play and be killed", 2),
    ];

    public string Diary => string.Join('\n', diary);

    /// <summary>The game of each identity in the cloud.</summary>
    Dictionary<string, Belongings> CloudGames => isCopied && !isDriveMissing ? device.Copy : sharedGames;

    /// <summary>The account's identity, which is known after a sync.</summary>
    string Identity => ((CognitoEngineSaveBacking)Manager.Backing).CognitoIdentityID!;

    /// <summary>Another folder lies in the cloud's place while the drive is missing.</summary>
    string CloudFolder => isDriveMissing ? Cloud + " without its drive" : CloudOf(device);

    DateTime Today => today.AddSeconds(Clock.RealTime - startedAt);

    public void Live(Event what)
    {
        diary.Add($"{what.Name} ({what.Luck})");
        events[what.Name](what.Luck);
    }

    void Tell(string text) => diary[^1] += ": " + text;

    // ---- the device

    void SwitchOn(Device next, Clocks clocks, bool withoutCloud = false, bool withoutDrive = false)
    {
        if (diary.Count > 0)
            Tell($"the {next.Name} at {Today:u}, with {clocks.Name}{(withoutCloud ? ", without the cloud" : "")}");
        today = Today + BetweenStarts;
        if (KnownTime.IsMissing || next.WasFast)
            lastDoubt = today;
        (isCloudOutOfReach, isDriveMissing, visit) = (withoutCloud, withoutDrive, clocks.Visit);
        FolderCloud.WaitUntilIdle();
        StartAfresh();
        (Clock.IsStepped, EngineLog.PrintFrom, startedAt) = (true, LogLevel.Exception + 1, 0);
        Clock.StartAt(clocks.Device(today), next.IsAlwaysOn ? today - Noon + BetweenStarts : null);
        isDeviceRight = clocks.Device(today) == today;
        isClockRight = visit == null ? isDeviceRight : visit == 0;
        device = next;
        DataFolder.Path = Path.Combine(AllDevices, device.Name);
        DataFolder.Prepare();
        UseCatalogue(Catalogue);
        Alerts.Clear();
        Conflicts.Clear();
        OutsideWorld.Connect(new Options().With(FolderCloud.Folder, CloudFolder).With(LocalAccounts.Account, device.Account));
        if (SaveDoors.Cloud is FolderCloud cloudFolder)
            cloudFolder.Refuses = withoutCloud;
        server?.Dispose();
        var own = server = visit is { } days
            ? new(Path.Combine(AllDevices, "friend")) { TimeSource = () => Today.AddDays(days) }
            : ServerConnection.MakeInsideServer(DataFolder.Path);
        ServerSettings.Address = visit == null ? ServerSettings.InsideAddress : "https://friend.invalid";
        Network.Connect(() => new InsideHandler(own, ServerSettings.Address));
        // Another game that takes the place of the current one would begin the real start there.
        Scenes.Register("GameSplashScene", static _ => { });
        Metadata.SignSaves();
        SaveDoors.ShowAlert = alert =>
        {
            Alerts.Add(alert.Text);
            return () => Alerts.Remove(alert.Text);
        };
        TimeUtil.NeedAccurateTime();
        // From here on there is a server to wait for, which no packet is sent to.
        TimeManager.TimeServers = ["nobody"];
        if (visit is { } off)
            TimeManager.Instance.SetServerTime(Today.AddDays(off), TimeManager.FavoredTimestampSource);
        if (clocks.Answers == 0)
            TellTime();
        Manager = new() { Conflicts = { PresentConflict = Conflicts.Add } };
        ThreadingUtil.Instance.RunLater(TimeManager.Instance.TrustDeviceClock, 5);
        if (Manager.Store.CopyOfLostGame != null)
            throw new LossException("Both records are lost.");
        if (device.Owned == null)
            Begin();
        if (device.IsDamaged)
            TakeRecordBefore();
        if (wasCutOff && isCloudOutOfReach)
            TakeWhatSyncHasBrought();
        wasCutOff = false;
        _ = Game.TeamPlay.Session;
        Pass(6);
        if (clocks.Answers is > 0 and var late)
        {
            Pass(late - 6);
            TellTime();
            Pass(1);
        }
        device.WasFast = KnownTime.IsMissing && (device.WasFast || clocks.Device(today) > today || visit > 0);
        if (!isCloudOutOfReach)
            FollowFirstSync();
        Compare();
    }

    /// <summary>While the game runs, the device sleeps or its clock is set. Then a time server may answer.</summary>
    void GoOn(TimeSpan asleep, Clocks? clocks, bool isTold)
    {
        // The others have no uptime that could go on.
        if (!device.IsAlwaysOn)
            return;
        Tell($"{asleep.TotalHours} hours, {clocks?.Name}{(isTold ? ", a time server answers" : "")}");
        var clock = clocks?.Device(Today + asleep) ?? Clock.DeviceNow + asleep;
        today += asleep;
        Clock.StartAt(clock, today - Noon + BetweenStarts);
        isDeviceRight &= clock == Today;
        device.WasFast |= clock > Today;
        if (isTold)
            TellTime();
        Pass(1);
        device.WasFast &= KnownTime.IsMissing;
        // The chest asks how the tournaments stand whenever it opens.
        foreach (var id in Game.GameData.TeamPlay.Tournaments.ToArray())
            Ask(answered => Game.TeamPlay.Session.TournamentFactory.Get(id, GameTime.Now, null, (_, _) => answered()));
        Compare();
    }

    void TellTime()
    {
        if (!device.HearsTimeServers)
            return;
        TimeManager.Instance.SetServerTime(Today, TimeManager.SourceNTP);
        isClockRight = visit is null or 0;
    }

    void Pass(TimeSpan time, Clocks clocks)
    {
        today += time;
        Tell($"{time.TotalHours} hours");
        SwitchOn(device, clocks);
    }

    /// <summary>Begins a new game on the device, as a player does who has just done with the lessons.</summary>
    void Begin()
    {
        Play("Ann");
        device.Owned = new(
            new(0, Game.GameData.SaveID!) { Silver = Game.Currency.Basic.Balance },
            ImmutableDictionary<string, Purchase>.Empty
        );
        firstPearls = Game.Currency.Premium.Balance;
        Number();
        Keep(device.Owned.Play);
        device.Before = null;
    }

    /// <summary>Notes what the player has now, in the model and by its number in the real game, and saves that.</summary>
    void Keep(Progress play, ImmutableDictionary<string, Purchase>? bought = null)
    {
        var next = device.Owned! with { Play = play, Bought = bought ?? device.Owned.Bought };
        if (bought == null)
            next = next with { Play = play with { Number = Game.GameData.Player.ChallengesCompleted, Past = play.Past.Add(play.Number) } };
        if (!isClockRight || (!isDeviceRight && KnownTime.IsMissing))
            next = next with { InDoubtSince = next.InDoubtSince ?? Today };
        (device.Before, device.Owned) = (device.Owned, next);
        history.Add(next);
        if (Manager.SaveData(synchronize: false) == AbstractSaveManager.SaveResult.Error)
            throw new LossException("The game is not saved.");
        if (device.Account != null)
            SaveAndFollow();
    }

    /// <summary>Gives the real game a new number, before something is done that saves it.</summary>
    void Number()
    {
        Pass(2);
        Game.GameData.Player.ChallengesCompleted = ++count;
    }

    void Change(Func<Progress, Progress> model, Action real)
    {
        Number();
        real();
        Keep(model(device.Owned!.Play));
    }

    void Leave()
    {
        if (device.Account != null)
            SaveAndFollow();
        Preferences.Save();
    }

    // ---- gains

    void Earn(int silver) => Game.Currency.Basic.AwardInGame(silver, "test");

    void Spend(int luck)
    {
        var silver = 1 + luck % 200;
        if (silver <= device.Owned!.Play.Silver)
            Change(play => play with { Silver = play.Silver - silver }, () => Assert.True(Game.Currency.Basic.Spend(silver, "test")));
    }

    void BuyFromStore(Purchase purchase)
    {
        var id = $"sale {++count}";
        var goods =
            purchase.Licence == null ? Award($$"""{"Premium": {{purchase.Pearls}}}""") : Award($$"""{"exp": ["{{purchase.Licence}}"]}""");
        Game.Transactions.AddTransaction(new(Game, id, GameTime.Latest) { Contents = goods });
        Keep(device.Owned!.Play, device.Owned.Bought.Add(id, purchase));
    }

    void EarnLicence()
    {
        var running = device.Owned!.EndOf(Licence);
        var end = (running > Today ? running : Today) + Belongings.Week;
        Change(
            play => play with { Licences = play.Licences.SetItem(Licence, end) },
            () => Game.Expirables.PurchaseInGame(VeveduZoz.Instance.Expirables.Get(Licence)!)
        );
    }

    void KeepFish()
    {
        if (Game.Tidehaul.FirstSlotAvailable < 0)
            return;
        var size = ++count;
        Change(
            play => play with { Fish = play.Fish.Add(size, Today) },
            () =>
                Game.Tidehaul.SaveFishForLaterRedemptionInAnySlot(
                    new(VeveduZoz.Instance.Fish.Get("perch"), new(FishSize.Level.Medium, size / 10000f)),
                    null
                )
        );
    }

    static int SizeOf(FishCaughtData.FishCaughtEntry fish) => (int)MathF.Round(fish.Fish.Scale * 10000);

    void SellFish(int luck)
    {
        if (Game.GameData.Fish.RecentCatches.FirstOrDefault(static fish => fish != null) is not { } fish)
            return;
        var silver = Game.Tidehaul.GetCurrentAward(fish, withBonus: false).GetBasicCurrency()!.Amount;
        Change(
            play => play with { Silver = play.Silver + silver, Fish = play.Fish.Remove(SizeOf(fish)) },
            () => Assert.True(Game.Tidehaul.ClaimFish(fish, withBonus: false))
        );
    }

    /// <summary>Uses all tries at the prizes of the day, if there are any. They bring a little silver.</summary>
    void PickPrizes()
    {
        var isOpen = Game.Schedule.UpdateDailySpinAvailable();
        CheckWait("The day's prizes", isOpen, device.Owned!.Play.Picked, lastPick, BetweenPicks);
        if (!isOpen)
            return;
        Change(
            play => play with { Silver = play.Silver + 10, Picked = lastPick = Today },
            () =>
            {
                var day = Game.GameData.DailySpin!;
                while (day.TriesRemaining() > 0)
                {
                    day.ChoseEntry(day.GetAvailableIndices()[0]);
                    Game.Schedule.DailySpinActivated();
                }
                Earn(10);
            }
        );
    }

    void TakeGift()
    {
        var isThere = Game.Schedule.FreeGiftAvailable();
        CheckWait("The free gift", isThere, device.Owned!.Play.Gift, lastGift, BetweenGifts);
        if (isThere)
            Change(
                play => play with { Silver = play.Silver + 20, Gift = lastGift = Today },
                () =>
                {
                    Game.GameData.Schedule.NoteFreeGift();
                    Earn(20);
                }
            );
    }

    /// <summary>
    /// What comes again after a while must be there after it, and not before. Where two games were joined, the later date of the two may
    /// count, and after a wrong clock the moment when the time was known again.
    /// </summary>
    void CheckWait(string what, bool isThere, DateTime taken, DateTime takenAnywhere, TimeSpan wait)
    {
        if (!isClockRight)
            return;
        var latest = (takenAnywhere > lastDoubt ? takenAnywhere : lastDoubt) + wait + Tolerance;
        if (!isThere && Today > latest)
            throw new LossException($"{what} should be there since {latest:u}, and it is {Today:u}.");
        if (isThere && taken > lastDoubt && Today < taken + wait - Tolerance)
            throw new LossException($"{what} came again at {Today:u}, after it was taken at {taken:u}.");
    }

    /// <summary>Another game may still hold a date from a wrong clock, which counts as now when it is taken up.</summary>
    void DoubtWaits()
    {
        if (lastDoubt != default)
            lastDoubt = Today;
    }

    // ---- tournaments

    /// <summary>Enters one of those that run, from half an hour to a day, by the time of the server.</summary>
    void WinTournament(int luck)
    {
        if (visit == null && !isClockRight)
            return;
        var teamPlay = Game.TeamPlay;
        Ask(answered => teamPlay.Login(_ => answered()));
        Ask(answered => teamPlay.Profile.UpdateProfileIfNecessary((_, _) => answered(), registerIfNecessary: true));
        HalvikTournament[] open = [];
        Ask(answered =>
            teamPlay.Session.GetTournaments(
                1,
                0,
                default,
                null,
                (_, _, all) =>
                {
                    open = [.. all?.OfType<HalvikTournament>().Where(static one => one is { TakesEntries: true, Registered: false }) ?? []];
                    answered();
                }
            )
        );
        if (open.Length == 0)
            return;
        var chosen = open[luck % open.Length];
        Tell($"{chosen.TournamentID}");
        Number();
        string? refusal = null;
        Ask(answered =>
            chosen.Join(
                null,
                (response, _) =>
                {
                    refusal = response?.Error?.ToString();
                    answered();
                }
            )
        );
        if (!chosen.Registered)
            throw new LossException($"The tournament cannot be entered: {refusal}, by the game's time it is {GameTime.Now:u}.");
        teamPlay.JoinTournament(chosen);
        var (kind, lake) = (Calendar.Decode(chosen.TournamentID)!.Kind, Calendar.Decode(chosen.TournamentID)!.Lake);
        Ask(answered => chosen.SubmitScore(lake.LargestScore(kind), 1, (_, _) => answered()));
        Keep(device.Owned!.Play with { Entries = device.Owned.Play.Entries.Add(chosen.TournamentID) });
        if (visit == null)
            device.Entered = device.Entered.Add((chosen.TournamentID, device.Owned.Play.Life));
    }

    static void Ask(Action<Action> question)
    {
        var isAnswered = false;
        question(() => isAnswered = true);
        Until(() => isAnswered);
    }

    void FetchPrizes()
    {
        Ask(answered => Game.TeamPlay.Login(_ => answered()));
        Pass(2);
        if (visit == null && isDeviceRight)
            foreach (var id in device.Owned!.Play.Entries.Except(device.Owned.Play.PaidPrizes))
                if (
                    device.Entered.Contains((id, device.Owned.Play.Life))
                    && Calendar.Decode(id)!.End < today
                    && !RewardChest.List(Game).OfType<TournamentReward>().Any(one => one.TournamentID == id && one.Award != null)
                )
                    throw new LossException($"Tournament {id} has ended, and its prize is not there at {Today:u}.");
        foreach (var award in Game.GameData.UnclaimedAwards.ToArray())
        {
            var (play, before) = (device.Owned!.Play, Game.GameData.Player.ChallengesCompleted);
            Number();
            if (award.GetTournamentID() is not { } id || Game.UnclaimedAwards.Claim(award) is not { } paid)
            {
                if (!Game.GameData.UnclaimedAwards.Contains(award))
                    throw new LossException($"{award} was taken away and paid nothing.");
                Game.GameData.Player.ChallengesCompleted = before;
                continue;
            }
            Tell($"{id} pays {paid}");
            if (play.PaidPrizes.Contains(id) || !play.Entries.Contains(id))
                throw new LossException(
                    $"Tournament {id} paid a prize that was {(play.Entries.Contains(id) ? "paid before" : "never won")}."
                );
            Keep(
                play with
                {
                    Silver = play.Silver + (paid.GetBasicCurrency()?.Amount ?? 0),
                    Pearls = play.Pearls + (paid.GetPremiumCurrency()?.Amount ?? 0),
                    PaidPrizes = play.PaidPrizes.Add(id),
                }
            );
        }
    }

    // ---- accounts and copies

    /// <summary>Signs in with the account that the game belongs to; a game of nobody becomes that of the chosen one.</summary>
    void SignIn(int luck)
    {
        if (device.Account != null)
            return;
        device.Account = device.Owned!.Owner ?? Accounts[luck % Accounts.Length];
        Tell(device.Account);
        SwitchOn(device, Right);
    }

    /// <summary>Signs out as the game does: everything goes to the cloud first, and the device begins anew.</summary>
    void SignOut()
    {
        if (device.Account == null || isCloudOutOfReach)
            return;
        SaveAndFollow();
        Manager.Account.SignOutAndResetGame();
        Pass(2);
        device.Account = null;
        device.Owned = null;
        device.Before = null;
        device.BeforeSync = null;
        device.Agreed = null;
        Begin();
    }

    /// <summary>Whether a game still holds the entry of a tournament, or its result.</summary>
    static bool IsHeld(long tournament, GameData game) =>
        game.TeamPlay.IsInTournament(tournament) || game.UnclaimedAwards.Exists(award => award.GetTournamentID() == tournament);

    /// <summary>The tournaments whose prizes the player has yet to get, and the current game does not know.</summary>
    IEnumerable<long> Forgotten(Progress play) => play.Entries.Except(play.PaidPrizes).Where(id => !IsHeld(id, Game.GameData));

    void GoBack(int luck)
    {
        var copies = OldSave.List();
        if (copies.Length == 0)
            return;
        var chosen = copies[luck % copies.Length];
        var data = chosen.Data;
        var bought = data.Transactions.Record.AllTransactions.Select(static one => one.Identifier).ToHashSet();
        var number = data.Game.Record.Player.ChallengesCompleted;
        var hasOwner = !string.IsNullOrEmpty(data.Identity.Record.ID);
        var earlier =
            history
                .Where(one =>
                    one.Play.Number == number
                    && bought.SetEquals(one.Bought.Keys)
                    && one.Play.Entries.Except(one.Play.PaidPrizes).All(id => IsHeld(id, data.Game.Record))
                )
                .OrderBy(one => (one.Owner != null) == hasOwner)
                .ThenBy(one => one.Owner == data.Identity.Record.IdentityName)
                .LastOrDefault()
            ?? throw new LossException($"The old save {number} with {bought.Count} purchases never was.");
        // A game that was left when its player signed in to another one already belongs to the account.
        if (hasOwner)
            earlier = earlier with { Owner = data.Identity.Record.IdentityName };
        if (earlier.Owner != null && device.Account != null && earlier.Owner != device.Account)
            return;
        Tell($"number {number} of {earlier.Owner ?? "nobody"}");
        var now = device.Owned!;
        Assert.Equal(ErrorCode.NoError, Manager.LoadRecoveryData(chosen.Record, forSupport: true).Code);
        Until(() => !Manager.Recovery.IsWaiting && !Manager.Conflicts.AwaitsChoice);
        earlier = now.IsOfSamePlayer(earlier) ? earlier.With(now) : earlier;
        // The player has left the other game on purpose, so nobody needs to ask for it again.
        var past = earlier.Play.Past.Union(now.Play.Past).Add(now.Play.Number);
        // To go back is a step of its own, from which no evening elsewhere goes on.
        if (number != device.Agreed?.Play.Number)
            past = past.Add(++count);
        device.Owned = earlier with { Play = earlier.Play with { Past = past } };
        // The game that goes on already is not stored again.
        if (now.Play.Number != number)
            device.Before = now;
        device.HasGoneBack = true;
        history.Add(device.Owned);
        DoubtWaits();
        Compare();
    }

    /// <summary>The stored record is damaged, and the program killed. The one before it takes its place.</summary>
    void Damage(bool withoutCloud)
    {
        if (device.Before == null || !File.Exists(RecordFile + ".previous"))
            return;
        File.WriteAllText(RecordFile, File.ReadAllText(RecordFile)[..99]);
        device.IsDamaged = true;
        SwitchOn(device, Right, withoutCloud);
    }

    /// <summary>The server inside the game begins anew, and knows neither the player nor what they have entered.</summary>
    void DamageServer()
    {
        server!.Dispose();
        device.Entered = [];
        var file = Path.Combine(AllDevices, device.Name, "server", "server.db");
        if (File.Exists(file))
            File.WriteAllText(file, "damaged");
        SwitchOn(device, Right);
    }

    /// <summary>The player leaves the window open, goes on at another computer, and comes back.</summary>
    void LeaveOpen(int luck)
    {
        if (device.Account == null || isCloudOutOfReach)
            return;
        App.SetFocus(false);
        Until(() => Conflicts.Count > 0 || !Manager.Backing.HasUnsynchronizedData);
        SaveAndFollow();
        var file = Path.Combine(CloudFolder, "identities", Identity, "Main", "Main");
        var lines = File.ReadAllText(file).Split('\n', 2);
        SaveRecords.Read(lines[1], out SaveGame? elsewhere);
        var (silver, number) = (1 + luck % 500, ++count);
        elsewhere!.Currency.Basic.AwardInGame(silver, "test");
        elsewhere.GameData.Player.ChallengesCompleted = number;
        File.WriteAllText(file, $"{lines[0]} {DateTime.UtcNow.Ticks}@elsewhere{number}\n{SaveRecords.Write(elsewhere)}");
        var play = CloudGames[Identity].Play;
        CloudGames[Identity] = CloudGames[Identity] with
        {
            Play = play with { Number = number, Silver = play.Silver + silver, Past = play.Past.Add(play.Number) },
        };
        history.Add(CloudGames[Identity]);
        App.SetFocus(true);
        Until(() => Game.GameData.Player.ChallengesCompleted == number);
        Join(isAsked: false, takesRemote: true);
        Compare();
    }

    /// <summary>Begins a sync, and takes back the last of what it has written, as if the program had been killed in between.</summary>
    void CutOffSync(int luck)
    {
        if (device.Account == null || isCloudOutOfReach || isDriveMissing)
            return;
        Manager.SaveData(synchronize: false);
        FolderCloud.WaitUntilIdle();
        var before = ReadFiles();
        Wait(listener => Manager.Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true, resultListener: listener));
        FolderCloud.WaitUntilIdle();
        var after = ReadFiles();
        var written = after
            .Keys.Union(before.Keys)
            .Where(file => after.GetValueOrDefault(file).Text != before.GetValueOrDefault(file).Text)
            // The file of the record before comes with the record, and what is deleted goes last.
            .OrderBy(file => after.TryGetValue(file.Replace(".previous", ""), out var now) ? now.Written : DateTime.MaxValue)
            .ToArray();
        var kept = luck % (written.Length + 1);
        Tell($"{kept} of {written.Length} files are written");
        foreach (var file in written[kept..])
            if (before.TryGetValue(file, out var old))
                File.WriteAllText(file, old.Text);
            else
                File.Delete(file);
        Conflicts.Clear();
        if (written[..kept].Any(static file => file.Contains("identities", StringComparison.Ordinal)))
            Join(isAsked: false, takesRemote: false);
        else
            wasCutOff = true;
        SwitchOn(device, Right, withoutCloud: luck / 100 % 2 == 0);
    }

    Dictionary<string, (string Text, DateTime Written)> ReadFiles() =>
        new[] { Path.GetDirectoryName(RecordFile)!, CloudFolder }
            .SelectMany(static folder => Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            .Where(static file => Path.GetFileName(file) != "lock")
            .ToDictionary(static file => file, static file => (File.ReadAllText(file), File.GetLastWriteTimeUtc(file)));

    string CloudOf(Device one) => isCopied ? Directory.CreateDirectory($"{Cloud} of the {one.Name}").FullName : Cloud;

    /// <summary>
    /// A sync program copies the cloud between two devices. Of each file the newer one wins; the other one stays beside it if it had changed
    /// too. Some come later, and some records are cut short.
    /// </summary>
    void CopyCloud(int luck)
    {
        if (!isCopied)
            return;
        FolderCloud.WaitUntilIdle();
        var (other, chance) = (devices.Where(one => one != device).ElementAt(luck % 2), new Random(luck));
        foreach (var (from, to) in new[] { (device, other), (other, device) })
        foreach (var file in Directory.GetFiles(CloudOf(from), "*", SearchOption.AllDirectories))
        {
            var copy = new FileInfo(Path.Combine(CloudOf(to), Path.GetRelativePath(CloudOf(from), file)));
            if (chance.Next(4) == 0 || (copy.Exists && copy.LastWriteTimeUtc >= File.GetLastWriteTimeUtc(file)))
                continue;
            copy.Directory!.Create();
            copied.Add(File.ReadAllText(file));
            if (copy.Exists && !copied.Contains(File.ReadAllText(copy.FullName)))
            {
                var beside = $"{copy.FullName} (conflicted copy {++count})";
                File.Copy(copy.FullName, beside);
                if (to.Copy.TryGetValue(GameIn(copy.FullName), out var left))
                    to.Copy[GameIn(beside)] = left;
            }
            File.Copy(file, copy.FullName, overwrite: true);
            if (!from.Copy.TryGetValue(GameIn(file), out var game))
                continue;
            to.Copy[GameIn(copy.FullName)] = game;
            if (chance.Next(8) != 0)
                continue;
            to.Copy.Remove(GameIn(copy.FullName));
            File.WriteAllText(copy.FullName, File.ReadAllText(file)[..^99]);
            File.SetLastWriteTimeUtc(copy.FullName, File.GetLastWriteTimeUtc(file).AddHours(-1));
        }
        SwitchOn(luck % 3 == 0 ? device : other, Right);
    }

    /// <summary>The identity whose game a file of the cloud holds, and what a sync program has added to the file's name.</summary>
    static string GameIn(string file) =>
        Path.GetFileName(Path.GetDirectoryName(Path.GetDirectoryName(file)!)) + Path.GetFileName(file)["Main".Length..];

    /// <summary>A sync that was cut off may have brought the cloud's game to the device already.</summary>
    void TakeWhatSyncHasBrought()
    {
        if (
            CloudGames.GetValueOrDefault(device.Identity!) is { } remote
            && remote.Play.Number == Game.GameData.Player.ChallengesCompleted
            && remote.Play.Number != device.Owned!.Play.Number
        )
            device.Owned = remote.With(device.Owned);
    }

    /// <summary>
    /// After the record was damaged the one before it goes on, which is an earlier game or the same one, if it was saved again.
    /// </summary>
    void TakeRecordBefore()
    {
        if (!IsStored(device.Owned!) || Forgotten(device.Owned!.Play).Any())
            foreach (var earlier in new[] { device.BeforeSync, device.Before }.OfType<Belongings>().Where(IsStored))
                device.Owned = earlier;
        device.Before = null;
        device.BeforeSync = null;
        device.Agreed = null;
        device.IsDamaged = false;
        DoubtWaits();

        bool IsStored(Belongings one) =>
            (Game.GameData.Player.ChallengesCompleted, Game.Transactions.Count) == (one.Play.Number, one.Bought.Count);
    }

    void SaveAndFollow()
    {
        if (isCloudOutOfReach)
        {
            Manager.SaveData(synchronize: false);
            return;
        }
        var result = SaveAndSync();
        Follow(result);
    }

    /// <summary>Waits for the sync that a start brings, and does in the model what it should have done.</summary>
    void FollowFirstSync()
    {
        if (device.Account == null)
            return;
        if (
            !Manager.IdentityProvider!.Authenticated
            && Manager.IdentityProvider.AuthenticationState != IdentityProvider.State.RestoringSession
        )
            Manager.IdentityProvider.Login(null);
        Until(() => Manager.Backing.ProviderCount > 0);
        SaveAndFollow();
    }

    void Follow(SyncResult result)
    {
        var isAsked = Conflicts.Count > 0;
        var takesRemote = count % 3 == 0;
        if (isAsked)
        {
            Tell($"chooses the game in the {(takesRemote ? "cloud" : "device")}");
            result = Choose(takesRemote);
        }
        Assert.Equal(SyncResult.Success, result);
        Conflicts.Clear();
        Join(isAsked, takesRemote);
        Compare();
    }

    /// <summary>Brings the games of device and cloud together. Where nobody was asked, one of them must have gone on from the other.</summary>
    void Join(bool isAsked, bool takesRemote)
    {
        if (device.Identity != Identity)
            (device.Identity, device.Agreed) = (Identity, null);
        var (local, remote, agreed) = (device.Owned!, CloudGames.GetValueOrDefault(Identity), device.Agreed);
        var hasRemoteGoneOn =
            local.Play.Number == agreed?.Play.Number
            && remote?.Play.Past.Contains(local.Play.Number) == true
            && !local.Play.Past.Contains(remote.Play.Number);
        // With a purchase or a choice that was not copied, the game here went on too.
        var isInRemote =
            hasRemoteGoneOn && local.Bought.Keys.All(remote!.Bought.ContainsKey) && local.Play.Past.IsSubsetOf(remote.Play.Past);
        if (isAsked && (isInRemote || remote!.Play.Number == agreed?.Play.Number))
            throw new LossException($"The player had to choose, although only one of the games went on.");
        if (remote == null || remote.Play.Number == local.Play.Number || remote.Play.Number == agreed?.Play.Number)
            takesRemote = false;
        else if (!isAsked && hasRemoteGoneOn)
            takesRemote = true;
        else if (!isAsked && remote.Play.Past.Contains(local.Play.Number))
            takesRemote =
                !(device.HasGoneBack || local.Play.Past.Contains(remote.Play.Number) || device.GivenUp.Contains(remote.Play.Number))
                || Game.GameData.Player.ChallengesCompleted == remote.Play.Number;
        else if (!isAsked && (local.Play.Past.Contains(remote.Play.Number) || device.HasGoneBack))
            takesRemote = false;
        // A cloud that the device has not met since another one stood in its place may have an older game of the same life from this device.
        else if (!isAsked && agreed == null && remote.Play.Life == local.Play.Life)
            takesRemote = false;
        else if (!isAsked)
            throw new LossException(
                $"Nobody asked whether game {remote.Play.Number} or {local.Play.Number} goes on, and {Game.GameData.Player.ChallengesCompleted} did."
            );
        var (winner, loser) = takesRemote ? (remote!, local) : (local, remote ?? local);
        if (isAsked && takesRemote)
            device.GivenUp.Add(loser.Play.Number);
        var joined = winner.With(loser) with { Owner = device.Account };
        // The player has decided against the other game, now or when an earlier state of this one was joined, so nobody needs to ask again.
        // A third device may: the cloud does not tell what its game was chosen over.
        if ((isAsked && !takesRemote) || winner.Play.Number == loser.Play.Number || winner.Play.Past.Contains(loser.Play.Number))
            joined = joined with { Play = joined.Play with { Past = joined.Play.Past.Union(loser.Play.Past).Add(loser.Play.Number) } };
        joined = TakeEvening(joined);
        device.Owned = device.Agreed = CloudGames[Identity] = joined;
        if (
            (device.Owned.Play.Number, device.Owned.Bought.Count, device.Owned.Play.Entries.Count)
            != (local.Play.Number, local.Bought.Count, local.Play.Entries.Count)
        )
            device.BeforeSync = local;
        device.HasGoneBack = false;
        history.Add(device.Owned);
        if (takesRemote)
            DoubtWaits();
    }

    /// <summary>An evening that a sync program has put aside takes the place of the joined game, if it goes on from that.</summary>
    Belongings TakeEvening(Belongings joined)
    {
        var past = joined.Play.Past.Add(joined.Play.Number);
        var evenings = CloudGames
            .Where(one => one.Key.StartsWith(Identity, StringComparison.Ordinal) && one.Key != Identity)
            .Select(static one => one.Value)
            .Where(one => past.IsSubsetOf(one.Play.Past) && !past.Contains(one.Play.Number))
            .ToArray();
        if (evenings.Length == 0)
            return joined;
        var taken = evenings.FirstOrDefault(one => one.Play.Number == Game.GameData.Player.ChallengesCompleted);
        return taken?.With(joined) ?? throw new LossException($"Evening {evenings[0].Play.Number} lies in a conflicted copy.");
    }

    /// <summary>The data folder is copied over that of the other device, which is a device of its own from then on.</summary>
    void CopyToOther(int luck)
    {
        var other = devices.Where(one => one != device).ElementAt(luck % 2);
        // Play that the other's cloud has not met would count as that of both devices, and one of them might be asked once more than needed.
        if (isCopied && (device.Account == null || isCloudOutOfReach || !other.Copy.ContainsKey(Identity)))
            return;
        Preferences.Save();
        FolderCloud.WaitUntilIdle();
        server!.Dispose();
        var folder = Path.Combine(AllDevices, other.Name);
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        foreach (var file in Directory.GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(DataFolder.Path, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        other.Account = device.Account;
        other.Owned = device.Owned;
        other.Before = device.Before;
        other.Agreed = device.Agreed;
        other.BeforeSync = device.BeforeSync;
        other.HasGoneBack = device.HasGoneBack;
        other.Entered = device.Entered;
        other.WasFast = device.WasFast;
        other.Identity = device.Identity;
        SwitchOn(other, Right);
    }

    public override void Dispose()
    {
        server?.Dispose();
        base.Dispose();
    }

    // ---- the truth

    void Compare()
    {
        var (play, wrong) = (device.Owned!.Play, new List<string>());
        Check("game", play.Number, Game.GameData.Player.ChallengesCompleted);
        Check("silver", play.Silver, Game.Currency.Basic.Balance);
        Check("pearls", firstPearls + device.Owned.Pearls, Game.Currency.Premium.Balance);
        Check("purchases", device.Owned.Bought.Count, Game.Transactions.Count);
        // Dates that were written by a wrong time are right again as soon as a server tells the right one.
        if (isClockRight && (!KnownTime.IsMissing || device.Owned.InDoubtSince == null))
        {
            var (end, real) = (device.Owned.EndOf(Licence), Game.Expirables.GetExpirationDate(VeveduZoz.Instance.Expirables.Get(Licence)!));
            // What is gained by a wrong clock may count from the moment when the time is known, and nobody can tell a clock that is a few
            // days slow from a right one, once the device was switched off.
            var since = device.Owned.InDoubtSince;
            var late = since is { } from ? Today - from + ToleranceOfAWrongClock : Tolerance;
            var early = since == null ? Tolerance : ToleranceOfASlowClock;
            if ((end > Today || real > Today) && (real - end > late || end - real > early))
                wrong.Add($"the licence ends at {real:u}, not at {end:u}");
            foreach (var fish in Game.GameData.Fish.RecentCatches.OfType<FishCaughtData.FishCaughtEntry>())
                if (play.Fish.TryGetValue(SizeOf(fish), out var caught) && fish.DateCaught - caught > late)
                    wrong.Add($"fish {SizeOf(fish)} waits since {fish.DateCaught:u}, not since {caught:u}");
        }
        var kept = Game.GameData.Fish.RecentCatches.OfType<FishCaughtData.FishCaughtEntry>().Select(SizeOf).Order();
        Check("kept fish", string.Join(' ', play.Fish.Keys.Order()), string.Join(' ', kept));
        wrong.AddRange(Forgotten(play).Select(static id => $"tournament {id} is forgotten"));
        if (wrong.Count > 0)
            throw new LossException($"On the {device.Name} at {Today:u}: {string.Join("; ", wrong)}");

        void Check<T>(string what, T should, T has)
        {
            if (!Equals(should, has))
                wrong.Add($"{what}: {has}, not {should}");
        }
    }
}
