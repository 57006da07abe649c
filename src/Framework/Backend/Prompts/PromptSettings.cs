using System.Text.Json;
using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Orvane.Version;
using Vantor.Util;

namespace Vantor.Orvane;

/// The rules of the update and ratings prompts, from the shared settings. Without a store page to lead to, both are off.
public static class PromptSettings
{
    static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    static RatingsPromptConfiguration? ratings;
    static UpdateManagerConfiguration? update;

    static PromptSettings() => FreshStart.Add(static () => (ratings, update) = (null, null));

    public static RatingsPromptConfiguration RatingsPrompt =>
        Unbuilt.Value(
            "ConfigManager.Vantor.RatingsPrompt",
            ratings ??= Read<RatingsPromptConfiguration>("RatingsPrompt") ?? new() { Enabled = false }
        );

    public static UpdateManagerConfiguration? UpdateManager =>
        Unbuilt.Value("ConfigManager.Vantor.UpdateManager", update ??= Read<UpdateManagerConfiguration>("UpdateManager"));

    static T? Read<T>(string name)
        where T : class =>
        ServerSettings.StorePage == "" ? null : JsonSerializer.Deserialize<T>(ServerSettings.Section(name).ToJson(), Format);

    /// A device keeps its seed, and so draws the same after every start.
    internal static Random GeneratorOf(string seedKey)
    {
        if (Preferences.GetInt(seedKey) == 0)
            Preferences.SetInt(seedKey, new Random((int)Clock.DeviceNow.ToLocalTime().ToBinary()).Next());
        return new(Preferences.GetInt(seedKey));
    }
}
