namespace Vantor.Config.Engine;

/// When the game may ask for a rating. Times in seconds.
public sealed class RatingsPromptConfiguration : Asset
{
    public bool Enabled = true;

    /// The share of prompts that are the platform's own review prompt; 1 is all.
    public float IosStoreKitPromptPercentage = 1;
    public int MinTotalSessionTime = 2400;
    public int MinCurrentSessionTime = 120;

    /// Showings for one app version.
    public int SameVersionPromptCount = 1;

    /// After a "no"; 0 means never again.
    public int DelayAfterNo;
    public int DelayAfterLater = 1800;

    /// 0 means no limit.
    public int MaxPromptsPerYear = 10;
}
