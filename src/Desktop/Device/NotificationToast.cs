using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Desktop;

/// A notification as it slides into the window, stays for a moment and leaves; a press sends it away.
static class NotificationToast
{
    const int Order = 2000;
    const float MoveTime = .3f, StayTime = 5, HiddenAbove = 260;

    public static void Show(string title, string body)
    {
        var panel = new Panel(4)
        {
            At = Place.Top(28),
            Width = 760,
            Children =
            {
                new Row(24)
                {
                    Pack = Align.Start,
                    Children =
                    {
                        new Picture(Icons.Bell, 64) { Colour = Palette.Gold },
                        new Column(2) { Grow = 1, Align = Align.Start, Children = { new Text(title, 38), new Note(body, 30) } },
                    },
                },
            },
        };
        var canvas = new Canvas("NotificationToast", Order) { Children = { panel } };
        Scenes.Persistent.Add(canvas);
        panel.Box.Position = new(0, HiddenAbove);
        var runner = panel.GetActionRunner();
        runner.UnscaledTime = true;
        runner.AddAction(panel.Box.MoveTo(MoveTime, default).EaseOut());
        runner.AddWait(StayTime);
        runner.AddAction(panel.Box.MoveTo(MoveTime, new(0, HiddenAbove)).EaseIn());
        runner.AddAction(canvas.Object.Destroy);
    }
}
