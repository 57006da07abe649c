/*
 * Loads the player's preferences into the dialog's controls and writes changes back. Show opens
 * the dialog by its template and hands the save game to Initialize, which must come before the
 * handlers are used, because Data reads through SaveGame. While Initialize sets the controls,
 * initializingToggles keeps the switches and sliders from storing anything. Replaying a tutorial,
 * practicing and deleting lakes ask first and act in the callback of the answer.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The settings. Every change takes effect at once and is part of the save.</summary>
public sealed partial class SettingsDialog : SaveGameDialog
{
    public const string Template = "SettingsDialog";

    /// <summary>
    /// True while Initialize fills the controls. The callbacks made by Option and UpdateVolumes do
    /// nothing during that time.
    /// </summary>
    bool initializingToggles;

    PreferencesData Data => SaveGame.PreferencesData;
    static MessageQueueManager Messages => MessageQueueManager.Instance;

    public static void Show(SaveGame saveGame) => Open<SettingsDialog>(Template, dialog => dialog.Initialize(saveGame));

    public void Initialize(SaveGame saveGame)
    {
        SaveGame = saveGame;
        // Without the flag, setting the first slider could call UpdateVolumes while the other two
        // still hold old values, and those would be stored over the saved ones.
        initializingToggles = true;
        // Both tabs join the same new group before one is turned on, so the choice is made within
        // that group.
        MetricImperialUnits.Group = metricUnits.Group = new();
        (Data.ImperialUnits ? MetricImperialUnits : metricUnits).IsOn = true;
        foreach (var (option, read) in switches)
            option.IsOn = read(Data);
        (SoundVolume.Value, MusicVolume.Value, BackgroundVolume.Value) = (Data.SoundVolume, Data.MusicVolume, Data.BackgroundVolume);
        initializingToggles = false;

        // From here on, controls are hidden when what they need is absent. Without a NativeBridge
        // the comparison is null == true, which is false, so the switch is hidden.
        Vibration.Shown = NativeBridge.Instance?.CanVibrate == true;
        GoogleButton.Shown = GameServices.IsLoggedIn();
        FacebookButton.Shown = HalvikSaveManager.Instance?.IdentityProvider != null;
        // Sets the label for the present state; the observer added next renews it when
        // authentication changes.
        NameAccountButton(null);
        NotificationCenter.DefaultCenter.AddObserver(NameAccountButton, IdentityProvider.AuthenticationChangedNotification);
        OldSavesButton.Shown = SaveCopies.Files.Any();
        AdvertisementsOption.Shown = ConsentManager.Instance.CanRequestConsent();
        CastingPracticeButton.Shown = saveGame.Tutorials.HasSeenTutorial(Tutorial.AimCast);
        var cached = BundleCache.SpaceOccupied;
        (RemoteCacheSettings.Shown, RemoteCacheSizeDisplay.Value) = (cached > 0, DataSizeUtil.FormatDataSize(cached));
    }

    /// <summary>
    /// The note is not used, which is why Initialize can pass null. Being authenticated or having
    /// an ID in the save is enough for "Switch Account"; "Sign in" needs both to be missing.
    /// </summary>
    void NameAccountButton(Notification? note) =>
        FacebookButton.Label =
            IdentityProviderFacebook.Instance.Authenticated || !string.IsNullOrEmpty(SaveGame.Identity.ID) ? "Switch Account" : "Sign in";

    public void SetImperial(bool value) => Data.ImperialUnits = value;

    public void SetVibrationEnabled(bool value)
    {
        // Stored before Vibrate is called, so that call already meets the new setting.
        Data.VibrationEnabled = value;
        SaveGame.Prefs.Vibrate();
    }

    /// <summary>
    /// The save keeps the opposite, so true from the switch is stored as false.
    /// </summary>
    public void SetJigPatternDisplayEnabled(bool value) => Data.JigPatternDisplayDisabled = !value;

    public void UpdateVolumes()
    {
        if (!initializingToggles)
            SaveGame.Prefs.SetVolume(SoundVolume.Decibels, MusicVolume.Decibels, BackgroundVolume.Decibels);
    }

    /// <summary>
    /// Logs out and has no way to log in, whatever the name says. The button goes afterwards, as
    /// Initialize shows it just for a player who is logged in.
    /// </summary>
    public void GoogleLoginLogout()
    {
        GameServices.LogOut();
        GoogleButton.Shown = false;
    }

    public void FacebookLoginLogout() =>
        FacebookSigninDialogManager.DisplayFacebookDialog(SaveGame, FacebookSigninFlowType.Abbreviated, null);

    public void UpdateAdvertisementsConsentStatus() => ConsentManager.Instance.RequestConsent(null, applyResult: true);

    public void ReplayTutorial() => LeaveFor("Do you want to replay the tutorial?", SaveGame.Prefs.GotoFirstTutorial);

    /// <summary>Makes the next outing teach to aim, even those who have learned it. Set at the start.</summary>
    public static Action PractiseAiming { get; set; } = null!;

    public void ReplayCastingTutorial() =>
        LeaveFor(
            "Do you want to practice casting?",
            () =>
            {
                // Has to be assigned before the player can get here, as it starts as null. It runs
                // after a Yes and before the tutorial game is made.
                PractiseAiming();
                SaveGame.Prefs.GotoGame(new TutorialGame(SaveGame, TutorialGame.AimingTutorialIndex));
            }
        );

    /// <summary>
    /// Asks the question and, on Yes, closes the dialog and hands the lesson to Overlay.Leave.
    /// After another answer the settings stay open.
    /// </summary>
    void LeaveFor(string question, Action lesson)
    {
        Messages.GameMessages.QueueMessage(question, "", Decide, "Yes", "No");

        void Decide(MessageQueue.MessageResult answer)
        {
            // The answer comes later, when the dialog may already be gone. In that case the lesson
            // is not started either.
            if (answer.Result != DialogResult.Yes || !this.Exists())
                return;
            DialogFinished = true;
            Dismiss();
            Overlay.Leave(lesson);
        }
    }

    public void DeleteAllScenes()
    {
        const string question = "Deleting cached assets may fix broken lakes. You will need to redownload lakes to fish at them again.";
        Messages.SystemMessages.QueueMessage(question, "Confirm Reset", Decide, "OK", "Cancel");

        void Decide(MessageQueue.MessageResult answer)
        {
            if (answer.Result != DialogResult.Yes)
                return;
            // Announces the reload before anything is deleted. The deletion is put off with
            // RunLater, so it does not happen inside the callback of the message.
            NotificationCenter.DefaultCenter.PostNotification(AbstractSaveManager.DataWillReloadNotification, this);
            ThreadingUtil.Instance.RunLater(RestartWithoutDownloads);
        }
    }

    /// <summary>Deletes the downloaded lakes and starts the game again.</summary>
    static void RestartWithoutDownloads()
    {
        // The downloads go first, so the scene loaded next starts without them.
        LakeDownloadManager.Instance.DeleteDownloadedContent();
        Scenes.Load(LoadMainScreen.FirstScene);
    }
}
