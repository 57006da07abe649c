/*
 * Decides at start whether the saved installation id still applies, and later takes over the one
 * that the backend hands out. The constructor compares the stored instance with the one that the
 * lifecycle handler describes, then listens to session replies. `ServerResponse` fills in a
 * missing id and writes the file. Loading and saving share `Fields`, so both sides compute the
 * check value over the same layout.
 */
using Vantor.Engine;
using Vantor.Orvane.Version;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>Keeps the installation's id from start to start, for as long as version, device and screen stay the same.</summary>
public sealed class AppInstanceManager
{
    const string Tag = "AppInstanceManager",
        ChecksumFailed = "Checksum failed for AppInstanceManager";

    readonly StateFile file = new("appInstanceManager.mvd");
    readonly AppInstance currentAppInstance;

    public AppInstanceManager(string? appID, string buildType, AppStore storeType, short appVariationID, LifecycleHandler lifecycleHandler)
    {
        AppVariation = new(appID, buildType, storeType, appVariationID);
        var current = lifecycleHandler.GetCurrentAppInstance();
        // A stored instance that differs in more than its id gives way to the fresh one; its file
        // stays until a complete reply overwrites it.
        currentAppInstance = Load() is { } stored && stored.EqualsExceptForAppInstanceID(current) ? stored : current;
        NotificationCenter.DefaultCenter.AddObserver(ServerResponse, Orvane.SessionControlResponseNotification);
    }

    public AppVariation AppVariation { get; }

    /// <summary>Whether the backend is asked for the configuration that is under test.</summary>
    public bool TestConfigMode { get; set; }

    public AppInstance GetCurrentAppInstance() => currentAppInstance;

    public ulong GetCurrentAppInstanceID() => currentAppInstance.GetAppInstanceID();

    static byte[] Fields(AppInstance instance) => OrvaneWire.Write(output => instance.Write(output, includeAppInstanceID: true));

    AppInstance? Load()
    {
        if (!file.Exists)
            return null;
        try
        {
            var input = new ExtendedDataInputStream(file.Read());
            if (input.ReadInt() is not StateFile.DataVersion and var version)
            {
                Log.E("Invalid AppInstanceManager data version: " + version);
                return null;
            }
            var stored = AppInstance.Read(input);
            // The check value is computed from the parsed instance, written out again, not from
            // the raw bytes. `AppInstance.Read` and `Write` must therefore agree on the fields and
            // their order, or a sound file is rejected.
            var (saved, computed) = (input.ReadLong(), StateFile.CheckValue(Fields(stored)));
            if (saved == computed)
                return stored;
            ReportDamage(saved, computed);
        }
        catch (Exception e) when (StateFile.IsFailure(e) || e is ArgumentException)
        {
            Log.TagE(Tag, "Unable to read info from file", e);
        }
        return null;
    }

    static void ReportDamage(long saved, long computed)
    {
        Log.E(ChecksumFailed);
        Log.CrashlyticsLog(
            $"Saved info value: {saved}. Current checksum value: {computed}. "
                + $"First app session for this version: {UpdateManager.Instance.IsFirstLaunchThisVersion}. "
                + $"First app session ever: {UpdateManager.Instance.IsFirstAppLaunch}."
        );
        EngineLog.Assert(false, ChecksumFailed);
    }

    void ServerResponse(Notification note)
    {
        var (userID, appInstanceID, configID) = Orvane.IDsOf(note);
        // An id is taken while the present one is 0; after that, a different id in a reply is
        // ignored.
        if (GetCurrentAppInstanceID() == 0)
            currentAppInstance.SetAppInstanceID(appInstanceID);
        // Writing needs all three ids. A reply with user 7 and instance 9 but no configuration
        // sets 9 in memory and leaves the file alone.
        if (userID == 0 || appInstanceID == 0 || configID == 0)
            return;
        try
        {
            file.WriteChecked(Fields(currentAppInstance));
        }
        catch (Exception e) when (StateFile.IsFailure(e))
        {
            Log.E("Error while saving AppInstanceManager: " + e);
        }
    }
}
