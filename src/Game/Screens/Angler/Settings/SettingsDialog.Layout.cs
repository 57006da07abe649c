/*
 * Creates the controls of the settings dialog and arranges them on its card. The constructor makes
 * the controls and ties them to the handlers of the class, then Build places them in two groups
 * and a grid of buttons. No saved value is read while this happens: Option records in switches how
 * to read each setting, and Initialize goes through that list once a save game is known.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;

namespace Halvik;

// The dialog has settings at the top and buttons at the bottom.
public sealed partial class SettingsDialog
{
    /// <summary>
    /// Has no Changed handler of its own. Initialize puts it in one group with MetricImperialUnits,
    /// whose handler stores the choice: true for imperial, false for metric.
    /// </summary>
    readonly Tab metricUnits = new("kg, cm") { Size = new(164, 72) };
    /// <summary>
    /// Pairs a switch with the function that reads its setting. Option adds the pairs and
    /// Initialize runs through them, so a switch made without Option would not get its saved state
    /// there.
    /// </summary>
    readonly List<(Toggle Option, Func<PreferencesData, bool> Read)> switches = [];

    /// <summary>
    /// Private, so that instances come from Build, which also puts the dialog on its card.
    /// </summary>
    SettingsDialog()
    {
        (SoundVolume, MusicVolume, BackgroundVolume) = (
            new("Sound", UpdateVolumes),
            new("Music", UpdateVolumes),
            new("Nature", UpdateVolumes)
        );
        BackgroundAudioVolumeSliderCue.AddTo(BackgroundVolume);
        MetricImperialUnits = new Tab("lbs, in") { Size = new(164, 72), Changed = SetImperial };
        Vibration = Option("Vibration", static data => data.VibrationEnabled, SetVibrationEnabled);
        // The save holds this setting the other way round, as disabled. The read negates it and
        // SetJigPatternDisplayEnabled negates it back, so a stored true shows the switch as off.
        PatternDisplay = Option(
            "Show the lure's pattern while jigging",
            static data => !data.JigPatternDisplayDisabled,
            SetJigPatternDisplayEnabled
        );
        ReplayTutorialButton = Door("Replay tutorial", Icons.Book, ReplayTutorial);
        CastingPracticeButton = Door("Practice casting", Icons.Target, ReplayCastingTutorial);
        GoogleButton = Door("Pause achievements", Icons.Achievements, GoogleLoginLogout);
        FacebookButton = Door("Sign in", Icons.CloudSave, FacebookLoginLogout);
        AdvertisementsOption = Door("Ad consent", Icons.Lock, UpdateAdvertisementsConsentStatus);
        OldSavesButton = Door("Old games", Icons.Clock, OldSavesDialog.Show);
        RemoteCacheSizeDisplay = new Note("", 32) { Grow = 1, Align = TextAlign.Right };
        // Initialize writes the size of the cache into the display and hides the whole line when
        // nothing is cached.
        RemoteCacheSettings = Line(
            Icons.Map,
            "Downloaded lakes",
            RemoteCacheSizeDisplay,
            new Button("Reset", Face.Blue, Icons.Trash, DeleteAllScenes) { Height = 64 }
        );
    }

    public VolumeSlider SoundVolume { get; }
    public VolumeSlider MusicVolume { get; }
    public VolumeSlider BackgroundVolume { get; }

    /// <summary>The tab for imperial units; off means metric ones.</summary>
    public Toggle MetricImperialUnits { get; }
    public Toggle Vibration { get; }
    public Toggle PatternDisplay { get; }
    public Button ReplayTutorialButton { get; }
    public Button CastingPracticeButton { get; }
    public Button GoogleButton { get; }
    public Button FacebookButton { get; }
    public Button AdvertisementsOption { get; }
    public Button OldSavesButton { get; }
    public Row RemoteCacheSettings { get; }
    public Text RemoteCacheSizeDisplay { get; }

    public static SceneObject Build()
    {
        var dialog = new SettingsDialog();
        var volumes = Group(
            Line(Icons.Sound, "Sound", dialog.SoundVolume),
            Line(Icons.Music, "Music", dialog.MusicVolume),
            Line(Icons.Waves, "Nature", dialog.BackgroundVolume)
        );
        var play = Group(
            Line(
                Icons.Scale,
                "Units",
                new Row(16)
                {
                    Grow = 1,
                    Pack = Align.End,
                    Children = { dialog.MetricImperialUnits, dialog.metricUnits },
                }
            ),
            dialog.PatternDisplay,
            dialog.Vibration,
            dialog.RemoteCacheSettings
        );
        // Six buttons fill two rows of three. Initialize may hide some of them, and centring the
        // last row matters when that leaves it short.
        var doors = new Grid(3, 22)
        {
            dialog.ReplayTutorialButton,
            dialog.CastingPracticeButton,
            dialog.GoogleButton,
            dialog.FacebookButton,
            dialog.OldSavesButton,
            dialog.AdvertisementsOption,
        };
        (doors.CellSize, doors.CentersLastRow) = (new(354, 76), true);
        return dialog.OnCard(
            Template,
            "Settings",
            closed: dialog.Dismiss,
            width: 1202,
            content: [new Column(24) { Children = { volumes, play, doors } }]
        );
    }

    /// <summary>
    /// A switch for a setting: `read` says how it stands when the dialog opens, `changed` stores what the player chooses.
    /// </summary>
    Switch Option(string label, Func<PreferencesData, bool> read, Action<bool> changed)
    {
        // The flag is read when the callback runs, not when the switch is made. Values that
        // Initialize loads from the save are therefore not passed on as if the player had chosen
        // them.
        var option = new Switch(
            label,
            changed: value =>
            {
                if (!initializingToggles)
                    changed(value);
            }
        );
        switches.Add((option, read));
        return option;
    }

    static Inset Group(params Widget[] lines) =>
        new(14)
        {
            Width = 1106,
            Padding = (30, 20),
            Radius = 24,
            Align = Align.Stretch,
            Colour = Palette.PaperCell.WithAlpha(.45f),
            Children = { lines },
        };

    /// <summary>
    /// Icon and label have fixed widths, so the controls of different lines start at the same
    /// distance from the left.
    /// </summary>
    static Row Line(Sprite icon, string label, params Widget[] controls) =>
        new(20)
        {
            Pack = Align.Start,
            Children =
            {
                new Picture(icon) { Size = new(96, 48), Colour = Palette.Blue },
                new Sentence(label, 34) { Width = 290, Align = TextAlign.Left },
                controls,
            },
        };

    static Button Door(string label, Sprite icon, Action pressed) => new(label, Face.Blue, icon, pressed) { Height = 76, LabelSize = 34 };

    public sealed class VolumeSlider : Slider
    {
        /// <summary>
        /// The lower end of the slider, in decibels. The Decibels property turns a Value at or
        /// below Min into MixerGroup.Silence, so -40 is silence while -39 is passed on unchanged.
        /// </summary>
        const float Quietest = -40;

        /// <summary>
        /// The slider's new value is dropped because changed takes no argument. UpdateVolumes reads
        /// all three sliders itself.
        /// </summary>
        public VolumeSlider(string name, Action changed)
            : base(0, Quietest, 0, _ => changed()) => (Name, Grow) = ($"{name} volume", 1);

        /// <summary>The volume in decibels; the left end of the slider is silence.</summary>
        public float Decibels => Value <= Min ? MixerGroup.Silence : Value;
    }
}
