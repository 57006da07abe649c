using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Orvane.Version;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// The rules of the update and ratings prompts, from the framework's settings. Without a store page to lead to, both are off.
/// </summary>
public static class PromptSettings
{
    public static RatingsPromptConfiguration RatingsPrompt => Settings?.RatingsPrompt ?? new() { Enabled = false };
    public static UpdateManagerConfiguration? UpdateManager => Settings?.UpdateManager;

    static VantorConfiguration? Settings => ServerSettings.StorePage == "" ? null : VantorConfiguration.Current;

    /// <summary>A random generator whose seed the device keeps, so that it draws the same after every start.</summary>
    internal static Random GeneratorOf(string seedKey)
    {
        if (Preferences.GetInt(seedKey) == 0)
            Preferences.SetInt(seedKey, new Random((int)Clock.DeviceNow.ToLocalTime().ToBinary()).Next());
        return new(Preferences.GetInt(seedKey));
    }
}
