namespace Vantor.Config.Engine;

/// <summary>When the game may ask for a rating. Times in seconds.</summary>
public sealed class RatingsPromptConfiguration : Asset
{
    public bool Enabled = true;

    /// <summary>The share of prompts that are the platform's own review prompt; 1 is all.</summary>
    public float IosStoreKitPromptPercentage = 1;
    public int MinTotalSessionTime = 2400;
    public int MinCurrentSessionTime = 120;

    /// <summary>How often the prompt is shown for one version of the game.</summary>
    public int SameVersionPromptCount = 1;

    /// <summary>The delay after a "no"; 0 means never again.</summary>
    public int DelayAfterNo;
    public int DelayAfterLater = 1800;

    /// <summary>The most prompts in a year; 0 means no limit.</summary>
    public int MaxPromptsPerYear = 10;
}
