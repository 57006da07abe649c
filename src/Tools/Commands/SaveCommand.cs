/*
 * Carries out the save subcommands, each as a method that takes a SaveSession and returns the exit
 * code. Dump and Export only read the stored game, and so does the list of old saves. The others
 * open the session first, which locks the data folder and starts the save manager, then change or
 * show session.Game and finish with Close. Changes reach the disk through session.Save or the
 * manager's SaveData, so a command that throws before that call does not store its change there.
 * Work that the services finish later is awaited with SaveSession.Until, which steps the game
 * until a condition holds or throws after 30 seconds.
 */
using System.Globalization;
using System.Text;
using Halvik.Desktop;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Makes, shows and changes a save game, and moves it between devices.</summary>
static class SaveCommand
{
    public const string Usage = """
        ./tool save COMMAND ... [--data-dir DIR] [--now DATE]

          new [--name NAME] [--account ACCOUNT] [--last-location ID]
                                     a new player who has skipped the tutorials
          dump [FILE]                the whole save as JSON, or that in a file, such as a support request's saveData
          rewards                    what the chest holds, and the numbers on its three badges
          profile                    the text that other players' games fill this angler's card from
          award AWARDS               such as '{"Basic": 10, "inv": ["lure_SlateFin"]}'
          spend Basic|Premium AMOUNT
          buy ITEM [COUNT] [--answer yes|no] [--store=ok|cancel|fail|none|die]
                                     an entry of the shop: prints the outcome, the price paid and both balances
          sync --cloud DIR [--account ACCOUNT] [--keep local|remote]
                                     exchange the save with a folder that stands for the cloud
          export [--server URL]      put a copy of the save with the server, and print its recovery link
          open LINK [--server URL]   open a recovery link
          restore [FILE]             list the old saves, or put one in place of the game

        All but dump, export and the list wait until the game and other commands have left the data folder.
        """;

    static readonly Option<string?> Name = Option.Text("--name", "NAME"),
        LastLocation = Option.Text("--last-location", "ID"),
        Keep = Option.Text("--keep", "local|remote");

    /// <summary>
    /// The options listed after rest are those of the one command; the session itself adds the data
    /// folder, the cloud folder and the date.
    /// </summary>
    public static int Run(string[] args) =>
        args switch
        {
            ["new", .. var rest] => New(new(rest, Name, LocalAccounts.Account, LastLocation)),
            ["dump", .. var rest] => Dump(new(rest)),
            ["rewards", .. var rest] => Rewards(new(rest)),
            ["profile", .. var rest] => Profile(new(rest)),
            ["award", .. var rest] => Award(new(rest)),
            ["spend", .. var rest] => Spend(new(rest)),
            ["buy", .. var rest] => BuyCommand.Run(new(rest, BuyCommand.Answer, LocalStore.Answer)),
            ["sync", .. var rest] => Sync(new(rest, LocalAccounts.Account, Keep)),
            ["export", .. var rest] => Export(new(rest, ServerConnection.Server)),
            ["open", .. var rest] => OpenLink(new(rest, ServerConnection.Server)),
            ["restore", .. var rest] => Restore(new(rest)),
            _ => throw new UsageException(Usage),
        };

    /// <summary>
    /// The new game must become the manager's current one before it is filled in, because
    /// session.Save stores whatever the manager holds.
    /// </summary>
    static int New(SaveSession session)
    {
        session.Open();
        var game = SaveGame.CreateNew();
        session.Manager.Account.SignOutAndResetGame(game);
        // If the manager still holds another game after the reset, the command ends with exit code
        // 1 and changes nothing further.
        if (session.Game != game)
            return session.Close(1);
        game.Tutorials.SkipTutorials();
        game.GameData.Player.PlayerName = session.Get(Name) ?? "";
        if (session.Get(LastLocation) is { } location)
            SetLastLocation(game.PreferencesData, location);
        if (session.Get(LocalAccounts.Account) != null)
            session.SignIn();
        session.Save();
        return session.Close();
    }

    /// <summary>
    /// Locations are looked up before lakes, so an ID found in both would count as a location. An
    /// unknown ID throws before New reaches its save.
    /// </summary>
    static void SetLastLocation(PreferencesData preferences, string id)
    {
        var type =
            VeveduZoz.Instance.LakeLocations.Get(id) != null ? PreferencesData.SceneType.Location
            : VeveduZoz.Instance.Lakes.Get(id) != null ? PreferencesData.SceneType.LakeMap
            : throw new UsageException($"There is no lake or location \"{id}\".");
        (preferences.LastLocation, preferences.LastLocationType) = (id, type);
    }

    static int Dump(SaveSession session)
    {
        var game = session.Arguments switch
        {
            [] => session.Read(),
            [var file] => session.Read(file),
            _ => throw new UsageException("./tool save dump [FILE]"),
        };
        // A game that has never been stored has no metadata of its own, so new metadata is made
        // for it.
        var data = new MainData(game, game.LastSaveData?.Metadata.Record ?? SaveRecords.NewMetadata());
        // Each part holds JSON as bytes. It is parsed again so that the parts nest as objects in
        // the output, not as quoted strings. The balances come from the game's purses and are
        // added for the reader.
        var whole = new ObjectDictionary
        {
            ["Preferences"] = Parse(data.Preferences.Bytes),
            ["Metadata"] = Parse(data.Metadata.Bytes),
            ["Identity"] = Parse(data.Identity.Bytes),
            ["Game"] = Parse(data.Game.Bytes),
            ["Transactions"] = Parse(data.Transactions.Bytes),
            ["balances"] = Balances(game),
        };
        StandardStreams.WriteText(whole.ToJson(prettyPrint: true));
        return 0;

        static ObjectDictionary? Parse(byte[] json) => Json.ParseObject(Encoding.UTF8.GetString(json));
    }

    /// <summary>
    /// Lists the rewards and badge counts from the opened game without claiming anything or calling
    /// session.Save.
    /// </summary>
    static int Rewards(SaveSession session)
    {
        session.Open();
        var game = session.Game;
        foreach (var reward in RewardChest.List(game))
        {
            // Empty parts are left out, so that no stray commas appear between the others.
            var text = string.Join(", ", new[] { reward.Title, reward.Location, reward.Description }.Where(static part => part != ""));
            var claimable = reward.CanClaim ? "claimable" : "not claimable";
            Console.WriteLine(
                $"{reward.Date:yyyy-MM-dd HH:mm}  {reward.Kind, -11}  {text}  {reward.Award?.ToString() ?? "-"}  {claimable}"
            );
        }
        Console.WriteLine(
            $"Badges: rewards {ClaimDialog.AwardCount(game, includeTournaments: true)}, fish {ClaimDialog.TidehaulCount(game)}, achievements {ClaimDialog.AchievementCount(game)}"
        );
        return session.Close();
    }

    static int Profile(SaveSession session)
    {
        session.Open();
        StandardStreams.WriteText(session.Game.TeamPlay.Profile.CreateProfileData());
        return session.Close();
    }

    static ObjectDictionary Balances(SaveGame game)
    {
        var balances = new ObjectDictionary();
        foreach (var (type, purse) in game.Currency.Currencies)
            balances[type.ToString()] = purse.Balance;
        return balances;
    }

    static int Award(SaveSession session)
    {
        // The JSON is checked before the session is opened, so a mistyped argument does not wait
        // for the folder's lock.
        if (session.Arguments is not [var json] || Json.ParseObject(json) is not { } awards)
            throw new UsageException("""./tool save award '{"Basic": 10}'""");
        session.Open();
        var award = AwardDataParser.Instance.ConstructFromDictionary(awards, null)!;
        if (!award.ContentsExist())
            throw new UsageException($"There is nothing to award in {json}");
        // A refused award throws here, before SaveAndShow, so the game is not saved for it.
        if (!award.ApplyAwards(session.Game, "tool"))
            throw new UsageException("This game has no use for the award, so nothing of it was given.");
        return SaveAndShow(session);
    }

    static int Spend(SaveSession session)
    {
        // The amount must be an int and the name a known currency; otherwise the usage is shown
        // and nothing is opened.
        if (
            session.Arguments is not [var name, var number]
            || !int.TryParse(number, CultureInfo.InvariantCulture, out var amount)
            || AwardDataParser.GetCurrencyTypeFromString(name) is not { } type
        )
            throw new UsageException("./tool save spend Basic|Premium AMOUNT");
        session.Open();
        // Spend returns false when the purse does not cover the amount. The message then names the
        // balance, and the save below is not reached.
        if (!session.Game.Currency.GetCurrency(type).Spend(amount, "tool"))
            throw new UsageException($"There are only {session.Game.Currency.GetCurrency(type).Balance} {type}.");
        return SaveAndShow(session);
    }

    /// <summary>
    /// The common end of award and spend. Save throws on an error, so the balances are printed only
    /// after it has gone through.
    /// </summary>
    static int SaveAndShow(SaveSession session)
    {
        session.Save();
        Console.WriteLine(Balances(session.Game).ToJson());
        return session.Close();
    }

    /// <summary>
    /// Signs in, exchanges the save with the cloud folder, settles a conflict if there is one, and
    /// then sends the merged game. Without --keep a conflict is only shown, and the exit code is 1.
    /// </summary>
    static int Sync(SaveSession session)
    {
        if (session.Get(FolderCloud.Folder) == null)
            throw new UsageException("Which folder stands for the cloud? --cloud DIR");
        var keep = session.Get(Keep);
        if (keep is not (null or "local" or "remote"))
            throw new UsageException("--keep local or --keep remote");
        session.Open();
        SaveConflict? conflict = null;
        // The handler must be in place before the sign-in, since that already begins a sync, which
        // may find the conflict. It only notes the conflict, and the code below decides.
        session.Manager.Conflicts.PresentConflict = shown => conflict = shown;
        session.SignIn();
        // Nothing is stored where the sync that the sign-in has begun was quick to fetch another game.
        session.Manager.SaveData(synchronize: false);
        var result = session.Synchronize();
        if (conflict != null)
        {
            Show("local", conflict.Local);
            Show("remote", conflict.Remote);
            if (keep == null)
            {
                Console.WriteLine("The game went on here and elsewhere. Choose one with --keep local or --keep remote.");
                return session.Close(1);
            }
            // Stays null until the listener has been called, which is what the wait checks. The
            // answer then replaces the result of the first exchange, so that the test below judges
            // the resolved state.
            AbstractSaveManager.SyncResult? resolved = null;
            session.Manager.Conflicts.Resolve(keep == "remote", conflict.Key, manualResolution: true, how => resolved = how);
            SaveSession.Until(() => resolved != null);
            result = resolved!.Value;
        }
        if (result != AbstractSaveManager.SyncResult.Success)
            throw new IOException($"The save was not synchronised ({result}).");
        // The joined game is new to the cloud, and must be stored there.
        if (session.Manager.SaveData(synchronize: false) == AbstractSaveManager.SaveResult.Success)
            result = session.Synchronize();
        // The first exchange has succeeded by now, so a failure of this second one is only
        // reported, and the exit code stays 0.
        Console.WriteLine(
            result == AbstractSaveManager.SyncResult.Success ? "Synchronised." : $"Only the merged game is still to be sent ({result})."
        );
        return session.Close();
    }

    /// <summary>
    /// Prints one save as a line. The side is padded to 8 characters; ListOldSaves passes a quoted
    /// file name instead, which is usually longer and so brings its own two spaces.
    /// </summary>
    static void Show(string side, MainData data)
    {
        var summary = SaveSummary.Of(data);
        var name = data.Game.Record.Player.PlayerName is { Length: > 0 } given ? $"{given}, " : "";
        Console.WriteLine(
            $"{side, -8}{name}level {summary.Level}, {summary.Currency}, saved {summary.SavedDate} on {summary.DeviceName} ({data.Metadata.Record.SavingDeviceID})"
        );
    }

    static int Export(SaveSession session)
    {
        // Read takes no lock, so the game may be running. A game that was never stored, or that
        // holds nothing of note, is refused before the server is contacted.
        if (session.Read() is not { LastSaveData: { } stored } game || !game.HasNontrivialData())
            throw new UsageException("There is no game worth keeping.");
        ServerConnection.Connect(new Options().With(ServerConnection.Server, session.Get(ServerConnection.Server)));
        // The upload names the owner of the current game, whose older copies it may push out.
        SaveGameExtensions.CurrentSaveGame = game;
        (string? Key, GameDataTransfer.Error Error)? answer = null;
        GameDataTransfer.Instance.Upload(
            Encoding.UTF8.GetBytes(SaveRecords.Write(stored)),
            [GameDataTransfer.DontReplaceDataKey],
            (key, error) => answer = (key, error)
        );
        SaveSession.Until(() => answer != null);
        var key = answer!.Value.Key ?? throw new IOException(answer.Value.Error.Detail ?? "The server names no key.");
        Console.WriteLine(RecoveryManager.RecoveryURLPrefix + key);
        return 0;
    }

    static int OpenLink(SaveSession session)
    {
        if (session is not { Arguments: [var link] } || !link.StartsWith(RecoveryManager.RecoveryURLPrefix, StringComparison.Ordinal))
            throw new UsageException($"./tool save open {RecoveryManager.RecoveryURLPrefix}KEY [--server URL]");
        // The link is handed over as if it had launched the game, and RecoveryManager.Start then
        // acts on it.
        session.Open(link);
        // The current game is noted before the recovery starts, because a different game in its
        // place is the sign of success. An alert with a button ends the wait as well.
        var before = session.Game;
        RecoveryManager.Start();
        SaveSession.Until(() => session.Game != before || session.WasAlerted);
        return TellIfReplaced(session, before);
    }

    static int Restore(SaveSession session)
    {
        // The folder is chosen first because the list needs it too, though it never opens the
        // session and so takes no lock.
        session.ChooseDataFolder();
        if (session.Arguments is not [var name])
            return session.Arguments.Count == 0 ? ListOldSaves() : throw new UsageException("./tool save restore [FILE]");
        // An existing path is taken as it is; any other name is looked for among the old saves.
        // The text is read before the session opens, so a missing file throws without locking
        // anything.
        var record = File.ReadAllText(File.Exists(name) ? name : Path.Combine(SaveCopies.Folder, name));
        session.Open();
        var before = session.Game;
        // The pattern matches only a real error. With none, the load may still finish some frames
        // later, hence the wait below.
        if (session.Manager.LoadRecoveryData(record, forSupport: true) is { Code: not ErrorCode.NoError } error)
            throw new UsageException(
                error.Code == ErrorCode.InvalidUser ? error.ExplainOwner() : $"{name} cannot be read ({error.Code.ToUserFriendlyString()})."
            );
        SaveSession.Until(() => session.Game != before || session.WasAlerted);
        return TellIfReplaced(session, before);
    }

    static int ListOldSaves()
    {
        string[] files = Directory.Exists(SaveCopies.Folder) ? Directory.GetFiles(SaveCopies.Folder, "*.txt") : [];
        Console.WriteLine(files.Length > 0 ? $"In {SaveCopies.Folder}:" : "There are no old saves.");
        // Files that cannot be read as a save are left out of the list without a message.
        foreach (var file in files.Order(StringComparer.Ordinal))
            if (SaveRecords.Read(File.ReadAllText(file), out MainData? data).Code == ErrorCode.NoError)
                Show($"\"{Path.GetFileName(file)}\"  ", data!);
        return 0;
    }

    /// <summary>
    /// Ends open and restore alike: exit code 0 when another game has taken the place of the old
    /// one, and 1 when an alert ended the wait instead.
    /// </summary>
    static int TellIfReplaced(SaveSession session, SaveGame before)
    {
        if (session.Game != before)
            Console.WriteLine($"The game was replaced. The old one lies in {SaveCopies.Folder}");
        return session.Close(session.Game != before ? 0 : 1);
    }
}
