using Vantor.Engine;
using Vantor.Engine.Interface;

/// There is no video. Yes tries again, Cancel pays with pearls instead, No and Escape give up.
static class AdFillFailedDialog
{
    public const string Template = "AdFillFailedDialog";

    public static SceneObject Build()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            Template,
            "No video right now",
            "None could be found to play. You can try again,<br>or get the same reward for a few pearls.",
            width: 1440,
            picture: new Picture(Icons.Video, 130) { Colour = Palette.Blue },
            buttons:
            [
                new Button("Try again", Face.Orange, Icons.Refresh, dialog.Yes),
                new Button($"Pay {AppIncentivizedVideoLoader.PremiumCost} <icon=pearls>", Face.Blue, pressed: dialog.Cancel)
                {
                    Name = "Pay",
                },
                new Button("Give up", Face.Blue, pressed: dialog.No),
            ]
        );
    }
}
