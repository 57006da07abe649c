using System.Text.RegularExpressions;
using Vantor.Config.Engine;
using Vantor.Util;

namespace Vantor.Orvane.Version;

public sealed class UpdateManagerUpdate
{
    public string? ToAppVersion;
}

public sealed class UpdateManagerShowFeedbackPrompt
{
    public string? ForAppVersion;
}

/// <summary>The least and the greatest time played before the player is asked for feedback, in seconds.</summary>
public sealed class FeedbackPromptConfiguration
{
    public int MinDelay,
        MaxDelay;
}

public sealed class UpdateManagerVersionInfo
{
    public string Version = "";
    public List<string> Changes = [];
    public int MinAndroidAPI;
    public string? MinIOSVersion;
}

/// <summary>Which versions there are, which one players are asked or made to install, and which one asks for feedback.</summary>
public sealed partial class UpdateManagerConfiguration : Asset
{
    public Dictionary<string, UpdateManagerVersionInfo> Versions = [];
    public UpdateManagerUpdate? ForceUpdate,
        RequestUpdate;
    public UpdateManagerShowFeedbackPrompt? ShowFeedbackPrompt;
    public FeedbackPromptConfiguration? Feedback;

    /// <summary>Reads the versions from remote values, which name version 1.8.0 as "Version_1_8_0".</summary>
    public void SetVersionsFromConfiguration(ObjectDictionary dictionary)
    {
        foreach (var (key, value) in dictionary.GetValueOrDefault("UpdateManager") as ObjectDictionary ?? [])
        {
            if (VersionKey().Match(key) is not { Success: true } match)
                continue;
            var version = match.Groups[1].Value.Replace('_', '.');
            var info = Versions[version] = Versions.GetValueOrDefault(version) ?? new() { Version = version };
            var given = value as ObjectDictionary;
            info.MinAndroidAPI = given.Get(nameof(info.MinAndroidAPI), info.MinAndroidAPI);
            info.MinIOSVersion = given.GetStringValue(nameof(info.MinIOSVersion), info.MinIOSVersion);
            info.Changes = given.GetList(nameof(info.Changes))?.ConvertAll(static change => $"{change}") ?? info.Changes;
        }
    }

    [GeneratedRegex(@"^Version_([0-9_]+)\z")]
    private static partial Regex VersionKey();
}
