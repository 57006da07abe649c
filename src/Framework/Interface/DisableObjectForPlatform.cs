using Vantor.Engine;

namespace Vantor.Ui;

/// <summary>Hides its object on some platforms. A desktop is one of the others.</summary>
public sealed class DisableObjectForPlatform : Component
{
    public bool DisableForAndroid { get; init; }
    public bool DisableForiOS { get; init; }
    public bool DisableForOther { get; init; }

    protected override void OnCreate() =>
        Object.Active = !(
            OperatingSystem.IsAndroid() ? DisableForAndroid
            : OperatingSystem.IsIOS() ? DisableForiOS
            : DisableForOther
        );
}
