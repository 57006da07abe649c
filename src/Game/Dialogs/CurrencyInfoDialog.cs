/*
 * Shows the silver balance against its limit, the limit at the next level and the pearl balance.
 * Build makes the widgets and an animator; Initialize or Show then fills in the numbers. Instead
 * of the tweens of the base class, the flag "Visible" drives the animator: AnimateIn sets it and
 * AnimateOutAndDestroy clears it. The closing clip ends by calling Remove, which destroys the
 * object.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>Tells what is in the player's purses and how much they hold.</summary>
public sealed class CurrencyInfoDialog : Dialog
{
    static readonly Clip Hidden = new(0) { { "Card", Change.Opacity, (0, 0) }, { "Dark", Change.Opacity, (0, 0) } };

    /// <summary>
    /// The card overshoots before it settles: it drops from -140 to 14 and back to 0, while its
    /// scale goes from .9 to 1.02 to 1.
    /// </summary>
    static readonly Clip Appearing = new(.35f)
    {
        { "Card", Change.Opacity, (0, 0), (.2f, 1) },
        { "Card", Change.Y, (0, -140), (.22f, 14), (.35f, 0) },
        { "Card", Change.Scale, (0, .9f), (.22f, 1.02f), (.35f, 1) },
        { "Dark", Change.Opacity, (0, 0), (.25f, 1) },
    };

    /// <summary>
    /// The last entry calls Remove by name at .2 s, when the fades are done. Without it the dialog
    /// would stay in the scene, invisible.
    /// </summary>
    static readonly Clip Closing = new(.2f)
    {
        { "Card", Change.Opacity, (0, 1), (.2f, 0) },
        { "Card", Change.Y, (0, 0), (.2f, -90) },
        { "Dark", Change.Opacity, (0, 1), (.2f, 0) },
        { .2f, nameof(Remove) },
    };

    Animator animator = null!;
    Meter filled = null!;

    public Text CurrentBasic { get; private set; } = null!;
    public Text Max { get; private set; } = null!;
    public Text NextLevelMax { get; private set; } = null!;
    public Text CurrentPremium { get; private set; } = null!;

    public void Initialize(SaveGame saveGame)
    {
        // The limit is a configured value that depends on the level, so it is evaluated for one
        // level up: a player at level 7 sees the limit of level 8.
        var context = new EvaluatorVariables { ["Player.Level"] = saveGame.GameData.Player.Level + 1 };
        // Without an app configuration the result is 0, and the dialog shows that number.
        var nextMax = ConfigManager.Instance.App?.GetIntValue("Currency.Basic.Max", context, 0) ?? 0;
        Show(saveGame.Currency.Basic.Balance, saveGame.Currency.Basic.MaxBalance, nextMax, saveGame.Currency.Premium.Balance);
    }

    /// <summary>
    /// Needs the texts and the meter that Build creates, so it can only run on a built dialog.
    /// </summary>
    public void Show(int basic, int max, int nextLevelMax, int premium)
    {
        CurrentBasic.Value = basic.ToString("N0");
        Max.Value = max.ToString("N0");
        NextLevelMax.Value = nextLevelMax.ToString("N0");
        CurrentPremium.Value = premium.ToString("N0");
        // The cast keeps the fraction, which integer division would drop: 3250 of 5000 gives .65.
        // A limit of 0 counts as 1, so nothing is divided by zero.
        filled.Value = basic / (float)Math.Max(1, max);
    }

    protected override void AnimateIn()
    {
        // OnCreate made the dark layer transparent and blocked input. The base method is not
        // called here, so both are undone before the clip starts.
        DarkLayer!.Opacity = 1;
        TakesAnswers = true;
        animator.SetBool("Visible", true);
    }

    /// <summary>
    /// Only starts the closing: the object lives on until the clip reaches its call to Remove.
    /// </summary>
    protected override void AnimateOutAndDestroy() => animator.SetBool("Visible", false);

    /// <summary>Removes the dialog; its closing animation calls this.</summary>
    void Remove() => Object.Destroy();

    public static SceneObject Build()
    {
        // The action runner that the base class sets to real time is not used here, so the
        // animator needs its own setting to move while the game stands still.
        var dialog = new CurrencyInfoDialog { animator = new Animator { UnscaledTime = true } };
        var animator = dialog.animator;
        animator.State("Hidden", Hidden);
        animator.State("Appearing", Appearing);
        animator.State("Shown");
        animator.State("Closing", Closing);
        animator.Go("Hidden", "Appearing", "Visible");
        animator.Go("Appearing", "Shown");
        // Closing can be reached from Appearing as well as from Shown, so a dialog dismissed while
        // it is still coming in also gets to the clip that removes it.
        animator.Go("Appearing", "Closing", "!Visible");
        animator.Go("Shown", "Closing", "!Visible");

        // No buttons are passed, so OnCard makes one hidden pattern button and hides the row. The
        // red cross and Escape are the ways out.
        var root = dialog.OnCard(
            "CurrencyInfo",
            "Your purse",
            closed: dialog.Dismiss,
            content:
            [
                Purse(
                    Icons.SilverJar,
                    new Column(12)
                    {
                        Grow = 1,
                        Align = Align.Stretch,
                        Children =
                        {
                            new Row(12)
                            {
                                Pack = Align.Start,
                                Children =
                                {
                                    (dialog.CurrentBasic = new Text("", 60)),
                                    new Text("of", 38, Font.Body) { IsNote = true },
                                    (dialog.Max = new Text("", 38)),
                                    new Text("silver", 38, Font.Body) { IsNote = true },
                                },
                            },
                            (dialog.filled = new Meter(0, Face.Gold) { Size = new(660, 26) }),
                            new Row(10)
                            {
                                Pack = Align.Start,
                                Children =
                                {
                                    new Picture(Icons.LevelUp, 32) { Colour = Palette.GreenInk },
                                    new Note("Room at the next level:", 30),
                                    (dialog.NextLevelMax = new Text("", 32) { Colour = Palette.GreenInk }),
                                },
                            },
                        },
                    }
                ),
                Purse(
                    Icons.Pearls,
                    new Row(12)
                    {
                        Grow = 1,
                        Pack = Align.Start,
                        Children =
                        {
                            (dialog.CurrentPremium = new Text("", 60) { Colour = Palette.PearlInk }),
                            new Text("pearls", 38, Font.Body) { IsNote = true },
                        },
                    }
                ),
            ]
        );
        // The clips find their targets by name. OnCard names the card "Card" but gives the dimmer
        // no name, so it is set here to match "Dark".
        dialog.DarkLayer!.Name = "Dark";
        root.Add(animator);
        return root;
    }

    static Inset Purse(Sprite picture, Widget amounts) =>
        new()
        {
            Colour = Palette.PaperCell.WithAlpha(.75f),
            Padding = (26, 20),
            Align = Align.Stretch,
            Children =
            {
                new Row(26) { new Picture(picture, 120), amounts },
            },
        };
}
