using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Desktop;

/// A notification as it slides into a lower corner of the window, clear of titles, stays for a moment and leaves.
static class NotificationToast
{
    const int Order = 2000;
    const float MoveTime = .3f,
        StayTime = 5,
        HiddenBelow = 360;

    public static void Show(string title, string body)
    {
        var panel = new Panel(4)
        {
            At = Place.BottomLeft(28, 28),
            Width = 760,
            Children =
            {
                new Row(24)
                {
                    Pack = Align.Start,
                    Children =
                    {
                        new Picture(Icons.Bell, 64) { Colour = Palette.Gold },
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
        var hidden = rest with { Y = -HiddenBelow };
        panel.Box.Position = hidden;
        var runner = panel.GetActionRunner();
        runner.UnscaledTime = true;
        runner.AddAction(panel.Box.MoveTo(MoveTime, rest).EaseOut());
        runner.AddWait(StayTime);
        runner.AddAction(panel.Box.MoveTo(MoveTime, hidden).EaseIn());
        runner.AddAction(canvas.Object.Destroy);
    }
}
