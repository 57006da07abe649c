using Vantor.Engine;

namespace Vantor.Util;

/// Stands where a call into a subsystem belongs that is still to be built, and names the missing member.
/// A search for "Unbuilt." finds them all. Each is logged once.
public static class Unbuilt
{
    static readonly HashSet<string> Logged = [];

    public static void Call(string member)
    {
        lock (Logged)
            if (Logged.Add(member))
                EngineLog.Write(LogLevel.Info, $"Not built: {member}");
    }

    /// What the caller goes on with in place of the member's answer.
    public static T Value<T>(string member, T meanwhile)
    {
        Call(member);
        return meanwhile;
    }
}
