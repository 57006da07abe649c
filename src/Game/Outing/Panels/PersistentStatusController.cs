/*
 * Builds the overlay seen while fishing and gives the rest of the game switches for its parts.
 * Build creates the controller, lays out its controls on the canvas and hides nearly all of them;
 * after that the visibility properties, ShowClock, CurrentFish, Fighting and the SetResetButton
 * methods decide what appears. Button presses go out through Lake, to its input phases, its exit
 * or its claim dialog. Several setters touch more than their own control, so the order of
 * assignments inside them matters.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// What stays on the screen while fishing: the clock of a timed outing, the buttons, the fish that is interested, and for a
/// moment the name of the place.
/// </summary>
public sealed class PersistentStatusController : Component
{
    readonly Panel clock = new(0)
    {
        Radius = 40,
        Padding = (26, 0),
        Height = 80,
    };
    readonly RoundButton pauseButton,
        rewardButton;
    readonly Button recastButton,
        cutLineButton,
        skipButton;

    readonly Panel currentFishIndicator = new(0)
    {
        Radius = 32,
        Padding = (22, 10),
        Shown = false,
    };
    readonly Text fishName = new("", 34);
    readonly Note fishWeight = new("", 28) { Shown = false };
    readonly Picture fishImage = new() { LikedHeight = 52 };
    readonly Group buttons = new();
    readonly Column welcome = new(10) { At = Place.On(.5f, .62f), Shown = false };
    readonly Picture lakeIcon = new() { Size = new(300, 190), Shown = false };
    readonly Ribbon lakeName = new("", Face.Orange, 64);
    readonly Pill weather = new("", Icons.Sun, height: 52);
    readonly Note recastTimeSubtraction = new("", 32) { Wrap = false, Shown = false };

    public LakeController Lake { get; }
    public GameTimeDisplayer Timer { get; }

    /// <summary>The sign on the reward button that something waits to be claimed.</summary>
    public Badge RewardReadyIndicator { get; } = new("!") { Shown = false };

    PersistentStatusController(LakeController lake)
    {
        Lake = lake;
        Timer = new GameTimeDisplayer(lake);
        // The press does nothing when the input has no PausedPhase.
        pauseButton = new RoundButton(Icons.Pause, Face.Blue, () => lake.Input.Get<PausedPhase>()?.Pause(), radius: 46)
        {
            Name = "Pause",
            At = Place.TopRight(42, 34),
        };
        rewardButton = new RoundButton(Icons.Gift, Face.Gold, ShowClaimDialog, radius: 46)
        {
            Name = "Rewards",
            At = Place.TopRight(160, 34),
            Children = { RewardReadyIndicator },
        };
        recastButton = new Button("Recast", Face.Blue, pressed: () => lake.Input.ResetPhase())
        {
            At = Place.BottomRight(46, 42),
            Size = new(lake.Game.TimedGame ? 290 : 230, 78),
            LabelSize = 38,
            Children = { recastTimeSubtraction },
        };
        skipButton = new Button("Skip", Face.Blue, Icons.Next, AskToSkipTutorial) { Size = new(200, 78), LabelSize = 38 };
        // Shares its corner and its action, ResetPhase, with the recast button. The two are
        // switched independently, through CutLineVisible and SetResetButtonTitle.
        cutLineButton = new Button("Cut line", Face.Red, pressed: () => lake.Input.ResetPhase())
        {
            At = Place.BottomRight(46, 42),
            Size = new(230, 78),
            LabelSize = 38,
        };
    }

    public static PersistentStatusController Build(LakeController lake, Canvas canvas)
    {
        var status = new PersistentStatusController(lake);
        status.clock.Children.Add(
            new Row(16)
            {
                Height = 80,
                Children =
                {
                    new Picture(Icons.Clock, 40) { Colour = Palette.Amount },
                    status.Timer.Title,
                    status.Timer,
                },
            }
        );
        status.currentFishIndicator.Children.Add(new Row(14) { status.fishImage, status.fishName, status.fishWeight });
        status.welcome.Children.Add(status.lakeIcon);
        status.welcome.Children.Add(status.lakeName);
        status.welcome.Children.Add(status.weather);
        status.buttons.At = Place.Fill();
        // Only these three belong to the group that Fighting fades and blocks. The skip and cut
        // line buttons are added beside it, so they stay usable during a fight.
        status.buttons.Children.Add([status.rewardButton, status.recastButton, status.pauseButton]);
        canvas.Children.Add(
            new Group
            {
                Name = "Status",
                At = Place.Fill(),
                Components = { status },
                Children =
                {
                    status.buttons,
                    status.skipButton,
                    status.cutLineButton,
                    new Column(16)
                    {
                        At = Place.TopLeft(46, 38),
                        Align = Align.Start,
                        Children = { status.clock, status.currentFishIndicator },
                    },
                    status.welcome,
                },
            }
        );
        status.clock.Shown = false;
        // Goes through the property setters on purpose: the one for the pause button also gives
        // the skip button its position, which the constructor leaves unset.
        status.PauseButtonVisible = status.RewardButtonVisible = status.CutLineVisible = status.recastButton.Shown = false;
        // Decided once, here: the button appears only in an outing that cannot be left, and only
        // if the remote configuration allows skipping.
        status.skipButton.Shown = !lake.Game.CanLeave && RemoteConfigQueries.AllowTutorialSkip;
        return status;
    }

    void ShowClaimDialog()
    {
        // A press is ignored when there is no current phase or when that phase is disabled.
        if (Lake.Input.CurrentPhase is not { Enabled: true })
            return;
        Lake.EnableHUD();
        Lake.ShowClaimDialog();
    }

    /// <summary>
    /// Closing a static dialog may change which rewards are waiting, so the badge is worked out
    /// again each time one is hidden.
    /// </summary>
    protected override void OnCreate() =>
        NotificationCenter.DefaultCenter.AddObserver(UpdateRewardIndicator, StaticDialog.HiddenNotification);

    /// <summary>
    /// Pairs with OnCreate; without it the notification center would go on calling a destroyed
    /// component.
    /// </summary>
    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    /// <summary>
    /// The badge needs a visible reward button, which is tested first so that the chest is not
    /// listed for a hidden one. Tournament rewards do not count. The note is unused, which lets
    /// RewardButtonVisible call this with null.
    /// </summary>
    void UpdateRewardIndicator(Notification? note) =>
        RewardReadyIndicator.Shown =
            rewardButton.Shown
            && RewardChest.List(Lake.SaveGame).Exists(static reward => reward.IsWaiting && reward.Kind != RewardKind.Tournament);

    public void DisableRewardsButton() => RewardButtonVisible = false;

    public bool CutLineVisible
    {
        get => cutLineButton.Shown;
        set => cutLineButton.Shown = value;
    }
    public bool PauseButtonVisible
    {
        get => pauseButton.Shown;
        set
        {
            pauseButton.Shown = value;
            // Makes room for the pause button, which sits 42 from the right: the skip button moves
            // in to 160 while it is shown and takes its place at 42 when it is hidden.
            skipButton.At = Place.TopRight(value ? 160 : 42, 40);
        }
    }
    public bool RewardButtonVisible
    {
        get => rewardButton.Shown;
        set
        {
            rewardButton.Shown = value;
            // The badge depends on whether the button is shown, so this must follow the assignment
            // above.
            UpdateRewardIndicator(null);
        }
    }

    /// <summary>Shows the clock in a timed outing or for a timed challenge, while the phase counts as fishing.</summary>
    public void ShowClock(bool counts)
    {
        // Setting Challenge also rewrites the clock's caption, even when the value is null. It
        // comes first because the next line reads it back. A challenge without a time limit counts
        // as none.
        Timer.Challenge = Lake.Game is SoloGame { CurrentChallenge: { Challenge.HasTimeLimit: true } attempt } ? attempt : null;
        clock.Shown = counts && (Lake.Game.TimedGame || Timer.Challenge != null);
    }

    /// <summary>The fish that the panel names: the most interested one, or the one on the hook.</summary>
    public FishSwimBehavior? CurrentFish
    {
        get;
        set
        {
            // The field must be set before CurrentFishVisible, whose setter reads CurrentFish.
            // With null, or a fish without a ReferenceFish, that setter hides the panel and the
            // old name and picture simply remain in it, unseen.
            field = value;
            CurrentFishVisible = true;
            if (value?.ReferenceFish is not { } species)
                return;
            fishName.Value = species.Name ?? "";
            // The weight appears only on a test device whose configuration does not hide it. A
            // missing NativeBridge counts as no test device.
            fishWeight.Shown = NativeBridge.Instance?.IsTestDevice() == true && !GameplayConfigurationConstants.Instance.HideFishWeight;
            if (fishWeight.Shown)
                fishWeight.Value = Units.GetWeightString(species.Weight[value.FishEntry], 2, 2, includeUnit: true);
            species.LoadIcon(fishImage.Await(Icons.Fish));
        }
    }

    /// <summary>Shows the panel of the fish while there is one, but not to a player who cannot keep it anyway.</summary>
    public bool CurrentFishVisible
    {
        // Setting true is only a request: the panel stays hidden without a known species or when
        // the catch may not be kept.
        set => currentFishIndicator.Shown = value && CurrentFish?.ReferenceFish != null && Lake.Game.MayKeepCatch;
    }

    /// <summary>Whether a fight is going on, during which the buttons are out of the way.</summary>
    public bool Fighting
    {
        get;
        set
        {
            // Repeating the same value must not restart the fade.
            if (field == value)
                return;
            field = value;
            // Takes effect at once, while the fade is still to come: after a fight the buttons
            // respond again before they are fully visible.
            buttons.Interactable = !value;
            // Drops a fade that is still running or waiting, which would otherwise compete with
            // the new one over the opacity.
            buttons.Object.GetActionRunner().RemoveAllActions();
            if (value)
                buttons.Object.AddAction(buttons.Object.FadeTo(.125f, .25f));
            else
                buttons.Object.AddAction(new RunnableAction(null, .25f).Then(buttons.Object.FadeTo(.125f, 1)));
        }
    }

    public void ShowWelcome()
    {
        // HideWelcome does not undo this; whoever ends the welcome has to enable the HUD again.
        Lake.DisableHUD();
        Lake.Game.Lake.LoadIcon(lakeIcon, activate: true);
        lakeName.Text.Value = Lake.Game.Location.Name ?? "";
        weather.Text.Value = Lake.Game.Weather.Description(GlobalRandom.Range(0, int.MaxValue), includeTemperature: true);
        // The pill was built with an icon, so Icon is not null here. Any weather other than the
        // two named gets the heavy rain icon, including a type added later.
        weather.Icon!.Sprite = Lake.Game.Weather switch
        {
            WeatherType.Sunny => Icons.Sun,
            WeatherType.LightRain => Icons.Rain,
            _ => Icons.HeavyRain,
        };
        welcome.Shown = true;
        welcome.AddEntrance(welcome.Object.Fade(.35f, 0, 1));
    }

    public void HideWelcome() => welcome.Object.AddAction(welcome.Object.FadeOut(.4f));

    /// <summary>
    /// The question goes in at index 0, ahead of messages already queued. Any answer but Yes leaves
    /// the tutorial running.
    /// </summary>
    void AskToSkipTutorial() =>
        MessageQueueManager.Instance.GameMessages.InsertMessage(
            0,
            new DialogMessage(
                "Skip the tutorial?\n\nYou can always re-play the tutorial from the settings menu.",
                "Really skip?",
                "Yes",
                "No"
            ),
            answer =>
            {
                if (answer.Result == DialogResult.Yes)
                    Lake.Exit.SkipTutorial();
            }
        );

    public void SetResetButtonToRecast()
    {
        // Must come first, because SetResetButtonTitle hides the time note. The note then returns
        // only if a recast costs more than zero seconds.
        SetResetButtonTitle("Recast");
        if (Lake.Game.RecastDuration() is > 0 and var seconds)
            (recastTimeSubtraction.Value, recastTimeSubtraction.Shown) = ($"(-{Units.Minutes(seconds)})", true);
    }

    public void SetResetButtonToGear() => SetResetButtonTitle("Gear");

    public void SetResetButtonToNothing() => SetResetButtonTitle(null);

    /// <summary>
    /// A null or empty title hides the button. A real title is stored in any case, but shows only
    /// while the tutorials let the player open the gear.
    /// </summary>
    public void SetResetButtonTitle(string? title)
    {
        recastButton.Shown = !string.IsNullOrEmpty(title) && Lake.Tutorials.CanOpenGear;
        (recastButton.Label, recastTimeSubtraction.Shown) = (title ?? "", false);
    }
}
