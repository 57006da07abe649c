/*
 * Gathers the key-value pairs that go with a backend request and keeps the user id and
 * configuration id between runs. The first use of `Instance` loads the two ids from a checked file
 * and begins listening to session replies, which update and save them. `GetParametersForServer`
 * joins the common pairs, those of the request type and the custom ones, in that order, so a later
 * pair replaces an earlier one of the same key. It needs the backend client to exist, because app
 * and device details come from its instance manager.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

public enum RequestType
{
    SessionControl = 0,
    ContentList = 1,
    GameDataTransfer = 2,
}

/// <summary>
/// `Name` sends the lower-cased member name, `Whale` as "whale", so renaming a member changes the
/// request. `None` is left out.
/// </summary>
public enum UserSizeCategory
{
    None = 0,
    Minnow = 1,
    Fish = 2,
    Whale = 3,
}

/// <summary>
/// What every backend request says about the player and the installation, and the two ids that the backend hands out. Main thread.
/// </summary>
public sealed class RequestParameters
{
    public const string OrvaneIDChangedNotification = "OrvaneIDChanged";
    const string Tag = "RequestParameters";

    static RequestParameters? instance;
    readonly StateFile file = new("RequestParameters.mvd");
    IDictionary<string, string>? customParams;

    static RequestParameters() => FreshStart.Add(static () => instance = null);

    RequestParameters()
    {
        // This must come before `Load`: a loaded id posts a notification, and a listener that asks
        // for `Instance` meanwhile would otherwise build a second object.
        instance = this;
        Load();
        NotificationCenter.DefaultCenter.AddObserver(ServerResponse, Orvane.SessionControlResponseNotification);
    }

    public static RequestParameters Instance => instance ?? new();

    /// <summary>The player's id at the backend; 0 until one is assigned.</summary>
    public ulong UserID
    {
        get;
        set
        {
            // The comparison comes before the assignment and the notification after it, so
            // listeners read the new id and hear nothing when a reply repeats the known one. The
            // evaluator variable is set in either case.
            var changed = field != value;
            field = value;
            EvaluatorVariables.Instance["UserID"] = value;
            if (changed)
                NotificationCenter.DefaultCenter.PostNotification(OrvaneIDChangedNotification, this);
        }
    }

    public long AppConfigID { get; private set; }
    public string? UserCategory { get; set; }
    public UserSizeCategory IAPCategory { get; set; }
    public UserSizeCategory OfferwallCategory { get; set; }
    public UserSizeCategory AdCategory { get; set; }
    public UserSizeCategory SocialCategory { get; set; }
    /// <summary>
    /// Null until a balance change is reported, and then left out of the request; a balance of 0 is
    /// sent.
    /// </summary>
    public int? PrimaryCurrencyLevel { get; private set; }
    public int? SecondaryCurrencyLevel { get; private set; }

    /// <summary>Whether the European consent rules hold, under which a report names no device and no login.</summary>
    public bool IsEeaUser { get; set; }

    /// <summary>
    /// `amount` is the whole balance after the change and replaces the level; `delta` is not used.
    /// </summary>
    public void UpdatePrimaryValue(int delta, int amount) => PrimaryCurrencyLevel = amount;

    public void UpdateSecondaryValue(int delta, int amount) => SecondaryCurrencyLevel = amount;

    /// <summary>Sets further parameters. The first map is used itself, later ones are copied into it.</summary>
    public void SetParameters(IDictionary<string, string>? parameters)
    {
        // As the first map is kept by reference, `SetParameter` writes into the caller's map, and
        // the caller's later changes reach the requests. The array copy below keeps the loop off a
        // live map, in case the same one is passed again.
        if (customParams == null)
            customParams = parameters;
        else
            foreach (var (key, value) in parameters?.ToArray() ?? [])
                customParams[key] = value;
    }

    public void SetParameter(string key, string value) => (customParams ??= new OrderedDictionary<string, string>())[key] = value;

    /// <summary>Forgets the ids: a fresh set becomes `Instance`.</summary>
    public void ResetData()
    {
        // The file has to go first, since the new object loads it in its constructor. Removing the
        // observer keeps the old object from answering replies and saving beside the new one.
        // Categories, levels and custom parameters start empty too.
        DeleteFile();
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        _ = new RequestParameters();
    }

    public void WriteParametersToStream(ExtendedDataOutputStream output, RequestType requestType) =>
        output.WritePairs(GetParametersForServer(requestType));

    public OrderedDictionary<string, string> GetParametersForServer(RequestType requestType)
    {
        var pairs = new OrderedDictionary<string, string>();
        if (Orvane.Instance?.GetAppInstanceManager() is not { AppVariation.AppName: not null } manager)
        {
            Log.TagW(Tag, "AppVariation not initialized before trying to add parameters. Not adding any parameters for server.");
            return pairs;
        }
        // A content list adds nothing of its own. A game data transfer names the login while there
        // is no user id to tell the player by.
        var own = requestType switch
        {
            RequestType.SessionControl => SessionPairs(),
            RequestType.GameDataTransfer when UserID == 0 => [("loginID", LoginID)],
            _ => [],
        };
        // Null values are dropped here, which is how the helpers leave a pair out. Booleans are
        // spelled out because `Convert.ToString` would give "True", and the invariant culture
        // keeps numbers independent of the device's language.
        foreach (var (key, value) in CommonPairs(manager).Concat(own))
            if (value != null)
                pairs[key] = value is bool flag ? (flag ? "true" : "false") : Convert.ToString(value, CultureInfo.InvariantCulture)!;
        // Custom parameters come last and win: a custom "build" replaces the variation's.
        foreach (var (key, value) in customParams?.ToArray() ?? [])
            pairs[key] = value;
        return pairs;
    }

    /// <summary>The pairs of every request; one without a value is left out.</summary>
    (string Key, object? Value)[] CommonPairs(AppInstanceManager manager)
    {
        var (variation, app) = (manager.AppVariation, manager.GetCurrentAppInstance());
        return
        [
            ("testDevice", Unless(false, TestDevice.IsTestDevice())),
            ("contentUseHttps", true),
            ("userID", Unless(0ul, UserID)),
            ("optout", DeviceUID.GetCachedDeviceUID().OptedOut),
            ("userCategory", Unless("", UserCategory)),
            ("appInstanceID", Unless(0ul, app.GetAppInstanceID())),
            ("appID", variation.AppName),
            ("build", variation.Build),
            ("store", variation.Store.GetStoreName()),
            ("version", app.VersionName),
            ("deviceType", app.DeviceType),
            ("osVersion", app.OsVersionName),
            ("screenWidth", app.ScreenWidth),
            ("screenHeight", app.ScreenHeight),
            ("deviceWidth", app.DeviceWidth),
            ("deviceHeight", app.DeviceHeight),
            ("appConfigID", Unless(0L, AppConfigID)),
            ("test_config_mode", Unless(false, manager.TestConfigMode)),
        ];
    }

    (string Key, object? Value)[] SessionPairs() =>
        [
            .. IsEeaUser ? [] : PersonalPairs(),
            ("iapCategory", Name(IAPCategory)),
            ("offerwallCategory", Name(OfferwallCategory)),
            ("adCategory", Name(AdCategory)),
            ("socialCategory", Name(SocialCategory)),
            ("primaryCurrencyLevel", PrimaryCurrencyLevel),
            ("secondaryCurrencyLevel", SecondaryCurrencyLevel),
            ("needAppConfig", true),
        ];

    /// <summary>
    /// Used for session requests of players outside the consent rules. Device ids that are empty, a
    /// missing login and a save backing that cannot sync each yield null and so no pair.
    /// </summary>
    static (string Key, object? Value)[] PersonalPairs() =>
        [
            .. DeviceUID.GetAllDeviceIDs().Select(id => (id.Key, Unless("", id.Value))),
            ("loginID", LoginID),
            (
                "cognitoID",
                AbstractSaveManager.AbstractInstance?.Backing is CognitoEngineSaveBacking { CanSync: true } cloud
                    ? cloud.CognitoIdentityID
                    : null
            ),
        ];

    static string? LoginID =>
        SaveGameExtensions.CurrentSaveGame?.Identity is { ID.Length: > 0 } identity ? $"{identity.Provider}:{identity.ID}" : null;

    /// <summary>
    /// Turns the value that means "nothing" into null: user id 0 disappears, 12 stays. A null value
    /// stays null.
    /// </summary>
    static object? Unless<T>(T nothing, T value) => Equals(value, nothing) ? null : value;

    static string? Name(UserSizeCategory category) => category == UserSizeCategory.None ? null : category.ToString().ToLowerInvariant();

    void ServerResponse(Notification note)
    {
        var (userID, appInstanceID, configID) = Orvane.IDsOf(note);
        // The configuration id is taken even from a reply without a user id, and before `UserID`
        // is set, so listeners to the id change already see it.
        if (configID != 0)
            AppConfigID = configID;
        if (userID == 0)
            return;
        UserID = userID;
        // A reply without an instance id or configuration id updates memory but not the file.
        if (configID != 0 && appInstanceID != 0)
            Save();
    }

    /// <summary>
    /// `Load` reads the fields in this order and passes them through here again for the check, so
    /// both places must change together.
    /// </summary>
    static byte[] Fields(ulong userID, long configID) =>
        OrvaneWire.Write(output =>
        {
            output.WriteUnsignedLong(userID);
            output.WriteUnsignedInt(configID);
        });

    void Save()
    {
        try
        {
            // A failed write is only logged; the ids stay in memory, and the next complete reply
            // tries again.
            file.WriteChecked(Fields(UserID, AppConfigID));
        }
        catch (Exception e) when (StateFile.IsFailure(e))
        {
            Log.E(e.Message);
        }
    }

    void Load()
    {
        if (!file.Exists)
        {
            Log.TagD(Tag, "Persistent file not found at path " + file.Path);
            return;
        }
        try
        {
            var input = new ExtendedDataInputStream(file.Read());
            // A file of another version is ignored but kept, whereas a failed check or read ends
            // in `DeleteFile` below.
            if (input.ReadInt() is not StateFile.DataVersion and var version)
            {
                Log.E("Invalid RequestParameters data version: " + version);
                return;
            }
            var (userID, configID) = (input.ReadUnsignedLong(), input.ReadUnsignedInt());
            if (input.ReadLong() == StateFile.CheckValue(Fields(userID, configID)))
            {
                (UserID, AppConfigID) = (userID, configID);
                return;
            }
            Log.E("checksum failed for RequestParameters");
        }
        catch (Exception e) when (StateFile.IsFailure(e))
        {
            Log.TagE(Tag, "Unable to read info from file", e);
        }
        DeleteFile();
    }

    void DeleteFile()
    {
        try
        {
            // `File.Delete` accepts a missing file, so `ResetData` needs no check first.
            File.Delete(file.Path);
        }
        catch (Exception e) when (StateFile.IsFailure(e))
        {
            Log.TagE(Tag, "Failed to delete file at path " + file.Path);
        }
    }
}
