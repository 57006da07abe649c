/*
 * Holds fixed values for one build; other assemblies copy the constants when they compile, but
 * read `BuildDate` at run time.
 */
namespace Vantor.Config;

/// <summary>What the build says about itself.</summary>
public static class BuildInfo
{
    public const int BuildNumber = 2262;
    public const string BuildName = "google";
    public const bool Beta = false;
    public const string BuildComputer = "desktop";

    public static readonly DateTime BuildDate = new(2020, 10, 7, 14, 20, 38, 880);
}
