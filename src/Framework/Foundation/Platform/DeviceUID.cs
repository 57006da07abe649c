using System.Diagnostics.CodeAnalysis;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>What servers know this device by. Any thread may ask.</summary>
public sealed record DeviceUID(string ID, bool OptedOut = false, bool UsingAdvertisingID = false)
{
    static MainThreadValue<DeviceUID> cachedDeviceUID = NewCache();

    static DeviceUID() => FreshStart.Add(static () => cachedDeviceUID = NewCache());

    static MainThreadValue<DeviceUID> NewCache() => new(static () => NativeBridge.Required.GetDeviceUIDNow());

    public static bool HasCachedDeviceUID => cachedDeviceUID.IsKnown;

    /// <summary>Finds out the device's id anew, in the background.</summary>
    public static void CacheDeviceUIDNow()
    {
        cachedDeviceUID.Forget();
        NativeBridge.Required.CacheDeviceUIDNow();
    }

    /// <summary>The device's id. Waits when it is not known yet.</summary>
    public static DeviceUID GetCachedDeviceUID() => cachedDeviceUID.Get();

    /// <summary>The device's id; null when it is not known yet.</summary>
    public static DeviceUID? GetDeviceUIDNonBlocking()
    {
        if (cachedDeviceUID.TryGet(out var known))
            return known;
        try
        {
            if (NativeBridge.Instance?.GetCachedDeviceUID() is not { } found)
                return null;
            cachedDeviceUID.Set(found);
            return found;
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Warning, $"The device id cannot be read yet: {e.Message}");
            return null;
        }
    }

    public static string GetStandardDeviceID() => GetAndroidID();

    public static string GetAndroidID() => NativeBridge.Required.GetPersistentID();

    public static string GetAdMobTestDeviceID() => HashUtil.CalculateMd5Hash(GetAndroidID());

    /// <summary>
    /// All ids of the device by their names. One without a name is left out, and of two with the same name the later one
    /// counts.
    /// </summary>
    public static Dictionary<string, string> GetAllDeviceIDs()
    {
        var ids = new Dictionary<string, string>();
        foreach (var item in NativeBridge.Required.GetAllIDs())
            if (item.Split(':', 2) is [var name, var value])
                ids[name] = value;
        return ids;
    }
}

/// <summary>Whether the developers' own tools may be used on this device. Any thread may ask.</summary>
public static class TestDevice
{
    static MainThreadValue<bool> cachedTestDeviceValue = NewCache();

    static TestDevice() => FreshStart.Add(static () => cachedTestDeviceValue = NewCache());

    static MainThreadValue<bool> NewCache() => new(static () => NativeBridge.Instance?.IsTestDevice() == true);

    public static bool IsTestDevice() => cachedTestDeviceValue.Get();
}

/// <summary>A value that is found out once, and only on the main thread; other threads wait for it.</summary>
sealed class MainThreadValue<T>(Func<T> fetch)
{
    const int LongestSleepMillis = 1000;
    readonly object gate = new();
    T? value;

    public bool IsKnown { get; private set; }

    public T Get()
    {
        if (TryGet(out var known))
            return known;
        if (ThreadingUtil.Instance.IsMainThread)
            return Fetch();
        ThreadingUtil.Instance.RunOnEngineMainThread(() => Fetch());
        lock (gate)
        {
            while (!IsKnown)
                Monitor.Wait(gate, LongestSleepMillis);
            return value!;
        }
    }

    public bool TryGet([MaybeNullWhen(false)] out T known)
    {
        lock (gate)
        {
            known = value;
            return IsKnown;
        }
    }

    T Fetch()
    {
        lock (gate)
        {
            if (!IsKnown)
                Set(fetch());
            return value!;
        }
    }

    public void Set(T found)
    {
        lock (gate)
        {
            (value, IsKnown) = (found, true);
            Monitor.PulseAll(gate);
        }
    }

    public void Forget()
    {
        lock (gate)
            (value, IsKnown) = (default, false);
    }
}
