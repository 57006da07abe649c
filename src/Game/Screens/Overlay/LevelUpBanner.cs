/*
 * Pops up with the new level, stays for a moment, fades out and hides itself, all as a queue of
 * actions on one runner.
 */
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>A banner that praises a new level for a moment.</summary>
public sealed class LevelUpBanner : Ribbon
{
    public LevelUpBanner()
        : base("", fontSize: 64)
    {
        (Name, At, Shown) = ("LevelUpBanner", Place.Top(210), false);
        Components.Add(new Group());
    }

    public void Show(int level)
    {
        Text.Value = $"Level {level}!";
        Shown = true;
        var runner = this.GetActionRunner();
        // A second level soon after the first starts over; otherwise the old queue would hide the
        // new banner early.
        runner.RemoveAllActions();
        runner.UnscaledTime = true;
        var group = Get<Group>()!;
        runner.AddEntrance(Tween.Scale(Transform, .35f, [.6f, 1.25f, 1]) & Tween.Opacity(group, .2f, [0, 1]));
        runner.AddWait(1.8f);
        runner.AddAction(Tween.Opacity(group, .3f, [1, 0]));
        runner.AddAction(() => Shown = false);
    }
}
