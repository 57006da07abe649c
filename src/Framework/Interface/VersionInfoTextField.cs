using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Config;

/// <summary>Writes the version on the label that it shares an object with.</summary>
public sealed class VersionInfoTextField : Component
{
    public string Format = "Version {0} {1} (Build {2})";

    protected override void OnStart()
    {
        if (Object.Get<Text>() is { } label)
            label.Value = string.Format(Format, App.Version, BuildInfo.BuildName, BuildInfo.BuildNumber);
    }
}
