using System.Globalization;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>The settings that never change at run time: currencies, starter gear, event ids. Built in, so it needs no signature.</summary>
public static class StaticConfigurationFile
{
    public const string FileName = "staticconfig.plist";

    static ObjectDictionary? cached;

    static StaticConfigurationFile() => FreshStart.Add(() => cached = null);

    /// <summary>The settings; null when the file is missing, which the next read tries again.</summary>
    public static ObjectDictionary? StaticConfig => cached ??= Read();

    /// <summary>The address that players write to when something is wrong; empty when nobody would answer.</summary>
    public static string SupportAddress => Setting("SupportAddress");

    /// <summary>The sender of a support request that names none.</summary>
    public static string AnonymousAddress => Setting("AnonymousAddress");

    /// <summary>A sentence that sends the player to `SupportAddress`, if there is one. It follows another sentence.</summary>
    public static string AskSupport(string format) =>
        SupportAddress == "" ? "" : " " + string.Format(CultureInfo.InvariantCulture, format, SupportAddress);

    /// <summary>The web page about privacy; empty when the game's own few sentences are all there is.</summary>
    public static string PrivacyPage => Setting("PrivacyPage");

    /// <summary>The link and the picture that go with whatever a player shares; empty when the game has no page.</summary>
    public static string SharePage => Setting("SharePage");
    public static string ShareImage => Setting("ShareImage");

    static string Setting(string key) => StaticConfig?.Get(key, "") ?? "";

    static ObjectDictionary? Read() =>
        BuiltInFiles.Read(FileName) is { } bytes ? new PropertyList(bytes, 0, bytes.Length).RootObject as ObjectDictionary : null;
}
