using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;

namespace Halvik;

/// <summary>
/// Tells that there is no video. Yes tries again, unless the network pauses; Cancel pays with pearls instead, No and Escape give up.
/// </summary>
static class AdFillFailedDialog
{
    public const string Template = "AdFillFailedDialog";

    public static SceneObject Build()
    {
        var dialog = new Dialog();
        var pause = IncentivizedVideoLoader.PauseText;
        var retry = new Button("Try again", Face.Orange, Icons.Refresh, dialog.Yes) { Shown = pause == null };
        return dialog.OnCard(
            Template,
            "No video right now",
            pause == null
                ? "None could be found to play. You can try again,<br>or get the same reward for a few pearls."
                : $"{pause}<br>You can get the same reward for a few pearls.",
            width: 1440,
            picture: new Picture(Icons.Video, 130) { Colour = Palette.Blue },
            buttons:
            [
                retry,
                new Button($"Pay {AppIncentivizedVideoLoader.PremiumCost} <icon=pearls>", Face.Blue, pressed: dialog.Cancel)
                {
                    Name = "Pay",
                },
                new Button("Give up", Face.Blue, pressed: dialog.No),
            ]
        );
    }
}
