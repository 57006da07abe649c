using System.Globalization;
using System.Runtime.InteropServices;
using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>What the machine must have before the game starts. Each throws `CannotStartException`.</summary>
static class StartChecks
{
    /// <summary>First of all: without ICU the runtime aborts as soon as anything asks for a culture.</summary>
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
    /// The library's name ends in its version. It is unsigned here, since formatting a signed number may ask for a culture.
    /// </summary>
    static bool HasIcu()
    {
        for (uint version = 60; version < 120; version++)
            if (NativeLibrary.TryLoad("libicuuc.so." + version.ToString(), out _))
                return true;
        return false;
    }

    /// <summary>Does the first writing in the data folder.</summary>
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
