using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Desktop;

/// <summary>A notice that slides into the window, stays for a moment and leaves. Presses go through it.</summary>
static class NotificationToast
{
    const int Order = 2000;
    const float MoveTime = .3f,
        StayTime = 5,
        HiddenBy = 360;

    /// <summary>Shows a notice in a lower corner, where it covers no title.</summary>
    public static void Show(string title, string body) => Show(title, body, Icons.Bell, Place.BottomLeft(28, 28), -HiddenBy);

    /// <summary>Shows the answer to a press at the top, where it does not cover the buttons that the player wants next.</summary>
    public static void Confirm(string title, string body) => Show(title, body, Icons.Check, Place.Top(20), HiddenBy);

    static void Show(string title, string body, Sprite icon, Place place, float hiddenY)
    {
        var panel = new Panel(4)
        {
            At = place,
            Components = { new Group { TakesPointer = false } },
            Width = 760,
            Children =
            {
                new Row(24)
                {
                    Pack = Align.Start,
                    Children =
                    {
                        new Picture(icon, 64) { Colour = Palette.Gold },
                        new Column(2)
                        {
                            Grow = 1,
                            Align = Align.Start,
                            Children =
                            {
                                new Text(Text.AsWritten(title), 38) { Align = TextAlign.Left },
                                new Note(Text.AsWritten(body), 30) { Align = TextAlign.Left },
                            },
                        },
                    },
                },
            },
        };
        var canvas = new Canvas("NotificationToast", Order) { Children = { panel } };
        Scenes.Persistent.Add(canvas);
        var rest = panel.Box.Position;
        var hidden = rest with { Y = hiddenY };
        panel.Box.Position = hidden;
        var runner = panel.GetActionRunner();
        runner.UnscaledTime = true;
        runner.AddAction(panel.Box.MoveTo(MoveTime, rest).EaseOut());
        runner.AddWait(StayTime);
        runner.AddAction(panel.Box.MoveTo(MoveTime, hidden).EaseIn());
        runner.AddAction(canvas.Object.Destroy);
    }
}
