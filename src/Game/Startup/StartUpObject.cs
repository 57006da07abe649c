using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Makes the object whose components start the game, in this order.</summary>
public static class StartUpObject
{
    static StartUpObject() => FreshStart.Add(static () => PrepareSave = null);

    /// <summary>Called to change the loaded save game before the first scene is chosen.</summary>
    public static Action<SaveGame>? PrepareSave { get; set; }

    /// <summary>
    /// Makes the object. With `now` the services start as soon as it is in a scene, otherwise when `Initialize` of its script is called.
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
