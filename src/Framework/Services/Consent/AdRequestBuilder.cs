/*
 * Gathers extras and test devices in mutable collections, with adders that return the same builder
 * for chaining.
 */
namespace Vantor;

/// <summary>What goes along with a request for an advertisement.</summary>
public sealed class AdRequestBuilder
{
    public Dictionary<string, string> Extras { get; } = [];
    public List<string> TestDevices { get; } = [];

    public AdRequestBuilder AddTestDevice(string deviceID)
    {
        TestDevices.Add(deviceID);
        return this;
    }

    public AdRequestBuilder AddExtra(string key, string value)
    {
        // A repeated key replaces the earlier value, so a subscriber's "npa" overrides
        // ConsentManager's.
        Extras[key] = value;
        return this;
    }
}
