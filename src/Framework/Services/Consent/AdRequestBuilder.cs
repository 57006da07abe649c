namespace Vantor;

/// What goes along with a request for an advertisement.
public sealed class AdRequestBuilder
{
    public Dictionary<string, string> Extras { get; } = [];

    public AdRequestBuilder AddExtra(string key, string value)
    {
        Extras[key] = value;
        return this;
    }
}
