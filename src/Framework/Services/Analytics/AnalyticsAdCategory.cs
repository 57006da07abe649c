/*
 * Sorts advertisements for analytics, keeping rewarded ones apart from interstitials.
 */
namespace Vantor.Orvane;

public enum AnalyticsAdCategory
{
    Banner,
    Interstitial,
    Incentivized,
    Promotional,
}
