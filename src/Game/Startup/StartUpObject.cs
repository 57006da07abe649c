using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

/// <summary>The object whose components bring the game up, in this order.</summary>
public static class StartUpObject
{
    static StartUpObject() => FreshStart.Add(static () => PrepareSave = null);

    /// <summary>Changes the loaded game before anybody is led anywhere.</summary>
    public static Action<SaveGame>? PrepareSave { get; set; }

    /// <summary>
    /// With `now` the start has ended when the object stands in a scene, otherwise somebody calls `Initialize` on its script.
    /// </summary>
    public static SceneObject Make(bool now) =>
        new(
            "Start-up",
            new InitializationScript { InitializeOnAwake = now, RegisterSaveGameRules = RuleVocabulary.Register },
            new InitializeSounds { Mixer = InitializeSounds.CreateGameMixer() },
            new EvaluatorVariablesInitialization(),
            new AppInitialization(),
            new SavePreparation(),
            new SystemClockChecker(),
            OrvaneBehaviour.FromSettings(),
            new DeviceClockFallback(),
            new DialogInitialization { DialogPrefab = Dialog.MakeTemplate() },
            new RecoveryLinks(),
            new ChartboostEngineAdMobMediationEventForwarder()
        );

    sealed class SavePreparation : Component
    {
        public void DoInitialization()
        {
            if (HalvikSaveManager.Instance?.CurrentSaveGame is { } save)
                PrepareSave?.Invoke(save);
        }
    }
}
