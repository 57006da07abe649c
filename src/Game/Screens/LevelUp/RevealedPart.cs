using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>Part of a screen that keeps its place but is not seen before it appears.</summary>
public sealed class RevealedPart : Column
{
    readonly Group group = new() { Opacity = 0 };

    public RevealedPart(Widget content)
        : base(0)
    {
        Align = Align.Stretch;
        Components.Add(group);
        Children.Add(content);
    }

    public void Appear()
    {
        var runner = this.GetActionRunner();
        runner.UnscaledTime = true;
        runner.AddAction(Tween.Opacity(group, .25f, [0, 1]) & Tween.Scale(Transform, .4f, [.6f, 1.2f, 1]));
    }

    public void AppearAtOnce()
    {
        this.GetActionRunner().RemoveAllActions();
        (group.Opacity, Scale) = (1, 1);
    }
}
