using System.Globalization;
using System.Runtime.InteropServices;
using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>What the machine must have before the game starts. Each throws `CannotStartException`.</summary>
static class StartChecks
{
    /// <summary>
    /// Finds the culture that the game runs in. This must come first: without the ICU library the runtime aborts as soon as
    /// anything asks for a culture.
    /// </summary>
    public static CultureInfo FindCulture()
    {
        if (OperatingSystem.IsLinux() && !HasIcu())
            AppContext.SetSwitch("System.Globalization.Invariant", true);
        try
        {
            return CultureInfo.GetCultureInfo("en-US");
        }
        catch (CultureNotFoundException)
        {
            throw new CannotStartException(
                "The game needs the ICU library (libicu), which is missing or switched off by DOTNET_SYSTEM_GLOBALIZATION_INVARIANT."
            );
        }
    }

    /// <summary>
    /// Whether the ICU library is there, whose name ends in its version. The version is an unsigned number, since formatting a
    /// signed one may ask for a culture.
    /// </summary>
    static bool HasIcu()
    {
        for (uint version = 60; version < 120; version++)
            if (NativeLibrary.TryLoad("libicuuc.so." + version.ToString(), out _))
                return true;
        return false;
    }

    /// <summary>Runs what writes to the data folder first, and tells the player when that fails.</summary>
    public static T InDataFolder<T>(Func<T> write)
    {
        try
        {
            Directory.CreateDirectory(DataFolder.Temporary);
            return write();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new CannotStartException($"The game cannot write to its data folder {DataFolder.Path}; --data-dir names another.");
        }
    }
}
