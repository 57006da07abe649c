using Vantor.Orvane.Version;
using Vantor.Util;

namespace Vantor.Config.Engine;

/// <summary>The framework's own settings: content/settings/vantor.json, with the remote values over it.</summary>
public sealed class VantorConfiguration : Configuration
{
    public RatingsPromptConfiguration RatingsPrompt = new();
    public UpdateManagerConfiguration? UpdateManager;

    /// <summary>Users whose data the attribution service must not pass on.</summary>
    public List<ulong> AppsFlyerOptOutUsers = [];

    /// <summary>The current settings, loaded at their first use.</summary>
    public static VantorConfiguration Current => ConfigManager.Instance.Vantor ?? Load<VantorConfiguration>("vantor");

    public override void OnEnable()
    {
        base.OnEnable();
        Initialize();
    }

    public void Initialize() => ConfigManager.Instance.Vantor = this;

    protected override void Apply(ObjectDictionary values)
    {
        CreateNewAssetsForDictionary(this, values);
        UpdateManager?.SetVersionsFromConfiguration(values);
        ApplyDictionary(this, values);
    }
}
