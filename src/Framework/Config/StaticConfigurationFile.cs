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

    /// Where players write when something is wrong.
    public static string SupportAddress => StaticConfig?.Get("SupportAddress", "") ?? "";

    static ObjectDictionary? Read() =>
        BuiltInFiles.Read(FileName) is { } bytes ? new PropertyList(bytes, 0, bytes.Length).RootObject as ObjectDictionary : null;
}
