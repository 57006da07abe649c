using Vantor.Engine;

/// <summary>The fishing under the HUD and under the screens that open over it.</summary>
public sealed partial class LakeController
{
    readonly List<(SceneObject Sound, SceneObject? Parent)> displacedSounds = [];

    /// <summary>A first lesson has nothing to do with money.</summary>
    public override void EnableHUD() => Overlay.ActiveOverlay.OrNull()?.HUD.Shown = Game is not TutorialGame;

    public void DisableHUD() => Overlay.ActiveOverlay.OrNull()?.HUD.Shown = false;

    /// <summary>The catch screen, the loadout and the progress panel show the HUD themselves.</summary>
    public override bool NeedsHUD => FishCaught.Shown || Input.CurrentPhase is ChooseEquipmentPhase or TournamentProgressPhase;

    /// <summary>A whole screen lies over the lake.</summary>
    public bool IsCovered => content.Exists() && !GameplayContent.Active;

    public void ShowClaimDialog() => ClaimDialog.Show(this);

    /// <summary>The place is not drawn while a whole screen lies over it. One still hears it.</summary>
    public override void SetSceneContentVisible(bool visible)
    {
        SoundManager.PlaySound(visible ? SoundEffect.CloseVeveduZoz : SoundEffect.OpenVeveduZoz);
        PutSoundsBack();
        if (!visible)
            DisplaceSounds();
        if (content.Exists())
            GameplayContent.Active = visible;
        ui.Shown = visible;
    }

    void DisplaceSounds()
    {
        foreach (
            var sound in content
                ?.Weather?.GetEnabledSettings(Game.Weather)
                .Select(static weather => weather.AmbientSounds)
                .OfType<SceneObject>()
                ?? []
        )
        {
            displacedSounds.Add((sound, sound.Parent));
            sound.SetParent(null);
        }
    }

    void PutSoundsBack()
    {
        foreach (var (sound, parent) in displacedSounds)
            sound.SetParent(parent);
        displacedSounds.Clear();
    }
}
