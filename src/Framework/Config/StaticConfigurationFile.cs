using System.Globalization;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config;

/// The settings that never change at run time: currencies, starter gear, event ids. Built in, so it needs no signature.
public static class StaticConfigurationFile
{
    public const string FileName = "staticconfig.plist";

    static ObjectDictionary? cached;

    static StaticConfigurationFile() => FreshStart.Add(() => cached = null);

    /// Null when the file is missing; the next read tries again.
    public static ObjectDictionary? StaticConfig => cached ??= Read();

    /// Where players write when something is wrong; empty when nobody would answer.
    public static string SupportAddress => Setting("SupportAddress");

    /// The sender of a support request that names none.
    public static string AnonymousAddress => Setting("AnonymousAddress");

    /// A sentence that sends the player to `SupportAddress`, if there is one. It follows another sentence.
    public static string AskSupport(string format) =>
        SupportAddress == "" ? "" : " " + string.Format(CultureInfo.InvariantCulture, format, SupportAddress);

    /// Empty when the game's own few sentences are all there is.
    public static string PrivacyPage => Setting("PrivacyPage");

    /// The link and the picture that go with whatever a player shares; empty when the game has no page.
    public static string SharePage => Setting("SharePage");
    public static string ShareImage => Setting("ShareImage");

    static string Setting(string key) => StaticConfig?.Get(key, "") ?? "";

    static ObjectDictionary? Read() =>
        BuiltInFiles.Read(FileName) is { } bytes ? new PropertyList(bytes, 0, bytes.Length).RootObject as ObjectDictionary : null;
}
