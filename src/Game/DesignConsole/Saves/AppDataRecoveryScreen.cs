/*
 * Lets support staff repair a player's save without touching the running game until they ask for
 * it. A record comes from the server or from the local game, passes through `Decode` and becomes
 * `loaded`, whose detached game the controls then edit. `RecordOf` turns that game back into a
 * record, for playing here or for uploading after `ReviewScreen` has compared it with the record
 * as it came. `status` carries the outcome of the latest load to the page, and a download reports
 * there too when it fails.
 */
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;
using Encoding = System.Text.Encoding;

namespace Halvik;

/// <summary>
/// Mends a player's save: fetch it by its key, edit it as a detached game, read over the changes, and send it back or play it here.
/// </summary>
public sealed class AppDataRecoveryScreen
{
    /// <summary>
    /// The key of a correcting entry among the player's tournament points; see `SetPoints`.
    /// </summary>
    const string SupportTournamentPointsID = "support",
        SupportDeviceName = "Mortvale Software Support";

    /// <summary>A detached game, and the record as it came.</summary>
    sealed record LoadedSave(MainData Data, SaveGame Game, string Record);

    /// <summary>The save that was fetched, which stays when the page is closed.</summary>
    static LoadedSave? loaded;

    /// <summary>
    /// Belongs to one game and is made anew when another is loaded.
    /// </summary>
    BalanceFields? balances;
    /// <summary>
    /// Since `loaded` outlives the page, a reopened page starts with the summary of the save still
    /// held.
    /// </summary>
    string key = "",
        status = loaded == null ? "Load data to begin." : Summary(loaded.Data);
    bool allowInconsistentData;

    /// <summary>
    /// `loaded` is static and would otherwise be carried over, so its clearing is registered once
    /// for the whole type.
    /// </summary>
    static AppDataRecoveryScreen() => FreshStart.Add(static () => loaded = null);

    AppDataRecoveryScreen() { }

    public static DesignConsoleScreen Create() => new("Data Recovery", new AppDataRecoveryScreen().Draw);

    void Draw(Form form, DesignConsoleDisplayer console)
    {
        form.Field("Key", ref key);
        form.Toggle("Allow inconsistent data", ref allowInconsistentData);
        form.Button("Download data for above key", () => Download(LoadData));
        form.Button("Apply login identity from above key", LoadLoginData);
        // Even the local game goes through a written record, so that edits are made to a detached
        // copy.
        form.Button("Load data from local game", () => LoadData(RecordOf(HalvikSaveManager.Instance!.CurrentSaveGame)));
        form.Text(Text.AsWritten(status));
        // Everything below needs a loaded save. The captured `game` and `save` stay with the links
        // made here, even if another save is loaded later.
        if (loaded is not { Game: var game } save)
            return;
        console.Link("Browse All Data...", () => BrowseDataScreens.BrowseDataScreen(game));
        form.Button("Load data into game", () => LoadDataIntoGame(game));
        console.Link("Upload...", () => ReviewScreen(save));
        if (balances?.Save != game)
            balances = new(game);
        balances.AddDefaultCurrencyControls(form);
        form.Text("<b>Inventory</b>");
        console.Link("Adjust Inventory", () => WalletScreens.DesignConsoleBrowseInventoryDataScreen(game));
        form.Text("<b>Player</b>");
        var player = game.GameData.Player;
        form.NumberField("Level", player.Level, level => SetLevel(player, level));
        form.NumberField("Tournament Points", player.GetLakeTournamentPoints(null), 0, int.MaxValue, points => SetPoints(player, points));
    }

    /// <summary>Sets the player's level without giving the awards of the levels between.</summary>
    static void SetLevel(PlayerData player, int level) =>
        (player.LastLevelUpDisplayed, player.LastLevelUpAwarded, player.Prestor) = (
            level,
            level,
            PrestorCalculator.TotalPrestorForLevel(level)
        );

    /// <summary>
    /// Reaches the wanted total with one correcting entry and leaves the others alone. If those add
    /// up to 300, a total of 500 stores 200, a total of 100 stores -200, and 300 stores nothing.
    /// </summary>
    static void SetPoints(PlayerData player, int points)
    {
        // The old correction must go before the total is read. With 300 elsewhere and 200 here,
        // asking for 600 would otherwise find 100 missing and store that over the 200, making 400.
        player.LakeTournamentPoints.Remove(SupportTournamentPointsID);
        if (points - player.GetLakeTournamentPoints(null) is not 0 and var missing)
            player.LakeTournamentPoints[SupportTournamentPointsID] = missing;
    }

    void Download(Action<string> arrived) =>
        GameDataTransfer.Instance.TransferFromServer(
            key,
            (bytes, error) =>
            {
                // Missing bytes mean failure. The status then shows the error and `arrived` isn't
                // called.
                if (bytes == null)
                    status = $"Error loading data: {error.Detail}";
                else
                    arrived(Encoding.UTF8.GetString(bytes));
            }
        );

    /// <summary>
    /// A record that can't be read leaves the earlier save in place; only the status changes.
    /// </summary>
    void LoadData(string record)
    {
        if (Decode(record) is { } data)
            loaded = new(data, new(data), record);
    }

    void LoadLoginData()
    {
        // Checked before the download, because `ApplyIdentity` relies on a loaded game.
        if (loaded == null)
            status = "Load a game first";
        else
            Download(ApplyIdentity);
    }

    void ApplyIdentity(string record)
    {
        if (Decode(record) is not { } other)
            return;
        // Refused before copying, so a save without a login can't blank the identity of the loaded
        // one.
        if (string.IsNullOrEmpty(other.Identity.Record?.ID))
        {
            status = "That save has no login identity";
            return;
        }
        loaded!.Game.Identity.CopyFrom(other.Identity.Record);
        // Replaces the summary of the other save, which `Decode` has just put into the status.
        status = $"Applied identity\n{Summary(loaded.Data)}";
    }

    /// <summary>
    /// Sets the status whether or not reading succeeds, so callers need only stop on null. The
    /// toggle on the page decides whether inconsistent data is accepted.
    /// </summary>
    MainData? Decode(string record)
    {
        var error = SaveRecords.Read(record, out MainData? data, allowInconsistentData);
        status =
            data == null
                ? $"Downloaded data ({record.Length} bytes) has error: {error.Code}"
                : $"Downloaded {record.Length} bytes. \n{Summary(data)}";
        return data;
    }

    static string Summary(MainData data)
    {
        var about = data.Metadata.Record;
        var version = about.AppVersion;
        // The version packs three parts into one number, two digits for each of the last two:
        // 31205 is shown as 3.12.5.
        return $"Date Saved: {about.SaveDate:g}\nApp Version: {version / 10000}.{version / 100 % 100}.{version % 100}\n"
            + $"Device Name: {about.SavingDeviceName}\nIdentity: {data.Identity.Record}"
            + (
                version < SaveRecords.MinAppVersion
                    ? "\n****IMPORTANT****:\n USER WILL BE REQUIRED TO UPGRADE UPON LOADING RECOVERY DATA."
                    : ""
            );
    }

    /// <summary>
    /// Gives the record new metadata under the support name, so the saving device of the source is
    /// not kept. A local game loaded into this page shows that name too.
    /// </summary>
    static string RecordOf(SaveGame game)
    {
        var metadata = SaveRecords.NewMetadata();
        metadata.SavingDeviceName = SupportDeviceName;
        return SaveRecords.Write(new MainData(game, metadata));
    }

    void LoadDataIntoGame(SaveGame game)
    {
        var error = HalvikSaveManager.Instance!.LoadRecoveryData(RecordOf(game), forSupport: true);
        // Only a failure changes the status; after success the earlier text stays.
        if (error.Code != ErrorCode.NoError)
            EngineLog.Write(LogLevel.Error, status = $"Error loading data into game: {error.Code}");
    }

    static DesignConsoleScreen ReviewScreen(LoadedSave save)
    {
        // Inconsistent data is let through whatever the toggle says now, since the record may have
        // been loaded with it on.
        SaveRecords.Read(save.Record, out var original, allowInconsistentData: true);
        List<Difference> differences = [];
        // Compared once, when the page is opened. Later edits show up only after opening it again.
        save.Game.CollectDifferences(new(original!), differences, new());
        // A counter that was moved and moved back is 0 where the record had none, which is no difference.
        differences.RemoveAll(static change =>
            change is { OriginalValue: "null", NewValue: "0" } && change.Path.StartsWith("Game.Currency.")
        );
        return new(
            "Review Changes",
            (form, console) =>
            {
                foreach (var change in differences)
                {
                    // A missing side decides the heading: "null" to "5" is ADDED, "5" to "null" is
                    // DELETED, and "5" to "6" is CHANGED.
                    var (path, old, now) = (change.Path, Present(change.OriginalValue), Present(change.NewValue));
                    form.Text($"<b>{(now == null ? "DELETED" : old == null ? "ADDED" : "CHANGED")}</b> {Text.AsWritten(path)}");
                    if (old != null)
                        form.Text(Text.AsWritten($"Old Value: {old}"));
                    if (now != null)
                        form.Text(Text.AsWritten($"New Value: {now}"));
                    form.Text("");
                }
                // Creating the upload page starts the transfer, so it is made only on the press
                // and not for each drawing.
                if (form.Button("Upload Modified Data Now"))
                    console.ReplaceScreen(UploadScreen(save.Game));
            }
        );
    }

    /// <summary>The text of one side; null when it has no value, which a difference writes as "null".</summary>
    static string? Present(string? value) => value == "null" ? null : value;

    /// <summary>
    /// Sends the game as soon as it is called, then returns a page that shows `result`. The
    /// callback changes that shared variable, so a later drawing shows the outcome: the error's
    /// detail, or its type when the detail is empty.
    /// </summary>
    static DesignConsoleScreen UploadScreen(SaveGame game)
    {
        var result = "Uploading...";
        GameDataTransfer.Instance.TransferToServer(
            Encoding.UTF8.GetBytes(RecordOf(game)),
            dontReplaceData: true,
            shortExpirationDate: true,
            sendRecoveryLink: true,
            error =>
                result =
                    error == GameDataTransfer.Error.NoError ? "Upload Completed."
                    : string.IsNullOrEmpty(error.Detail) ? $"{error.ErrorType}"
                    : error.Detail
        );
        return new("Upload Game Data", (form, _) => form.Text(Text.AsWritten(result)));
    }
}
