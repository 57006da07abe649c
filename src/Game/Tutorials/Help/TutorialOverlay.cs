using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Ui;

namespace Halvik;

/// <summary>
///  Dims the screen but for one real button, which alone takes presses. It follows the button, hides for other dialogs, and ends when the
/// button does not appear.
/// </summary>
public sealed class TutorialOverlay : Component
{
    public const string Step1Complete = "Step1Complete",
        Step2Complete = "Step2Complete",
        Step3Complete = "Step3Complete";

    /// <summary>The canvas order, which is in front of the dialogs because the overlay points into the chest.</summary>
    const int Order = 1010;

    /// <summary>Seconds that the overlay waits for the button.</summary>
    const float Patience = 5;
    const float FadeSpeed = 5,
        Dimness = .55f;

    /// <summary>A stage of the overlay: what the guide says, the button, and the trigger that ends it.</summary>
    public sealed record Stage(string Line, Func<Button?> FindButton, string? Trigger = null);

    readonly Group sheet = new() { At = Place.Fill() };
    readonly Veil veil = new() { At = Place.Fill() };
    readonly TapMarker marker = new() { At = Place.Fill() };
    readonly Blind[] blinds = [new(), new(), new(), new()];
    readonly List<Group> messages = [];
    Stage[] stages = [];
    TutorialStep? finishStep;
    int current;
    float missingFor;
    bool hasPointed;

    /// <summary>Called with the template's step when the last stage has ended.</summary>
    public Action<TutorialStep>? Report { get; set; }

    /// <summary>Called when the overlay cannot go on, with whether the player has been shown anything.</summary>
    public Action<bool>? Lost { get; set; }

    public static SceneObject Build(TutorialStep? finishStep, params Stage[] stages)
    {
        var overlay = new TutorialOverlay { stages = stages, finishStep = finishStep };
        overlay.messages.AddRange(stages.Select(static (stage, i) => MakeMessage(i + 1, stage.Line)));
        overlay.sheet.Opacity = 0;
        overlay.sheet.Children.Add([overlay.veil, .. overlay.blinds, overlay.marker]);
        return new Canvas("Tutorial", Order) { Components = { overlay }, Children = { overlay.sheet, overlay.messages } };
    }

    static Group MakeMessage(int number, string line) =>
        new()
        {
            Name = $"Message{number}",
            At = Place.Fill(),
            Shown = false,
            TakesPointer = false,
            Children =
            {
                new Row(50)
                {
                    Name = "DialogBox",
                    Children =
                    {
                        new Picture("guide/pointing", 400),
                        new Bubble("Zaz", gap: 4)
                        {
                            Name = "Speech",
                            Align = Align.Start,
                            Children = { new Text(line, 40) { Align = TextAlign.Left } },
                        },
                    },
                },
            },
        };

    /// <summary>Ends the stages up to the one with a trigger. A player who is ahead skips those between; it never goes back.</summary>
    public void SetTrigger(string trigger)
    {
        var ended = Array.FindIndex(stages, stage => stage.Trigger == trigger);
        if (ended < current)
            return;
        (current, missingFor) = (ended + 1, 0);
        if (current == stages.Length && finishStep is { } step)
            Report?.Invoke(step);
    }

    protected override void OnLateUpdate()
    {
        var button = stages.ElementAtOrDefault(current)?.FindButton() is { IsRunning: true, Interactable: true } found ? found : null;
        // The overlay waits while coins fly to the purse and a new level is celebrated.
        var isCovered = Overlay.ActiveOverlay.OrNull()?.HUD.Flights.IsFlying == true || IsAnotherDialogOpen(button);
        var points = button != null && !isCovered;
        if (points)
            KeepInSight(button!);
        (sheet.Shown, marker.Shown, marker.Target) = (!isCovered, points, button);
        sheet.Opacity = Maths.MoveTowards(sheet.Opacity, points ? 1 : 0, FadeSpeed * Clock.UnscaledDeltaTime);
        for (var i = 0; i < messages.Count; i++)
            (messages[i].Shown, messages[i].Opacity) = (points && i == current, sheet.Opacity);
        LeaveOpen(points ? TapMarker.AreaOf(button!, sheet.Box).Shrunk(-6) : default);
        if (points)
            StandClearOf(button!);
        hasPointed |= points;
        missingFor =
            button != null || isCovered || MessageQueueManager.Instance.ActiveQueue != null ? 0 : missingFor + Clock.UnscaledDeltaTime;
        if (missingFor > Patience)
            Lost?.Invoke(hasPointed);
    }

    protected override void OnDestroy() => Lost?.Invoke(false);

    static bool IsAnotherDialogOpen(Button? button) =>
        MessageQueueManager
            .Instance.DialogRoot?.Children.Select(static child => child.Get<Dialog>())
            .LastOrDefault(static dialog => dialog is { Dismissed: false })
            is { } front
        && (button == null ? front is not ClaimDialog : button.Object.GetAbove<Dialog>() != front);

    void LeaveOpen(Area hole)
    {
        veil.Hole = hole;
        var all = sheet.Box.Area;
        blinds[0].Cover(new(all.Left, all.Bottom, hole.Left - all.Left, all.Height));
        blinds[1].Cover(new(hole.Right, all.Bottom, all.Right - hole.Right, all.Height));
        blinds[2].Cover(new(hole.Left, all.Bottom, hole.Width, hole.Bottom - all.Bottom));
        blinds[3].Cover(new(hole.Left, hole.Top, hole.Width, all.Top - hole.Top));
    }

    /// <summary>Scrolls a button back that lies outside of its list: nothing else takes a press, so it must be within reach.</summary>
    static void KeepInSight(Button button)
    {
        if (button.Object.GetAbove<ScrollView>() is { } list && !list.Box.Area.Contains(TapMarker.AreaOf(button, list.Box).Center))
            list.ScrollTo(button.Object, margin: 20);
    }

    /// <summary>Moves the guide to another corner when she would cover the button.</summary>
    void StandClearOf(Button button)
    {
        var (speaker, at) = (messages[current].Object.Children[0].Box, button.Box.CenterInWindow);
        var isAtRight = at is { X: < .6f, Y: < .45f };
        speaker.At = isAtRight ? Place.BottomRight(60, -24) : Place.BottomLeft(20, -24);
        speaker.Object.Children[0].Require<Picture>().Mirrored = isAtRight;
    }

    /// <summary>The shade around the button, painted in one piece, since a light line would show where parts meet.</summary>
    sealed class Veil : Graphic
    {
        const float Reach = 4000,
            Corner = 22;

        public Area Hole { get; set; }

        protected override void Paint(Painter painter, Area area)
        {
            if (Hole.Width > 0)
                painter.Ring(Hole.Shrunk(-Reach), Reach + Corner, Reach, Palette.Night.WithAlpha(Dimness));
            else
                painter.Fill(area.Shrunk(-20), 0, Palette.Night.WithAlpha(Dimness));
        }
    }

    /// <summary>Stops presses beside the button.</summary>
    sealed class Blind : Graphic
    {
        public Blind() => (TakesPointer, At) = (true, Place.Center());

        public void Cover(Area area) => (Box.Position, Size) = (area.Center, Vector2.Max(area.Size, Vector2.Zero));

        protected override void Paint(Painter painter, Area area) { }
    }
}
