using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>Lifts a copy of a fish's picture above everything and lets it burst. The larger the fish, the longer the suspense.</summary>
public sealed class RedemptionEffectsController : Component
{
    /// <summary>Seconds after the burst until the cell is shown again.</summary>
    const float LagTimeBeforeCellRestore = .25f,
        FadeTime = .65f,
        LagTimeBeforeDeath = 3;

    /// <summary>The celebration by the fish's size: the seconds of the lift, the effect of the burst, and that on the table.</summary>
    static readonly (float Duration, string Burst, string? Table)[] Sizes =
    [
        (.5f, "FishPops", null),
        (.5f, EffectLibrary.FishBursts, null),
        (.65f, "MonsterBursts", "TableTrembles"),
        (1, "LegendBursts", "TableShakes"),
    ];

    /// <summary>Plays the celebration with a copy of the picture, which is hidden. `pay` is called while the burst plays.</summary>
    public static void Play(FishSize.Level size, Picture icon, SceneObject? table, Action pay)
    {
        var copy = new Picture(icon.Sprite) { At = Place.Center(), Size = icon.Size };
        var controller = MakeOver(icon);
        controller.Object.Add(copy.Object);
        controller.StartRoutine(controller.Run(size, copy, table, pay));
        icon.Shown = false;
    }

    /// <summary>Plays the celebration with the picture itself, where it is.</summary>
    public static void PlayInPlace(FishSize.Level size, Graphic fish, SceneObject? table, Action burst)
    {
        var controller = MakeOver(fish);
        controller.StartRoutine(controller.Run(size, fish, table, burst));
    }

    static RedemptionEffectsController MakeOver(Widget fish)
    {
        var (controller, center) = (new RedemptionEffectsController(), fish.Box.CenterInWindow);
        EffectStage.Require().Front.Add(new SceneObject("Redemption", controller) { Box = { At = Place.On(center.X, center.Y) } });
        return controller;
    }

    /// <summary>
    /// Plays the celebration on real time, since the chest cannot be closed meanwhile and may be open over a paused lake.
    /// </summary>
    IEnumerator Run(FishSize.Level level, Graphic lifted, SceneObject? table, Action pay)
    {
        var size = Sizes[Enum.IsDefined(level) ? (int)level : 0];
        var start = EffectLibrary.AddTo(Object, EffectLibrary.FishLifts);
        start.ToggleAll(true, lifted);
        yield return Wait.RealSeconds(size.Duration);
        start.ToggleAll(false);
        EffectLibrary.AddTo(Object, size.Burst).TriggerAll(lifted);
        if (size.Table != null && table.Exists())
            EffectLibrary.AddTo(Object, size.Table).TriggerAll(table);
        if (lifted.Exists())
            this.AddAction(Tween.Opacity(lifted, FadeTime, [1, 0]).EaseOut());
        yield return Wait.RealSeconds(LagTimeBeforeCellRestore);
        pay();
        yield return Wait.RealSeconds(LagTimeBeforeDeath);
        Object.Destroy();
    }
}
