/*
 * Builds and runs a poster dialog that holds its exit shut for a moment. Build makes the card and
 * hands the exit buttons to the dialog; OnStart then starts a routine that locks them, waits and
 * unlocks them again, with CanExit telling where that stands. The shop button is not part of the
 * lock: it acts at once and leaves a second routine to close the poster when CanExit turns true.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;

namespace Halvik;

/// <summary>A poster that stands in when there is no video. It cannot be closed for its first two seconds.</summary>
public sealed class StaticAdDialog : Dialog
{
    public const string Template = "StaticAd";
    const float ExitDelay = 2;

    public Button[] ExitButtons { get; set; } = [];

    /// <summary>Whether the poster can be closed, as it can after two seconds.</summary>
    public bool CanExit { get; private set; }

    public static SceneObject Build()
    {
        var dialog = new StaticAdDialog();
        // AllowExit locks just the buttons in this array. The shop button below is left out of it,
        // so it works from the start.
        dialog.ExitButtons = [new Button("Thanks, Zaz", Face.Orange, pressed: dialog.Yes)];
        var poster = new Row(0)
        {
            new Inset
            {
                Colour = Palette.PictureCell,
                Size = new(430, 470),
                Radius = 24,
                Children = { new Picture(GuidePoses.All[2], 500) { At = Place.Bottom() } },
            },
            new Column(22)
            {
                Grow = 1,
                Padding = new Edges(40, 0, 0, 0),
                Children =
                {
                    new Note("This handful of worms is brought to you by", 32),
                    new Heading("Old Zaz's Net Loft", 78) { Colour = Palette.Rust },
                    new Sentence("Nets mended while you wait.<br>Stories told while you wait.<br>You will wait.", 40),
                    new Ribbon("Since 1961", fontSize: 40),
                },
            },
        };
        return dialog.OnCard(
            Template,
            width: 1180,
            content: [poster],
            buttons: [.. dialog.ExitButtons, new Button("Visit the shop", Face.Blue, Icons.Shop, dialog.VisitShop)]
        );
    }

    public void ActivateAction(string action) => AdvertisingEvents.Instance.ActivateAdvertisingAction(this, action);

    /// <summary>Opens the shop behind the poster, which closes as soon as it can.</summary>
    void VisitShop()
    {
        ActivateAction("ViewShop:lure_classicdrifter");
        // The press may come before the delay is over: half a second in, the routine waits about
        // one and a half seconds more and then closes.
        StartRoutine(CloseWhenAllowed());
    }

    IEnumerator CloseWhenAllowed()
    {
        yield return Wait.Until(() => CanExit);
        Yes();
    }

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(AllowExitLater());
    }

    IEnumerator AllowExitLater()
    {
        AllowExit(false);
        yield return Wait.RealSeconds(ExitDelay);
        AllowExit(true);
    }

    void AllowExit(bool allowed)
    {
        foreach (var button in ExitButtons)
            button.Interactable = allowed;
        CanExit = allowed;
        // Without exit buttons Escape stays off even after the delay, but CanExit still turns
        // true, so the routine of VisitShop can close the poster.
        CanCloseWithEscape = allowed && ExitButtons.Length > 0;
    }

    /// <summary>Does nothing, since the poster appears without an animation.</summary>
    protected override void OnCreate() { }

    protected override void AnimateIn() { }

    /// <summary>
    /// Destroys the object directly, as there is no closing animation to wait for.
    /// </summary>
    protected override void AnimateOutAndDestroy() => Object.Destroy();
}
