/*
 * Keeps cookies in memory per host and mirrors them into the preferences. OrvaneRequest asks for
 * the header when it is made and hands back the reply's Set-Cookie text after success. Memory is
 * guarded by a lock on the dictionary, while saving is passed to the main thread.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane.Util;

/// <summary>The cookies that servers have set, by host name, kept in the preferences. Any thread.</summary>
static class CookieJar
{
    const string DomainsKey = "OrvaneCookieDomains",
        DomainKeyPrefix = "OrvaneCookie-",
        SingleHostKey = "OrvaneCookies";

    static readonly OrderedDictionary<string, OrderedDictionary<string, string>> Cookies = [];

    static CookieJar() => FreshStart.Add(Cookies.Clear);

    public static string HeaderFor(string domain)
    {
        lock (Cookies)
            return domain == "" ? "" : string.Join("; ", Of(domain).Select(cookie => $"{cookie.Key}={cookie.Value}"));
    }

    public static void Capture(string domain, string setCookie)
    {
        if (domain == "" || !Store(domain, setCookie.Split(';')[0]))
            return;
        // The header is built when this runs, so it also holds cookies captured in between.
        ThreadingUtil.Instance.RunOnEngineMainThread(() =>
        {
            // Load has already put the single-host cookies in memory, so the per-host entry
            // written next replaces them.
            if (domain == Orvane.HostName)
                Preferences.Delete(SingleHostKey);
            Preferences.SetText(DomainKeyPrefix + domain, HeaderFor(domain));
            lock (Cookies)
                Preferences.SetText(DomainsKey, string.Join(';', Cookies.Keys));
        });
    }

    public static void Load()
    {
        // Read first, so a per-host entry overwrites a cookie of the same name.
        Load(Orvane.HostName, SingleHostKey);
        foreach (var domain in Preferences.GetText(DomainsKey).Split(';', StringSplitOptions.RemoveEmptyEntries))
            Load(domain, DomainKeyPrefix + domain);
    }

    static void Load(string domain, string preference)
    {
        foreach (var part in Preferences.GetText(preference).Split(';', StringSplitOptions.RemoveEmptyEntries))
            if (!Store(domain, part))
                Log.W("Couldn't parse cookie: " + part);
    }

    /// <summary>Stores a cookie given as NAME=VALUE. The value may hold further equals signs, as Base64 does.</summary>
    static bool Store(string domain, string pair)
    {
        // "a=" stores an empty value; "a" and "=b" are refused.
        if (pair.Split('=', 2, StringSplitOptions.TrimEntries) is not [{ Length: > 0 } name, var value])
            return false;
        lock (Cookies)
            Of(domain)[name] = value;
        return true;
    }

    /// <summary>
    /// Call only under the lock: even a lookup adds an empty entry for an unknown host.
    /// </summary>
    static OrderedDictionary<string, string> Of(string domain) => Cookies.TryGetValue(domain, out var known) ? known : Cookies[domain] = [];
}
