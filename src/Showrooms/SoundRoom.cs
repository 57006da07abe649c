/*
 * Lays out a board of buttons, sliders and toggles that act on the game's sound classes, beside a
 * list of what is sounding. Build sees to the mixer, puts the room and its reel sounds on one
 * scene object and then makes the canvas. Effects, Volumes and Music are static, as they only
 * reach shared managers, while Ambience, Reel and Voices need the room's own object or fields.
 * Once started, the room polls the audio output through Refresh and rewrites the list.
 */
using System.Text.RegularExpressions;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Every sound of the game to play by hand, the mixer's groups, and what is heard at the moment.</summary>
public sealed partial class SoundRoom : Component
{
    /// <summary>
    /// With 12 sounds playing, the first 3 of the output's list are left out and the last 9 shown.
    /// </summary>
    const int MostVoices = 9;

    static readonly (string Name, string Clip)[] Ambiences =
    [
        ("Lake", "AMB_Lake"),
        ("Rain", "AMB_Rain"),
        ("Wind", "AMB_Wind"),
        ("Diving", "AMB_Underwater"),
    ];

    /// <summary>
    /// Each name serves twice: "FishRise" is put after "AMB_Shot_" to name the clip, and Words
    /// splits it into the label "Fish rise".
    /// </summary>
    static readonly string[] Animals = ["Thrush", "Cuckoo", "Loon", "Frog", "Woodpecker", "FishRise"];

    static readonly (string Name, MusicSituation Situation)[] Tracks =
    [
        ("Menu", MusicSituation.MainMenu),
        ("Fish on", MusicSituation.NormalFish),
        ("Level up", MusicSituation.LevelUp),
        ("None", MusicSituation.None),
    ];

    /// <summary>
    /// Sits on the same scene object as the room, and the widgets of Reel only set its properties.
    /// </summary>
    readonly ReelSoundManager reel = new();
    readonly Column voices = new(8) { Align = Align.Stretch };
    readonly Note silence = new("Nothing");

    public static void Build(Scene scene)
    {
        // A mixer that is already there is kept. This must come before the widgets, since Volumes
        // reads the levels and Ambience the groups while the canvas is being made.
        if (SoundManager.Mixer == null)
            SoundManager.Initialize(InitializeSounds.CreateGameMixer());
        var room = new SoundRoom();
        // The room needs its scene object before the canvas below is made, because Ambience adds
        // its sources to Object.
        scene.Add(new SceneObject("Sounds", room, room.reel));
        scene.Add(
            new Canvas("Sounds")
            {
                Children =
                {
                    new Backdrop(),
                    new Row(28)
                    {
                        At = Place.Fill(new Edges(48, 146, 48, 40)),
                        Align = Align.Stretch,
                        Children =
                        {
                            Effects(),
                            new Column(24)
                            {
                                Align = Align.Stretch,
                                Width = 440,
                                Children = { Volumes(), Music(), room.Ambience() },
                            },
                            new Column(24)
                            {
                                Align = Align.Stretch,
                                Width = 440,
                                Children = { room.Reel(), room.Voices() },
                            },
                        },
                    },
                    new TopBar("Sounds"),
                },
            }
        );
    }

    static Widget Effects()
    {
        var list = new ScrollView(new Column(18) { Align = Align.Stretch }) { At = Place.Fill(24) };
        void Add(string title, IEnumerable<Button> buttons)
        {
            list.Add(new Text(title, 34) { Colour = Palette.Amount, Align = TextAlign.Left });
            list.Add(new Grid(3, 12) { CellSize = new(272, 58), Children = { buttons } });
        }

        // An effect without sound info counts as Gameplay and so lands under "On the water". A
        // lookup gives an empty sequence for a category without effects, so a section can be empty
        // but cannot throw.
        var effects = Enum.GetValues<SoundEffect>()
            .ToLookup(static effect => SoundFileMapper.GetOverrideOrDefaultSoundInfo(effect)?.Category ?? SoundCategory.Gameplay);
        Add("On the water", effects[SoundCategory.Gameplay].Select(Play));
        Add("Interface and results", effects[SoundCategory.UI].Select(Play));
        Add(
            "Animals",
            Animals.Select(static name => Play(name, () => SoundManager.PlaySound("AMB_Shot_" + name, SoundCategory.Ambience, 1, false, 1)))
        );
        return new Panel { Grow = 1, Children = { list } };
    }

    static Widget Volumes()
    {
        var panel = Part("Volumes");
        foreach (
            var category in (SoundCategory[])
                [SoundCategory.Master, SoundCategory.Music, SoundCategory.Gameplay, SoundCategory.UI, SoundCategory.Ambience]
        )
        {
            // Made anew for each category, so that every Show below writes to its own label.
            var shown = new Text("", 26, Font.Body)
            {
                Width = 76,
                Align = TextAlign.Right,
                Wrap = false,
            };
            // Sets the level and its label together: -6.4 reads "-6 dB", and anything at or below
            // MixerGroup.Silence reads "off".
            void Show(float decibels)
            {
                SoundManager.Volumes[category] = decibels;
                shown.Value = decibels <= MixerGroup.Silence ? "off" : $"{decibels:0} dB";
            }
            // Writes the present level back unchanged, only to fill the label, which starts empty.
            Show(SoundManager.Volumes[category]);
            panel.Add(
                new Row(10)
                {
                    new Text(category.ToString(), 28)
                    {
                        Width = 124,
                        Align = TextAlign.Left,
                        Wrap = false,
                    },
                    new Slider(SoundManager.Volumes[category], MixerGroup.Silence, 20, Show)
                    {
                        Name = $"{category} volume",
                        WholeNumbers = true,
                        Width = 160,
                    },
                    shown,
                }
            );
        }
        return panel;
    }

    static Widget Music()
    {
        var tracks = new ToggleGroup();
        // Two cells of 185 and the gap of 10 make 380, which is the column's 440 less the panel's
        // padding of 30 on either side. Ambience uses the same measures.
        var choice = new Grid(2, 10) { CellSize = new(185, 52) };
        foreach (var (name, situation) in Tracks)
        {
            var toggle = Choice(
                name,
                on =>
                {
                    // Only the toggle that goes on sets the music. One that goes off must not, or
                    // it could overwrite the choice just made.
                    if (on)
                        MusicManager.CurrentSituation = situation;
                }
            );
            toggle.SetSilently(situation == MusicSituation.None);
            toggle.Group = tracks;
            choice.Add(toggle);
        }
        return Part("Music", choice);
    }

    /// <summary>
    /// The toggles join no group, unlike those of Music, so that several places can be heard at
    /// once, such as rain over the lake.
    /// </summary>
    Widget Ambience()
    {
        var places = new Grid(2, 10) { CellSize = new(185, 52) };
        foreach (var (name, clip) in Ambiences)
        {
            // One looping source for each clip, sent through the Ambience group so that the slider
            // of that name governs it.
            var source = new AudioSource
            {
                Clip = SoundManager.LoadSound(clip),
                Loop = true,
                Output = SoundManager.Groups[SoundCategory.Ambience],
            };
            Object.Add(new SceneObject(clip, source));
            places.Add(
                Choice(
                    name,
                    on =>
                    {
                        if (on)
                            source.Play();
                        else
                            source.Stop();
                    }
                )
            );
        }
        return Part("Ambience", places);
    }

    /// <summary>
    /// Speed 0 is slow winding and not rest, which is why "Stop" sets -1.
    /// </summary>
    Widget Reel() =>
        Part(
            "Reel",
            new Row(12)
            {
                Play("Slow", () => reel.CurrentSpeed = 0),
                Play("Fast", () => reel.CurrentSpeed = 1),
                Play("Stop", () => reel.CurrentSpeed = -1),
            },
            new Switch("A fish takes line", changed: on => reel.FishTakingOff = on) { Pack = Align.Start }
        );

    /// <summary>
    /// Takes in both the note and the list, as Refresh decides which of them has something to show.
    /// The panel grows into the height that the reel panel leaves.
    /// </summary>
    Widget Voices()
    {
        var panel = Part("Playing now", silence, voices);
        panel.Grow = 1;
        return panel;
    }

    /// <summary>
    /// Gives a titled panel with the content stacked below the heading. Without content it holds
    /// the heading alone, and Volumes adds its rows afterwards.
    /// </summary>
    static Panel Part(string title, params ReadOnlySpan<Widget> content)
    {
        var panel = new Panel(10)
        {
            Align = Align.Stretch,
            Pack = Align.Start,
            Padding = (30, 18),
            Children = { new Heading(title, 36) },
        };
        foreach (var part in content)
            panel.Add(part);
        return panel;
    }

    static Button Play(SoundEffect effect)
    {
        var button = Play(effect.ToString(), () => SoundManager.PlaySound(effect));
        // An effect without sound info keeps its button, so that the gap can be seen, but it
        // cannot be pressed.
        button.Interactable = SoundFileMapper.GetOverrideOrDefaultSoundInfo(effect) is { Name: not "" };
        return button;
    }

    static Button Play(string name, Action play) =>
        new(Words().Replace(name, static word => " " + word.Value.ToLowerInvariant()), Face.Blue, pressed: play) { LabelSize = 26 };

    static Toggle Choice(string name, Action<bool> changed) =>
        new(changed: changed) { Pack = Align.Start, Children = { new Text(name, 30, Font.Body) { Wrap = false } } };

    protected override void OnStart() => InvokeRepeating(Refresh, 0, .1f);

    /// <summary>
    /// The situation is static and would outlast the room, so a track chosen here is ended on
    /// leaving.
    /// </summary>
    protected override void OnDestroy() => MusicManager.CurrentSituation = MusicSituation.None;

    /// <summary>
    /// Runs ten times a second from the start, so a sound shorter than a tenth of a second may
    /// never be listed.
    /// </summary>
    void Refresh()
    {
        var heard = AudioOutput.Sounding;
        silence.Shown = heard.Count == 0;
        // The first function makes a row and the second writes a playback into it, so a Voice must
        // not rely on keeping the same sound.
        voices.Fill(heard.TakeLast(MostVoices), static () => new Voice(), static (voice, playback) => voice.Show(playback));
    }

    sealed class Voice : Column
    {
        readonly Text name = new("", 25, Font.Body)
        {
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };
        readonly Meter position = new(height: 10) { IsSmooth = false, Width = 380 };

        public Voice()
            : base(3)
        {
            Align = Align.Stretch;
            Children.Add(name);
            Children.Add(position);
        }

        public void Show(Playback playback)
        {
            name.Value = playback.Clip.Name;
            // The share of the clip already played: 3 into a clip of 12 gives .25.
            position.Value = playback.Position / playback.Clip.Length;
        }
    }

    /// <summary>
    /// Finds where a new word starts: a capital after a small letter or digit, a digit after a
    /// small letter, or the last capital of a run before a small letter. "UIClick" becomes "UI
    /// click", and "Reel12" becomes "Reel 12" because only the first digit matches.
    /// </summary>
    [GeneratedRegex("(?<=[a-z0-9])[A-Z]|(?<=[a-z])[0-9]|(?<=[A-Z])[A-Z](?=[a-z])")]
    private static partial Regex Words();
}
